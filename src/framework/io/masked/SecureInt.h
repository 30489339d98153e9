#pragma once

#include "framework/io/masked/Masked.h"

// The masked numbers of the game's own data: money, coins, stamina, fans, downloads, play time.
using SecureByte = Masked<std::int8_t>;
using SecureChar = Masked<char16_t>;
using SecureShort = Masked<std::int16_t>;
using SecureInt = Masked<std::int32_t>;
using SecureLong = Masked<std::int64_t>;
