#pragma once

#include <optional>
#include <string>

class Player;

/// What holds of a company whenever the office has just ticked.
namespace Invariants {

/// Describes the first rule that is broken, if any.
std::optional<std::string> FindBroken(Player& company);

}  // namespace Invariants
