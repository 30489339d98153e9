#pragma once

#include "game/data/tables/BaseData.h"

/// An upgrade of the company, bought level by level.
class ManagementData : public BaseData {
 public:
  static constexpr int EFFECT_TYPE_OVERSEAS = 0, EFFECT_TYPE_FANS_UP = 1, EFFECT_TYPE_DOWNLOADS_UP = 2,
                       EFFECT_TYPE_DEVELOP_SPEED_UP = 3, EFFECT_TYPE_AURA_EFFECT_UP = 4, EFFECT_TYPE_AURA_RATE_UP = 5,
                       EFFECT_TYPE_DEFENCE_UP = 6, EFFECT_TYPE_GAME_QUALITY_UP = 7, EFFECT_TYPE_HELPER_EFFECT_UP = 8;
  static constexpr int TYPE_AGE = 0, TYPE_SPECIAL = 1;
  static constexpr int FLAG_OVERSEAS = 1;

  /// The first upgrade with this effect, or null.
  static ManagementData* FindByType(int effectType);

  void Load(StringArrayStream& columns) override;
  void NewGame() override;
  void Serialize(SaveWriter& out) const override;
  void Deserialize(SaveReader& in) override;

  bool IsUnlocked() const;
  bool IsLvMax() const { return lv_ >= maxLv_; }
  void LevelUp();
  /// The present effect of the upgrade of that type; 100 when the table has none.
  static int GetEffectPercent(int type);
  int GetEffectValueByLv() const;
  /// What the present level added.
  int GetEffectValueByOneLv() const;

  // What the next level takes.
  int GetCost() const;
  int GetRequireItemNum(int index) const;
  bool CheckTermRequireItem() const;

  void DrawIcon(Graphics& g, int x, int y) const;

  // Pairs hold the values at level 1 and at the top level.
  int cost_ = 0;
  std::string explain_;
  int unlockRank_ = 0;
  int iconU_ = 0, iconV_ = 0;
  int type_ = 0;  // EFFECT_TYPE_*
  Array<int> effectValue_;
  int age_ = 0, gender_ = 0;  // of the fans that it raises
  int maxLv_ = 1;
  Array<int> requireItems_;  // -1: an empty slot
  Array<Array<int>> requireItemMinMaxNum_;

  int lv_ = 1;
  bool new_ = true;
  bool newDelete_ = false;  // not saved

 private:
  int EffectAt(int level) const;
};
