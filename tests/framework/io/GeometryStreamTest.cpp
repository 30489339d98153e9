/*
 * Checks the stored bytes of geometric values and that reading them gives the same value back.
 * ExpectForm does both for one pair of functions, so a mistake made alike in writing and reading
 * still shows in the bytes.
 */
#include <gtest/gtest.h>

#include "framework/io/Bytes.h"
#include "framework/io/streams/GeometryStream.h"

namespace {

template <class Value>
void ExpectForm(void (*write)(OutputStream&, const Value&), Value (*read)(InputStream&), const Value& value,
                const std::string& bytes) {
  ByteArrayOutputStream output;
  write(output, value);
  EXPECT_EQ(output.Data(), Hex(bytes));
  ByteArrayInputStream input(output.Data());
  EXPECT_EQ(read(input), value);
}

TEST(GeometryStream, StoresNumbersInOrder) {
  ExpectForm(StreamUtil::WriteLocation, StreamUtil::ReadLocation, Location(1, 2, 3), "0 0 0 1 0 0 0 2 0 0 0 3");
  ExpectForm(StreamUtil::WriteCylinder, StreamUtil::ReadCylinder, Cylinder(1, 2, 3, 4, 5),
             "0 0 0 1 0 0 0 2 0 0 0 3 0 0 0 4 0 0 0 5");
  // Floats are stored as their IEEE 754 bits, highest byte first: 1 is 3F800000 and -2 is
  // C0000000.
  ExpectForm(StreamUtil::WriteSizeF, StreamUtil::ReadSizeF, SizeF(1, -2), "3F 80 0 0 C0 0 0 0");
}

TEST(GeometryStream, StoresAMarkForEmptyValues) {
  // The mark is the number 123456789, hexadecimal 75BCD15, in each of the three places.
  ExpectForm(StreamUtil::WritePoint, StreamUtil::ReadPoint, Point::Null, "7 5B CD 15 7 5B CD 15 7 5B CD 15");
  // As a float the same mark is rounded to 123456792, whose bits are 4CEB79A3.
  ExpectForm(StreamUtil::WriteSizeF, StreamUtil::ReadSizeF, SizeF::Null, "4C EB 79 A3 4C EB 79 A3");
  // The mark in two places doesn't make a point empty; the 5 must survive.
  ExpectForm(StreamUtil::WritePoint, StreamUtil::ReadPoint, Point(123456789, 123456789, 5),
             "7 5B CD 15 7 5B CD 15 0 0 0 5");
}

TEST(GeometryStream, StoresVectorsAndFixedFloats) {
  ByteArrayOutputStream output;
  StreamUtil::WriteVector3D(output, {1, 2, 3});
  StreamUtil::WriteFixedFloat(output, FixedFloat(-1, 0));
  ByteArrayInputStream input(output.Data());
  const Vector3D vector = StreamUtil::ReadVector3D(input);
  EXPECT_EQ(vector.y_, 2);
  EXPECT_EQ(vector.z_, 3);
  EXPECT_EQ(StreamUtil::ReadFixedFloat(input), FixedFloat(-1));
  // Nothing is left by now, which shows that the two reads took all that the two writes had
  // stored.
  EXPECT_THROW(StreamUtil::ReadPoint(input), EOFException);
}

}  // namespace
