/*
 * Fills a company with staff, furniture, items and past titles, and plays the staff scenes that
 * need touches. Hire is the base: FillFloor and AddGrownFloor both go through it. Companies::Grown
 * builds a company on its way, and Companies::FiveFloors starts from that and enlarges it. Both
 * end by marking the story events and honours that have fallen due, which must come last because
 * the conditions are checked against the state reached by then.
 */
#include "robot/Staffing.h"

#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/company/PrizeData.h"
#include "game/data/tables/company/RoomData.h"
#include "game/data/tables/company/TrophyData.h"
#include "game/data/tables/events/EventData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/shops/FloorWorks.h"
#include "robot/Companies.h"
#include "robot/Robot.h"
#include "robot/Sales.h"

Ref<Staff> Hire(Robot& robot, int staffDataId, int floor) {
  Player& company = robot.Company();
  const Ref<Staff> staff = Staff::CreateStaff(staffDataId);
  // BENCH is -1 and no index of a room, so it has to be told apart before GetRoom. The member has
  // a place before Employ is called.
  floor == BENCH ? company.AddSubStaff(staff) : company.GetRoom(floor)->AddStaff(staff);
  company.Employ(staff);
  return staff;
}

// The staff row follows from the floor and the number already there: an empty floor 1 gets rows 1,
// 4, 7 and so on, and with two members it goes on at 3 * 2 + 1 = 7.
void FillFloor(Robot& robot, Room& room) {
  while (room.IsEmptyOfStaff()) Hire(robot, 3 * room.GetStaffsNum() + room.floor_, room.floor_);
  for (const ObjChip& tile : room.objChips_) {
    FurnitureData* piece = DataManager::GetInstance()->furnitureData_.FindIf([&](const FurnitureData* row) {
      return row->type_ == tile.type_ && !row->Check(FurnitureData::FLAG_VACANT | FurnitureData::FLAG_NUVRAKUN);
    });
    // A tile without a matching row stays empty, and one that already holds something keeps it.
    if (piece && !tile.HasObj()) room.PlaceObj(tile.index_.x, tile.index_.y, piece, true);
  }
}

Ref<Staff> MemberAt(Robot& robot, int floor, int slot) {
  return floor == BENCH ? robot.Company().GetSubStaff(slot) : robot.Company().GetRoom(floor)->GetStaff(slot);
}

ItemData* Item(int id) { return DataManager::GetInstance()->itemData_[id]; }

void EmptyItemBox() {
  for (ItemData* item : DataManager::GetInstance()->itemData_) item->RemoveAll();
}

// One tap needn't end the scene, so the same choice is tapped until another form is on top.
void WelcomeNewcomer(Robot& robot) {
  robot.SettleUntil(SubForm::TYPE_NEWCOMER);
  while (robot.TopType() == SubForm::TYPE_NEWCOMER) robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | 1);
}

void ConfirmDismissal(Robot& robot) {
  robot.SettleUntil(SubForm::TYPE_STAFF_STATUS);
  robot.Tap(GameView::ID_DLGCMD, GameView::VALUE_SELECT);
  // This answer is found by its text, the Japanese for yes, and not by an id like the button
  // before it.
  robot.Tap("はい");
  robot.WaitFor(SubForm::TYPE_DISMISSAL_CONFIRM);
  while (robot.TopType() == SubForm::TYPE_DISMISSAL_CONFIRM) robot.TapAnywhere();
  robot.Settle();
}

void AcceptEvolution(Robot& robot) {
  robot.SettleUntil(SubForm::TYPE_STAFF_EVOLUTION);
  // The first tap marks the button and the second presses it. If it is marked already, one tap is
  // enough, and a further one would land on whatever comes next.
  if (!GameView::GetInstance()->CheckMarker(GameView::ID_LIST, GameView::VALUE_SELECT)) {
    robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT);
  }
  robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT);
}

void FinishEvolution(Robot& robot) {
  while (robot.TopType() == SubForm::TYPE_STAFF_EVOLUTION) robot.Hold(GameView::ID_KEYPRESS, 0, 5);
}

