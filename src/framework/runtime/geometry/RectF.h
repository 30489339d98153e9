#pragma once

#include "framework/runtime/geometry/PointF.h"
#include "framework/runtime/geometry/Rect.h"

using RectF = BasicRect<float>;
