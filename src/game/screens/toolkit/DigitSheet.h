#pragma once

#include <functional>
#include <optional>
#include <string_view>

class Seb;

/// Lays a number out on a sheet whose frames 0 to 9 are the digits and the others signs and units (Digits::UnitTypes).
class DigitSheet {
 public:
  /// As the number of a sheet without rules of its own.
  static constexpr int PLAIN = -1;

  /// A frame, and its place seen from the top left of the number.
  struct Glyph {
    int frame, x, y;
    bool operator==(const Glyph&) const = default;
  };
  using Visitor = std::function<void(Glyph)>;

  /// `number` is that of a common sheet. `padding` follows every character; `addWidth` widens the step of the digits.
  DigitSheet(Seb& seb, int number, int padding, int addWidth);

  /// Whether frame 25 is a decimal point. Other common sheets show a comma for it.
  static bool HasPoint(int number);

  int Measure(std::string_view text) const;
  int GetHeight() const { return height_; }
  /// All but the commas. A space ends the number.
  void PlaceCharacters(std::string_view text, const Visitor& visit) const;
  void PlaceCommas(std::string_view text, const Visitor& visit) const;

 private:
  struct Placement {
    Glyph glyph;  // seen from the pen
    int advance;
  };

  int MeasureSign(char32_t sign) const;
  /// None for a character that no sheet has.
  std::optional<Placement> Place(char32_t character) const;

  Seb& seb_;
  int number_, padding_;
  int step_, height_;  // of a digit
  int commaRoom_;
};
