#include "engine/gui/Dialogs.h"
#include "framework/language/Language.h"
#include "game/play/TitleForm.h"
#include "game/screens/surfaces/GameView.h"
#include "robot/GameTest.h"

namespace {

using LanguageScreen = GameTest;

void ChooseLanguageRow(Robot& robot, int row) {
  constexpr int languageButton = 20160614;
  engine::Dialogs::AnswerNext(row);
  robot.Tap(GameView::ID_DLGSEL, languageButton);
  robot.Step(3);
}

int RowOfLanguage(const std::string& file) {
  const auto packs = Language::GetSystemLanguagePackFiles();
  return static_cast<int>(std::ranges::find(packs, file, &Language::SystemPack::file) - packs.begin());
}

}  // namespace

TEST_F(LanguageScreen, OnlyAnotherLanguageRestartsTheTitle) {
  Play([](Robot& robot) {
    robot.GoToTitle();
    for (const int row : {-1, 99, RowOfLanguage(Language::NUVRA_JAPANESE)}) {
      ChooseLanguageRow(robot, row);
      EXPECT_TRUE(RefCast<TitleForm>(robot.Top())) << row;
      EXPECT_TRUE(Language::Japanese()) << row;
    }
    ChooseLanguageRow(robot, RowOfLanguage(Language::NUVRA_ENGLISH));
    EXPECT_FALSE(RefCast<TitleForm>(robot.Top()));
    robot.Start();
    EXPECT_TRUE(Language::English());
  });
}
