#pragma once

#include "framework/runtime/Padding.h"

using PaddingF = BasicPadding<float>;
