#pragma once

#include "framework/io/masked/SecureInt.h"
#include "game/data/tables/BaseData.h"

/// Something that the company can build into its own platform.
class PlatformContentData : public BaseData {
 public:
  static constexpr int DEVELOP_GAUGE_MAX = 3;
  static constexpr int ICON_WIDTH = 15, ICON_HEIGHT = 15;
  /// The quality from which each grade starts.
  static inline const Array<int> GRADE_LIST{0, 100, 250, 450, 750, 1200, 5000};

  /// The total of users is saved in a long of GameWorld::save_, not in the row's entry.
  void Load(StringArrayStream& columns) override;
  void NewGame() override;
  void Serialize(SaveWriter& out) const override;
  void Deserialize(SaveReader& in) override;

  bool IsUnlocked() const { return find_; }
  int GetGrade() const;
  /// The users that completing it now would bring.
  std::int64_t GetPlusUsersNum() const;
  void PlusTotalUsersNum();
  std::int64_t GetTotalUsersNum() const { return totalUsersNumL_; }
  /// What it adds to the planning cost on the own platform.
  int GetPlusGameDevelopCost_() const { return plusGameDevelopCost_ * developCount_; }

  int GetDevelopGauge() const { return developGauge_; }
  /// Also unlocks it.
  void AddDevelopGauge(int value);
  bool IsDevelopGaugeMax() const { return developGauge_ >= DEVELOP_GAUGE_MAX; }
  void UseDevelopGauge(int value) { developGauge_ -= value; }

  void DrawIcon(Graphics& g, int x, int y) const;

  int cost_ = 0;
  int iconU_ = 0, iconV_ = 0;
  int unlockRank_ = 0;
  int difficulty_ = 1, difficultyType_ = 0;
  Array<Array<int>> ageGroups_;  // by age group and gender
  std::string explain_;
  Array<int> plusUsersNum_;  // at the lowest and the highest grade
  int plusGameDevelopCost_ = 0;
  int myPlatformIntimacy_ = 0;
  std::int64_t developTime_ = 0;  // minutes

  int param_ = 0;  // the quality of the current development
  int developCount_ = 0;
  int developGauge_ = 0;
  bool find_ = false;
  SecureLong totalUsersNumL_;
  int totalUsersNum_ = 0;  // the total as old saves kept it
};
