#pragma once

#include "framework/runtime/PointF.h"
#include "framework/runtime/Rect.h"

using RectF = BasicRect<float>;
