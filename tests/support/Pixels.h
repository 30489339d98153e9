/*
 * Names the opaque test colours; alpha stays at Pixel's default of 255.
 */
#pragma once

#include "support/Picture.h"

inline constexpr Pixel WHITE{255, 255, 255}, RED{255, 0, 0}, GREEN{0, 255, 0}, BLUE{0, 0, 255};
