/*
 * Checks the arithmetic behind touch areas on plain values, with no screen open. An area is first
 * grown by the margins of its id, then cut to the screen, then split against older areas that it
 * overlaps; where a point still lies in two areas, what is drawn there can decide. Each of these
 * steps is tested alone, and the key grid combines splitting with drawn rectangles. The last test
 * covers the thumb of a scroll bar.
 */
#include <gtest/gtest.h>

#include "game/screens/surfaces/TouchAreas.h"

namespace {

using Box = std::array<int, 4>;  // x, y, width, height

TouchComponent MakeArea(int id, const Box& box, const TouchOption& option = {}) {
  return {.id = id, .x = box[0], .y = box[1], .width = box[2], .height = box[3], .option = option};
}

Box BoxOf(const TouchComponent& area) { return {area.x, area.y, area.width, area.height}; }

TEST(TouchAreas, OverlappingAreasShareTheGround) {
  // Both areas give up half of the overlap. Six shared columns, 44 to 49, are cut at 47; of five,
  // the older area keeps three and the newer gets two less one, so the cut is at 48. The cut
  // usually runs through the shorter side of the overlap, but a narrow column is divided in height
  // and a flat row in width, which keeps the pieces touchable.
  const struct {
    const char* name;
    Box older, newer, olderAfter, newerAfter;
  } cases[] = {
      {"six across", {0, 0, 50, 30}, {44, 5, 50, 30}, {0, 0, 47, 30}, {47, 5, 47, 30}},
      {"five across", {0, 0, 50, 30}, {45, 5, 50, 30}, {0, 0, 48, 30}, {48, 5, 47, 30}},
      {"newer on the left", {44, 5, 50, 30}, {0, 0, 50, 30}, {47, 5, 47, 30}, {0, 0, 47, 30}},
      {"less down than across", {0, 0, 50, 30}, {10, 20, 50, 30}, {0, 0, 50, 25}, {10, 25, 50, 25}},
      {"one narrow column", {0, 0, 10, 50}, {0, 20, 10, 50}, {0, 0, 10, 35}, {0, 35, 10, 35}},
      {"one flat row", {0, 0, 50, 10}, {20, 0, 50, 10}, {0, 0, 35, 10}, {35, 0, 35, 10}},
      {"the same place", {0, 0, 50, 30}, {0, 0, 50, 30}, {25, 0, 25, 30}, {0, 0, 25, 30}},
      {"apart", {0, 0, 50, 30}, {51, 0, 50, 30}, {0, 0, 50, 30}, {51, 0, 50, 30}},
  };
  for (const auto& c : cases) {
    TouchComponent older = MakeArea(GameView::ID_DLGSEL, c.older), newer = MakeArea(GameView::ID_DLGSEL, c.newer);
    // Changes both areas in place, the newer one first in the call.
    TouchAreas::SplitOverlap(newer, older);
    EXPECT_EQ(BoxOf(older), c.olderAfter) << c.name;
    EXPECT_EQ(BoxOf(newer), c.newerAfter) << c.name;
  }
}

TEST(TouchAreas, NoMarginCoversAnotherButton) {
  // Six keys in each of two rows, whose margins reach both sides of the screen
  std::vector<TouchComponent> keys;
  for (int i = 0; i < 12; ++i) {
    // Key 7, for example, is drawn at 61, 200. Its neighbours are only 3 pixels away, while its
    // area spans the whole width and reaches 10 pixels above and below.
    const Rect drawn(31 + i % 6 * 30, 170 + i / 6 * 30, 27, 27);
    TouchComponent key = MakeArea(GameView::ID_LIST, {0, drawn.Y - 10, 240, drawn.Height + 20});
    key.drawn = drawn;
    // The new key is cut again by each older one and cuts them in turn, so the result has to hold
    // after the whole chain, not just for a single pair.
    for (TouchComponent& older : keys) TouchAreas::SplitOverlap(key, older);
    keys.push_back(key);
  }
  for (const TouchComponent& key : keys) {
    const Rect& drawn = key.drawn;
    for (const TouchComponent& other : keys) {
      // Compares addresses, which is sound because the vector no longer grows.
      const bool isKey = &other == &key;
      EXPECT_EQ(other.Contains(drawn.Left(), drawn.Top()), isKey) << drawn.ToString();
      // Right and bottom lie just outside the rectangle, so the last pixel is one less.
      EXPECT_EQ(other.Contains(drawn.Right() - 1, drawn.Bottom() - 1), isKey) << drawn.ToString();
    }
  }
}

TEST(TouchAreas, AMarginYieldsToWhatIsShownThere) {
  TouchComponent tab = MakeArea(GameView::ID_LIST, {0, 70, 60, 70}),
                 card = MakeArea(GameView::ID_LIST, {20, 117, 33, 50});
  tab.drawn = {0, 76, 60, 32};
  card.drawn = {20, 117, 33, 50};
  // The point is below the tab's picture, which ends at 108, but inside the card's, so the card
  // wins. At x 10 it misses the card's picture and the card has no claim.
  EXPECT_TRUE(TouchAreas::IsMeantFor(card, tab, {30, 120}));
  EXPECT_FALSE(TouchAreas::IsMeantFor(card, tab, {10, 120}));
  EXPECT_FALSE(TouchAreas::IsMeantFor(tab, card, {30, 120}));
  card.drawn = {0, 60, 240, 200};  // the ground on which the tab lies
  EXPECT_FALSE(TouchAreas::IsMeantFor(card, tab, {30, 120}));
}

// Areas with different ids are split only when the newer one's collision mask names the older id.
// Equal ids are split too, though not for ID_CAMERA nor when the newer area has top priority.
TEST(TouchAreas, OnlyRivalsAreSplit) {
  const TouchOption urgent = TouchOption::Create(TouchOption::FLAG_MAX_PRIORITY);
  const TouchOption namesList = TouchOption::Create().Collision(1 << GameView::ID_LIST);
  const struct {
    int olderId, newerId;
    TouchOption newerOption;
    bool splits;
  } cases[] = {
      {GameView::ID_LIST, GameView::ID_DLGCMD, {}, false},
      {GameView::ID_LIST, GameView::ID_DLGCMD, namesList, true},
      {GameView::ID_LIST, GameView::ID_LIST, urgent, false},
      {GameView::ID_CAMERA, GameView::ID_CAMERA, {}, false},
      {GameView::ID_USE_COIN, GameView::ID_USE_COIN, {}, true},
      {GameView::ID_DLGCMD, GameView::ID_USE_COIN, {}, false},  // 2 and 34 are the same bit of an int
      {9000, GameView::ID_LIST, {}, false},                     // a button of the framework
  };
  for (const auto& c : cases) {
    TouchComponent older = MakeArea(c.olderId, {0, 0, 50, 30}),
                   newer = MakeArea(c.newerId, {0, 0, 50, 30}, c.newerOption);
    TouchAreas::SplitOverlap(newer, older);
    // Both areas lie in the same place, so a split halves the older one's width from 50 to 25 and
    // the width alone tells.
    EXPECT_EQ(older.width != 50, c.splits) << c.olderId << " and " << c.newerId;
  }
}

// Edges run left, top, right, bottom, while Margin takes left, right, top, bottom. The button
// spans 5 to 55 and 5 to 25, so Margin(1, 2, 3, 4) gives 4, 2, 57 and 29. ID_LIST is cut to the
// 240 pixels of the screen unless the flag forbids it; ID_ENTER is left uncut without a flag.
TEST(TouchAreas, MarginsReachAsFarAsTheScreenAllows) {
  const struct {
    int id;
    TouchOption option;
    Edges edges;
  } cases[] = {
      {GameView::ID_DLGCMD, {}, {0, 0, 86, 43}},
      {GameView::ID_DLGCMD, TouchOption::Create().Margin(1, 2, 3, 4), {4, 2, 57, 29}},
      {GameView::ID_LIST, {}, {0, 0, 240, 35}},
      {GameView::ID_LIST, TouchOption::Create(TouchOption::FLAG_CANCEL_SCREEN_LIMIT), {-235, -5, 295, 35}},
      {GameView::ID_SLIST, {}, {0, 2, 45, 28}},
      {GameView::ID_ENTER, {}, {-5, -5, 65, 35}},
  };
  for (const auto& c : cases) {
    const Edges grown = TouchAreas::WithMargins(c.id, 5, 5, 50, 20, c.option);
    EXPECT_EQ(TouchAreas::CutToScreen(c.id, c.option, grown, 240, 320), c.edges) << c.id;
  }
  EXPECT_THROW(TouchAreas::WithMargins(35, 0, 0, 1, 1, {}), IndexOutOfRangeException);
}

// The track begins at 10 and is 100 long. From item 10 of 20 the thumb starts at 10 + 50 = 60 and
// is 100 * 5 / 20 = 25 long. It may not pass 109, so at item 15 it shrinks to 24. Among 1000 items
// its length would round down to 0, and there is no thumb.
TEST(TouchAreas, TheThumbStaysInItsTrack) {
  const struct {
    int first, items, visible;
    int top, length;  // length 0: no thumb
  } cases[] = {
      {0, 20, 5, 10, 25}, {10, 20, 5, 60, 25}, {15, 20, 5, 85, 24}, {19, 20, 5, 105, 4},
      {20, 20, 5, 0, 0},  {0, 3, 5, 10, 99},   {0, 0, 0, 0, 0},     {0, 1000, 5, 0, 0},
  };
  for (const auto& c : cases) {
    const GameView::Thumb thumb = TouchAreas::ThumbOf(10, 100, c.first, c.items, c.visible).value_or(GameView::Thumb{});
    EXPECT_EQ(std::pair(thumb.top, thumb.length), std::pair(c.top, c.length)) << c.first << " of " << c.items;
  }
}

}  // namespace
