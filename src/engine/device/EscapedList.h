#pragma once

#include <optional>
#include <span>
#include <string>

namespace engine {

/// The form in which a device answers several texts at once: each in double quotes with a backslash before , & @ and \,
/// joined by ","; an absent one is nothing at all.
std::string EscapedList(std::span<const std::optional<std::string>> texts);

}  // namespace engine
