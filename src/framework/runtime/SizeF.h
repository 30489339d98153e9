#pragma once

#include "framework/runtime/Size.h"

using SizeF = BasicSize<float>;
