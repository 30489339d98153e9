/*
 * Checks how a map of square cells files objects by rectangle and finds them again. An object
 * supplies its rectangle through GetBspRect; after a change the caller has to call Update, as the
 * tests do.
 */
#include <gmock/gmock.h>

#include "framework/runtime/containers/BspMap.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct Thing : IBspObject {
  RectF rect;
  explicit Thing(const RectF& place) : rect(place) {}
  // False means that the object has no place.
  bool GetBspRect(RectF& place) const override { return !(place = rect).IsEmpty(); }
};

}  // namespace

TEST(BspMap, CellsOfARectangle) {
  const BspMap<Thing> map(16, 16);
  EXPECT_EQ(map.GetBspPoints({0, 0, 16, 16}), (BspRange{0, 0, 0, 0}));
  EXPECT_EQ(map.GetBspPoints({0, 0, 17, 16}), (BspRange{0, 0, 1, 0}));
  // The right edge is exclusive: -16 + 16 = 0 still ends in cell -1. A left edge of exactly -16
  // counts as cell -2, while -15 gives -1.
  EXPECT_EQ(map.GetBspPoints({-16, -15, 16, 16}), (BspRange{-2, -1, -1, 0}));
}

TEST(BspMap, FindsEachObjectOnceWhereverItMoves) {
  BspMap<Thing> map(16, 16);
  const Ref<Thing> wide = New<Thing>(RectF(0, 0, 32, 16)), far = New<Thing>(RectF(-48, -32, 8, 8));
  const Ref<Thing> nowhere = New<Thing>(RectF::Null), flat = New<Thing>(RectF(0, 0, 0, 16));
  for (const Ref<Thing>& thing : {wide, far, nowhere, flat}) map.Add(thing);
  EXPECT_EQ(map.Count(), 3);
  EXPECT_THAT(map.GetRange(0, 0, 32, 16), ElementsAre(wide));
  EXPECT_THAT(map.GetRange(-100, -100, 200, 200), ElementsAre(far, wide));
  EXPECT_THAT(map.GetRange(16, 0, 0, 100), IsEmpty());

  wide->rect.X = 1000;
  map.Update(wide);
  EXPECT_THAT(map.GetRange(0, 0, 32, 16), IsEmpty());
  EXPECT_THAT(map.GetRange(1015, 0, 1, 1), ElementsAre(wide));

  map.Remove(far);
  map.Remove(far);
  EXPECT_THAT(map.GetRange(-100, -100, 200, 200), IsEmpty());
  // Update also puts in an object that isn't in the map.
  map.Update(far);
  EXPECT_THAT(map.GetRange(-100, -100, 200, 200), ElementsAre(far));
  EXPECT_EQ(map.Count(), 3);
}
