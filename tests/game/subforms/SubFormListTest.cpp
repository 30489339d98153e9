/*
 * Drives the list, page and slide logic of sub-forms with keys and touches, without a running
 * game. Probe opens protected members of whichever form it is built on, sends touches and sets up
 * a small grid. List, Pages and Slides add a short way to press keys or swipe on top of it. Tests
 * then compare the cursor, the first visible row and the pixel offset, which have to agree once an
 * update has passed.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "framework/forms/touch/TouchEvent.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/PagedSubForm.h"
#include "game/subforms/SlidingSubForm.h"

namespace {

using testing::ElementsAre;

// A row's height and the gap below it, 10 + 2 as set by SetGrid. Expected pixel offsets are
// multiples of it.
constexpr int PITCH = 12;

template <class Base>
class Probe : public Base {
 public:
  Probe() : Base(SubForm::TYPE_FAN_LIST) {}

  // The camera's id stands for a touch on no particular button. The form has to see the event yet
  // report it as not used up, hence the check for false.
  void Touch(TouchEvent::Type type, int dx = 0, int dy = 0) {
    TouchEvent event{.type = type, .component = New<TouchComponent>(), .dx = dx, .dy = dy};
    event.component->id = GameView::ID_CAMERA;
    EXPECT_FALSE(this->OnTouchEvent(event));
  }

 protected:
  void SetGrid(int columns, int rows, int elements) {
    this->numMaxViewW_ = columns;
    this->numMaxViewH_ = rows;
    this->numElements_ = this->numMaxElements_ = elements;
    this->listBoxHeight_ = PITCH - 2;
    this->space_ = 2;
  }

  // The fields are filled by position: down, up, right, left. A character other than these four
  // gives no key, which is how Press(".") makes an idle update.
  static auto KeysOf(char key) { return typename Base::ListKeys{key == 'v', key == '^', key == '>', key == '<'}; }
};

class List : public Probe<SubForm> {
 public:
  enum Kind { PLAIN, FORCE_SCROLL, UP_DOWN, BY_ROWS };

  List(int columns, int rows, int elements) { SetGrid(columns, rows, elements); }

  /// One update for each of ^ v < >, and one without a key for any other character.
  void Press(std::string_view keys, Kind kind = PLAIN) {
    for (const char key : keys) {
      // MoveList and MoveListByRows move the cursor; select_ is brought up to date by
      // SelectAtCursor, so it has to follow each move.
      kind == BY_ROWS ? MoveListByRows(KeysOf(key)) : MoveList(KeysOf(key), kind == FORCE_SCROLL, kind == UP_DOWN);
      SelectAtCursor();
    }
  }

  using SubForm::listTouchComponentEnable_;
};

TEST(SubFormList, KeysMoveTheCursorAndTheViewFollows) {
  // The first row is the smallest scroll that shows the cursor. With 10 rows in a view of 4, "^"
  // wraps from 0 to 9 and the view starts at 10 - 4 = 6. With 7 entries in 3 columns, "<^" wraps
  // to column 2 of the top row, then up to the last row, where the cursor falls back to entry 6.
  // UP_DOWN steps through single entries with left and right too, and FORCE_SCROLL moves the view
  // along with the cursor.
  const struct {
    int columns, rows, elements;
    std::string_view keys;
    List::Kind kind;
    int select, firstRow;
  } cases[] = {
      {1, 4, 10, "vvv", List::PLAIN, 3, 0},
      {1, 4, 10, "vvvv", List::PLAIN, 4, 1},
      {1, 4, 10, "^", List::PLAIN, 9, 6},
      {1, 4, 10, "^v", List::PLAIN, 0, 0},
      {1, 4, 10, "^^^^^", List::PLAIN, 5, 5},
      {1, 4, 3, "^", List::PLAIN, 2, 0},
      {3, 2, 7, ">>vv", List::PLAIN, 6, 1},  // the last row is short
      {3, 2, 7, "<^", List::PLAIN, 6, 1},
      {3, 2, 7, ">>>", List::PLAIN, 0, 0},
      {3, 2, 8, "^<", List::PLAIN, 7, 1},
      {1, 4, 10, ">>", List::UP_DOWN, 2, 0},
      {3, 3, 7, "<", List::UP_DOWN, 6, 0},
      {1, 4, 10, "vv", List::FORCE_SCROLL, 2, 2},
      {1, 4, 10, "vvvvvvv", List::FORCE_SCROLL, 0, 0},
      {1, 4, 10, "vvvvv", List::BY_ROWS, 5, 2},
      {1, 4, 10, "^^^^^", List::BY_ROWS, 5, 5},
      {1, 4, 10, "^v", List::BY_ROWS, 0, 0},
      {6, 3, 0, ">", List::PLAIN, 0, 0},
      {6, 3, 0, "<^v<", List::UP_DOWN, 0, 0},
      {6, 3, 0, "^<", List::BY_ROWS, 0, 0},
      {0, 0, 0, "v>^<", List::PLAIN, 0, 0},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(testing::Message() << c.elements << " in " << c.columns << " columns, " << c.keys << ", " << c.kind);
    List list(c.columns, c.rows, c.elements);
    list.Press(c.keys, c.kind);
    // An idle update must leave the cursor and the view where the keys put them.
    list.Press(".", c.kind);
    EXPECT_EQ(list.select_, c.select);
    EXPECT_EQ(list.scrollValue_, c.firstRow);
    // BY_ROWS leaves the pixel offset alone; the other kinds keep it in step, so first row 6 means
    // -72.
    EXPECT_EQ(list.touchScroll_, c.kind == List::BY_ROWS ? 0 : -c.firstRow * PITCH);
  }
}

TEST(SubFormList, AFlingSlowsDownAndStops) {
  List list(1, 4, 100);
  list.Touch(TouchEvent::TYPE_DOWN);
  list.Touch(TouchEvent::TYPE_GRID_DRAG, 0, -12);
  list.Touch(TouchEvent::TYPE_UP);
  std::vector<int> steps;
  for (int frame = 0; frame < 30; ++frame) {
    const int before = list.touchScroll_;
    list.Press(".");
    // The offset falls as the list moves up, so before minus after gives a positive step.
    steps.push_back(before - list.touchScroll_);
  }
  EXPECT_THAT(std::vector(steps.begin(), steps.begin() + 3), ElementsAre(12, 10, 8));
  // The fling has to be over by the 19th update and must not creep on afterwards.
  EXPECT_THAT(std::vector(steps.begin() + 18, steps.end()), testing::Each(0));
  EXPECT_EQ(list.scrollValue_, -list.touchScroll_ / PITCH);
}

TEST(SubFormList, ADragStaysWithinTheList) {
  // Ten rows in a view of 4 can move by 6 rows, which is 72 pixels, however long the drag. Three
  // rows fit, so they don't move at all.
  const struct {
    int elements, dy, offset;
  } cases[] = {{10, -20, -20}, {10, 20, 0}, {10, -500, -6 * PITCH}, {3, -20, 0}};
  for (const auto& c : cases) {
    List list(1, 4, c.elements);
    list.Touch(TouchEvent::TYPE_DOWN);
    list.Touch(TouchEvent::TYPE_GRID_DRAG, 0, c.dy);
    EXPECT_EQ(list.touchScroll_, c.offset) << c.elements << " rows, by " << c.dy;
  }
}

TEST(SubFormList, RowsTakeNoTapFromADragUntilTheNextTouch) {
  List list(1, 4, 10);
  list.Touch(TouchEvent::TYPE_DOWN);
  list.Touch(TouchEvent::TYPE_GRID_DRAG, 0, -3);
  EXPECT_TRUE(list.listTouchComponentEnable_);
  // One more pixel after the first 3 turns the press into a drag. Letting go doesn't undo that;
  // the next TYPE_DOWN does.
  list.Touch(TouchEvent::TYPE_GRID_DRAG, 0, -1);
  list.Touch(TouchEvent::TYPE_UP);
  EXPECT_FALSE(list.listTouchComponentEnable_);
  list.Touch(TouchEvent::TYPE_DOWN);
  EXPECT_TRUE(list.listTouchComponentEnable_);
}

TEST(SubFormList, KeysGoOnFromATappedEntry) {
  List grid(3, 4, 12);
  // Entry 7 is in the third row of 3 columns, so up leads to 7 - 3 = 4. A cursor left at 0 would
  // wrap to the last row instead.
  grid.SetTouchValue(GameView::VALUE_SELECT, 7);
  grid.Press("^");
  EXPECT_EQ(grid.select_, 4);
}

class Pages : public Probe<PagedSubForm> {
 public:
  // Only the lengths of the arrays matter here. At least one page is needed, as the grid takes its
  // size from page 0.
  explicit Pages(std::initializer_list<int> lengths) {
    for (const int length : lengths) doubleIntAry_.push_back(Array<int>(length));
    numMaxPages_ = doubleIntAry_.Length();
    SetGrid(4, 2, doubleIntAry_[0].Length());
  }

  /// The page, the selected entry and the page's length afterwards.
  std::array<int, 3> Press(std::string_view keys) {
    for (const char key : keys) MovePageList(KeysOf(key));
    SelectAtCursor();
    return {page_, select_, numMaxElements_};
  }
};

TEST(PagedSubForm, TurnsToTheNextPageThatHasEntries) {
  // Down goes to 4, three steps right to 7, and the fourth leaves the row. Page 1 is empty and
  // skipped, and as page 2 has no second row the cursor lands on 0. Going left enters a page at
  // the right end of the row, and a single page wraps onto itself.
  EXPECT_THAT(Pages({9, 0, 2, 0}).Press("v>>>>"), ElementsAre(2, 0, 2));
  EXPECT_THAT(Pages({9, 0, 2, 0}).Press("<"), ElementsAre(2, 1, 2));
  EXPECT_THAT(Pages({2, 0, 9, 0}).Press("<"), ElementsAre(2, 3, 9));
  EXPECT_THAT(Pages({9, 0, 2, 0}).Press("<>"), ElementsAre(0, 0, 9));
  EXPECT_THAT(Pages({9}).Press("v<"), ElementsAre(0, 7, 9));
  EXPECT_THAT(Pages({0, 0}).Press("<>"), ElementsAre(0, 0, 0));
}

TEST(PagedSubForm, ATabOpensItsPageAtTheTop) {
  Pages pages({12, 5});
  // Twelve entries make three rows in a view of two, so going up scrolls the page before the tab
  // is tapped.
  pages.Press("^>");
  pages.SetTouchValue(GameView::VALUE_PAGE, 1);
  EXPECT_EQ(pages.touchScroll_, 0);
  EXPECT_THAT(pages.Press(""), ElementsAre(1, 0, 5));
}

class Slides : public Probe<SlidingSubForm> {
 public:
  Slides() { VIEW_W = 240; }

  /// Drags by these steps and lets go. Returns where the incoming page stands in each update until it rests.
  std::vector<int> Swipe(std::initializer_list<int> steps) {
    Touch(TouchEvent::TYPE_DOWN);
    for (const int dx : steps) Touch(TouchEvent::TYPE_GRID_DRAG, dx, 1);
    Touch(TouchEvent::TYPE_UP);
    std::vector<int> offsets;
    // The limit of 100 ends the loop should a slide never come to rest.
    while (slideDirection_ != 0 && offsets.size() < 100) {
      AdvanceSlide();
      SettleSlide();
      offsets.push_back(slideOffsetX_);
    }
    return offsets;
  }

 private:
  void RefreshSlidingOffScreen(int /*next*/) override {}
  void DrawSlidingPage(Graphics& /*g*/, int /*next*/) override {}
  // Counts the turns, so page_ ends at 1, -1 or 0 for forward, back or no turn.
  void TurnPage(int next) override { page_ += next; }
};

