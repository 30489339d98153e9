#pragma once

#include "game/data/tables/BaseData.h"

/// A partner company, which brings fans to its platform. `friendly` is the level of the partnership, -1 before a
/// contract.
class CompanyData : public BaseData {
 public:
  static constexpr int FAN_MIN = 0, FAN_MAX = 1, FAN_END = 2;
  static constexpr int FRIENDLY_MAX = 3;

  void Load(StringArrayStream& columns) override;
  void NewGame() override;
  void Serialize(SaveWriter& out) const override;
  void Deserialize(SaveReader& in) override;

  std::int64_t GetFansNum(int friendly) const;
  /// What reaching that level adds.
  std::int64_t GetPlusFansNum(int friendly) const;
  int GetCost(int friendly) const { return cost_ * (friendly + 2); }
  /// Whether the bench holds the staff that the next level asks for.
  bool CheckRequireStaffs(int friendly) const;
  /// Whether the platform's list shows it. Once it is earned by intimacy, it stays shown.
  bool IsDisplay(int platformId);

  int rank_ = 0;
  Array<int> fans_;
  int cost_ = 0;
  int platformId_ = 0;
  Array<Array<Array<int>>> requireStaffs_;  // at friendly + 1: pairs of staff row and count
  Array<std::string> gameTitleList_;
  int requirePlatformIntimacy_ = 0;

  bool find_ = false;
};
