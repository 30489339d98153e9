#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace native {

/// Several texts as one, the form in which the device hands them over: each in double quotes with a backslash before
/// the ESCAPES; an absent one is nothing at all.
class StringUtil {
 public:
  using Text = std::optional<std::string>;
  using Texts = std::vector<Text>;
  static constexpr std::string_view ESCAPES = ",&@\\";

  static std::string Escape(const Text& text);
  static Text Unescape(std::string_view piece);
  /// At every separator without a backslash before it. The pieces keep their backslashes and quotes.
  static std::vector<std::string> Split(std::string_view source, char separator);

  // To the device: "," parts the outermost level, "&" the next, "@" the third.
  static std::string GetString(const Texts& texts);
  static std::string GetString(const std::vector<Texts>& texts);
  static std::string GetString(const std::vector<std::vector<Texts>>& texts);

  // From the device, which nests the other way round: "," parts the innermost level. Empty only without a source.
  static Texts GetStrArray(const Text& source);
  static std::vector<Texts> GetStrArray2(const Text& source);
  static std::vector<std::vector<Texts>> GetStrArray3(const Text& source);
};

}  // namespace native
