#pragma once

#include "framework/io/masked/SecureInt.h"
#include "framework/io/masked/SecureString.h"
#include "framework/io/saves/Property.h"

/// A property tree whose numbers and texts are masked in memory. It is stored like a plain one.
using SecureProperty = PropertyTree<SecureInt, SecureLong, SecureString>;
using XProperty = SecureProperty;

extern template class PropertyTree<SecureInt, SecureLong, SecureString>;
