#pragma once

#include "framework/runtime/Cylinder.h"

using CylinderF = BasicCylinder<float>;
