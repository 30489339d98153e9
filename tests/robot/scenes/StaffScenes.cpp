/*
 * Shows the life of a staff member: menus and status, hiring, dismissal, power-ups and evolution.
 * StaffScene builds most entries by opening one screen and stopping after a number of frames, so
 * several entries can share a screen and differ only in the moment. Members are looked up by floor
 * and slot with MemberAt, and their fields are changed before the screen is made, since the screen
 * is built from them. Longer paths have functions of their own, which tap their way forward.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/AreaData.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"
#include "game/play/develop/Treasure.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/Scene.h"
#include "robot/Staffing.h"

namespace {

using StaffScreen = std::function<Ref<SubForm>(Robot&)>;

/// That screen of the grown company, so many frames after its talks. Most windows need a few to open.
Scene StaffScene(std::string name, StaffScreen make, int frames = 8, std::function<void(Robot&)> exit = &Robot::Leave) {
  // The maker is given the robot because most screens need a member of its company, which exists
  // only when the scene runs.
  const auto way = [=](Robot& robot) {
    robot.Open(make(robot));
    robot.Step(frames);
  };
  return {std::move(name), Companies::Grown, way, std::move(exit)};
}

/// A planner of the first tier. The floor above has a member who raises the experience of power-ups.
Ref<Staff> JuniorPlanner(Robot& robot) { return MemberAt(robot, 1, 1); }

// Meets both conditions for evolving, the highest level of the job and an item in each slot. It
// changes the member itself and returns it, so the call fits inside another.
Ref<Staff> ReadyToEvolve(const Ref<Staff>& staff) {
  staff->level_ = staff->GetJobMaxLv();
  for (int slot = 0; slot < Staff::EVOLUTION_ITEMS_NUM; ++slot) staff->ThrowEvolutionItem(slot);
  return staff;
}

// The preparation is a plain function pointer, so the lambdas passed here can't capture anything.
// The member is looked up twice, and the second lookup has to give the same one for the changes to
// show. The down key then turns to the job page.
Scene JobPageScene(std::string name, void (*prepare)(Staff&)) {
  return {std::move(name), Companies::Grown, [=](Robot& robot) {
            prepare(*JuniorPlanner(robot));
            robot.Open(SubForm::CreateStaffStatus(JuniorPlanner(robot), SubForm::STAFF_STATUS_STEP_NORMAL));
            robot.Tap(GameView::ID_ARROW_UD_PRESS, GameView::KEYID_DOWN);
          }};
}

// Three entries use this screen and stop after 8, 40 and 220 frames, each at a later stage of the
// same gain.
Ref<SubForm> GainOfBoostedFloor(Robot& robot) {
  const Ref<Staff> staff = MemberAt(robot, 2, 2);
  // A low value leaves hp to recover, so the stock of 60 has something to fill.
  staff->hp_ = 20;
  return SubForm::CreateStaffStatus(staff, SubForm::STAFF_STATUS_STEP_READY_GET_EXP,
                                    {.exp = 200,
                                     .expRate = 150,
                                     .hpRecoveryStock = 60,
                                     .auraGaugeStock = 400,
                                     .itemEffectParam = {2, 0, 0, 0, 0, 0}});
}

Array<ItemData*> MixedItems() { return {Item(0), Item(12), Item(30), Item(60), Item(81)}; }

void ChooseThreeItems(Robot& robot) {
  robot.Open(SubForm::CreatePowerUpItemList(SubForm::FLAG_SELECTABLE, JuniorPlanner(robot)));
  // The cells are tapped out of order, so the order of choice differs from the order in the list.
  // The robot settles after each tap, before the next one is sent.
  for (const int cell : {0, 8, 3}) {
    robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | cell);
    robot.Settle();
  }
}

// Mixes two fixed items with liked ones, so the throw shows both kinds.
Ref<SubForm> ThrowOfLikedItems(Robot& robot) {
  const Ref<Staff> staff = JuniorPlanner(robot);
  Array<ItemData*> items{Item(0), Item(60)};
  // Starts at 1 because item 0 is already in the list, and goes on until there are five. If the
  // planner likes 4, 9 and 15, the list is 0, 60, 4, 9, 15. At least three liked items have to
  // exist, as nothing else ends the loop.
  for (int id = 1; items.Length() < 5; ++id) {
    if (staff->IsFavorite(Item(id))) items.push_back(Item(id));
  }
  return SubForm::CreateItemThrow(staff, items, nullptr);
}

// Lets the throw run for 80 frames and then taps to reach its result.
void ShowThrowResult(Robot& robot) {
  robot.Open(ThrowOfLikedItems(robot));
  robot.Step(80);
  robot.TapAnywhere();
}

// The number of frames also chooses the path: 0 stops at the offer, and a greater number accepts
// it and counts from there.
Scene EvolutionScene(std::string name, int frames) {
  const auto way = [=](Robot& robot) {
    const Ref<Staff> staff = ReadyToEvolve(JuniorPlanner(robot));
    robot.Open(SubForm::CreateStaffEvolution(staff, staff->room_));
    if (frames == 0) return;
    AcceptEvolution(robot);
    robot.Step(frames);
  };
  return {std::move(name), Companies::Grown, way, [=](Robot& robot) {
            // An evolution that was accepted has to be played to its end before leaving. At the
            // offer there is nothing to finish.
            if (frames > 0) FinishEvolution(robot);
            robot.Leave();
          }};
}

// Settles until the status of the applicant is open, so it serves scenes that stop before that
// screen as well as those already on it. The refusal has to be confirmed with "yes".
void TurnApplicantDown(Robot& robot) {
  robot.SettleUntil(SubForm::TYPE_STAFF_STATUS);
  robot.Tap(GameView::ID_SHORTCUT, AppData::SHORTCUT_DECLINE);
  robot.Tap("はい");
  robot.Leave();
}

void ShowApplicantFound(Robot& robot) {
  robot.Open(SubForm::CreateHopeJoin(true, false, {Treasure::TYPE_RESUME, 102, 4}));
  // The index 4 is the last value of the résumé above. The two have to agree, or the robot waits
  // for a region that never appears.
  const std::string region = DataManager::GetInstance()->areaData_[4]->name_;
  robot.SettleUntil([&] { return robot.Shows(region); });
  robot.Step(10);
}

Ref<SubForm> WelcomeOnSecondFloor(Robot& robot) {
  // Rooms count from 0, so room 1 is the second floor.
  return SubForm::CreateNewcomer(Staff::CreateStaff(43), robot.Company().GetRoom(1), false, false);
}

Ref<SubForm> FarewellOfPlanner(Robot& robot) { return SubForm::CreateDismissalConfirm(JuniorPlanner(robot)); }

void AskAboutSkillChange(Robot& robot) {
  // Opens the warning about items of three stars or more with the same items and amounts as
  // "power-up-question".
  robot.Open(SubForm::CreateAttentionDialog(SubForm::ATTENTION_DIALOG_TYPE_POWER_UP, "パワーアップ",
                                            "<co=ff0000>☆３以上のアイテムが\n含まれています。\nよろしいですか？</co>",
                                            MixedItems(), 1250, 1880, JuniorPlanner(robot)));
  // Accepts the warning, as the picture is of what comes after it.
  robot.Tap("投入する");
  robot.Step(8);
}

// Entries that share a maker, such as the two for the welcome or for the farewell, differ in their
// frame count. The hiring scenes need their own ways out, because an applicant has to be turned
// down or a newcomer welcomed before the robot can leave.
const Scenes STAFF_SCENES{
    StaffScene("staff-menu",
               [](Robot& robot) { return SubForm::CreateStaffMenu(ReadyToEvolve(JuniorPlanner(robot))); }),
    StaffScene("staff-menu-bench", [](Robot& robot) { return SubForm::CreateStaffMenu(MemberAt(robot, BENCH, 1)); }),
    {"staff-menu-one-floor", Companies::New,
     [](Robot& robot) { robot.Open(SubForm::CreateStaffMenu(MemberAt(robot, 0, 0))), robot.Step(8); }},
    StaffScene("staff-status",
               [](Robot& robot) {
                 return SubForm::CreateStaffStatus(MemberAt(robot, 2, 3), SubForm::STAFF_STATUS_STEP_NORMAL);
               }),
    JobPageScene("staff-status-job", [](Staff& staff) { staff.ThrowEvolutionItem(1), Item(78)->RemoveAll(); }),
    JobPageScene("staff-status-top-job",
                 [](Staff& staff) { staff.jobId_ = 19, staff.level_ = 60, staff.proposalChoiceCount_ = 15; }),
    StaffScene("staff-gain-blind", GainOfBoostedFloor),
    StaffScene("staff-gain-recovery", GainOfBoostedFloor, 40),
    StaffScene("staff-gain-rises", GainOfBoostedFloor, 220),
    StaffScene("staff-skill", [](Robot& robot) { return SubForm::CreateSkillInfo(MemberAt(robot, 2, 3)->GetSkill()); }),
    StaffScene("staff-states", [](Robot&) { return SubForm::CreateStaffStateList(1, 0, false); }),
    StaffScene("staff-skills", [](Robot&) { return SubForm::CreateStaffSkillList(1); }),
    StaffScene("staff-skills-empty",
               [](Robot& robot) {
                 // Sends the four members of the floor to the waiting room before the list is
                 // made, so it finds nobody with a skill there. Each slot is looked up just before
                 // its move, which relies on the other members keeping their slots.
                 for (int slot = 0; slot < 4; ++slot)
                   robot.Company().GetRoom(2)->MoveStaffToWaitingRoom(MemberAt(robot, 2, slot));
                 return SubForm::CreateStaffSkillList(2);
               }),

    StaffScene(
        "hiring-street", [](Robot&) { return SubForm::CreateHopeJoin(false); }, 0, TurnApplicantDown),
    {"hiring-applicant", Companies::Grown, ShowApplicantFound, TurnApplicantDown},
    StaffScene(
        "hiring-decision",
        [](Robot&) { return SubForm::CreateStaffStatus(Staff::CreateStaff(87), SubForm::STAFF_STATUS_STEP_JOIN); }, 12,
        TurnApplicantDown),
    StaffScene("hiring-entrance", WelcomeOnSecondFloor, 5, [](Robot& robot) { WelcomeNewcomer(robot), robot.Leave(); }),
    StaffScene("hiring-welcome", WelcomeOnSecondFloor, 60, [](Robot& robot) { WelcomeNewcomer(robot), robot.Leave(); }),

    StaffScene("dismissal-status",
               [](Robot& robot) {
                 return SubForm::CreateStaffStatus(MemberAt(robot, BENCH, 0), SubForm::STAFF_STATUS_STEP_DISMISSAL);
               }),
    StaffScene("dismissal-question", [](Robot& robot) { return SubForm::CreateDismissalDialog(JuniorPlanner(robot)); }),
    StaffScene("dismissal-walk", FarewellOfPlanner, 17),
    StaffScene("dismissal-gift", FarewellOfPlanner, 70),

    {"power-up-items", Companies::Grown, ChooseThreeItems},
    StaffScene("power-up-no-items",
               [](Robot&) { return EmptyItemBox(), SubForm::CreatePowerUpItemList(SubForm::FLAG_NONE, nullptr); }),
    StaffScene("power-up-question", [](Robot&) { return SubForm::CreateItemThrowDialog(MixedItems(), 1250, 1880); }),
    {"power-up-skill-change", Companies::Grown, AskAboutSkillChange},
    StaffScene("attention-sale",
               [](Robot&) {
                 return SubForm::CreateAttentionDialog(SubForm::ATTENTION_DIALOG_TYPE_SELL_ITEM, "売却する", "売却する",
                                                       Item(18));
               }),
    StaffScene("power-up-throw", ThrowOfLikedItems, 10),
    {"power-up-result", Companies::Grown, ShowThrowResult},
    StaffScene("level-max-tiles",
               [](Robot& robot) { return SubForm::CreateStaffLevelMax(ReadyToEvolve(JuniorPlanner(robot))); }),
    StaffScene(
        "level-max", [](Robot& robot) { return SubForm::CreateStaffLevelMax(ReadyToEvolve(JuniorPlanner(robot))); },
        140),

    StaffScene(
        "evolution-stamps",
        [](Robot& robot) {
          // The bits for slots 0 and 1 are set and slot 2 is open. Of these, the list names item
          // 75 for slot 1 and -1 for the others, so slot 0 counts as filled earlier and slot 1 as
          // filled just now.
          JuniorPlanner(robot)->evolutionItemStates_ = 0b011;
          return SubForm::CreateEvolutionItemThrown(JuniorPlanner(robot), {-1, 75, -1});
        },
        14),
    StaffScene("evolution-needs",
               [](Robot& robot) {
                 // Fills one slot, so the dialog still has needs to list.
                 JuniorPlanner(robot)->ThrowEvolutionItem(0);
                 return SubForm::CreateEvolutionItemDialog(JuniorPlanner(robot));
               }),
    StaffScene("evolution-limit",
               [](Robot& robot) {
                 // The count is raised before the dialog is made, which then shows the limit in
                 // place of the needs.
                 JuniorPlanner(robot)->evolvedCount_ = 9;
                 return SubForm::CreateEvolutionItemDialog(JuniorPlanner(robot));
               }),
    EvolutionScene("evolution-offer", 0),
    EvolutionScene("evolution-spin", 30),
    EvolutionScene("evolution-done", 125),
};

}  // namespace
