#pragma once

#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/AvatarEventData.h"
#include "game/data/tables/people/HistoryData.h"
#include "game/data/tables/people/ScheduleData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/subforms/SubForm.h"
#include "robot/Robot.h"

/// Opens the home of a grown-up president who has no questions left.
inline Avatar& OpenPresidentHome(Robot& robot) {
  for (AvatarEventData* event : DataManager::GetInstance()->avatarEventData_) event->exeNum_ = event->limitTimes_;
  Avatar& president = *robot.Company().avatar_;
  president.SetName("Alex");
  president.SetProfile(Avatar::PROFILE_TYPE_GENDER, Avatar::GENDER_FEMALE);
  president.SetBirthday(1990, 4, 1);
  robot.Open(SubForm::CreateSubForm(SubForm::TYPE_PRESIDENT_HOME));
  return president;
}

inline ScheduleData& ChangeOfClothes() {
  return *DataManager::GetInstance()->scheduleData_.FindIf(
      [](const ScheduleData* schedule) { return schedule->Check(ScheduleData::FLAG_CHANGE_OF_CLOTHES); });
}

/// The first question that fills a profile item, or the first about the president's life.
inline const HistoryData& PresidentQuestion(bool fillsProfile) {
  return *DataManager::GetInstance()->historyData_.FindIf(
      [&](const HistoryData* question) { return (question->profileId_ > 0) == fillsProfile; });
}

/// Activity 0, which lasts `minutes`, in the first slot.
inline ScheduleData& StartActivity(Robot& robot, int minutes) {
  ScheduleData& schedule = *DataManager::GetInstance()->scheduleData_[0];
  schedule.time_ = minutes * 60;
  robot.Company().SetSchedule(schedule.id_, 0);
  robot.Step(2);
  return schedule;
}

/// Leaves no look to be found, whose screen would come between.
inline void OwnAllLooks(Robot& robot) {
  for (Array<bool>& parts : robot.Company().avatarPartList_) parts.assign(parts.size(), true);
}
