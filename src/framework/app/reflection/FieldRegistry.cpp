/*
 * Finds fields by name and converts text into their values. Numbers and colours go through the
 * number parsers, while booleans and rectangles are taken apart here. Text that is no boolean, or
 * a rectangle that lacks a part, ends in a FormatException.
 */
#include "framework/app/reflection/FieldRegistry.h"

#include <algorithm>
#include <cctype>

#include "framework/graphics/Graphics.h"
#include "framework/runtime/text/NumberText.h"

namespace {

/// The number behind the next "label:", with which the text is used up.
float TakeNumber(std::string_view& text, std::string_view label) {
  // For "x:10 y:20" and the label "x", the text is cut to "10 y:20" and 10 is returned. A missing
  // label makes both searches yield npos, which leads to the exception.
  const std::size_t colon = text.find(':', text.find(label));
  const std::size_t begin = colon == text.npos ? colon : text.find_first_not_of(' ', colon + 1);
  if (begin == text.npos) throw FormatException("rectangle without " + std::string(label));
  text.remove_prefix(begin);
  return JFloat::ParseFloat(text.substr(0, text.find_first_not_of("0123456789.")));
}

}  // namespace

Field* FieldRegistry::Find(std::string_view name) const {
  const auto found = std::ranges::find_if(fields_, [name](const auto& field) { return field->Name() == name; });
  return found == fields_.end() ? nullptr : found->get();
}

namespace field_types {

void Parse(std::string_view text, std::int32_t& value) { value = JInteger::ParseInt(text); }
void Parse(std::string_view text, std::int64_t& value) { value = JLong::ParseLong(text); }
void Parse(std::string_view text, float& value) { value = JFloat::ParseFloat(text); }
void Parse(std::string_view text, double& value) { value = JDouble::ParseDouble(text); }
void Parse(std::string_view text, engine::Color& value) { value = Graphics::ArgbToColor(JInteger::ParseInt(text)); }

void Parse(std::string_view text, bool& value) {
  const auto is = [text](std::string_view word) {
    // Case is ignored but blanks are not: "TRUE" passes, " true" fails.
    return std::ranges::equal(text, word, {}, [](unsigned char letter) { return std::tolower(letter); });
  };
  if (!is("true") && !is("false")) throw FormatException("no boolean: " + std::string(text));
  value = is("true");
}

void Parse(std::string_view text, engine::Rect& value) {
  // The braces guarantee evaluation from left to right, which TakeNumber needs because each call
  // shortens the text. The labels must therefore appear in this order.
  value = {TakeNumber(text, "x"), TakeNumber(text, "y"), TakeNumber(text, "width"), TakeNumber(text, "height")};
}

}  // namespace field_types
