/*
 * Colours the tests share: floats to draw with, bytes to compare with.
 */
#pragma once

#include "support/Picture.h"

inline constexpr engine::Color RED{1, 0, 0, 1}, GREEN{0, 1, 0, 1}, BLUE{0, 0, 1, 1};
inline constexpr Pixel WHITE{255, 255, 255};
