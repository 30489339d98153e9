#pragma once

#include <concepts>
#include <initializer_list>
#include <string>
#include <utility>

#include "base/Numbers.h"
#include "framework/runtime/text/JString.h"

class InputStream;
class OutputStream;

/// What the geometry values share. Each can be empty, which stands for "none": it then tests false and equals every
/// other empty value of its type. Arithmetic gives values that are not empty.
///
/// Each type has an int and a float form made of one template. Int converts into float by itself, float into int on
/// demand and cut toward zero.
template <class Value, class Number>
struct GeometryValue {
  bool empty_ = false;

  constexpr bool IsEmpty() const { return empty_; }
  constexpr explicit operator bool() const { return !empty_; }

  friend constexpr bool operator==(const Value& a, const Value& b) {
    if (a.empty_ || b.empty_) return a.empty_ == b.empty_;
    return a.Numbers() == b.Numbers();
  }

  // The numbers in their order, defined with the streams. An empty value throws NullReferenceException when it is
  // written, and stays empty when it is read into.
  void Serialize(OutputStream& stream) const;
  void Deserialize(InputStream& stream);

 protected:
  /// "( X:1 Y:2 )", "null" for an empty value.
  std::string Text(std::initializer_list<std::pair<const char*, Number>> numbers) const {
    if (empty_) return "null";
    std::string text = "(";
    for (const auto& [name, number] : numbers) text += std::string(" ") + name + ":" + JString::ValueOf(number);
    return text + " )";
  }
};

/// What may stand beside a value in arithmetic: a float never slips into the int family.
template <class N, class Number>
concept Scalar = std::integral<N> ||(std::floating_point<N>&& std::floating_point<Number>);

template <class To, class From>
constexpr To ConvertNumber(From number) {
  if constexpr (std::floating_point<From> && std::integral<To>) return ToInt(number);
  return static_cast<To>(number);
}

/// By zero an int gives 0 and a float an infinity.
template <class A, class B>
constexpr auto DivideNumber(A a, B b) {
  if constexpr (std::integral<A> && std::integral<B>) {
    return Div(a, b);
  } else {
    return static_cast<float>(a) / static_cast<float>(b);
  }
}
