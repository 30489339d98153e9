#pragma once

#include "framework/runtime/CircleF.h"
#include "framework/runtime/Cylinder.h"

using CylinderF = BasicCylinder<float>;
