#pragma once

#include <string_view>

class Graphics;

/// How many meetings can be held in a row without overfilling the idea box.
int GetMeetingTimes();

/// In the middle of the view, on a line 26 high.
void DrawMeetingTitle(Graphics& g, std::string_view title, int y);
/// One line of text, centred on x, in a box that fits it.
void DrawTextBox(Graphics& g, std::string_view str, int x, int y, int marginH, int marginV);
/// Two names with a cross between them, at x.
void DrawCombinationStrings(Graphics& g, std::string_view leftStr, std::string_view rightStr, int x, int y);
