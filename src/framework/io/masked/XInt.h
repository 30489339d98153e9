#pragma once

#include "framework/io/masked/Masked.h"

// The masked numbers of the framework.
using XByte = Masked<std::int8_t>;
using XShort = Masked<std::int16_t>;
using XInt = Masked<std::int32_t>;
using XLong = Masked<std::int64_t>;
using XFloat = Masked<float>;
using XDouble = Masked<double>;
