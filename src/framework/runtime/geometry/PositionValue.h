/*
 * Gives its derived types their operators without knowing their fields. The binary operators read
 * both operands through Numbers() and build a new Value in Combine, while ++ and -- change the
 * operand in place through Step and Set. A derived type therefore needs Numbers() with three
 * elements, a constructor from three numbers and a Set with three.
 */
#pragma once

#include "framework/runtime/geometry/GeometryValue.h"

/// Arithmetic of values with three numbers: with another value number by number, with a single one on each.
template <class Value, class Number>
struct PositionValue : GeometryValue<Value, Number> {
  friend constexpr Value operator+(const Value& a, const Value& b) {
    return Combine(a, b, [](Number m, Number n) { return m + n; });
  }
  friend constexpr Value operator-(const Value& a, const Value& b) {
    return Combine(a, b, [](Number m, Number n) { return m - n; });
  }
  friend constexpr Value operator*(const Value& a, const Value& b) {
    return Combine(a, b, [](Number m, Number n) { return m * n; });
  }
  friend constexpr Value operator/(const Value& a, const Value& b) {
    return Combine(a, b, [](Number m, Number n) { return DivideNumber(m, n); });
  }

  // The single number reaches the third one too: Point(1, 2, 3) + 1 is (2, 3, 4).
  friend constexpr Value operator+(const Value& a, Scalar<Number> auto n) { return a + Value(n, n, n); }
  friend constexpr Value operator-(const Value& a, Scalar<Number> auto n) { return a - Value(n, n, n); }
  friend constexpr Value operator*(const Value& a, Scalar<Number> auto n) { return a * Value(n, n, n); }
  friend constexpr Value operator/(const Value& a, Scalar<Number> auto n) { return a / Value(n, n, n); }
  // Goes through Combine like the rest, so even +a of an empty value comes out not empty.
  friend constexpr Value operator+(const Value& a) { return a * 1; }
  friend constexpr Value operator-(const Value& a) { return a * -1; }

  // Assigns a newly built value, flag included: a copy of Null += Point(1, 2, 3) ends as a plain
  // (1, 2, 3).
  friend constexpr Value& operator+=(Value& a, const auto& b) { return a = a + b; }
  friend constexpr Value& operator-=(Value& a, const auto& b) { return a = a - b; }
  friend constexpr Value& operator*=(Value& a, const auto& b) { return a = a * b; }
  friend constexpr Value& operator/=(Value& a, const auto& b) { return a = a / b; }
  // These leave an empty value empty.
  friend constexpr Value& operator++(Value& a) { return Step(a, 1); }
  friend constexpr Value& operator--(Value& a) { return Step(a, -1); }

 private:
  static constexpr Value& Step(Value& a, Number step) {
    const auto n = a.Numbers();
    a.Set(n[0] + step, n[1] + step, n[2] + step);
    return a;
  }
  // Passes no empty flag on, so the result takes the constructor's default, false.
  static constexpr Value Combine(const Value& a, const Value& b, auto operation) {
    const auto m = a.Numbers(), n = b.Numbers();
    return Value(operation(m[0], n[0]), operation(m[1], n[1]), operation(m[2], n[2]));
  }
};