TEST(SlidingSubForm, AFlingTurnsThePageInSevenUpdates) {
  // From 119 on, each offset is the one before less 1, halved and rounded towards zero: 118 / 2 =
  // 59, 58 / 2 = 29, down to 1 / 2 = 0.
  EXPECT_THAT(Slides().Swipe({-3}), ElementsAre(119, 59, 29, 14, 6, 2, 0));
  EXPECT_THAT(Slides().Swipe({3}), ElementsAre(-119, -59, -29, -14, -6, -2, 0));
}

TEST(SlidingSubForm, APageThatIsLetGoComesInWhenEnoughOfItShows) {
  // A last step of 0 lets go without speed, so the distance decides: 63 of 240 pixels slide back,
  // 87 turn the page. With speed the last direction wins, so 5 pixels back undo a drag of 203.
  const struct {
    std::initializer_list<int> steps;
    int page;
  } cases[] = {
      {{-2}, 0},       {{-3, -60, 0}, 0}, {{-3, -84, 0}, 1},
      {{3, 60, 0}, 0}, {{3, 84, 0}, -1},  {{-3, -200, 5}, 0},  // flung back
  };
  for (const auto& c : cases) {
    Slides slides;
    EXPECT_LT(slides.Swipe(c.steps).size(), 10u);
    EXPECT_EQ(slides.page_, c.page) << testing::PrintToString(c.steps);
  }
}

}  // namespace
