/*
 * Checks an array indexed by an enum: how many slots it has, how it guards its index and how it is
 * stored. The size comes from the enumCount specialisations, which must precede the first use of
 * the array with that enum.
 */
#include <gmock/gmock.h>

#include "framework/io/Bytes.h"
#include "framework/io/streams/EnumArray.h"

using testing::ElementsAre;

namespace {

enum class Season { Spring, Summer, Autumn, END };
enum class Sparse { A = 0, B = 5 };

}  // namespace

template <>
inline constexpr int enumCount<Season> = 3;
// The highest value plus one, not the number of names: B = 5 needs slots 0 to 5.
template <>
inline constexpr int enumCount<Sparse> = 6;

TEST(EnumArray, HasASlotForEachValue) {
  EnumArray<Sparse, bool> flags;
  EXPECT_EQ(flags.Length(), 6);
  EnumInts<Season> counts({1, 2});
  counts[Season::Autumn] = 7;
  EXPECT_THAT(counts, ElementsAre(1, 2, 7));
  EXPECT_THROW(counts[3], IndexOutOfRangeException);
  counts.Init(4);
  EXPECT_THAT(counts, ElementsAre(4, 4, 4));
}

TEST(EnumArray, ReadsWhatFits) {
  EnumInts<Season> counts({7, 8, 9});
  ByteArrayOutputStream out;
  counts.Serialize(out);
  EXPECT_EQ(out.Data(), Hex("0 0 0 3  0 0 0 7  0 0 0 8  0 0 0 9"));

  ByteArrayInputStream fewer(Hex("0 0 0 2  0 0 0 1  0 0 0 2"));
  counts.Deserialize(fewer);
  // Two stored values replace 7 and 8, and the third slot keeps its 9.
  EXPECT_THAT(counts, ElementsAre(1, 2, 9));
  ByteArrayInputStream more(Hex("0 0 0 4  0 0 0 1  0 0 0 2  0 0 0 3  0 0 0 4"));
  counts.Deserialize(more);
  EXPECT_THAT(counts, ElementsAre(1, 2, 3));
  // The surplus fourth number is consumed too, so whatever follows in a stream is still read from
  // the right place.
  EXPECT_EQ(more.Available(), 0);
}
