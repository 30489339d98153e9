/*
 * Cuts a line into fields once, then hands them out in order as texts, numbers or arrays. Every
 * read goes through Next, which alone moves the position.
 */
#include "game/data/tables/StringArrayStream.h"

#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringUtil.h"

StringArrayStream::StringArrayStream(std::string_view line, std::string_view separator)
    : fields_(StringUtil::Cut(line, separator)) {}

// A negative count has no text field after it, so nothing more is consumed, whereas a count of 0
// still uses up its field. Surplus texts are dropped: 2 and then a&b&c gives a and b.
Array<std::string> StringArrayStream::GetJoinedStrings() {
  const int count = Get<int>();
  if (count < 0) return {};
  Array<std::string> texts = StringUtil::Split(Next(), "&");
  if (texts.Length() < count) throw FormatException("fewer than " + std::to_string(count) + " joined texts");
  texts.resize(static_cast<std::size_t>(count));
  return texts;
}

Array<std::string> StringArrayStream::GetLines() { return StringUtil::Cut(Next(), "<br>"); }

const std::string& StringArrayStream::Next() {
  if (AtEnd()) throw FormatException("the line ends after " + std::to_string(pos_) + " fields");
  return fields_[pos_++];
}

int StringArrayStream::ReadCount(bool nested) {
  const int count = Get<int>();
  if (count < 0 && !nested) return 0;
  // Each element takes up at least one field, so a count above the remaining fields can't be right
  // and is refused before the array is allocated. Only an outermost array may have a negative
  // count.
  if (count < 0 || count > fields_.Length() - pos_) {
    throw FormatException("array of " + std::to_string(count) + " in field " + std::to_string(pos_));
  }
  return count;
}

void StringArrayStream::ReadField(std::string& text, bool) { text = Next(); }
// Values outside the range wrap: 300 becomes 44.
void StringArrayStream::ReadField(std::int8_t& number, bool) { number = static_cast<std::int8_t>(Get<int>()); }
void StringArrayStream::ReadField(std::int16_t& number, bool) { number = JShort::ParseShort(Next()); }
void StringArrayStream::ReadField(std::int32_t& number, bool) { number = JInteger::ParseInt(Next()); }
void StringArrayStream::ReadField(std::int64_t& number, bool) { number = JLong::ParseLong(Next()); }
