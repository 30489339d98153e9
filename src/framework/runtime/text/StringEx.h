#pragma once

#include <string>
#include <string_view>

#include "base/Array.h"

/// Text operations that count UTF-16 units, as layouts and stored lengths do. An index outside the text throws.
class StringEx {
 public:
  /// Every unit that counts as white space.
  static constexpr std::u16string_view WHITE_SPACE =
      u"\t\n\v\f\r \x85\u00A0\u1680\u2000\u2001\u2002\u2003\u2004\u2005\u2006\u2007\u2008\u2009\u200A\u2028\u2029"
      u"\u202F\u205F\u3000";

  static int Length(std::string_view text);
  static char16_t CharAt(std::string_view text, int index);
  /// From `beginIndex` up to but not including `endIndex`. A cut inside a surrogate pair moves in front of it.
  static std::string SubstringJ(std::string_view text, int beginIndex, int endIndex);
  static std::string SubstringJ(std::string_view text, int beginIndex);

  /// -1 when there is none.
  static int IndexOf(std::string_view text, char16_t unit, int fromIndex = 0);
  static int LastIndexOf(std::string_view text, char16_t unit);
  /// Searches backwards from `fromIndex`.
  static int LastIndexOf(std::string_view text, char16_t unit, int fromIndex);
  static bool StartsWith(std::string_view text, std::string_view prefix, int offset);

  static bool EqualsIgnoreCase(std::string_view text, std::string_view other);
  static std::string ToLowerCase(std::string_view text);
  static std::string ToUpperCase(std::string_view text);

  /// In "UTF-8", without a mark, or "Shift_JIS".
  static Bytes GetBytes(std::string_view text, std::string_view encoding = "UTF-8");
};
