#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/Application.h"
#include "engine/gui/Gui.h"

// Widgets of the GUI pass, for dialogs. They are immediate-mode, declared again in every event, and are laid out when
// their area ends; what stays between events is the focus, the pressed button, the caret and how far a list was
// scrolled. Inside an area they stand below each other, inside a row side by side.
namespace engine::gui {

/// Calls `handle` with the pointer event of this frame, if there is one, and then with Repaint.
void HandleEvents(const std::function<void(GuiEvent)>& handle);
GuiEvent CurrentEvent();

/// How the widgets look unless they are told otherwise. A copy can be changed and handed to a single widget.
struct Skin {
  Style label, button, box, textField;
  Style mainButton;  // for the choice that goes on
};
Skin& DefaultSkin();

/// An area in a window of its own in the middle of the screen, as high as its content. Without a title it has no title
/// bar. `scale` is the size of a design pixel.
void BeginWindow(std::string_view title, float width, float scale);
void EndWindow();

/// Centres its widgets. With a style it gets that background.
void BeginRow(const Style* box = nullptr);
void EndRow();
/// As big as its content, but not above these limits; a finger or the wheel moves what is cut off.
void BeginScroll(const std::string& name, float maxWidth, float maxHeight);
void EndScroll();
void Space(float pixels);

/// Wraps the text to `width`; 0 is as wide as the area. Height 0 is as high as the text.
void TextLabel(std::string_view text, const Style& style, float width = 0, float height = 0);
/// True in the event that clicks it. As wide as its text, but not below `width` nor above `maxWidth`, if they are
/// given.
bool Button(const std::string& name, std::string_view text, const Style& style, float width = 0, float maxWidth = 0);
/// The text as it stands now, edited by keys and input methods while the field has the focus. `maxLength` counts UTF-16
/// units, 0: any.
std::string TextField(const std::string& name, const std::string& text, const Style& style, float width,
                      int maxLength = 0);

/// Gives a button or text field the keyboard; "" takes it away.
void Focus(const std::string& name);
const std::string& Focused();
/// A text field has it: letters are for the text.
bool IsTyping();

/// `text` with line feeds where a line would become wider than `width`.
std::string Wrap(std::string_view text, const Style& style, float width);

}  // namespace engine::gui
