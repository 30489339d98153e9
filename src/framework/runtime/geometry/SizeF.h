#pragma once

#include "framework/runtime/geometry/Size.h"

using SizeF = BasicSize<float>;
