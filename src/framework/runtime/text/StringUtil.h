#pragma once

#include <cstdint>
#include <optional>
#include <ranges>
#include <span>
#include <string>
#include <string_view>

#include "base/Array.h"
#include "framework/runtime/text/JString.h"

class InputStream;

/// The text toolbox: tables and lists in texts, numbered places in translations, columns, unknown encodings.
class StringUtil {
 public:
  /// An empty text has no pieces. `trim` cuts blanks and control characters off each piece; with `escape` a "\" before
  /// the separator makes it part of the piece, and each piece goes through Escape.
  static Array<std::string> Split(std::string_view text, std::string_view separator, bool trim, bool excludeZeroLength,
                                  bool escape);
  /// The pieces as they stand, empty ones too. An empty text has none.
  static Array<std::string> Cut(std::string_view text, std::string_view separator) {
    return Split(text, separator, false, false, false);
  }
  /// Trimmed pieces, empty ones only without `zeroSkip`.
  static Array<std::string> Split(std::string_view text, std::string_view separator, bool zeroSkip = false);
  static Array<int> SplitIntegers(std::string_view text, std::string_view separator);
  /// The lines of a text file in UTF-8.
  static Array<std::string> LoadStringArray(std::span<const std::uint8_t> content, bool zeroSkip = false);
  /// The same for the rest of a stream. Defined with the streams.
  static Array<std::string> LoadStringArray(InputStream& stream, bool zeroSkip = false);
  /// The same for a file of a pack; none when the pack doesn't have it.
  template <class Jar>
  static std::optional<Array<std::string>> LoadStringArray(const Jar& jar, const std::string& fileName,
                                                           bool zeroSkip = false);

  /// Without blanks and control characters at its ends.
  static std::string_view Trim(std::string_view text);
  /// Resolves "\t", "\n" and "\\"; any other escape vanishes.
  static std::string Escape(std::string_view text);
  /// Text that was put in isn't searched again.
  static std::string Replace(std::string_view text, std::string_view from, std::string_view to);
  /// Puts the translations of the arguments, which tabs separate, into "<0>", "<1>" and so on.
  static std::string Replace(std::string_view text, std::string_view arguments);
  /// Set at start: a name that ends in "さん" doesn't get a second one from the text around it.
  static bool SanSanRemove;

  /// Arguments are what JString::ValueOf takes, or ranges, which count as if they stood there one by one. An absent one
  /// leaves its separator only.
  template <class... Arguments>
  static std::string Join(std::string_view separator, const Arguments&... arguments);
  /// The same behind what `text` holds already.
  template <class... Arguments>
  static void Join(std::string* text, std::string_view separator, const Arguments&... arguments);

  /// Pads to a width of `length` UTF-8 bytes, which is how layouts measure; `left` puts the text first. Never cuts.
  static std::string FormatString(std::string_view text, int length, char32_t padding = ' ', bool left = false);
  static std::string FormatString(std::int64_t value, int length, char32_t padding = ' ', bool left = false);
  static std::string Format(std::int64_t value, int length, char32_t padding = ' ', bool left = false);

  /// Letters, digits and signs in their full-width form; the blank stays.
  static std::string ToWideString(std::string_view text);

  /// "UTF-8" for well-formed UTF-8, else "Shift_JIS" when it can be read so, else "UTF-8".
  static std::string_view GetCode(std::span<const std::uint8_t> bytes);
  /// The text in whichever of the two encodings it is. Never fails.
  static std::string GetString(std::span<const std::uint8_t> bytes);

 private:
  template <class T>
  static void AppendOne(std::string& text, std::string_view separator, const T& value);
};

template <class Jar>
std::optional<Array<std::string>> StringUtil::LoadStringArray(const Jar& jar, const std::string& fileName,
                                                              bool zeroSkip) {
  const auto content = jar.GetData(fileName);
  if (!content) return std::nullopt;
  return LoadStringArray(*content, zeroSkip);
}

template <class... Arguments>
std::string StringUtil::Join(std::string_view separator, const Arguments&... arguments) {
  std::string text;
  Join(&text, separator, arguments...);
  return text;
}

template <class... Arguments>
void StringUtil::Join(std::string* text, std::string_view separator, const Arguments&... arguments) {
  (AppendOne(*text, separator, arguments), ...);
}

template <class T>
void StringUtil::AppendOne(std::string& text, std::string_view separator, const T& value) {
  constexpr bool isText = std::is_convertible_v<const T&, std::string_view>;
  if constexpr (!isText && std::ranges::range<T>) {
    for (const auto& element : value) AppendOne(text, separator, element);
  } else {
    if (!text.empty()) text += separator;
    if constexpr (isText) {
      text += std::string_view(value);
    } else if constexpr (requires { *value; }) {
      if (value) AppendOne(text, {}, *value);
    } else {
      text += JString::ValueOf(value);
    }
  }
}
