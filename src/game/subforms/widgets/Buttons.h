#pragma once

#include <array>
#include <string_view>

class Graphics;

// Buttons are 27 high. Those with an `index` make a tap set `select_` and press the select key.

/// The bare stretchable button.
void DrawButton(Graphics& g, int x, int y, int w);
/// With fingers at both ends, and an ID_LIST area of that touch value.
void DrawButton(Graphics& g, int x, int y, int w, bool finger, bool touch, int value);
void DrawButton(Graphics& g, int x, int y, int w, bool finger, bool touch, int value, int fingerFrame);
void DrawButton(Graphics& g, int x, int y, int w, bool finger, bool touch, int value, int fingerFrame, int id);
/// A tap clicks the key 1 << `value` (0: select), or hands a value that has a kind to the top form.
void DrawClickButton(Graphics& g, int x, int y, int w, int value, bool finger);

/// A button with a caption, centred on x. `narrowCaption` leaves room at the caption's right.
void DrawButton(Graphics& g, std::string_view str, int x, int y, int w, int index, bool finger, bool touch = true,
                bool narrowCaption = false);

/// Left, right, top, bottom.
using TouchMargin = std::array<int, 4>;
inline constexpr TouchMargin MEETING_BUTTON_MARGIN = {10, 10, 10, 10};
/// A button with a caption, centred on x, with a finger at either end; `fingerOffsetX` moves them outward.
void DrawMeetingButton(Graphics& g, std::string_view str, int x, int y, int w, int index, bool fingerR, bool fingerL,
                       int fingerOffsetX = 0, const TouchMargin& margin = MEETING_BUTTON_MARGIN, bool touch = true);
void DrawMeetingButton(Graphics& g, std::string_view str, int x, int y, int w, int index, bool fingerR, bool fingerL,
                       bool touch);
/// Both fingers or none.
void DrawMeetingButton(Graphics& g, std::string_view str, int x, int y, int w, int index, bool finger);
/// In the middle of the view, 96 wide, with both fingers.
void DrawMeetingButton(Graphics& g, std::string_view str, int y, int index);

/// The plate of a menu entry. It registers no touch area.
void DrawMenuButton(Graphics& g, int x, int y, int width, int height, bool isSelect);
/// Only the touch area of an entry.
void DrawSelectCommand(Graphics& g, int x, int y, int width, int height, int index);
/// A tap clicks the key 1 << `key`.
void DrawChatButton(Graphics& g, std::string_view str, int x, int y, int w, int h, int key);
void DrawChatShortcut(Graphics& g, int x, int y);
/// A named yes/no switch. A tap on its free half sets `focus_` to 2 * `index`, plus 1 when it was off.
void DrawSwitchButton(Graphics& g, std::string_view name, int x, int y, bool isOn, int index);
