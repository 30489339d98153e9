#pragma once

#include "framework/runtime/geometry/Point.h"

using PointF = BasicPoint<float>;
