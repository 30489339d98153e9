#pragma once

#include "framework/runtime/geometry/CircleF.h"
#include "framework/runtime/geometry/Cylinder.h"

using CylinderF = BasicCylinder<float>;
