#pragma once

#include "framework/io/masked/SecureString.h"

/// The framework's name for a masked text.
using XString = SecureString;
