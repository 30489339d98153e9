#pragma once

#include <optional>
#include <string_view>

class Graphics;

// The list from which a floor's team is chosen for a piece of work, in a window 228 wide.

/// The row of one floor; a tap on it sets `select_`. With `occupation` the team is darkened and bears that label,
/// which may be empty.
void DrawTeamRow(Graphics& g, int floor, std::optional<std::string_view> occupation, bool touch = true);
inline constexpr int TEAM_ROW_X = 30;
constexpr int TeamRowY(int floor) { return 26 + 31 * floor; }
