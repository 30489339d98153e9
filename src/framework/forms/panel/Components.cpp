/*
 * Prepares the texts of the panel's parts: captions are translated, a button's is then also made a
 * soft label, and an edit box loses its backspace characters.
 */
#include "framework/forms/panel/Components.h"

#include "framework/language/Language.h"

namespace fep {

Label::Label(const std::string& text) : text_(Language::TranslateText(text, true)) {}

Button::Button(const std::string& text) : label_(Language::TranslateSoftLabel(Language::TranslateText(text, true))) {}

TextBox::TextBox(std::string text) : text_(std::move(text)) { std::erase(text_, '\b'); }

}  // namespace fep
