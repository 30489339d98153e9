#pragma once

#include "framework/io/SecureString.h"

/// The framework's name for a masked text.
using XString = SecureString;
