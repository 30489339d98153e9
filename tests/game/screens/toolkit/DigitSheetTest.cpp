/*
 * Lays out numbers on the game's digit sheets and compares every glyph and the measured width. The
 * sheets come from loaded resources, so the game has to run until these are there. Characters and
 * commas are placed in two passes that feed one list, and Measure must agree with them on the room
 * taken.
 */
#include "framework/resources/ResourceManager.h"
#include "game/screens/AppData.h"
#include "game/screens/toolkit/DigitSheet.h"
#include "resources/ResCom.h"
#include "robot/GameTest.h"

TEST_F(GameTest, NumbersAreLaidOutOnTheirSheets) {
  // The digits of these sheets are 6, 8, 8, 7 and 6 wide.
  constexpr int money = RESCOM_SEB_NUM4, blue = RESCOM_SEB_NUM_BLUE, large = RESCOM_SEB_NUM3,
                report = RESCOM_SEB_NUM_DL_2, yellow = RESCOM_SEB_NUM_YELLOW_2;
  using Glyphs = std::vector<DigitSheet::Glyph>;
  // A glyph is a frame, x and y. With digits 6 wide and a padding of 1 each step is 7, so "12,345"
  // starts at -1, 6, 13, 20 and 27 and measures 5 * 7 - 1 = 34. The comma takes no room there, but
  // 2 pixels on the blue sheet. An unknown character such as "?" takes none.
  const struct {
    const char* text;
    int seb, padding, width;
    Glyphs glyphs;
  } cases[] = {
      {"12,345", money, 1, 34, {{1, -1, 0}, {2, 6, 0}, {3, 13, 0}, {4, 20, 0}, {5, 27, 0}, {11, 11, 5}}},
      {"1,2", blue, 0, 18, {{1, -1, 0}, {2, 9, 0}, {11, 7, 5}}},
      {"-7", money, 0, 12, {{15, -1, 0}, {7, 5, 0}}},
      {"1 2", money, 0, 18, {{1, -1, 0}}},
      {"1:2", blue, 0, 21, {{1, -1, 0}, {10, 6, 0}, {2, 12, 0}}},
      {"1.5", blue, 0, 19, {{1, -1, 0}, {25, 4, 5}, {5, 6, 0}}},
      {"1.5", report, 0, 16, {{1, -1, 0}, {25, 5, 0}, {5, 8, 0}}},
      {"1億2", large, 0, 28, {{1, -1, 0}, {25, 7, -2}, {2, 19, 0}}},
      // Frame 25 of these is their decimal point.
      {"1.5億", yellow, 0, 25, {{1, -1, 0}, {25, 6, 5}, {5, 11, 0}, {17, 18, 0}}},
      {"1億", blue, 0, 18, {{1, -1, 0}, {17, 8, 0}}},
      {"1億", report, 0, 18, {{1, -1, 0}, {17, 7, 0}}},
      {"1?2", money, 0, 12, {{1, -1, 0}, {2, 5, 0}}},
  };

  Play([&](Robot& robot) {
    robot.WaitUntil([] { return AppData::Exists() && AppData::GetInstance()->resCom_; });
    for (const auto& [text, seb, padding, width, expected] : cases) {
      const DigitSheet sheet(*AppData::GetInstance()->resCom_->seb[seb], seb, padding, 0);
      Glyphs glyphs;
      const auto note = [&glyphs](DigitSheet::Glyph glyph) { glyphs.push_back(glyph); };
      sheet.PlaceCharacters(text, note);
      // Commas come second, which is why frame 11 stands last in the expected lists.
      sheet.PlaceCommas(text, note);
      EXPECT_EQ(glyphs, expected) << text << " on sheet " << seb;
      EXPECT_EQ(sheet.Measure(text), width) << text << " on sheet " << seb;
    }
  });
}
