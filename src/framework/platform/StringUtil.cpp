/*
 * Packs lists of texts, up to three levels deep, into one string and takes such strings apart.
 * Join calls itself for each level until a single text is left for Escape. The reading functions
 * share ReadPieces: each splits at its own separator and leaves the pieces to the function one
 * level below.
 */
#include "framework/platform/StringUtil.h"

#include "engine/device/EscapedList.h"

namespace native {

namespace {

std::string Join(const StringUtil::Text& text, std::string_view /*separators*/) { return StringUtil::Escape(text); }

/// `separators` holds one for each level, the outermost first.
template <class Element>
std::string Join(const std::vector<Element>& elements, std::string_view separators) {
  std::string joined;
  for (const Element& element : elements) {
    // Compares places, not values, so equal texts are still separated and none comes before the
    // first.
    if (&element != elements.data()) joined += separators.front();
    joined += Join(element, separators.substr(1));
  }
  return joined;
}

template <class Read>
auto ReadPieces(const StringUtil::Text& source, char separator, Read read) {
  std::vector<decltype(read(std::string()))> elements;
  // Null gives an empty list, but an empty string gives one piece, which GetStrArray turns into
  // one entry without a text.
  if (!source) return elements;
  for (const std::string& piece : StringUtil::Split(*source, separator)) elements.push_back(read(piece));
  return elements;
}

}  // namespace

std::string StringUtil::Escape(const Text& text) { return engine::EscapedList({&text, 1}); }

StringUtil::Text StringUtil::Unescape(std::string_view piece) {
  // An empty piece means null. An empty text still has its two enclosing characters, which the
  // loop leaves out.
  if (piece.empty()) return std::nullopt;
  std::string text;
  for (std::size_t i = 1; i + 1 < piece.size(); ++i) {
    // Drops the escape and takes the next character as it is, even if that is an escape itself.
    if (ESCAPES.find(piece[i]) != ESCAPES.npos) ++i;
    text += piece[i];
  }
  return text;
}

std::vector<std::string> StringUtil::Split(std::string_view source, char separator) {
  std::vector<std::string> pieces(1);
  bool escaped = false;
  for (const char c : source) {
    if (c == separator && !escaped) {
      pieces.emplace_back();
    } else {
      // Backslashes stay in the piece, because the splits of the levels below still need them.
      pieces.back() += c;
    }
    // Of two backslashes the first escapes the second, so a separator after the pair does split.
    escaped = !escaped && c == '\\';
  }
  return pieces;
}

std::string StringUtil::GetString(const Texts& texts) { return Join(texts, ","); }
std::string StringUtil::GetString(const std::vector<Texts>& texts) { return Join(texts, ",&"); }
std::string StringUtil::GetString(const std::vector<std::vector<Texts>>& texts) { return Join(texts, ",&@"); }

StringUtil::Texts StringUtil::GetStrArray(const Text& source) { return ReadPieces(source, ',', Unescape); }

std::vector<StringUtil::Texts> StringUtil::GetStrArray2(const Text& source) {
  return ReadPieces(source, '&', GetStrArray);
}

std::vector<std::vector<StringUtil::Texts>> StringUtil::GetStrArray3(const Text& source) {
  return ReadPieces(source, '@', GetStrArray2);
}

}  // namespace native
