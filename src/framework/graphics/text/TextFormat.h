#pragma once

#include <optional>
#include <string_view>

/// Nudges a translated text where it would not fit: "size,x,y,anchor", each field optional. x and y set the coordinate
/// or change it with + - * /: "10,,+2" is size 10, two lower. Callers leave it out in Japanese, for which layouts are
/// made.
class TextFormat {
 public:
  TextFormat() = default;
  /// Throws FormatException when a field is no number.
  explicit TextFormat(std::string_view format);
  static TextFormat Create(std::string_view format) { return TextFormat(format); }
  void Init(std::string_view format) { *this = TextFormat(format); }

  /// It changes nothing.
  bool IsPlain() const { return font_ == -1 && !x_ && !y_ && anchor_ == -1; }
  /// -1: the caller's.
  int GetFont() const { return font_; }
  float GetX(float x) const { return GetXY(x, x_); }
  float GetY(float y) const { return GetXY(y, y_); }
  /// Replaces the horizontal or the vertical part, or both.
  int GetAnchor(int anchor) const;

 private:
  struct Element {
    char operation;  // '=', '+', '-', '*', '/'
    int tenths;
  };
  static std::optional<Element> ParseElement(std::string_view field);
  static float GetXY(float basis, const std::optional<Element>& element);

  int font_ = -1;
  std::optional<Element> x_, y_;
  int anchor_ = -1;
};
