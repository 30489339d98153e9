#pragma once

#include "framework/runtime/Circle.h"
#include "framework/runtime/PointF.h"

using CircleF = BasicCircle<float>;
