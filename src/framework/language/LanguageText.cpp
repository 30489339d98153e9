/*
 * Helpers that take language codes, numbers, tags and packaged files apart for the readers of
 * language data. They keep no state of their own. ReadPackagedText and DecodeText strip carriage
 * returns, so that their callers can cut lines at line feeds alone.
 */
#include "framework/language/LanguageText.h"

#include <charconv>

#include "framework/io/storage/Storage.h"
#include "framework/runtime/text/StringUtil.h"

namespace lang {

std::string BaseOf(std::string_view code) { return std::string(code.substr(0, code.find('-'))); }

std::optional<int> TryParseInt(std::string_view text) {
  text = StringUtil::Trim(text);
  // from_chars takes a minus but no plus, so a plus is dropped first. "+-5" keeps its plus and
  // therefore fails.
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  int value = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  // The whole text has to be used up: "12a" gives none, and so does an empty text.
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  return value;
}

std::string_view TrimAny(std::string_view text, std::string_view characters) {
  const std::size_t begin = text.find_first_not_of(characters);
  if (begin == text.npos) return {};
  return text.substr(begin, text.find_last_not_of(characters) + 1 - begin);
}

std::string Join(const Array<std::string>& pieces, std::string_view separator) {
  std::string text;
  for (int i = 0; i < pieces.Length(); ++i) text.append(i > 0 ? separator : "").append(pieces[i]);
  return text;
}

std::string WithBreakTags(std::string_view text) {
  // The pairs go first; otherwise each would leave its carriage return in front of the tag.
  return StringUtil::Replace(StringUtil::Replace(text, "\r\n", "<br>"), "\n", "<br>");
}

std::size_t PositionTagLength(std::string_view text) {
  const std::size_t end = text.starts_with("<po=") ? text.find('>') : text.npos;
  // In "<po=1>Hi" the bracket is at 5, so the length is 6. A tag that is never closed counts as
  // none.
  return end == text.npos ? 0 : end + 1;
}

std::string_view WithoutPositionTags(std::string_view text) {
  while (const std::size_t length = PositionTagLength(text)) text.remove_prefix(length);
  while (text.ends_with(POSITION_END)) text.remove_suffix(POSITION_END.size());
  return text;
}

std::optional<Bytes> ReadPackaged(const std::string& file) {
  return Storage::Read(Storage::MEDIA_RESOURCE, false, file);
}

std::optional<std::string> ReadPackagedText(const std::string& file) {
  const std::optional<Bytes> content = ReadPackaged(file);
  if (!content) return std::nullopt;
  std::string text = StringUtil::GetString(*content);
  std::erase(text, '\r');
  return text;
}

std::string DecodeText(std::span<const std::uint8_t> bytes) {
  std::string text = JString::New(bytes);
  std::erase(text, '\r');
  return text;
}

}  // namespace lang
