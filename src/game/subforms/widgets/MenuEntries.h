#pragma once

#include <string_view>

// `menu` is one of the company's MENU_ entries.

/// Stands for the caption of a locked entry.
inline constexpr std::string_view UNKNOWN_MENU_STR = "？？？？";

/// The player has chosen the entry. True when it may open; for a locked one the assistant says so.
bool EnterMenu(int menu);
