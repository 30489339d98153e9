#pragma once

#include <optional>

/// A component's answer when a surface asks for a value; none when it isn't the one to ask. Types are numbers shifted
/// up by 16 bits, so that a type and an index fit into one int.
using TouchValue = std::optional<int>;
