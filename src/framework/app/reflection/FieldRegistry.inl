// Part of FieldRegistry.h.

#include <charconv>
#include <cstdint>
#include <type_traits>

#include "base/Exceptions.h"
#include "engine/render/Geometry.h"

namespace field_types {

template <class T>
concept Scalar = std::is_arithmetic_v<T> || std::is_same_v<T, std::string>;
template <class T>
concept List = Scalar<typename T::value_type> && std::is_base_of_v<std::vector<typename T::value_type>, T>;
template <class T>
concept Reference = std::is_pointer_v<T> || std::is_convertible_v<T, std::shared_ptr<const void>>;

template <class T>
std::string Name() {
  if constexpr (List<T>) return Name<typename T::value_type>() + "[]";
  if constexpr (std::is_same_v<T, bool>) return "Boolean";
  if constexpr (std::is_same_v<T, std::string>) return "String";
  if constexpr (std::is_floating_point_v<T>) return std::is_same_v<T, float> ? "Single" : "Double";
  if constexpr (std::is_integral_v<T>) {
    if (sizeof(T) == 1) return std::is_signed_v<T> ? "SByte" : "Byte";
    return (std::is_signed_v<T> ? "Int" : "UInt") + std::to_string(sizeof(T) * 8);
  }
  return "Object";
}

template <class T>
std::string ToString(const T& value) {
  if constexpr (std::is_same_v<T, std::string>) {
    return value;
  } else if constexpr (std::is_same_v<T, bool>) {
    return value ? "True" : "False";
  } else if constexpr (std::is_arithmetic_v<T>) {
    char digits[32];
    return {digits, std::to_chars(digits, std::end(digits), +value).ptr};
  } else if constexpr (List<T>) {
    std::string text;
    for (const auto& element : value) text += "," + ToString(element);
    return text.erase(0, 1);
  } else if constexpr (Reference<T>) {
    return value ? "Object" : "null";
  } else {
    return "Object";
  }
}

void Parse(std::string_view text, std::int32_t& value);
void Parse(std::string_view text, std::int64_t& value);
void Parse(std::string_view text, float& value);
void Parse(std::string_view text, double& value);
void Parse(std::string_view text, bool& value);
inline void Parse(std::string_view text, std::string& value) { value = text; }
/// "(x:1, y:2, width:3.5, height:4)"
void Parse(std::string_view text, engine::Rect& value);
/// ARGB as one decimal number.
void Parse(std::string_view text, engine::Color& value);
void Parse(std::string_view /*text*/, auto& /*value*/) { throw FormatException("un suppoerted type"); }

template <class T>
class TypedField : public Field {
 public:
  TypedField(std::string name, T& field) : name_(std::move(name)), field_(field) {}

  const std::string& Name() const override { return name_; }
  std::string TypeName() const override { return field_types::Name<T>(); }
  bool IsPlain() const override { return Scalar<T> || List<T>; }
  bool IsNull() const override {
    if constexpr (Reference<T>) return field_ == nullptr;
    return false;
  }

  std::any Get() const override { return field_; }
  void Set(const std::any& value) override { field_ = Cast(value); }
  bool Equals(const std::any& value) const override {
    if constexpr (Scalar<T> || List<T> || Reference<T>) return Cast(value) == field_;
    return false;
  }
  std::string ToString(const std::any& value) const override { return field_types::ToString(Cast(value)); }
  void Parse(std::string_view text) override { field_types::Parse(text, field_); }

 private:
  static const T& Cast(const std::any& value) { return std::any_cast<const T&>(value); }

  const std::string name_;
  T& field_;
};

}  // namespace field_types

template <class T>
FieldRegistry& FieldRegistry::Add(std::string name, T& field) {
  fields_.push_back(std::make_shared<field_types::TypedField<T>>(std::move(name), field));
  return *this;
}
