#pragma once

#include "framework/io/masked/MaskedArray.h"

/// Masked bytes: keys, and data that is shared through the service.
using SecureByteArray = MaskedArray<std::uint8_t>;
