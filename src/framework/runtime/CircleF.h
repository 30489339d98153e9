#pragma once

#include "framework/runtime/Circle.h"

using CircleF = BasicCircle<float>;
