#pragma once

#include "framework/runtime/Padding.h"
#include "framework/runtime/SizeF.h"

using PaddingF = BasicPadding<float>;
