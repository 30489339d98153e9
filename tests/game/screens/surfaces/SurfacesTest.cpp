/*
 * Drives the running game with a robot and checks how drawn touch areas turn taps, holds and drags
 * into keys and values. Except in the sprite test, a probe form is opened first; areas added by
 * its onDraw can be touched once a frame has been drawn, and the probe records what reaches it.
 * The list test also reads the recorded values back while drawing, so that a scroll changes the
 * next frame.
 */
#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/images/Image.h"
#include "game/screens/AppData.h"
#include "game/screens/ProbeForm.h"
#include "game/screens/surfaces/GamePad.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/surfaces/SurfaceSheet.h"
#include "game/screens/surfaces/TouchEffectManager.h"
#include "robot/GameTest.h"

namespace {

using Keys = std::vector<int>;
using Values = std::map<int, int>;
constexpr int SELECT = GameView::VALUE_SELECT, SCROLL = GameView::VALUE_SCROLL;

// The area must have been added by a drawn frame before this is called, as the lookup goes to the
// registered components.
std::array<int, 4> PlaceOf(int id, int value) {
  const Ref<TouchComponent> area = GameView::GetInstance()->GetComponent(id, value);
  return {area->x, area->y, area->width, area->height};
}

TEST_F(GameTest, SurfaceSpritesLieInsideTheirPictures) {
  Play([](Robot& robot) {
    robot.GoToTitle();
    for (const SurfaceSheet* sheet : {&SurfaceSheet::View(), &SurfaceSheet::Pad()}) {
      for (int sprite = 0; sprite < sheet->Count(); ++sprite) {
        const TouchEffect::Button cut = sheet->Cut(sprite);
        // Picture pixels for each unit of the table. A sprite 20 wide in the table must be cut 60
        // or 80 pixels wide; whole numbers of this size divide exactly, so comparing floats with
        // == is sound here.
        const float density = cut.source[2] / static_cast<float>((*sheet)[sprite].w);
        EXPECT_TRUE(density == 3 || density == 4) << "the picture has another width than the table";
        EXPECT_LE(cut.source[0] + cut.source[2], cut.image->GetDesignWidth()) << sprite;
        EXPECT_LE(cut.source[1] + cut.source[3], cut.image->GetDesignHeight()) << sprite;
      }
    }
  });
}

TEST_F(GameTest, ATapBecomesAKeyOrAValue) {
  Play([](Robot& robot) {
    // Replaces the key of ID_DLGCMD, but not that of ID_DRUG_CLICK, which still sends KEY_SELECT.
    const TouchOption toSoft1 = TouchOption::Create().Keys({Canvas::KEY_SOFT1});
    // Adds a second value to the area's own. ID_ENTER delivers both, ID_BUTTON only the added one;
    // the negative number must survive being joined with its kind.
    const TouchOption extended = TouchOption::Create().ExtendValues({GameView::Join(GameView::VALUE_FOCUS, -2)});
    const struct {
      // The value carries its kind and its number in one int: SELECT | 2 reaches the probe as the
      // number 2 under SELECT.
      int id, value;
      TouchOption option;
      Keys keys;
      Values values;
    } cases[] = {
        {GameView::ID_TITLEMENU, 1, {}, {Canvas::KEY_SELECT}, {{GameView::VALUE_SELMENU, 1}}},
        {GameView::ID_MAINMENU, 3, {}, {}, {{GameView::VALUE_SELMENU, 3}}},
        {GameView::ID_DLGCMD, SELECT | 2, {}, {Canvas::KEY_SELECT}, {{SELECT, 2}}},
        {GameView::ID_DLGCMD, 0, toSoft1, {Canvas::KEY_SOFT1}, {}},
        {GameView::ID_DLGPAGE, GameView::KEYID_LEFT, {}, {Canvas::KEY_LEFT}, {}},
        {GameView::ID_KEYCLICK, 0, {}, {Canvas::KEY_SELECT}, {}},
        {GameView::ID_KEYCLICK, GameView::KEYID_RIGHT, {}, {Canvas::KEY_RIGHT}, {}},
        {GameView::ID_KEYCLICK, SELECT | 3, {}, {}, {{SELECT, 3}}},
        {GameView::ID_KEYPRESS, GameView::KEYID_UP, {}, {Canvas::KEY_UP}, {}},
        {GameView::ID_KEYUP, GameView::KEYID_DOWN, {}, {Canvas::KEY_DOWN}, {}},
        {GameView::ID_ARROWPRESS_R, SELECT | 1, {}, {Canvas::KEY_RIGHT}, {{SELECT, 1}}},
        {GameView::ID_DRUG_CLICK, SELECT | 4, toSoft1, {Canvas::KEY_SELECT}, {{SELECT, 4}}},
        {GameView::ID_ENTER, SELECT | 5, extended, {}, {{SELECT, 5}, {GameView::VALUE_FOCUS, -2}}},
        {GameView::ID_BUTTON, SELECT | 6, extended, {}, {{GameView::VALUE_FOCUS, -2}}},
        {GameView::ID_CAMERA, SELECT | 7, {}, {}, {}},
    };
    const Ref<ProbeForm> probe = ProbeForm::Open(robot);
    // With the veto on, the same touches must deliver neither keys nor values.
    for (const bool vetoes : {false, true}) {
      for (const auto& c : cases) {
        // One probe serves all cases, so whatever the last one recorded has to go first.
        probe->keys = {}, probe->values = {}, probe->vetoes = vetoes;
        probe->onDraw = [&](Graphics& g) { GameView::AddTouch(g, c.id, 100, 100, 40, 40, c.value, c.option); };
        robot.Hold(c.id, c.value, 2);
        robot.Step(2);
        EXPECT_EQ(probe->keys, vetoes ? Keys() : c.keys) << c.id;
        EXPECT_EQ(probe->values, vetoes ? Values() : c.values) << c.id;
        // A key that stayed down would leak into the next case and into whatever screen follows,
        // so its release is checked even after a veto.
        EXPECT_EQ(Canvas::GetInstance().GetKeypadState(), 0) << c.id << " has left a key down";
      }
    }
  });
}

// The first tap on a row only marks it, and a second tap on the same row sends the key. A tap on
// another row moves the mark, while a tap outside the rows or a key press drops it.
TEST_F(GameTest, AMarkedRowActsOnTheSecondTap) {
  Play([](Robot& robot) {
    const Ref<ProbeForm> probe = ProbeForm::Open(robot);
    probe->onDraw = [](Graphics& g) {
      for (const int row : {0, 1}) {
        // Row 0 covers y from 50 to 69 and row 1 from 90 to 109, so the taps at 60 and 100 hit one
        // row each and the tap at 250 hits neither.
        GameView::AddTouch(g, GameView::ID_LIST, 20, 50 + 40 * row, 200, 20, SELECT | row,
                           TouchOption::Create(TouchOption::FLAG_MARKER));
      }
    };
    robot.Step();
    const auto tap = [&](int y) {
      robot.TapAt(100, y);
      robot.Step();
      // Takes the recorded keys away while counting them, so that each call reports its own tap
      // alone.
      return std::exchange(probe->keys, {}).size();
    };
    EXPECT_EQ(tap(60), 0);
    EXPECT_EQ(tap(100), 0) << "another row";
    EXPECT_EQ(tap(100), 1);
    tap(250);
    EXPECT_EQ(tap(100), 0) << "after a tap elsewhere";
    robot.Press("up");
    // Forgets what the press of "up" recorded, or it would be counted with the next tap.
    probe->keys = {};
    EXPECT_EQ(tap(100), 0) << "after a key";
  });
}

TEST_F(GameTest, AListScrollsByItsBarAndFromItsEnds) {
  Play([](Robot& robot) {
    constexpr int ITEMS = 20, VISIBLE = 5;
    const Ref<ProbeForm> probe = ProbeForm::Open(robot);
    probe->onDraw = [&](Graphics& g) {
      const OriginGuard origin(g, 10, 100);
      for (int row = 0; row < VISIBLE; ++row) {
        // Rows are numbered from the scroll value, as in a real list: after a scroll to 5 the top
        // row carries item 5. Reading a value not yet recorded creates it as 0.
        GameView::AddTouch(g, GameView::ID_SLIST, 0, 20 * row, 150, 20, SELECT | (probe->values[SCROLL] + row));
      }
      GameView::AddTouch(g, GameView::ID_VSCROLLBAR, 200, 0, 5, 100, SCROLL,
                         TouchOption::Create({ITEMS, VISIBLE, SELECT}));
    };
    // The track gives 5 pixels to each of 20 items, so 28 pixels down end at item 5. The selection
    // ends there too, on the first visible row.
    robot.Drag(GameView::ID_VSCROLLBAR, SCROLL, 0, 28);
    EXPECT_EQ(probe->values, (Values{{SELECT, 5}, {SCROLL, 5}}));
    // Far beyond the end of the track, yet the scroll stops at 15, where the last five items fill
    // the list.
    robot.Drag(GameView::ID_VSCROLLBAR, SCROLL, 0, 150);
    EXPECT_EQ(probe->values[SCROLL], ITEMS - VISIBLE);

    // Item 15 is now the top row, just below y 100. The finger ends above the list, which must run
    // back to item 0 and take the selection along without sending a key.
    robot.Drag(GameView::ID_SLIST, SELECT | 15, 0, -80, 40);
    EXPECT_EQ(probe->values, (Values{{SELECT, 0}, {SCROLL, 0}}));
    EXPECT_EQ(probe->keys, Keys());
  });
}

TEST_F(GameTest, AreasLieWhereTheyWereDrawn) {
  UseLargeWindow();
  Play([](Robot& robot) {
    const Ref<ProbeForm> probe = ProbeForm::Open(robot);
    probe->onDraw = [](Graphics& g) {
      {
        const OriginGuard origin(g, 40, 20);
        GameView::AddTouchDelay(g, GameView::ID_SHORTCUT, 10, 10, 30, 30, 1, {}, false);
        GameView::AddTouchDelay(g, GameView::ID_SHORTCUT, 10, 10, 30, 30, 2, {}, true);
        // Halves the origin as well as the area: x is (40 + 10) / 2 = 25 and the width 30 / 2 =
        // 15.
        const ScaleGuard half(g, g.GetScale() / 2);
        GameView::AddTouch(g, GameView::ID_SHORTCUT, 10, 10, 30, 30, 3);
      }
      // Runs after the guards have restored the origin, so the delayed areas must have kept the
      // one they were added under: 40 + 10 = 50 across and 20 + 10 = 30 down.
      GameView::AddDelayTouches(g);
    };
    robot.Step();
    EXPECT_EQ(PlaceOf(GameView::ID_SHORTCUT, 1), (std::array{50, 30, 30, 30}));
    EXPECT_EQ(PlaceOf(GameView::ID_SHORTCUT, 2), (std::array{50, 30, 30, 30}));
    EXPECT_EQ(PlaceOf(GameView::ID_SHORTCUT, 3), (std::array{25, 15, 15, 15}));

    // The new probe draws no areas, so any that are still counted would belong to the screen
    // beneath it.
    robot.Open(New<ProbeForm>());
    EXPECT_EQ(GameView::GetInstance()->GetComponentLength(), 0) << "of a covered screen";
  });
}

TEST_F(GameTest, SoftKeysSendTheirKeysInBothLayouts) {
  for (const int width : {240, 640}) {
    // Has to be set before Play. The narrow window gets the strip of soft keys, the wide one
    // another pad mode.
    setup_.player.width = width;
    Play([&](Robot& robot) {
      const Ref<ProbeForm> probe = ProbeForm::Open(robot);
      const GamePad& pad = *GamePad::GetInstance();
      const bool hasStrip = pad.GetMode() == GamePad::MODE_PLAIN;
      EXPECT_EQ(hasStrip, width == 240);
      // The position of a label decides its key: the second sends KEY_SOFT2 and the fourth
      // KEY_SOFT4. The first is empty and gets no component on the pad.
      probe->SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_MODORU, -1, AppData::SOFT_SAVE);
      robot.Tap("戻る");
      EXPECT_FALSE(pad.GetComponentId(GamePad::ID_SOFT1));
      if (hasStrip) robot.Tap("セーブ");
      EXPECT_FALSE(TouchEffectManager::GetInstance()->effects.empty());

      // Gives the effects of the taps time to end, so that the list must be empty again below.
      robot.Step(9);
      EXPECT_EQ(probe->keys, hasStrip ? (Keys{Canvas::KEY_SOFT2, Canvas::KEY_SOFT4}) : Keys{Canvas::KEY_SOFT2});
      EXPECT_TRUE(TouchEffectManager::GetInstance()->effects.empty());
    });
  }
}

}  // namespace
