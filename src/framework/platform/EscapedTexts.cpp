#include "framework/platform/EscapedTexts.h"

#include <string_view>

EscapedTexts::Texts EscapedTexts::Read(const std::optional<std::string>& source) {
  if (!source) return {};
  const std::string& list = *source;
  Texts texts(1);
  for (std::size_t i = 0; i < list.size(); ++i) {
    const char c = list[i];
    if (c == ',') {
      texts.emplace_back();
    } else if (c == '"') {
      // Both quotes: the first one makes an empty text of an absent one.
      if (!texts.back()) texts.back().emplace();
    } else {
      const bool escaped = c == '\\' && i + 1 < list.size();
      if (!texts.back()) texts.back().emplace();
      *texts.back() += escaped ? list[++i] : c;
    }
  }
  return texts;
}