namespace {

void AddGrownFloor(Robot& robot, int design, std::initializer_list<int> pieces, std::initializer_list<int> people) {
  const DataManager& tables = *DataManager::GetInstance();
  Room& room = *robot.Company().AddRoom(tables.roomData_[design]);
  for (const int id : pieces) {
    FurnitureData* piece = tables.furnitureData_[id];
    // The design needs an empty tile of the type of each piece, since the result is used at once.
    // Pieces of one type take one tile after another.
    const Vector2D tile = room.GetEmptyObjTypeOf(piece->type_)->index_;
    room.PlaceObj(tile.x, tile.y, piece, true);
  }
  for (const int id : people) {
    const Ref<Staff> staff = Hire(robot, id, room.floor_);
    // Spreads the levels from 1 to 9 by id: member 41 gets 1 + 41 % 9 = 6.
    staff->level_ = 1 + id % 9;
    staff->BitOff(Staff::FLAG_NEW);
    staff->RecoverHpMax();
  }
}

void AddPastTitle(Robot& robot, const char* name, int downloads) {
  ReleaseTitle(robot, Proposal::DEVELOP_POLICY_FREE);
  GameRecord& record = *robot.Company().GetLastGameRecord();
  record.SetName(name);
  record.downloads_ = downloads;
  record.review_ = 350;
  // ReleaseTitle has made this the current title; without the reset the company would still have
  // it in hand.
  AppData::GetInstance()->proposal_ = nullptr;
}

/// The events that are due by now are marked as run, and what they reveal is known.
void SkipDueStory() {
  const DataManager& tables = *DataManager::GetInstance();
  for (EventData* event : tables.eventData_) {
    if (!EventData::CheckTerm(event->termScript_)) continue;
    event->exeNum_ = 1;
    // Of the whole script just these two commands take effect. The first number of a line is the
    // command and the second the row in its table, so a new platform line with 4 reveals platform
    // row 4.
    for (const Array<int>& line : event->execScript_) {
      if (line[0] == EventData::SCR_NEW_PLATFORM) tables.platformData_[line[1]]->Find();
      if (line[0] == EventData::SCR_PRIZE_FIND) tables.prizeData_[line[1]]->find_ = true;
    }
  }
}

// Trophies and prizes are judged by the state at the time of the call, so whatever counts towards
// them must be set before. Those not yet earned stay as they are.
void SkipDueHonours() {
  const DataManager& tables = *DataManager::GetInstance();
  for (TrophyData* trophy : tables.trophyData_) {
    if (trophy->CheckTerm()) trophy->SetComplete(true);
  }
  for (PrizeData* prize : tables.prizeData_) {
    if (prize->CheckTerm()) prize->SetComplete(true);
  }
}

}  // namespace

void Companies::Grown(Robot& robot) {
  Player& company = robot.Company();
  company.SetRank(20);
  company.AddGiftSendCount();  // the chance of rank 15 is used
  company.RecoverStaminaFull();
  // Adds the difference, so the result doesn't depend on the starting money: a company with 30000
  // is given 470000.
  company.AddMoney(500000 - company.GetMoney());
  company.AddCoin(200 - company.GetNumCoins());

  AddGrownFloor(robot, 1, {15, 35, 55, 56}, {39, 41, 42, 46, 48});
  AddGrownFloor(robot, 3, {19, 38, 62, 60}, {53, 40, 56, 65});
  for (const int id : {21, 57}) Hire(robot, id, BENCH);

  // Emptied first, so that the counts below are exact: ten kinds twice and ten kinds once, 30
  // items in all.
  EmptyItemBox();
  company.itemCapacity_ = 60;
  for (const int id : {0, 1, 2, 6, 7, 9, 12, 14, 36, 57}) Item(id)->Add(2);
  for (const int id : {18, 30, 51, 55, 60, 75, 78, 81, 96, 102}) Item(id)->Add(1);

  AddPastTitle(robot, "Robo Quest", 12000);
  AddPastTitle(robot, "Tiny Harbour", 48000);
  AddPastTitle(robot, "Moon Bakery", 230000);
  Property& save = *AppData::GetInstance()->save_;
  save.lngs[AppData::SAVEL_MONEY_MAX] = company.GetMoney();
  // The best of the three titles above, so it has to change along with them.
  save.lngs[AppData::SAVEL_DOWNLOADS_MAX] = 230000;

  // The story goes first because it can mark prizes as found before the honours are judged.
  SkipDueStory();
  SkipDueHonours();
  for (int menu = 0; menu < company.menuStates_.Length(); ++menu) {
    company.AddMenu(menu);
    company.NoteMenuSeen(menu);
  }
}

void Companies::FiveFloors(Robot& robot) {
  constexpr int FIRST_LARGE_DESIGN = 6;
  Grown(robot);
  Player& company = robot.Company();
  for (int floor = 0; floor < Room::FLOOR_MAX; ++floor) {
    // Four designs, 6 to 9, take turns: floor 3 gets design 9 and floor 4 gets 6 again.
    RoomData* const design = DataManager::GetInstance()->roomData_[FIRST_LARGE_DESIGN + floor % 4];
    // Floors that Grown has left are remodelled and the others added from the bottom up, so that
    // the floor exists when it is filled below.
    if (floor < company.GetRoomsNum()) {
      RemodelFloor(*company.GetRoom(floor), design);
    } else {
      company.AddRoom(design);
    }
    FillFloor(robot, *company.GetRoom(floor));
  }
  // Grown has done this once, but the added floors and staff may have made more fall due.
  SkipDueStory();
  SkipDueHonours();
}
