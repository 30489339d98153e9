/*
 * Checks the helpers that screens share for numbers, money, texts, windows and volume. The pure
 * text functions are called directly, without a game. The rest needs a running one: a ProbeForm is
 * opened as the current screen, a test hangs its drawing on it, and the values that the helpers
 * return are compared after a step.
 */
#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/sound/SoundBase.h"
#include "framework/resources/sound/SoundPlayer.h"
#include "game/screens/AppData.h"
#include "game/screens/ProbeForm.h"
#include "game/screens/surfaces/GameView.h"
#include "robot/GameTest.h"

namespace {

TEST(MyFormBase, GroupsDigits) {
  EXPECT_EQ(MyFormBase::Comma(0), "0");
  // The sign isn't a digit to be grouped, so three digits stay without a comma.
  EXPECT_EQ(MyFormBase::Comma(-999), "-999");
  EXPECT_EQ(MyFormBase::Comma(-1234), "-1,234");
  // The smallest value has no positive counterpart in 64 bits, so code that first negates the
  // number would fail here.
  EXPECT_EQ(MyFormBase::Comma(std::numeric_limits<std::int64_t>::min()), "-9,223,372,036,854,775,808");
  EXPECT_EQ(MyFormBase::Unit(-1234, false), "-1234");
}

TEST(MyFormBase, AnEmptyValueFillsItsPlace) {
  EXPECT_EQ(MyFormBase::LT("a<0>b", ""), "ab");
  // The tab separates the values: the first is empty and fills <0>, the second is c and fills <1>,
  // which gives abc.
  EXPECT_EQ(MyFormBase::LT("a<0>b<1>", "\tc"), "abc");
}

TEST_F(GameTest, MoneyFollowsCurrencyAndLanguage) {
  // The unit 万円 stands for ten thousand yen: 125 of them are 1,250,000 yen, written as 1,250k, or
  // $12.5k at 100 yen to the dollar. For 1234567 yen the dollars are cut and not rounded, from
  // 12345.67 to 12,345.
  const struct {
    const char* unit;
    int value;
    const char *dollars, *englishYen, *japaneseYen;
  } cases[] = {
      {"万円", 125, "$12.5k", "¥1,250k", "125万円"},
      {"万円", -5, "$-0.5k", "¥-50k", "-5万円"},
      {"円", 1234567, "$12,345", "¥1,234,567", "1,234,567円"},
      {"\\", 1200, "$12", "¥1,200", "\\1,200"},
      {"G", 1200, "12G", "1,200G", "1,200G"},
  };
  for (const std::string language : {"ja", "en"}) {
    setup_.language = language;
    Play([&](Robot& robot) {
      robot.GoToTitle();
      const bool japanese = language == "ja";
      // A reference into the system save, so that the assignments below switch the currency of the
      // running game at once.
      int& currency = AppData::GetInstance()->sysSave_->ints[AppData::SYSSAVEI_CURRENCY];
      for (const auto& c : cases) {
        // The units are texts to be translated, except the backslash, which is passed on as it is.
        const std::string unit = c.unit[0] == '\\' ? c.unit : MyFormBase::LT(c.unit);
        currency = 1;
        EXPECT_EQ(MyFormBase::YEN(c.value, unit), c.dollars);
        currency = 0;
        EXPECT_EQ(MyFormBase::YEN(c.value, unit), japanese ? c.japaneseYen : c.englishYen);
      }
      EXPECT_EQ(MyFormBase::UNI(MyFormBase::LT("万"), 125), japanese ? "125万" : "1,250k");
      // In English the unit pt is left out altogether.
      EXPECT_EQ(MyFormBase::UNI("pt", 1200), japanese ? "1,200pt" : "1,200");
    });
  }
}

TEST_F(GameTest, TheWindowIsCentredAndLiftedAboveTheEdge) {
  Play([](Robot& robot) {
    const Ref<ProbeForm> probe = ProbeForm::Open(robot);
    MyFormBase::WindowLayout layout{};
    int originY = 0, pages = 1;
    // Captures by reference, so changes to originY and pages below take effect in the next frame
    // that is drawn.
    probe->onDraw = [&](Graphics& g) {
      const OriginGuard origin(g, 0, originY);
      layout = probe->DrawWindow(g, 201, 151, "Title", 5, 10, 20, MyFormBase::WNDFLAG_BOX, 0, pages);
    };
    robot.Step();
    EXPECT_EQ(layout, (MyFormBase::WindowLayout{61, 221, 196, 20, 202, 136, 71, 216, 176, 25, 192, 106}));
    EXPECT_FALSE(robot.Has(GameView::ID_DLGPAGE, GameView::KEYID_RIGHT));

    pages = 3;
    // The arrow is there now that there are 3 pages. The tap must reach the screen as a press of
    // the right key, and page 0 is shown as 1/3.
    robot.Tap(GameView::ID_DLGPAGE, GameView::KEYID_RIGHT);
    EXPECT_EQ(probe->keys, std::vector<int>{Canvas::KEY_RIGHT});
    EXPECT_TRUE(robot.Shows("Title 1/3"));

    // Moves the origin 7 lower than the window can go. The window has to rise by the same 7, so
    // its top becomes 54 instead of 61, counted from the shifted origin.
    originY = GameView::GetInstance()->GetGameHeight() - 151 - 22 + 7;
    robot.Step();
    EXPECT_EQ(layout[MyFormBase::WNDRET_TOP], 61 - 7);
  });
}

TEST_F(GameTest, TranslatedTextsShrinkToFit) {
  setup_.language = "en";
  Play([](Robot& robot) {
    const Ref<ProbeForm> probe = ProbeForm::Open(robot);
    std::vector<int> sizes;
    probe->onDraw = [&](Graphics& g) {
      // The same ten digits fit into 100 at size 11 but need size 8 for 41. One step draws once,
      // so exactly two sizes are noted.
      for (const int width : {100, 41}) sizes.push_back(MyFormBase::LF("11,+1", g, "0123456789", width).GetFont());
    };
    robot.Step();
    EXPECT_EQ(sizes, (std::vector{11, 8}));
  });
}

TEST_F(GameTest, TheLowestVolumeMutes) {
  Play([](Robot& robot) {
    const Ref<ProbeForm> probe = ProbeForm::Open(robot);
    const SoundPlayer& player = SoundPlayer::GetInstance();
    // The 0 stands in the middle, so the last level also shows that the sound comes back after it
    // was muted.
    for (const int level : {1, 0, 3}) {
      // Names the base class because ProbeForm overrides both methods with a plain map; without it
      // the test would never reach the player of the sound.
      probe->MyFormBase::SetTouchValue(GameView::VALUE_BGM_VOLUME, level);
      EXPECT_EQ(player.IsMute(SoundBase::TYPE_BGM), level == 0);
      EXPECT_EQ(probe->MyFormBase::GetTouchValue(GameView::VALUE_BGM_VOLUME, 0), level);
    }
    EXPECT_EQ(player.GetVolume(SoundBase::TYPE_BGM), 153);
  });
}

}  // namespace
