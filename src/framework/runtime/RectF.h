#pragma once

#include "framework/runtime/Rect.h"

using RectF = BasicRect<float>;
