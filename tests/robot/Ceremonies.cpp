/*
 * Stages an award ceremony by writing the award, the entry and the winners into the company, then
 * taps through it to the list of awards. PrepareCeremony only sets up state; showing the ceremony
 * is left to the caller.
 */
#include "robot/Ceremonies.h"

#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/AwardData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/screens/AppData.h"
#include "game/subforms/SubForm.h"
#include "robot/Developing.h"
#include "robot/Robot.h"
#include "robot/Sales.h"

void PrepareCeremony(Robot& robot, int awardId, std::initializer_list<int> places) {
  AppData& world = *AppData::GetInstance();
  world.save_->ints[AppData::SAVEI_CURRENT_GAME_AWARD] = awardId;
  for (const char* name : {"Pebble Run", "Moon Farm", "Tiny Knights", "Noodle Quest"}) {
    AddSoldTitle(robot, name, Proposal::DEVELOP_POLICY_FREE);
  }
  world.save_->ints[AppData::SAVEI_GAMES_NUM] = 8;

  Player& company = robot.Company();
  company.entryGameList_.AddElement(company.GetLastGameRecord());
  company.winningGameList_.assign(2, Array<Ref<GameRecord>>(3));
  // Place 4 goes to row 4 / 3 = 1, column 4 % 3 = 1. Places that aren't named stay empty.
  for (const int place : places) company.winningGameList_[place / 3][place % 3] = company.GetLastGameRecord();
  // Row 1, column 0 is place 3, so the award counts as cleared only when 3 is among the places.
  if (company.winningGameList_[1][0]) DataManager::GetInstance()->awardData_[awardId]->clear_ = true;
}

void WatchCeremony(Robot& robot) {
  for (int taps = 0; robot.TopType() == SubForm::TYPE_GAME_AWARDS; ++taps) {
    if (taps > Robot::USUAL_LIMIT) robot.Fail("the ceremony doesn't end");
    // Without a tap a step has to pass, so that the next turn can find something new.
    if (!robot.TapAnywhere()) robot.Step();
  }
}

void ReachAwardList(Robot& robot) {
  WatchCeremony(robot);
  robot.SettleUntil(SubForm::TYPE_GAME_AWARDS_SELECT);
}

void RegisterForAward(Robot& robot, int position) {
  ConfirmEntry(robot, position);
  robot.SettleUntil(SubForm::TYPE_GAME_AWARDS_REGISTER);
  robot.Tap("決定");
  robot.Step(3);
}
