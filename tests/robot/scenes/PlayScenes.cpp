/*
 * Plays the title screen and the office and stops at moments worth a picture. A scene in the table
 * gives a name, a function that makes the company, a way in and, where needed, a way out. The ways
 * in mostly change the company or the game form directly, then run frames, so the frame counts
 * decide which moment of an animation is seen.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/events/ReleaseEventData.h"
#include "game/model/company/Player.h"
#include "game/model/office/ObjChip.h"
#include "game/model/office/Room.h"
#include "game/play/TitleForm.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/BootForm.h"
#include "game/screens/FormManager.h"
#include "robot/Plans.h"
#include "robot/Scene.h"

namespace {

// Goes back from the title to the boot form, so that the title is entered afresh and its intro
// plays again.
void ShowIntro(Robot& robot) {
  robot.GoToTitle();
  AppData::formMan_->ChangeCurrentForm(AppData::GetInstance()->frmBoot_);
  robot.Step();
  robot.WaitFor<TitleForm>();
  robot.Step(55);
}

// The piece is selected before the state changes, so the mode finds it when it starts. The
// selection is static and outlives the scene.
void EnterFurnitureMode(Robot& robot, int state) {
  constexpr int shelf = 14;
  FurnitureData::selectFurnitureData_ = DataManager::GetInstance()->furnitureData_[shelf];
  AppData::GetInstance()->frmGame_->ChangeState(state, GameForm::FLAG_SOFT_COMPLETE);
  robot.Step(2);
}

// Taps the "done" button, then reads the form's own state, so the next scene can't start inside a
// furniture mode.
void LeaveFurnitureMode(Robot& robot) {
  robot.Tap("完了");
  robot.WaitUntil([] { return AppData::GetInstance()->frmGame_->state_ == GameForm::STATE_NORMAL; });
}

/// While the staff plan: then the message has the least room.
void ShowDelivery(Robot& robot) {
  constexpr int abacus = 51;  // what it does takes the most room
  Player& company = robot.Company();
  Plans::ChoosePlatform();
  company.StartPlanning();
  Room& room = *company.GetRoom(0);
  FurnitureData& piece = *DataManager::GetInstance()->furnitureData_[abacus];
  // The result is dereferenced at once, so the room needs a free place for this type of piece.
  const ObjChip& place = *room.GetEmptyObjTypeOf(piece.type_);
  room.PlaceObj(place.index_.x, place.index_.y, &piece);
  // The 60 frames count from the arrival of the message, however long the delivery takes.
  robot.SettleUntil([&] { return !company.popupMessages_.IsEmpty(); });
  robot.Step(60);
}

void ShowSale(Robot& robot) {
  Player& company = robot.Company();
  for (int kind = 0; kind < Player::RELEASE_OPTION_EVENT_END; ++kind) company.AddReleaseOptionEvent(kind, 2);
  robot.SettleUntil([&] { return !company.userReview_.IsEmpty(); });
  // The counter lives in the lambda, hence mutable. The 80th check still fails and the 81st ends
  // the wait.
  robot.SettleUntil([&, ticks = 0]() mutable { return ++ticks > 80; });
}

void ShowReleaseEvent(Robot& robot) {
  robot.Company().PrepareReleaseEvent();
  // Position 1 lies behind an event that is already listed, so the preparation has to come first.
  robot.Company().releaseEventList_.InsertElementAt(DataManager::GetInstance()->releaseEventData_[0], 1);
  robot.Company().ExeReleaseEvent(0);
  robot.Step(58);
}

void ShowTrophy(Robot& robot) {
  robot.Company().trophyEvent_.AddElement({.trophyId = 0});
  robot.Step(50);
}

void ShowPlanning(Robot& robot) {
  Plans::ChoosePlatform();
  robot.Company().UseStamina(4);
  robot.Company().StartPlanning();
  robot.Settle();
  robot.Step(100);
}

// Starts planning where the sale scene stops, with reviews already in.
void ShowPlanningDuringSale(Robot& robot) {
  ShowSale(robot);
  Plans::ChoosePlatform();
  robot.Company().StartPlanning();
  robot.Step(5);
}

// The title scenes need no company and have an empty way out. The furniture modes have to be ended
// by their own button.
const Scenes PLAY_SCENES{
    {"title", nullptr, [](Robot& robot) { robot.GoToTitle(), robot.Step(20); }, [](Robot&) {}},
    {"title-intro", nullptr, ShowIntro, [](Robot&) {}},
    {"office", Companies::New, [](Robot& robot) { robot.Step(100); }},
    {"office-full", Companies::FiveFloors, [](Robot& robot) { robot.Skip(400); }},
    {"office-delivery", Companies::New, ShowDelivery},
    {"office-planning", Companies::New, ShowPlanning},
    {"office-sale", Companies::Selling, ShowSale},
    {"office-sale-planning", Companies::Selling, ShowPlanningDuringSale},
    {"office-release-event", Companies::Selling, ShowReleaseEvent},
    {"office-trophy", Companies::New, ShowTrophy},
    {"office-place", Companies::New, [](Robot& robot) { EnterFurnitureMode(robot, GameForm::STATE_INSTALL); },
     LeaveFurnitureMode},
    {"office-remove", Companies::New, [](Robot& robot) { EnterFurnitureMode(robot, GameForm::STATE_DESTROY); },
     LeaveFurnitureMode},
    {"office-swap", Companies::New, [](Robot& robot) { EnterFurnitureMode(robot, GameForm::STATE_REPLACE); },
     LeaveFurnitureMode},
};

}  // namespace
