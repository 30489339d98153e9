/*
 * Checks the exact bytes that small value types write, and that reading those bytes restores the
 * value. A value that is empty refuses to be written.
 */
#include <gtest/gtest.h>

#include "framework/io/Bytes.h"
#include "framework/io/streams/GeometryStream.h"
#include "framework/runtime/Color.h"
#include "framework/runtime/geometry/Padding.h"

namespace {

/// What is read back must write the same bytes.
template <class Value>
void ExpectOwnForm(Value value, const std::string& bytes) {
  // The second round writes the value that the first one read, which shows whether Deserialize
  // filled it completely.
  for (int round = 0; round < 2; ++round) {
    ByteArrayOutputStream output;
    value.Serialize(output);
    EXPECT_EQ(output.Data(), Hex(bytes));
    ByteArrayInputStream input(Hex(bytes));
    value = {};
    value.Deserialize(input);
  }
}

TEST(ValueForms, ValuesWriteAndReadThemselves) {
  ExpectOwnForm(Padding(1, 2, 3, 4), "0 0 0 1 0 0 0 2 0 0 0 3 0 0 0 4");
  ExpectOwnForm(SizeF(1, -2), "3F 80 0 0 C0 0 0 0");
  ExpectOwnForm(Vector3D(1, 0, -2), "3F 80 0 0 0 0 0 0 C0 0 0 0");
  ExpectOwnForm(Color(0xFF102030), "FF 10 20 30");
  // The eight bytes are the two's complement of -100, so -1 is stored in hundredths.
  ExpectOwnForm(FixedFloat(-1), "FF FF FF FF FF FF FF 9C");
}

TEST(ValueForms, AnEmptyValueIsNotWrittenAndStaysEmpty) {
  Size size = Size::Null;
  ByteArrayOutputStream output;
  EXPECT_THROW(size.Serialize(output), NullReferenceException);
  ByteArrayInputStream input(Hex("0 0 0 3 0 0 0 4"));
  size.Deserialize(input);
  // Reading fills the fields but doesn't lift the empty state.
  EXPECT_TRUE(size.IsEmpty());
  EXPECT_EQ(size.Height, 4);
}

}  // namespace
