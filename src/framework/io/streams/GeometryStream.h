/*
 * Converts geometry values to and from bytes by way of the numbers that each type lists. Reading
 * fills such a list and builds the value from it; writing goes through the list in the same order.
 * ReadGeometry and WriteGeometry put a mark for empty values on top of this, which vectors go
 * without.
 */
#pragma once

#include <tuple>

#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/geometry/CylinderF.h"
#include "framework/runtime/geometry/Location.h"
#include "framework/runtime/geometry/RectF.h"
#include "framework/runtime/geometry/SizeF.h"
#include "framework/runtime/geometry/Vector3D.h"
#include "framework/runtime/math/FixedFloat.h"

/// How the value types are encoded in saves, records and answers of the service: as their numbers, in order.
namespace StreamUtil {

/// An empty value has this in place of each number. A float holds 123456792.
inline constexpr std::int32_t INT_NULL = 123456789;
// Floats of this size lie 8 apart, so the number is rounded up by 3.
inline constexpr float FLOAT_NULL = static_cast<float>(INT_NULL);
inline constexpr double DOUBLE_NULL = INT_NULL;

// The overloads choose the encoding by the element type, so ReadNumbers and WriteNumbers serve
// ints and floats alike.
inline void ReadNumber(InputStream& stream, std::int32_t& number) { number = ReadInt(stream); }
inline void ReadNumber(InputStream& stream, float& number) { number = ReadFloat(stream); }
inline void WriteNumber(OutputStream& stream, std::int32_t number) { WriteInt(stream, number); }
inline void WriteNumber(OutputStream& stream, float number) { WriteFloat(stream, number); }

template <class Value>
Value ReadNumbers(InputStream& stream) {
  // The default value only provides the count and type of the numbers; each one is overwritten.
  auto numbers = Value().Numbers();
  for (auto& number : numbers) ReadNumber(stream, number);
  // The constructor must take the numbers in the order in which Numbers() lists them.
  return std::make_from_tuple<Value>(numbers);
}
template <class Value>
void WriteNumbers(OutputStream& stream, const Value& value) {
  for (const auto number : value.Numbers()) WriteNumber(stream, number);
}

template <class Value>
Value EmptyMark() {
  auto numbers = Value().Numbers();
  // The cast rounds for float types just as FLOAT_NULL does, so the mark equals what was stored.
  numbers.fill(static_cast<typename decltype(numbers)::value_type>(INT_NULL));
  return std::make_from_tuple<Value>(numbers);
}

template <class Value>
Value ReadGeometry(InputStream& stream) {
  const Value value = ReadNumbers<Value>(stream);
  // The value is compared as a whole, not number by number.
  return value == EmptyMark<Value>() ? Value::Null : value;
}
template <class Value>
void WriteGeometry(OutputStream& stream, const Value& value) {
  // An empty value loses its own numbers here and is read back as Value::Null.
  WriteNumbers(stream, value.IsEmpty() ? EmptyMark<Value>() : value);
}

// Pointers to functions, fixed at compile time. A further type needs Numbers(), IsEmpty(), Null, a
// comparison and a constructor from its numbers.
inline constexpr auto ReadPoint = ReadGeometry<Point>;
inline constexpr auto ReadPointF = ReadGeometry<PointF>;
inline constexpr auto ReadLocation = ReadGeometry<Location>;
inline constexpr auto ReadSize = ReadGeometry<Size>;
inline constexpr auto ReadSizeF = ReadGeometry<SizeF>;
inline constexpr auto ReadRect = ReadGeometry<Rect>;
inline constexpr auto ReadRectF = ReadGeometry<RectF>;
inline constexpr auto ReadCircle = ReadGeometry<Circle>;
inline constexpr auto ReadCircleF = ReadGeometry<CircleF>;
inline constexpr auto ReadCylinder = ReadGeometry<Cylinder>;
inline constexpr auto ReadCylinderF = ReadGeometry<CylinderF>;

inline constexpr auto WritePoint = WriteGeometry<Point>;
inline constexpr auto WritePointF = WriteGeometry<PointF>;
inline constexpr auto WriteLocation = WriteGeometry<Location>;
inline constexpr auto WriteSize = WriteGeometry<Size>;
inline constexpr auto WriteSizeF = WriteGeometry<SizeF>;
inline constexpr auto WriteRect = WriteGeometry<Rect>;
inline constexpr auto WriteRectF = WriteGeometry<RectF>;
inline constexpr auto WriteCircle = WriteGeometry<Circle>;
inline constexpr auto WriteCircleF = WriteGeometry<CircleF>;
inline constexpr auto WriteCylinder = WriteGeometry<Cylinder>;
inline constexpr auto WriteCylinderF = WriteGeometry<CylinderF>;

inline constexpr auto ReadVector3D = ReadNumbers<Vector3D>;
inline constexpr auto WriteVector3D = WriteNumbers<Vector3D>;
inline Vector3D ReadVector3D_iOS_OLD(InputStream& stream) {
  // Braces guarantee evaluation from left to right; in parentheses the three reads could run in
  // another order and swap components.
  return Vector3D{ReadFloat_iOS_OLD(stream), ReadFloat_iOS_OLD(stream), ReadFloat_iOS_OLD(stream)};
}

/// The int64 count of hundredths.
inline FixedFloat ReadFixedFloat(InputStream& stream) {
  FixedFloat value;
  // Taken over unscaled: a stored 150 is 1.5.
  value.value_ = ReadLong(stream);
  return value;
}
inline void WriteFixedFloat(OutputStream& stream, FixedFloat value) { WriteLong(stream, value.value_); }

}  // namespace StreamUtil
