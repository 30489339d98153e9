/*
 * Covers the title screen: its entries, the question before quitting, the intro and the start from
 * a damaged save. The tests on saves write broken data in one run of Play and load it in the next,
 * so that it goes through the real loading. They tell apart a record that is junk as a whole from
 * a container that can be parsed but holds a bad block.
 */
#include "framework/io/storage/RecordStore.h"
#include "game/data/SaveFile.h"
#include "game/model/company/Player.h"
#include "game/online/friends/FriendForm.h"
#include "game/play/TitleForm.h"
#include "game/play/develop/DevelopForm.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/Battles.h"
#include "robot/GameTest.h"

namespace {

using TitleFormTest = GameTest;

// Needs the title on top. The quit is announced to the robot before the answer that causes it.
void QuitFromTitle(Robot& robot) {
  robot.Tap("終了");
  robot.WaitFor(SubForm::TYPE_DIALOG);
  robot.Step(5);
  robot.ExpectQuit();
  robot.Tap("はい");
  robot.WaitUntil([&] { return robot.HasQuit(); });
}

TEST_F(TitleFormTest, TheEntriesOpenTheirScreensAgainAfterGoingBack) {
  Play([](Robot& robot) {
    robot.GoToTitle();
    // The second round shows that an entry still reacts after its screen was left.
    for (int round = 0; round < 2; ++round) {
      robot.Tap("ゲームスタート");
      robot.WaitFor(SubForm::TYPE_START_GAME);
      robot.Step(5);
      robot.Back();
      robot.WaitFor<TitleForm>();
    }
    robot.Press("down");
    robot.Press("return");
    robot.WaitFor<FriendForm>();
  });
}

TEST_F(TitleFormTest, QuittingAsksFirst) {
  Play([](Robot& robot) {
    robot.GoToTitle();
    const GameView& view = *GameView::GetInstance();
    robot.TapAt(view.GetGameWidth() - 30, view.GetGameHeight() - 4);  // the player's ID above the key
    robot.Step(5);
    // A touch so close to the key must neither quit nor open anything.
    EXPECT_TRUE(RefCast<TitleForm>(robot.Top()));
    robot.Tap("終了");
    robot.WaitFor(SubForm::TYPE_DIALOG);
    robot.Step(5);
    robot.Press("return");  // "no" is preselected
    robot.WaitFor<TitleForm>();
    robot.Step(5);
    QuitFromTitle(robot);
  });
}

TEST_F(TitleFormTest, TheIntroRunsByItselfAndLeavesTheRulesRandomNumbersAlone) {
  Play([](Robot& robot) { robot.GoToTitle(); });
  Play([](Robot& robot) {
    robot.WaitFor<TitleForm>();
    AppData::random_.SetSeed(7);
    // The menu is missing after 70 steps and there after 82, without any input.
    robot.Step(70);
    EXPECT_FALSE(robot.Has(GameView::ID_TITLEMENU, TitleForm::MENU_START));
    robot.Step(12);
    EXPECT_TRUE(robot.Has(GameView::ID_TITLEMENU, TitleForm::MENU_START));
    // The next number has to be the first one of a fresh generator with the same seed. A single
    // draw by the intro from the shared generator would shift it.
    EXPECT_EQ(AppData::Random(), JRandom(7).NextInt());
  });
}

TEST_F(TitleFormTest, ADamagedSaveContinuesFromItsCopyAndWithoutOneANewGameBegins) {
  const Bytes junk(40, 0x7F);
  Play([&](Robot& robot) {
    robot.Start();
    robot.Company().money_ = 4321;
    robot.Save();
    // Hits the main record after the save is complete, so the copy is the one left to load.
    RecordStore::WriteRecord(AppData::RS_SYSTEM, AppData::RSSYS_SAVE1, junk);
  });
  Play([&](Robot& robot) {
    robot.ExpectFailure("Exception");
    robot.Continue();
    EXPECT_EQ(robot.Company().GetMoney(), 4321);
    // A whole container with a block that doesn't load
    const SaveFile& file = SaveFile::Game();
    Property wild = file.Parse(file.Read());
    wild.bins[AppData::SAVEB_ROOMS] = junk;
    file.Write(wild.ToByteArray());
    // The copy gets the same bad block, so the next run finds nothing to fall back on.
    file.BackUp();
  });
  Play([](Robot& robot) {
    robot.ExpectFailure("Exception");
    robot.GoToTitle();
    robot.Tap("ゲームスタート");
    robot.WaitFor(SubForm::TYPE_DIALOG);
    robot.Settle();
    // The failed load must not leave half a player behind; the next tap then starts a new game.
    EXPECT_FALSE(AppData::GetInstance()->player_);
    robot.Tap("ゲームスタート");
    robot.WaitFor(SubForm::TYPE_START_GAME);
  });
}

TEST_F(TitleFormTest, TheBattleOfADamagedSaveDoesNotOutliveIt) {
  Play([](Robot& robot) {
    robot.Start();
    robot.Save();
    const SaveFile& file = SaveFile::Game();
    // Taken before the fight, so this state can later stand for the sound copy.
    const Bytes withoutBattle = file.Read();
    StartFight(robot);
    robot.Save();
    Property damaged = file.Parse(file.Read());
    damaged.bins[AppData::SAVEB_ROOMS] = Bytes(40, 0x7F);  // read after the battle
    // Comes before the damaged record is written, as writing the sound save last would replace it.
    file.Write(withoutBattle);
    RecordStore::WriteRecord(AppData::RS_SYSTEM, AppData::RSSYS_SAVE1, damaged.ToByteArray());
  });
  Play([](Robot& robot) {
    robot.ExpectFailure("");
    robot.Continue();
    // The battle was loaded before the rooms failed, and must be gone once the copy is loaded.
    EXPECT_FALSE(AppData::GetInstance()->frmDevelop_->develop_);
    EXPECT_EQ(StartBattle(robot).GetState(), DevelopForm::STATE_WIPE);
  });
}

}  // namespace
