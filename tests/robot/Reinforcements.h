#pragma once

#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Reinforce.h"
#include "game/subforms/SubForm.h"
#include "robot/Robot.h"

/// The first item with that REINFORCE_EFFECT_.
inline ItemData* ReinforceItem(int effect) {
  return DataManager::GetInstance()->itemData_.FindIf(
      [&](const ItemData* item) { return item->reinforceEffect_ == effect; });
}

/// An idea of that type that can run out and can still rise. The company gets three of it.
inline IdeaData* HoldPlainIdea(int type) {
  IdeaData* plain = DataManager::GetInstance()->ideaData_.FindIf([&](const IdeaData* idea) {
    return idea->type_ == type && !idea->IsInfinity() && idea->GetRank() < IdeaData::RANK_MAX;
  });
  plain->Add(3);
  return plain;
}

/// The second floor ends its work on the idea's rank, and the banner opens.
inline void EndReinforcement(Robot& robot, IdeaData* idea, bool succeeds) {
  ItemData* item = ReinforceItem(ItemData::REINFORCE_EFFECT_RANK_UP);
  item->Add(1, true);
  const Ref<Reinforce> work = robot.Company().StartReinforce(idea, 1, item);
  work->success_ = succeeds;
  work->elapsedTime_ = work->GetRequiredTime();
  robot.WaitFor(SubForm::TYPE_REINFORCE_COMPLETE);
}

/// Taps the banner away.
inline void ShowReinforceResult(Robot& robot) {
  robot.Step(25);
  robot.TapAnywhere();
  robot.WaitUntil([&] { return robot.Shows("了解"); });
}

inline void CloseReinforceResult(Robot& robot) {
  robot.Step(85);
  robot.Tap("了解");
  robot.Settle();
}
