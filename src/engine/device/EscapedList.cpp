/*
 * An absent text leaves only its comma: a, nothing, b give "a",,"b", while an empty text still
 * gets its two quotes; an empty span gives an empty string.
 */
#include "engine/device/EscapedList.h"

#include <string_view>

namespace engine {

std::string EscapedList(std::span<const std::optional<std::string>> texts) {
  constexpr std::string_view SPECIAL = ",&@\\";
  std::string list;
  for (const std::optional<std::string>& text : texts) {
    if (&text != texts.data()) list += ',';
    if (!text) continue;
    list += '"';
    for (const char c : *text) {
      if (SPECIAL.find(c) != SPECIAL.npos) list += '\\';
      list += c;
    }
    list += '"';
  }
  return list;
}

}  // namespace engine
