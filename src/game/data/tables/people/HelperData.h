#pragma once

#include "base/Ref.h"
#include "game/data/tables/BaseData.h"

class Image;
class JarInflater;

/// A guest whom the player collects and calls into the development battle for one effect.
class HelperData : public BaseData {
 public:
  static constexpr int EFFECT_MIN = 0, EFFECT_MAX = 1, EFFECT_END = 2;
  static constexpr int EFFECT_TYPE_FITS_UP = 0, EFFECT_TYPE_IMPACT_UP = 1, EFFECT_TYPE_USABILITY_UP = 2,
                       EFFECT_TYPE_SOCIAL_UP = 3, EFFECT_TYPE_STABILITY_UP = 4, EFFECT_TYPE_RECOVERY_ALL = 5,
                       EFFECT_TYPE_AURA_ALL = 6, EFFECT_TYPE_TREASURE_GET = 7, EFFECT_TYPE_LIKE_AND_DISLIKE_UP = 8,
                       EFFECT_TYPE_BOMB_A = 9, EFFECT_TYPE_BOMB_B = 10, EFFECT_TYPE_BOMB_C = 11,
                       EFFECT_TYPE_TREASURE_ITEM_GET = 12, EFFECT_TYPE_TREASURE_MONEY_GET = 13,
                       EFFECT_TYPE_BUG_HALF = 14, EFFECT_TYPE_BUG_ONE_TENTH = 15, EFFECT_TYPE_ENEMY_HP_UP = 16,
                       EFFECT_TYPE_DAMAGE_REDUCTION = 17, EFFECT_TYPE_REVIVAL_ALL = 18;
  static constexpr int FLAG_PRESIDENT = 1, FLAG_DEBUG_UNAVAILABLE = 2;
  /// A fixed price in coins; every other cost type grows with the company rank.
  static constexpr int COST_TYPE_MONEY = 0, COST_TYPE_COIN = 1;
  /// From this many calls on, the Game Fest brings no more.
  static constexpr int MAX_NUM = 5;

  void Load(StringArrayStream& columns) override;
  void NewGame() override;
  void Serialize(SaveWriter& out) const override;
  void Deserialize(SaveReader& in) override;
  /// After a save is read: marks the record as one of the present form.
  void DeserializeFinal();

  void Add(int num);
  void Sub(int num);
  int GetNum() const { return num_; }
  bool IsFind() const { return find_; }
  bool IsUsed() const { return used_; }
  void ResetUsed() { used_ = false; }
  /// Whether it may appear at an exhibition today.
  bool GameFestTermIsOk() const;
  int GetCost() const;

  /// The big picture, into image_.
  void LoadImage(const JarInflater& jar);
  void DisposeImage();

  /// Whether calling it would do anything now.
  bool CanExeEffect() const;
  /// Spends a call, too, unless that was done before the battle's step began again.
  void ExeEffect();

  std::string explain_;
  int term_ = 0;  // date term
  int rate_ = 0, rank_ = 0;
  int costType_ = 0, cost_ = 0;
  int img_ = -1, bigImg_ = 0;
  int helloTalk_ = 0, goodbyeTalk_ = 0, execTalk_ = 0;
  int effectType_ = 0;
  Array<int> effect_;  // by EFFECT_MIN, EFFECT_MAX

  int num_ = 0;
  bool used_ = false;  // called in this battle

  // Not saved.
  bool active_ = false;  // a lasting effect is in force
  Ref<Image> image_;

 private:
  bool find_ = false;
  // Only saved.
  bool new_ = true;
  int ver_ = -1;
};
