/*
 * Checks how a ScrollList reacts to keys, drags, taps and the mouse wheel. ListScreen is a small
 * form around one list: Draw registers the touch areas, OnTouchEvent passes touches on and keeps
 * the last clicked value, and Update moves the list. Most tests open it through OpenList and act
 * by way of the robot. The fling test does without a screen and feeds events to a bare list,
 * because it checks positions update by update.
 */
#include "engine/input/VirtualInput.h"
#include "game/screens/FormManager.h"
#include "game/screens/MyFormBase.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/ScrollList.h"
#include "robot/GameTest.h"

namespace {

/// Two columns; three lines of 20 pixels are visible.
class ListScreen : public MyFormBase {
 public:
  static constexpr int TOP = 50, PITCH = 20;

  // The 18 pixels of a row and the gap of 2 add up to PITCH, so the list scrolls in the same steps
  // in which Draw places the rows.
  explicit ListScreen(int items) : MyFormBase(FORMID), list_(2, 3, items, items, PITCH - 2, 2) {}
  std::string GetTypeName() const override { return "ListScreen"; }

  bool Update() override {
    list_.Update();
    return true;
  }
  void Draw(Graphics& g) override {
    list_.AddAreaTouch(g, 20, TOP, 200);
    for (int item = 0; item < list_.elementsMaxNum_; ++item) {
      // Items fill the lines from left to right. Item 5 is in the second column of the third line,
      // at x = 20 + 100 and y = 50 + 40, plus the scroll position, which is 0 or negative.
      list_.AddElementtouch(g, 20 + item % 2 * 100, TOP + item / 2 * PITCH + list_.GetScrollY(), 100, TOP, item);
    }
  }
  bool OnTouchEvent(const TouchEvent& e) override {
    // Scrolling arrives under the camera's id, a chosen row under the list's.
    if (e.component->id == GameView::ID_CAMERA) list_.OnTouchEvent(e.type, 0, e);
    if (e.component->id == GameView::ID_LIST && e.type == TouchEvent::TYPE_CLICK) chosen_ = e.component->value;
    return false;
  }

  ScrollList list_;
  int chosen_ = -1;

 private:
  static constexpr int FORMID = 2000;
};

ListScreen& OpenList(Robot& robot, int items) {
  // This Ref ends with the function. The returned reference lives on because the opened form is
  // held by the game, so it must not be used after the form has closed.
  const Ref<ListScreen> screen = New<ListScreen>(items);
  robot.Open(screen);
  return *screen;
}

}  // namespace

TEST_F(GameTest, KeysMoveThroughAListAndWrap) {
  Play([](Robot& robot) {
    robot.Start();
    const ScrollList& list = OpenList(robot, 11).list_;
    // Eleven items make six lines, the last with item 10 alone, and the lowest position is (6 - 3)
    // * 20 = 60. So "up" from item 1 and "down" from item 9 both end at 10, where no right
    // neighbour exists. The list scrolls just far enough to show the selection: item 4 is in the
    // third line, hence -40.
    const struct {
      const char* key;
      int select, scrollY;
    } steps[] = {{"right", 1, 0},  {"up", 10, -60},   {"left", 10, -60}, {"up", 8, -60},
                 {"up", 6, -60},   {"up", 4, -40},    {"down", 6, -40},  {"down", 8, -40},
                 {"left", 9, -40}, {"down", 10, -60}, {"down", 0, 0}};
    for (const auto& [key, select, scrollY] : steps) {
      robot.Press(key);
      EXPECT_EQ(std::pair(list.select_, list.GetScrollY()), std::pair(select, scrollY)) << key << " to " << select;
    }

    // Neither list fills the three visible lines, as 3 items take two. Wrapping backwards must not
    // scroll them, nor make the selection negative when there is nothing to select.
    for (const int items : {0, 3}) {
      const ScrollList& shortList = OpenList(robot, items).list_;
      for (const char* key : {"up", "left"}) robot.Press(key);
      EXPECT_EQ(shortList.GetScrollY(), 0) << items;
      EXPECT_EQ(shortList.scrollValue_, 0) << items;
      EXPECT_GE(shortList.select_, 0) << items;
    }
  });
}

