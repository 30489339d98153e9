/*
 * Turns typed input into changes of a UTF-8 text. Apply splits the input into characters and sends
 * control codes to Edit and the rest to Insert; both first settle what a marked text means for
 * them. The caret is a byte offset kept on the boundary of a character, which Before and After
 * find by skipping continuation bytes.
 */
#include "engine/gui/TextEdit.h"

#include "base/Text.h"
#include "engine/input/InputLatch.h"

namespace engine {

namespace {

bool IsContinuation(char c) { return (c & 0xC0) == 0x80; }

}  // namespace

void TextEdit::Apply(std::string_view typing, int maxLength) {
  for (std::size_t position = 0; position < typing.size();) {
    const std::size_t start = position;
    const char32_t character = NextCharacter(typing, position);
    if (character < ' ' || character == 127) {
      Edit(typing[start]);
    } else {
      Insert(typing.substr(start, position - start), maxLength);
    }
  }
}

void TextEdit::EraseMarked() {
  if (marked) *this = {};
}

void TextEdit::Insert(std::string_view character, int maxLength) {
  EraseMarked();
  // Checked after the marked text is gone, so its length no longer counts. A character beyond
  // U+FFFF needs two units: with one left it is dropped whole.
  if (maxLength > 0 && ToUtf16(text).size() + ToUtf16(character).size() > static_cast<std::size_t>(maxLength)) return;
  text.insert(caret, character);
  caret += character.size();
}

void TextEdit::Edit(char key) {
  const auto edit = static_cast<EditKey>(key);
  if (marked && (edit == EditKey::Backspace || edit == EditKey::Delete)) return EraseMarked();
  // A marked text counts as one piece: Left goes to its start, Right to its end.
  const std::size_t before = marked ? 0 : Before(), after = marked ? text.size() : After();
  marked = edit == EditKey::All;
  switch (edit) {
    case EditKey::Left:
      caret = before;
      break;
    case EditKey::Right:
      caret = after;
      break;
    case EditKey::Home:
      caret = 0;
      break;
    case EditKey::End:
    case EditKey::All:
      caret = text.size();
      break;
    case EditKey::Backspace:
      text.erase(before, caret - before);
      caret = before;
      break;
    case EditKey::Delete:
      text.erase(caret, after - caret);
      break;
  }
}

std::size_t TextEdit::Before() const {
  // With the bytes 61 C3 A9 and the caret at 3, it steps over A9 and stops at 1, before the é.
  std::size_t position = caret;
  while (position > 0 && IsContinuation(text[--position])) continue;
  return position;
}

std::size_t TextEdit::After() const {
  std::size_t position = caret;
  if (position < text.size()) ++position;
  while (position < text.size() && IsContinuation(text[position])) ++position;
  return position;
}

}  // namespace engine
