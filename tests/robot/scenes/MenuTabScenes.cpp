/*
 * Shows the staff and shop tabs of the main menu, the lists for choosing a member of staff and the
 * waiting room. Tabs are opened by taps on the main menu, while the choice lists are created
 * directly with a mode. The grown company supplies a second room, more staff and more menu
 * entries.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/RoomData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"
#include "game/screens/MenuForm.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/Scene.h"
#include "robot/Staffing.h"

namespace {

void GrowForTabs(Robot& robot) {
  Player& company = robot.Company();
  Room* const upstairs = company.AddRoom(DataManager::GetInstance()->roomData_[0]);
  // Hires ids 3 to 9: 3 and 4 go upstairs, 5 to 9 to the bench. Odd ids get a proposal choice
  // count of 1, even ones 0.
  for (int id = 3; id < 10; ++id) Hire(robot, id, id < 5 ? upstairs->floor_ : BENCH)->proposalChoiceCount_ = id % 2;
  for (const int menu : {Player::MENU_ROOM_CUSTOM, Player::MENU_PRESIDENT}) company.AddMenu(menu);
}

void OpenStaffTab(Robot& robot) {
  robot.Tap(GameView::ID_MAINMENU, MenuForm::MENU_STAFF);
  robot.SettleUntil(SubForm::TYPE_STAFF_LIST);
}

void OpenShopTab(Robot& robot) {
  robot.Tap(GameView::ID_MAINMENU, MenuForm::MENU_SHOP);
  robot.SettleUntil(SubForm::TYPE_SHOP_MENU);
  robot.Settle();
}

Scene StaffChoiceScene(std::string name, int mode) {
  // The leader is looked up when the scene runs, since no company exists yet when the table is
  // built.
  return {std::move(name), GrowForTabs,
          [=](Robot& robot) { robot.Open(SubForm::CreateStaffList(mode, robot.Company().GetLeader(), 0)); }};
}

const Scenes MENU_TAB_SCENES{
    {"staff-list", GrowForTabs, OpenStaffTab},
    {"staff-list-preview", Companies::New,
     [](Robot& robot) { OpenShopTab(robot), robot.Press("left"), robot.Settle(), robot.Press("left"); }},
    StaffChoiceScene("staff-list-move", SubForm::STAFF_LIST_MODE_SELECT_CHANGE_FLOOR),
    StaffChoiceScene("staff-list-item", SubForm::STAFF_LIST_MODE_SELECT_USE_ITEM),
    {"waiting-room", GrowForTabs, [](Robot& robot) { OpenStaffTab(robot), robot.Tap(GameView::ID_BUTTON, 0); }},
    {"shop-menu", Companies::New, OpenShopTab},
    {"shop-menu-full", GrowForTabs, OpenShopTab},
};

}  // namespace
