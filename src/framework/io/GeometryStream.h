/*
 * Reads and writes small value types as bare sequences of numbers, without a tag or length, so
 * reader and writer must agree on type and order. For the geometry types one pair of templates
 * does the work through the array that Numbers() returns, and the constants below give each type
 * its named functions. An empty value is written as the mark in each of its numbers and recognised
 * by that when read.
 */
#pragma once

#include <tuple>

#include "framework/io/StreamUtil.h"
#include "framework/runtime/CylinderF.h"
#include "framework/runtime/FixedFloat.h"
#include "framework/runtime/Location.h"
#include "framework/runtime/RectF.h"
#include "framework/runtime/SizeF.h"
#include "framework/runtime/Vector3D.h"

/// How the value types lie in saves, records and answers of the service.
namespace StreamUtil {

/// Stands in each number of an empty value. A float holds 123456792.
template <class Number>
constexpr Number EMPTY_MARK = 123456789;

// The overloads let the templates below use one call for both number types; the array's element
// type picks the format.
inline void ReadNumber(InputStream& stream, std::int32_t& number) { number = ReadInt(stream); }
inline void ReadNumber(InputStream& stream, float& number) { number = ReadFloat(stream); }
inline void WriteNumber(OutputStream& stream, std::int32_t number) { WriteInt(stream, number); }
inline void WriteNumber(OutputStream& stream, float number) { WriteFloat(stream, number); }

/// The numbers of a value in their order.
template <class Value>
Value ReadGeometry(InputStream& stream) {
  // The default value only supplies an array of the right type and length; its numbers are
  // overwritten.
  auto numbers = Value().Numbers(), empty = numbers;
  for (auto& number : numbers) ReadNumber(stream, number);
  empty.fill(EMPTY_MARK<typename decltype(empty)::value_type>);
  // Empty only if all numbers are the mark: a Point of 123456789 and 5 is an ordinary value. The
  // constructor must take the numbers in the order in which Numbers() lists them.
  return numbers == empty ? Value::Null : std::make_from_tuple<Value>(numbers);
}
template <class Value>
void WriteGeometry(OutputStream& stream, const Value& value) {
  auto numbers = value.Numbers();
  if (value.IsEmpty()) numbers.fill(EMPTY_MARK<typename decltype(numbers)::value_type>);
  for (const auto number : numbers) WriteNumber(stream, number);
}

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

/// x, y, z
inline Vector3D ReadVector3D(InputStream& stream) {
  // The braces matter: they fix the evaluation from left to right, which the arguments of an
  // ordinary call don't, and so x is read first.
  return Vector3D{ReadFloat(stream), ReadFloat(stream), ReadFloat(stream)};
}
inline Vector3D ReadVector3D_iOS_OLD(InputStream& stream) {
  return Vector3D{ReadFloat_iOS_OLD(stream), ReadFloat_iOS_OLD(stream), ReadFloat_iOS_OLD(stream)};
}
inline void WriteVector3D(OutputStream& stream, const Vector3D& value) {
  WriteFloat(stream, value.x_);
  WriteFloat(stream, value.y_);
  WriteFloat(stream, value.z_);
}

/// The int64 count of hundredths.
inline FixedFloat ReadFixedFloat(InputStream& stream) {
  FixedFloat value;
  // Sets the raw count directly, so a value comes back exactly, without a conversion through
  // floating point.
  value.value_ = ReadLong(stream);
  return value;
}
inline void WriteFixedFloat(OutputStream& stream, FixedFloat value) { WriteLong(stream, value.value_); }

}  // namespace StreamUtil
