// Part of FieldRegistry.h.

#include <charconv>
#include <type_traits>

#include "base/Exceptions.h"
#include "framework/runtime/JString.h"

namespace field_types {

template <class T>
concept Reference = requires(const T& value) {
  value.get();
};
template <class T>
concept List = !std::is_same_v<T, std::string> && requires(const T& value) {
  value.begin();
};

template <class T>
constexpr std::string_view Name() {
  if constexpr (std::is_same_v<T, bool>) return "Boolean";
  if constexpr (std::is_same_v<T, std::string>) return "String";
  if constexpr (std::is_same_v<T, float>) return "Single";
  if constexpr (std::is_same_v<T, double>) return "Double";
  if constexpr (std::is_integral_v<T> && !std::is_same_v<T, bool>) {
    constexpr std::string_view SIGNED[] = {"SByte", "Int16", "Int32", "", "Int64"};
    constexpr std::string_view UNSIGNED[] = {"Byte", "UInt16", "UInt32", "", "UInt64"};
    return std::is_signed_v<T> ? SIGNED[sizeof(T) / 2] : UNSIGNED[sizeof(T) / 2];
  }
  return List<T> ? "Array" : "Object";
}

template <class T>
std::string ToString(const T& value) {
  if constexpr (std::is_same_v<T, std::string>) return value;
  if constexpr (std::is_same_v<T, bool>) return value ? "True" : "False";
  if constexpr (std::is_arithmetic_v<T> && !std::is_same_v<T, bool>) return std::to_string(value);
  if constexpr (Reference<T>) return value ? "Object" : "null";
  std::string text;
  if constexpr (List<T>) {
    for (const auto& element : value) text += (text.empty() ? "" : ",") + ToString(element);
  }
  return text;
}

template <class T>
void Parse(std::string_view text, T& value) {
  if constexpr (std::is_same_v<T, std::string>) {
    value = text;
  } else if constexpr (std::is_same_v<T, bool>) {
    const bool isTrue = text == "True" || text == "true";
    if (!isTrue && text != "False" && text != "false") throw FormatException("no boolean: " + std::string(text));
    value = isTrue;
  } else if constexpr (std::is_arithmetic_v<T>) {
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    const bool whole = error == std::errc() && end == text.data() + text.size();
    if (!whole) throw FormatException("no number: " + std::string(text));
  } else {
    throw FormatException("un suppoerted type");
  }
}

template <class T>
class TypedField : public Field {
 public:
  TypedField(std::string name, T& field) : name_(std::move(name)), field_(field) {}

  const std::string& Name() const override { return name_; }
  std::string_view TypeName() const override { return field_types::Name<T>(); }
  std::any Get() const override { return field_; }
  bool Equals(const std::any& value) const override { return std::any_cast<const T&>(value) == field_; }
  std::string ToString(const std::any& value) const override {
    return field_types::ToString(std::any_cast<const T&>(value));
  }
  void Parse(std::string_view text) override { field_types::Parse(text, field_); }

  void Set(const std::any& value) override {
    // What holds resources gives them up before it is forgotten.
    if constexpr (requires { field_->Dispose(); }) {
      if (field_ && !std::any_cast<const T&>(value)) field_->Dispose();
    }
    field_ = std::any_cast<const T&>(value);
  }

  bool HasObject() const override {
    if constexpr (Reference<T>) return field_ != nullptr;
    return false;
  }

 private:
  const std::string name_;
  T& field_;
};

}  // namespace field_types

template <class T>
FieldRegistry& FieldRegistry::Add(std::string name, T& field) {
  fields_.push_back(std::make_shared<field_types::TypedField<T>>(std::move(name), field));
  return *this;
}
