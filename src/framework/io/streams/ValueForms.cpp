// How the value types of the runtime write and read themselves. They lie below the streams, so they only declare it.

#include "framework/io/streams/GeometryStream.h"
#include "framework/runtime/Color.h"
#include "framework/runtime/geometry/PaddingF.h"

template <class Value, class Number>
void GeometryValue<Value, Number>::Serialize(OutputStream& stream) const {
  // Thrown before the first byte is written, so the stream stays as it was.
  if (empty_) throw NullReferenceException("an empty value has no stored form here");
  StreamUtil::WriteNumbers(stream, static_cast<const Value&>(*this));
}

template <class Value, class Number>
void GeometryValue<Value, Number>::Deserialize(InputStream& stream) {
  // Read into a separate value, so that data ending half way leave this object unchanged.
  Value value = StreamUtil::ReadNumbers<Value>(stream);
  // The stream doesn't hold the empty flag. The assignment below would replace this object's flag
  // with that of the fresh value, so it is carried over first.
  value.empty_ = empty_;
  static_cast<Value&>(*this) = value;
}

// The bodies above are visible in this file alone, so other files link to these instances. A new
// geometry type needs a line here with its number type.
template struct GeometryValue<Location, int>;
template struct GeometryValue<Point, int>;
template struct GeometryValue<PointF, float>;
template struct GeometryValue<Size, int>;
template struct GeometryValue<SizeF, float>;
template struct GeometryValue<Rect, int>;
template struct GeometryValue<RectF, float>;
template struct GeometryValue<Padding, int>;
template struct GeometryValue<PaddingF, float>;
template struct GeometryValue<Circle, int>;
template struct GeometryValue<CircleF, float>;
template struct GeometryValue<Cylinder, int>;
template struct GeometryValue<CylinderF, float>;

// No check for emptiness here, unlike in the types above.
void Vector3D::Serialize(OutputStream& stream) const { StreamUtil::WriteNumbers(stream, *this); }

void Vector3D::Deserialize(InputStream& stream) { *this = StreamUtil::ReadNumbers<Vector3D>(stream); }

// One big-endian int32: for an ARGB of 0xFF102030 the bytes are FF 10 20 30.
void Color::Serialize(OutputStream& stream) const { StreamUtil::WriteInt(stream, GetArgb()); }

void Color::Deserialize(InputStream& stream) { *this = StreamUtil::ReadInt(stream); }

// The stored form is left to the pair of functions in StreamUtil; the two must change together.
void FixedFloat::Serialize(OutputStream& stream) const { StreamUtil::WriteFixedFloat(stream, *this); }

void FixedFloat::Deserialize(InputStream& stream) { *this = StreamUtil::ReadFixedFloat(stream); }
