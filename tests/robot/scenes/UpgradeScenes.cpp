/*
 * Shows the upgrade list, its level-up forms and the world map for a grown company with fixed
 * stocks. StockUpgradeItems prepares the tables, and each scene then walks from the main menu
 * through ShowUpgradeList. The world map is reached through row 0 of that list, other rows lead to
 * a level-up. Changes to rank, items or areas come before the walk, so that the forms are built
 * from them.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/AreaData.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/company/ManagementData.h"
#include "game/model/company/Player.h"
#include "game/screens/MenuForm.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/Scene.h"

namespace {

// Empties the whole item stock first, so that what the grown company had gathered cannot matter,
// then gives 8 each of five items. Item 3 stays at 0, which ShowMissingItem relies on.
void StockUpgradeItems(Robot& robot) {
  Companies::Grown(robot);
  const DataManager& tables = *DataManager::GetInstance();
  for (ItemData* item : tables.itemData_) item->num_ = 0;
  for (const int id : {1, 2, 6, 9, 12}) tables.itemData_[id]->num_ = 8;
  tables.managementData_[2]->lv_ = 10;
  tables.managementData_[5]->lv_ = 4;
}

void ShowUpgradeList(Robot& robot) {
  robot.Tap(GameView::ID_MAINMENU, MenuForm::MENU_DEVELOP);
  robot.SettleUntil(SubForm::TYPE_DEVELOP_MAIN_MENU);
  robot.Tap("レベルアップ");
  robot.SettleUntil(SubForm::TYPE_MANAGEMENT_LIST);
}

void ShowLockedUpgrade(Robot& robot) {
  robot.Company().SetRank(8);
  ShowUpgradeList(robot);
  // Two steps follow each key, so that the list takes in the first move before the second.
  for (const char* key : {"down", "down"}) robot.Press(key), robot.Step(2);
}

// The row index is merged into the select value: index 6 taps VALUE_SELECT | 6. The row must lead
// to a level-up form, so row 0 does not fit here.
void ShowUpgrade(Robot& robot, int index) {
  ShowUpgradeList(robot);
  robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | index);
  robot.SettleUntil(SubForm::TYPE_MANAGEMENT_LVUP);
}

void ShowUpgradeItemName(Robot& robot) {
  ShowUpgrade(robot, 6);
  robot.Tap(GameView::ID_LIST, SubForm::VALUE_SELECT2 | 0);
}

// Return confirms the level-up, and its popup has to be tapped away before the form about the fans
// appears. The last 40 steps let that form play on.
void ShowFansWon(Robot& robot) {
  ShowUpgrade(robot, 5);
  robot.Press("return");
  robot.SettleUntil(SubForm::TYPE_MANAGEMENT_LVUP_POPUP);
  robot.TapAnywhere();
  robot.WaitFor(SubForm::TYPE_MANAGEMENT_FAN_UP);
  robot.Step(40);
}

void ShowWorldMap(Robot& robot) {
  ShowUpgradeList(robot);
  robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | 0);
  robot.SettleUntil(SubForm::TYPE_WORLD_MAP);
}

void ShowAreaReveal(Robot& robot) {
  // Raises the one item that StockUpgradeItems left at 0, so that return reveals an area; with
  // none, the same key leads to the dialog of ShowMissingItem.
  DataManager::GetInstance()->itemData_[3]->num_ = 8;
  ShowWorldMap(robot);
  robot.Press("return");
  robot.Skip(40);
}

// Marks areas 0 and 3 as advanced and sets the level of the fans in area 0, leaving other fans
// alone. The scenes call it with level 2 for an open area and 5 for the highest.
void ShowOpenArea(Robot& robot, int level) {
  for (const int id : {0, 3}) DataManager::GetInstance()->areaData_[id]->isAdvanced_ = true;
  for (Fan& fan : robot.Company().fans_) {
    if (fan.areaDataId_ == 0) fan.lv_ = level;
  }
  ShowWorldMap(robot);
}

// Depends on item 3 being at 0, as StockUpgradeItems leaves it: return then brings up a dialog.
void ShowMissingItem(Robot& robot) {
  ShowWorldMap(robot);
  robot.Press("return");
  robot.SettleUntil(SubForm::TYPE_DIALOG);
}

const Scenes UPGRADE_SCENES{
    {"upgrade-list", StockUpgradeItems, [](Robot& robot) { ShowUpgradeList(robot), robot.Press("right"); }},
    {"upgrade-locked", StockUpgradeItems, ShowLockedUpgrade},
    {"upgrade-level-up", StockUpgradeItems, [](Robot& robot) { ShowUpgrade(robot, 13); }},
    {"upgrade-item-name", StockUpgradeItems, ShowUpgradeItemName},
    {"upgrade-fans", StockUpgradeItems, ShowFansWon},
    {"world-map", StockUpgradeItems, ShowWorldMap},
    {"world-map-missing", StockUpgradeItems, ShowMissingItem},
    {"world-map-reveal", StockUpgradeItems, ShowAreaReveal},
    {"world-map-open", StockUpgradeItems, [](Robot& robot) { ShowOpenArea(robot, 2); }},
    {"world-map-max", StockUpgradeItems, [](Robot& robot) { ShowOpenArea(robot, 5); }},
};

}  // namespace