TEST_F(GameTest, ADragScrollsAListAndATapChooses) {
  Play([](Robot& robot) {
    robot.Start();
    ListScreen& screen = OpenList(robot, 60);
    const ScrollList& list = screen.list_;
    constexpr int item = GameView::VALUE_SELECT | 2;
    robot.Drag(GameView::ID_LIST, item, 0, -3, 1);
    // The exchange also resets chosen_, so that the next check can tell that the longer drag chose
    // nothing.
    EXPECT_EQ(std::exchange(screen.chosen_, -1), item) << "3 pixels are still a tap";
    robot.Step(20);
    robot.Drag(GameView::ID_LIST, item, 0, -4, 1);
    EXPECT_EQ(screen.chosen_, -1);
    // Four pixels come from the finger and at least three more from the glide after it.
    EXPECT_LE(list.GetScrollY(), -7);
  });
}

TEST_F(GameTest, AListStaysWhereARestingFingerLetsGo) {
  Play([](Robot& robot) {
    robot.Start();
    const ScrollList& list = OpenList(robot, 60).list_;
    robot.Drag(GameView::ID_CAMERA, 0, 0, -40, 2, 5);
    robot.Step(20);
    // Without a glide the list has moved by exactly the 40 pixels of the drag, even 20 frames
    // later.
    EXPECT_EQ(list.GetScrollY(), -40);
  });
}

TEST_F(GameTest, TheWheelScrollsTheOnlyListAndLeavesItsRowsToTheNextClick) {
  Play([](Robot& robot) {
    robot.Start();
    ListScreen& screen = OpenList(robot, 60);
    const auto turn = [&](int notches) {
      engine::VirtualInput::SetAxis("Mouse ScrollWheel", 0.1f * static_cast<float>(notches));
      robot.Step(2);
      return screen.list_.GetScrollY();
    };
    // One notch moves the list by 30 pixels. Five notches up from -30 would lead to 120, but the
    // list stops at its top.
    EXPECT_EQ(turn(-2), -60);
    EXPECT_EQ(turn(1), -30);
    EXPECT_EQ(turn(5), 0);
    robot.UseMouse();
    // Scrolling by wheel must not count as a drag that is still going on, or this tap would choose
    // nothing.
    robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | 2);
    EXPECT_EQ(screen.chosen_, GameView::VALUE_SELECT | 2);
  });
}

TEST_F(GameTest, AFlingGlidesOutUnderAnOpaqueBar) {
  Play([](Robot& robot) {
    robot.Step();
    for (const int dy : {-60, 60}) {
      ScrollList list(1, 3, 100, 100, 20, 0);
      // A hundred lines of 20 pixels with three visible can scroll to -1940, so -900 leaves room
      // for the fling in both directions.
      list.touchScroll_ = -900;
      list.OnTouchEvent(TouchEvent::TYPE_DOWN, 0, {});
      list.OnTouchEvent(TouchEvent::TYPE_GRID_DRAG, 0, {.dy = dy});
      list.OnTouchEvent(TouchEvent::TYPE_UP, 0, {});
      list.Update();
      // The drag moves the list by dy and the first update after the release by dy again: for -60,
      // from -900 to -1020.
      EXPECT_EQ(list.GetScrollY(), -900 + 2 * dy);
      while (list.touchScrollSpeed_ != 0) {
        EXPECT_EQ(list.GetScrollBarAlpha(), 255) << dy;
        list.Update();
      }
      // The whole glide is about six times the last drag. With the drag itself that makes seven:
      // for -60, from -900 to about -1320.
      EXPECT_NEAR(list.GetScrollY(), -900 + 7 * dy, 4);
      for (int i = 0; i < 20; ++i) list.Update();
      EXPECT_EQ(list.GetScrollBarAlpha(), 128);
    }
  });
}
