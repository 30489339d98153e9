#pragma once

#include "framework/runtime/geometry/Padding.h"
#include "framework/runtime/geometry/SizeF.h"

using PaddingF = BasicPadding<float>;
