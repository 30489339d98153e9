#pragma once

#include "game/data/tables/BaseData.h"

/// A region of the world map, where the company can win fans.
class AreaData : public BaseData {
 public:
  void Load(StringArrayStream& columns) override;
  void NewGame() override;
  void Serialize(SaveWriter& out) const override;
  void Deserialize(SaveReader& in) override;

  /// The company's fans there.
  std::int64_t GetMembersNum() const;
  // What the next level takes.
  int GetRequireItemNum(int index) const;
  bool CheckTermRequireItem() const;

  int difficulty_ = 0;
  int cost_ = 0;
  int maxFansNum_ = 0;
  int maxLv_ = 1;
  Array<int> charaImgIds_;                  // by gender
  Array<int> requireItems_;                 // -1: an empty slot
  Array<Array<int>> requireItemMinMaxNum_;  // for each slot: at level 1, at the top level

  bool isAdvanced_ = false;
};
