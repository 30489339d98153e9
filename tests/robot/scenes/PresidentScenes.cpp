/*
 * Opens the screens around the president: activities, looks, the profile and its questions. Most
 * scenes come from OverPresidentHome, which opens the home first and then lays one screen over it.
 * Questions that can't be closed get a way out from AnswerPresident, which picks an answer and
 * confirms it. The activity scenes build on StartActivity instead, and the staff naming scene
 * opens its input without the home.
 */
#include "game/screens/surfaces/GameView.h"
#include "robot/Presidents.h"
#include "robot/Scene.h"

namespace {

/// A scene that opens a screen over the president's home.
Scene OverPresidentHome(std::string name, std::function<Ref<SubForm>()> make,
                        std::function<void(Robot&)> exit = &Robot::Leave) {
  // The maker is copied into the lambda, which runs long after this call has returned. It is
  // called after the home is open, so whatever it looks up comes from the company of this scene.
  const auto way = [make](Robot& robot) {
    OpenPresidentHome(robot);
    const Ref<SubForm> screen = make();
    robot.Open(screen);
    // The type is read from the screen itself, so the same steps serve whatever the maker returns.
    robot.SettleUntil(screen->type_);
  };
  return {std::move(name), Companies::Grown, way, std::move(exit)};
}

/// Leaves a question that has no way back by the answer in this row.
std::function<void(Robot&)> AnswerPresident(int row) {
  // Returns a function, so a table entry can fix the row now and answer later. OwnAllLooks runs
  // before the answer is picked.
  return [row](Robot& robot) {
    OwnAllLooks(robot);
    // The row is merged into the select value by OR, so row 3 is sent as VALUE_SELECT | 3.
    robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | row);
    robot.Tap("はい");
    robot.Step(100);
    robot.Leave();
  };
}

void ShowBusyPresident(Robot& robot) {
  OpenPresidentHome(robot);
  StartActivity(robot, 95);
}

// With an activity running, a tap on the first row asks about cancelling it. VALUE_SELECT without
// a number means row 0.
void ShowActivityCancel(Robot& robot) {
  ShowBusyPresident(robot);
  robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT);
  robot.WaitFor(SubForm::TYPE_SCHEDULE_CANCEL_DIALOG);
}

void ShowActivityResult(Robot& robot) {
  OpenPresidentHome(robot);
  // Completing the activity by force spares the robot from playing through its duration.
  StartActivity(robot, 1).ForceComplete();
  robot.WaitFor(SubForm::TYPE_SCHEDULE_COMPLETION);
  robot.Step(55);
}

void ShowPresidentHistory(Robot& robot) {
  Avatar& president = OpenPresidentHome(robot);
  // The ages include a repeated 18 and a negative one, so the list has to cope with both. The
  // question and the answer stay the same throughout.
  for (const int age : {18, 18, 7, -1}) president.AddHistory(age, PresidentQuestion(false).id_, 0);
  robot.Open(SubForm::CreateAvatarProfile(SubForm::AVATAR_PROFILE_STEP_BROWSE, 0, 0));
  // Turns one page to the right, as the profile opens on another page than the history.
  robot.Tap(GameView::ID_DLGPAGE, GameView::KEYID_RIGHT);
}

Ref<SubForm> MakePartsList(int kind) {
  return SubForm::CreateAvatarPartsList(kind, 0, ChangeOfClothes().id_, false, -1);
}

void ShowStaffNaming(Robot& robot) {
  robot.Open(SubForm::CreateNameInput(SubForm::NAME_INPUT_MODE_STAFF, robot.Company().GetLeader()));
  robot.Step(5);
}

void NamePresident(Robot& robot) {
  // The text is prepared before the tap on row 1 that asks for it. Row 2 then accepts the name,
  // and AnswerPresident also confirms and leaves.
  robot.WillType("Kim");
  robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | 1);
  robot.Step(10);
  AnswerPresident(2)(robot);
}

// The number given to AnswerPresident is the row that accepts the value on that screen, which is
// why it differs: 1 for gender, blood type and age, 3 for the birthday.
const Scenes PRESIDENT_SCENES{
    {"president-home", Companies::Grown, ShowBusyPresident},
    {"president-cancel", Companies::Grown, ShowActivityCancel},
    {"president-result", Companies::Grown, ShowActivityResult},
    {"president-history", Companies::Grown, ShowPresidentHistory},
    OverPresidentHome("president-offers", [] { return SubForm::CreateScheduleSetting(0); }),
    OverPresidentHome("president-change", [] { return SubForm::CreateChangeMenu(ChangeOfClothes().id_, 0); }),
    OverPresidentHome("president-clothes", [] { return MakePartsList(SubForm::AVATAR_PARTS_LIST_MODE_CLOTHES); }),
    OverPresidentHome("president-faces", [] { return MakePartsList(SubForm::AVATAR_PARTS_LIST_MODE_FACE); }),
    OverPresidentHome("president-profile", [] { return SubForm::CreateSubForm(SubForm::TYPE_AVATAR_PROFILE); }),
    OverPresidentHome("president-topics", [] { return SubForm::CreateSubForm(SubForm::TYPE_AVATAR_TALK_MENU); }),
    OverPresidentHome("president-answers",
                      [] {
                        return SubForm::CreateSelectAnswer(PresidentQuestion(true).id_,
                                                           PresidentQuestion(true).profileId_, true, 0);
                      }),
    OverPresidentHome(
        "president-name", [] { return SubForm::CreateSubForm(SubForm::TYPE_NAME_INPUT); }, NamePresident),
    OverPresidentHome(
        "president-gender", [] { return SubForm::CreateSubForm(SubForm::TYPE_GENDER_INPUT); }, AnswerPresident(1)),
    OverPresidentHome(
        "president-blood", [] { return SubForm::CreateSubForm(SubForm::TYPE_BLOOD_TYPE_INPUT); }, AnswerPresident(1)),
    OverPresidentHome(
        "president-birthday", [] { return SubForm::CreateSubForm(SubForm::TYPE_BIRTHDAY_INPUT); }, AnswerPresident(3)),
    OverPresidentHome(
        "president-age", [] { return SubForm::CreateNumberInput(PresidentQuestion(false).id_, 0); },
        AnswerPresident(1)),
    {"staff-name", Companies::Grown, ShowStaffNaming},
};

}  // namespace
