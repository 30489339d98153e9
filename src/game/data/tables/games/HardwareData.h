#pragma once

#include "game/data/tables/BaseData.h"

/// A kind of device that a title is made for.
class HardwareData : public BaseData {
 public:
  static constexpr int FLAG_ALL_MODELS = 1;
  static constexpr int KNOW_HOW_MAX = 100;

  void Load(StringArrayStream& columns) override;
  void NewGame() override;
  void Serialize(SaveWriter& out) const override;
  void Deserialize(SaveReader& in) override;

  int GetKnowHow() const;
  int GetRealUsersNum() const { return usersNum_ / 1000; }
  int GetDisplayUsersNum() const { return usersNum_; }
  int GetPlusIdeaHp() const;
  int GetPlusIdeaPower() const;

  int staminaCost_ = 0;
  int usersNum_ = 0;
  int knowhowDifficulty_ = 0;              // titles for each point of know-how; 0 none
  Array<int> plusIdeaHp_, plusIdeaPower_;  // without and with full know-how

  int developCount_ = 0;
  bool last_ = false;  // chosen for the latest project
};
