/*
 * Turns Hindi text in Unicode into the character order and codes of the Chanakya font, and offers
 * two small tests for printable ASCII. The conversion works in place on UTF-16 units: table
 * substitutions alternate with steps that move or join signs. A step works on the form that the
 * one before it left behind, so their order must stay as it is. UnicodeToChanakya wraps this in a
 * cache of its own.
 */
#include <algorithm>
#include <span>

#include "base/Text.h"
#include "framework/language/Language.h"
#include "framework/language/LanguageState.h"

namespace {

struct Substitution {
  std::u16string_view from, to;
};

#include "framework/language/ChanakyaTables.inc"

constexpr char16_t SHORT_I = u'\u093F', VIRAMA = u'\u094D', SHORT_I_GLYPH = u'\u00E7', REPH_GLYPH = u'\u00FC';
constexpr std::u16string_view REPH = u"\u0930\u094D", HALF_KA = u"\u0915\u094D";
/// Ka forms conjuncts with these.
constexpr std::u16string_view NOT_AFTER_HALF_KA = u"\u0930\u0935\u0937";
constexpr std::u16string_view VOWEL_SIGNS =
    u"\u093E\u093F\u0940\u0941\u0942\u0943\u0947\u0948\u094B\u094C\u0902:\u0901\u0945";

bool IsConsonant(char16_t c) { return (c >= u'\u0915' && c <= u'\u0939') || (c >= u'\u0958' && c <= u'\u095F'); }

// Applies the entries in table order, so an earlier entry can create or use up what a later one
// looks for. The search resumes behind the inserted text; an entry whose `to` contains its `from`
// would otherwise replace its own output without end.
void Substitute(std::u16string& text, std::span<const Substitution> table) {
  for (const auto& [from, to] : table) {
    for (std::size_t at = text.find(from); at != text.npos; at = text.find(from, at + to.size())) {
      text.replace(at, from.size(), to);
    }
  }
}

// A step returns false where the text lacks a neighbour that it looks at.

/// The short i is written behind its cluster and drawn in front of it.
bool MoveShortI(std::u16string& text) {
  for (std::size_t at = text.find(SHORT_I); at != text.npos; at = text.find(SHORT_I, at + 1)) {
    if (at == 0) return false;
    // Steps back over pairs of consonant and virama to the start of the cluster. In "स्थि" the
    // sign is at 3, `cluster` goes from 2 to 0, and the glyph lands in front of "स्थ".
    std::size_t cluster = at - 1;
    while (cluster >= 2 && text[cluster - 1] == VIRAMA) cluster -= 2;
    text.erase(at, 1).insert(cluster, 1, SHORT_I_GLYPH);
    if (cluster == 1 && text[0] == VIRAMA) return false;
  }
  return true;
}

bool MakeHalfForms(std::u16string& text) {
  for (const auto& [from, to] : HALF_FORMS) {
    for (std::size_t at = text.find(from); at != text.npos; at = text.find(from, at + 1)) {
      if (at + from.size() == text.size()) return false;
      const char16_t next = text[at + from.size()];
      const bool isConjunct = from == HALF_KA && NOT_AFTER_HALF_KA.find(next) != text.npos;
      // Before anything but a consonant the virama stays visible, so the full form is kept.
      if (IsConsonant(next) && !isConjunct) text.replace(at, from.size(), to);
    }
  }
  return true;
}

/// The reph is written in front of its cluster and drawn behind it.
void MoveReph(std::u16string& text) {
  text += u"  ";  // ends every cluster
  Substitute(text, RA_CONJUNCTS);
  // A pass takes the first reph and moves it behind its cluster wherever the same pair occurs. For
  // "र्क" the cluster is "क", and the glyph then follows it.
  for (std::size_t at; (at = text.find(REPH)) != text.npos && at > 0;) {
    const std::size_t begin = at + REPH.size();
    std::size_t last = text.find_first_not_of(VOWEL_SIGNS, begin);
    while (text[last + 1] == VIRAMA) last += 2;
    const std::u16string cluster = text.substr(begin, last + 1 - begin);
    const std::u16string written = std::u16string(REPH) + cluster, drawn = cluster + REPH_GLYPH;
    Substitute(text, {{{written, drawn}}});
  }
  text.erase(text.size() - 2);
}

bool ConvertToChanakya(std::u16string& text) {
  Substitute(text, NUKTA_LETTERS);
  Substitute(text, SHORT_I_CLUSTERS);
  if (!MoveShortI(text)) return false;
  Substitute(text, CONJUNCTS);
  if (!MakeHalfForms(text)) return false;
  MoveReph(text);
  Substitute(text, LETTERS);
  Substitute(text, GLYPH_ORDER);
  return true;
}

}  // namespace

std::string Language::UnicodeToChanakya(const std::string& text) {
  if (!CheckHindi()) return text;
  const std::shared_ptr<TranslateCache> cache = LanguageState::Current()->chanakyaCache;
  if (std::optional<std::string> known = cache->Get({text})) return std::move(*known);
  std::u16string units = ToUtf16(text);
  const bool isWhole = ConvertToChanakya(units);
  const std::string converted = ToUtf8(units);
  // A conversion that broke off halfway is still returned, but it is not stored.
  if (isWhole) cache->Set({text}, converted);
  return converted;
}

std::optional<std::string> Language::ExtractAlphabet(const std::string& text) {
  std::string letters = text;
  // The bytes of a multi-byte UTF-8 character are 0x80 or higher and drop out as a whole. Spaces
  // go too, while digits and punctuation stay.
  std::erase_if(letters, [](unsigned char c) { return c < '!' || c > '~'; });
  return letters.empty() ? std::nullopt : std::optional(letters);
}

// Unlike ExtractAlphabet this accepts the space. Empty text passes.
bool Language::IsAlphabetOnly(const std::string& text) {
  return std::ranges::all_of(text, [](unsigned char c) { return c >= ' ' && c <= '~'; });
}
