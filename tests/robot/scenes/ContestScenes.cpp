/*
 * Builds the award scenes, from the list of awards through the question and the entries to the
 * ceremony. The show functions build on one another: the question starts from the list, and the
 * hijack from the closure. The ways out are chained too, and each ends in LeaveAwardList, which
 * registers for award 0 and then leaves.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/AwardData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/Ceremonies.h"
#include "robot/Scene.h"

namespace {

// The entries scene prepares the first award, and the ceremony scenes prepare and open the second.
constexpr int PUZZLE_AWARD = 2, HIJACKED_AWARD = 4;

void ShowAwardList(Robot& robot) {
  const auto& awards = DataManager::GetInstance()->awardData_;
  for (AwardData* award : awards) award->find_ = true;
  awards[0]->clear_ = true;
  // Bits 0, 2 and 3 are set, so the first award shows extra prizes both taken and still open.
  awards[0]->extraPrizeGetFlag_ = 0b001101;
  robot.Open(SubForm::CreateSubForm(SubForm::TYPE_GAME_AWARDS_SELECT));
  robot.Press("right");
  robot.Step(3);
  robot.Press("right");
  robot.Step(3);
}

void ShowAwardQuestion(Robot& robot) {
  ShowAwardList(robot);
  robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | 1);
  robot.SettleUntil(SubForm::TYPE_GAME_AWARDS_REGISTER);
}

void ShowAwardEntries(Robot& robot) {
  PrepareCeremony(robot, PUZZLE_AWARD, {});
  // Needs at least four game records. The scores fall by 400, giving 2300, 1900, 1500 and 1100,
  // and only the last game has genre 1.
  for (int i = 0; i < 4; ++i) {
    GameRecord& game = *robot.Company().gameRecordList_.ElementAt(i);
    game.genreId_ = i == 3 ? 1 : 0;
    game.bestEntryScore_ = 2300 - 400 * i;
  }
  robot.Open(SubForm::CreateSubForm(SubForm::TYPE_ENTRY_GAME_INFO));
  robot.Step(75);
}

/// Taps until the presenter says `line`, then waits.
void ShowCeremonyAt(Robot& robot, std::string_view line, int frames) {
  PrepareCeremony(robot, HIJACKED_AWARD, {0, 2, 3});
  robot.Open(SubForm::CreateGameAwards(HIJACKED_AWARD));
  robot.Step(12);
  // The condition does the tapping itself. An empty line ends the wait at once, and a line on show
  // ends it before another tap can carry the presenter past it; otherwise it taps, steps two
  // frames and yields false through the comma operator.
  robot.WaitUntil([&] { return line.empty() || robot.Shows(line) || (robot.TapAnywhere(), robot.Step(2), false); });
  robot.Skip(frames);
}

void ShowBoxesLeaving(Robot& robot) {
  ShowCeremonyAt(robot, "まずは個性的な\n各部門賞の発表です。", 140);
  robot.TapAnywhere();
  robot.Step(8);
}

void ShowAwardClosure(Robot& robot) { ShowCeremonyAt(robot, "素晴らしいｹﾞｰﾑの数々に\n惜しみない拍手を!", 3); }

void ShowHijack(Robot& robot) {
  // The closure is only the starting point: two more taps, three frames apart, lead on from it,
  // and 170 frames then play.
  ShowAwardClosure(robot);
  robot.TapAnywhere();
  robot.Step(3);
  robot.TapAnywhere();
  robot.Step(170);
}

void LeaveAwardList(Robot& robot) {
  RegisterForAward(robot, 0);
  robot.Leave();
}

void LeaveAwardQuestion(Robot& robot) {
  // Closes the question first, because LeaveAwardList expects to start from the list.
  robot.Back();
  LeaveAwardList(robot);
}

void LeaveCeremony(Robot& robot) {
  // The scenes stop at different points of the ceremony, so it is first played on to the award
  // list.
  ReachAwardList(robot);
  LeaveAwardList(robot);
}

void LeaveAwardEntries(Robot& robot) {
  // Taps "head for the venue"; the ceremony must be on top before LeaveCeremony can take over.
  robot.Tap("会場へ向かう");
  robot.WaitFor(SubForm::TYPE_GAME_AWARDS);
  LeaveCeremony(robot);
}

const Scenes AWARD_SCENES{
    {"award-list", Companies::New, ShowAwardList, LeaveAwardList},
    {"award-register", Companies::New, ShowAwardQuestion, LeaveAwardQuestion},
    {"award-entries", Companies::New, ShowAwardEntries, LeaveAwardEntries},
    {"award-opening", Companies::New, [](Robot& robot) { ShowCeremonyAt(robot, "", 3); }, LeaveCeremony},
    {"award-categories", Companies::New,
     [](Robot& robot) { ShowCeremonyAt(robot, "まずは個性的な\n各部門賞の発表です。", 135); }, LeaveCeremony},
    {"award-main-prizes", Companies::New,
     [](Robot& robot) { ShowCeremonyAt(robot, "粒ぞろいのｹﾞｰﾑの中で\n栄えある栄冠を勝ち取ったのは…", 180); },
     LeaveCeremony},
    {"award-boxes-leave", Companies::New, ShowBoxesLeaving, LeaveCeremony},
    {"award-closure", Companies::New, ShowAwardClosure, LeaveCeremony},
    {"award-hijack", Companies::New, ShowHijack, LeaveCeremony},
};

}  // namespace
