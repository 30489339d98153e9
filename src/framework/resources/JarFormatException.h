#pragma once

#include "base/Exceptions.h"

/// A pack is damaged or of a kind that can't be read.
DECLARE_EXCEPTION(JarFormatException, IllegalFileException);
