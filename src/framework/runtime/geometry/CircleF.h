#pragma once

#include "framework/runtime/geometry/Circle.h"
#include "framework/runtime/geometry/PointF.h"

using CircleF = BasicCircle<float>;
