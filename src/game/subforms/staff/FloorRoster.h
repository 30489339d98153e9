#pragma once

#include <string_view>

class Graphics;
class Staff;

// What the list of a floor's condition and that of its skills share.

inline constexpr int ROSTER_TOP = 37, ROSTER_ROW_H = 26;

/// The window with the floor's number and a title. Leaves the origin at its corner.
void DrawRosterWindow(Graphics& g, int height, int floor, std::string_view title, bool isEmpty);
/// The job icon and the figure with which a row begins.
void DrawRosterFigure(Graphics& g, const Staff& staff, int x, int y, int frame);
