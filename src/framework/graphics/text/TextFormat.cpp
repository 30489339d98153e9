/*
 * Parses a comma-separated hint once, in the constructor, and then applies it to the coordinates
 * and anchors that callers pass in. A field that is missing or empty leaves the caller's value as
 * it is.
 */
#include "framework/graphics/text/TextFormat.h"

#include "base/Numbers.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

// The bits of Graphics' anchors
constexpr int HORIZONTAL = 1 | 2 | 4, VERTICAL = 16 | 32 | 64;

}  // namespace

TextFormat::TextFormat(std::string_view format) {
  const Array<std::string> fields = StringUtil::Split(format, ",");
  const auto field = [&](int index) { return index < fields.Length() ? fields[index] : ""; };
  if (!field(0).empty()) font_ = JInteger::ParseInt(field(0));
  x_ = ParseElement(field(1));
  y_ = ParseElement(field(2));
  if (!field(3).empty()) anchor_ = JInteger::ParseInt(field(3));
}

std::optional<TextFormat::Element> TextFormat::ParseElement(std::string_view field) {
  if (field.empty()) return std::nullopt;
  // A leading minus is an operation: "-5" subtracts five and can't set the coordinate to -5.
  const bool changes = std::string_view("+-*/").find(field[0]) != std::string_view::npos;
  const float value = JFloat::ParseFloat(field.substr(changes ? 1 : 0));
  // Tenths hold one decimal: "+1.5" is stored as '+' and 15.
  return Element{changes ? field[0] : '=', ToInt(value * 10)};
}

float TextFormat::GetXY(float basis, const std::optional<Element>& element) {
  if (!element) return basis;
  const float value = static_cast<float>(element->tenths) / 10;
  switch (element->operation) {
    case '+':
      return basis + value;
    case '-':
      return basis - value;
    case '*':
      return basis * value;
    case '/':
      return basis / value;
    default:
      return value;
  }
}

int TextFormat::GetAnchor(int anchor) const {
  if (anchor_ == -1) return anchor;
  // Clears just the groups that anchor_ fills: 1 | 16 with an anchor_ of 2 becomes 2 | 16.
  if (anchor_ & HORIZONTAL) anchor &= ~HORIZONTAL;
  if (anchor_ & VERTICAL) anchor &= ~VERTICAL;
  return anchor | anchor_;
}
