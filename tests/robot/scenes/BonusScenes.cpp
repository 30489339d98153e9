/*
 * Builds the scenes for prizes, milestones, login notices, the roulette, play points, install
 * bonuses and the rank-up and review screens. Small makers turn a mode number or a prize type into
 * a Scene, while the login and roulette openers write the company's fields before they create the
 * form that goes with them. Scenes whose screen needs certain taps before it can be left carry
 * their own way out.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/PrizeData.h"
#include "game/data/tables/events/DownloadEventData.h"
#include "game/model/company/Player.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/Bonuses.h"
#include "robot/Scene.h"

namespace {

/// The screen of that mode, after so many frames.
Scene BonusModeScene(std::string name, int type, int frames, CompanyMaker company = Companies::New) {
  return {std::move(name), company,
          [=](Robot& robot) { robot.Open(SubForm::CreateSubForm(type)), robot.Step(frames); }};
}

// The prize is earned before the history opens, and the offer is then awaited instead of being
// opened by hand. The way out answers "あとで" (later), which puts the prize off, and gives the form
// ten frames before leaving.
Scene PrizeOfferScene(std::string name, int type) {
  return {std::move(name), Companies::New,
          [type](Robot& robot) { EarnPrize(robot, type), OpenHistory(robot), robot.WaitFor(SubForm::TYPE_GET_PRIZE); },
          [](Robot& robot) { robot.Tap("あとで"), robot.Step(10), robot.Leave(); }};
}

// `row` is an index into downloadEventData_, not checked here, so it must lie within the table.
void OpenMilestone(Robot& robot, int row, int frames) {
  robot.Open(SubForm::CreateDownloadEvent(DataManager::GetInstance()->downloadEventData_[row]));
  robot.Step(frames);
}

void OpenLoginNotice(Robot& robot, bool isFirstLogin, bool hasLargeBox) {
  Player& company = robot.Company();
  // The flag chooses 11 login days and 3 mails over 0 and 0. The other counters are the same in
  // both cases, so the large and the plain notice differ by these two values alone.
  company.loginDays_ = hasLargeBox ? 11 : 0, company.totalPlayDays_ = 123;
  company.friendMailNum_ = hasLargeBox ? 3 : 0;
  company.friendMeetingNum_ = 4, company.friendOutsorcingNum_ = 10;
  robot.Open(SubForm::CreateLoginNotice(isFirstLogin));
  robot.Step(48);
}

void OpenRoulette(Robot& robot, int spins, int loginDays = 0) {
  // The spins are kept in the company and must be set before the form is created, while the login
  // days go to the form as an argument.
  robot.Company().loginRouletteCount_ = spins;
  robot.Open(SubForm::CreateRoulette(loginDays));
}

void SpinRoulette(Robot& robot) {
  // Leaves the wheel turning with its single spin in use, so a caller has to go on with
  // StopRoulette before it can leave.
  OpenRoulette(robot, 1, 9);
  robot.Tap(GameView::ID_DLGCMD, GameView::VALUE_SELECT);
  robot.Step(20);
}

void StopRoulette(Robot& robot) {
  // Works only after SpinRoulette, as it taps the stop button.
  robot.Tap("ｽﾄｯﾌﾟ!!");
  // The text alone is not enough: the roulette must also be the top form again, so that whatever
  // was laid over it has gone.
  robot.SettleUntil([&] { return robot.TopType() == SubForm::TYPE_ROULETTE && robot.Shows("また明日"); });
}

void OpenPlayPointMenu(Robot& robot) {
  robot.Open(SubForm::CreateSubForm(SubForm::TYPE_PLAY_POINT));
  // The points are counted up first; skipping these frames gets past that before the tap that
  // opens the menu.
  robot.Skip(260);
  robot.Tap(GameView::ID_DLGCMD, 0);
}

void LeavePlayPoints(Robot& robot) {
  robot.Skip(260);
  // Serves two scenes. After "play-points-counting" the menu is not open yet, so the tap opens it;
  // after "play-points" its ranking entry is already on show and a second tap would choose
  // something.
  if (!robot.Shows("ランキングに登録")) robot.Tap(GameView::ID_DLGCMD, 0);
  robot.Tap("戻る");
  robot.Leave();
}

Scene InstallScene(std::string name, int apps, int installed, bool takes) {
  // The app list has to be ready before the bonus opens. `takes` adds a tap on the offer, so the
  // same counts, such as 22 apps with 4 installed, give both a waiting and an accepted scene.
  const auto way = [=](Robot& robot) {
    ListApps(robot, apps, installed);
    OpenInstallBonus(robot);
    if (takes) robot.Tap(GameView::ID_DRUG_CLICK, GameView::VALUE_1 | 1);
  };
  return {std::move(name), Companies::New, way};
}

// Entries with three members keep the default way out. In "login-bonus" the saved day count is
// written by the company maker, so it is in place before the form is created.
const Scenes BONUS_SCENES{
    BonusModeScene("rank-up-opening", SubForm::TYPE_RANK_UP, 0),  // to be looked at with various --frames
    BonusModeScene("rank-up", SubForm::TYPE_RANK_UP, 122),
    BonusModeScene("review-request", SubForm::TYPE_JUMP_REVIEW, 0),

    PrizeOfferScene("prize-staff", PrizeData::PRIZE_CHARA),
    PrizeOfferScene("prize-idea", PrizeData::PRIZE_IDEA),
    PrizeOfferScene("prize-item", PrizeData::PRIZE_ITEM),
    PrizeOfferScene("prize-furniture", PrizeData::PRIZE_FURNITURE),
    {"milestone-opening", Companies::New, [](Robot& robot) { OpenMilestone(robot, 0, 0); }},
    {"milestone", Companies::New, [](Robot& robot) { OpenMilestone(robot, 14, 65); }},
    {"milestone-badge", Companies::New, [](Robot& robot) { OpenMilestone(robot, 2, 65), robot.TapAnywhere(); }},

    {"login-notice", Companies::New, [](Robot& robot) { OpenLoginNotice(robot, true, true); }},
    {"login-notice-plain", Companies::New, [](Robot& robot) { OpenLoginNotice(robot, true, false); }},
    {"friend-report", Companies::New, [](Robot& robot) { OpenLoginNotice(robot, false, true); }},
    BonusModeScene("login-bonus", SubForm::TYPE_LOGIN_BONUS, 0,
                   [](Robot&) { AppData::GetInstance()->save_->ints[AppData::SAVEI_LOGIN_DAYS_MAX] = 12; }),

    {"roulette", Companies::New, [](Robot& robot) { OpenRoulette(robot, 2); }},
    {"roulette-spinning", Companies::New, SpinRoulette, [](Robot& robot) { StopRoulette(robot), robot.Leave(); }},
    {"roulette-won", Companies::New, [](Robot& robot) { SpinRoulette(robot), StopRoulette(robot), robot.Settle(); }},
    {"roulette-tomorrow", Companies::New,
     [](Robot& robot) { robot.Company().lastLoginRouletteTime_ = AppData::GetTime(), OpenRoulette(robot, 0); }},

    {"play-points-counting", Companies::Grown,
     [](Robot& robot) { robot.Open(SubForm::CreateSubForm(SubForm::TYPE_PLAY_POINT)); }, LeavePlayPoints},
    {"play-points", Companies::Grown, OpenPlayPointMenu, LeavePlayPoints},

    InstallScene("install-bonus", 22, 4, false),
    InstallScene("install-bonus-empty", 0, 0, false),
    InstallScene("install-bonus-accept", 22, 4, true),
    InstallScene("install-bonus-none", 0, 0, true),

    {"review-coins", Companies::New,
     [](Robot& robot) {
       // The coin type is only set here, and the scene then waits for the game itself to bring up
       // the coin form; setting it after the wait would leave nothing to wait for.
       AppData::GetInstance()->getCoinType_ = SubForm::GET_COIN_TYPE::REVIEW;
       robot.WaitFor(SubForm::TYPE_GET_COIN);
       robot.Step(40);
     }},
};

}  // namespace
