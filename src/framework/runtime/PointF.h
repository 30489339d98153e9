#pragma once

#include "framework/runtime/Point.h"

using PointF = BasicPoint<float>;
