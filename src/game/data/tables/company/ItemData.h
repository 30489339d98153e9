#pragma once

#include "game/data/tables/BaseData.h"

class SkillData;

/// An item: what it does, what it costs, and how many the company and the shop hold.
class ItemData : public BaseData {
 public:
  static constexpr int CURRENCY_MONEY = 0, CURRENCY_COIN = 1;
  static constexpr int TYPE_NORMAL_ITEM = 0, TYPE_IDEA_PIECE = 1, TYPE_SPECIAL_ITEM = 2;
  // Where it can be had.
  static constexpr int FLAG_DISISSAL = 1, FLAG_AWARDS = 2, FLAG_GAMEFEST = 4, FLAG_MEETING_RARE = 8,
                       FLAG_MEETING_SKILL = 16, FLAG_MEETING_EVOLUTION = 32, FLAG_DEVELOP = 64, FLAG_SHOP = 128,
                       FLAG_REINFORCE = 256, FLAG_SPECIAL_EFFECT = 512, FLAG_FESTIVAL = 1024;
  static constexpr int EFFECT_TYPE_NONE = 0, EFFECT_TYPE_RECOVERY = 1, EFFECT_TYPE_AURA = 2, EFFECT_TYPE_PARAM_IDEA = 3,
                       EFFECT_TYPE_PARAM_PROGRAM = 4, EFFECT_TYPE_PARAM_GRAPHIC = 5, EFFECT_TYPE_PARAM_SOUND = 6,
                       EFFECT_TYPE_PARAM_NETWORK = 7, EFFECT_TYPE_PARAM_HP = 8, EFFECT_TYPE_EVOLUTION = 9,
                       EFFECT_TYPE_SKILL_CHANGE = 10, EFFECT_TYPE_MOTIVATION_UP = 11, EFFECT_TYPE_COST_DOWN = 12,
                       EFFECT_TYPE_EVOLUTION_NUM_UP = 13;
  static constexpr int REWARD_MONEY = 0, REWARD_LOGIN_ROULETTE = 1, REWARD_GENRE_IDEA = 2, REWARD_RARE_ITEM = 3,
                       REWARD_HELPER = 4, REWARD_INSPIRATION_POINT = 5, REWARD_RANK_EXP = 6,
                       REWARD_PLATFORM_KNOWLEDGE = 7, REWARD_SKILL_ITEM = 8, REWARD_EVOLUTION_ITEM = 9;
  static constexpr int REINFORCE_EFFECT_NONE = 0, REINFORCE_EFFECT_RANK_UP = 1, REINFORCE_EFFECT_INFINITY = 2;
  static constexpr int NUM_MAX = 999, RANK_MAX = 6;
  static constexpr int PRECIOUS_RANK = 3;  // from which on the player is asked before one is spent
  static constexpr int ICON_WIDTH = 36, ICON_HEIGHT = 36;

  /// The icon sheet of each type, in the common set.
  static inline const Array<int> ICON_TEX_ID_LIST{42, 271, 286};
  /// Company ticks until the shop gets one more.
  static inline const Array<int> RELOAD_TIMES{100, 500, 1000, 2000, 5000, 10000, 15000, 20000};
  static inline const Array<std::string> EFFECT_TYPE_STRS{
      "なし",          "体力回復",     "ｵｰﾗが上昇",    "発想力がｱｯﾌﾟ",   "ﾌﾟﾛｸﾞﾗﾑがｱｯﾌﾟ",
      "ｸﾞﾗﾌｨｯｸがｱｯﾌﾟ", "ｻｳﾝﾄﾞがｱｯﾌﾟ",  "ﾈｯﾄﾜｰｸがｱｯﾌﾟ", "最大体力がｱｯﾌﾟ", "進化に必要",
      "スキル変更",    "ﾓﾁﾍﾞｰｼｮﾝｱｯﾌﾟ", "ｺｽﾄﾀﾞｳﾝ",      "進化制限数ｱｯﾌﾟ"};
  static inline const Array<std::string> REWARD_LIST{"お金",        "ﾛｸﾞｲﾝﾙｰﾚｯﾄ回数", "ｼﾞｬﾝﾙｱｲﾃﾞｱ",    "ﾚｱｱｲﾃﾑ",
                                                     "助っ人",      "会議ﾎﾟｲﾝﾄ",      "会社ﾗﾝｸ経験値", "PFの内容",
                                                     "ｽｷﾙ変更ｱｲﾃﾑ", "進化ｱｲﾃﾑ"};
  static inline const Array<std::string> REINFORCE_EFFECT_STR{"なし", "☆アップ", "無限化"};
  static inline const Array<std::string> REINFORCE_EFFECT_EXPLAIN{"", "ランク<0>になりました!",
                                                                  "無限に使えるようになった!"};

  void Load(StringArrayStream& columns) override;
  void NewGame() override;
  void Serialize(SaveWriter& out) const override;
  void Deserialize(SaveReader& in) override;

  /// False when they don't fit into the item box, which `force` overrules.
  bool Add(int num, bool force = false);
  void Sub(int num);
  void RemoveAll() { num_ = 0; }
  int GetNum() const { return num_; }

  /// Whether the shop offers it now.
  bool CheckTerms() const;
  bool IsTimeLimited() const { return terms_ != DATE_TERM_ANY_TIME; }
  /// Today's price.
  int GetPrice() const;
  int GetSellPrice() const;
  /// Moves one from the shop into the box; the caller pays. False when the box is full.
  bool Buy();
  int GetStocksNum() const { return stocksNum_; }
  void ReloadStock(int num);
  int GetReloadTime() const { return RELOAD_TIMES[reloadTime_]; }

  int GetPowerUpCost(int staffLv) const;
  /// For a member with this skill, which may be null.
  int GetExp(const SkillData* skill = nullptr) const;
  std::string GetRewardStr() const;
  const std::string& GetReinforceEffectStr() const { return REINFORCE_EFFECT_STR[reinforceEffect_]; }
  std::string GetReinforceEffectExplain(int ideaRank) const;

  void DrawIcon(Graphics& g, int x, int y) const;
  void DrawScaledIcon(Graphics& g, int x, int y, int w, int h) const;

  int rank_ = 0;
  int currency_ = 0, price_ = 0;
  std::string explain_;
  int terms_ = DATE_TERM_ANY_TIME;
  int type_ = 0;
  int iconU_ = 0, iconV_ = 0;
  int exp_ = 0, powerupCost_ = 0;
  int effectType_ = 0, effectValue_ = 0;
  int numInit_ = 0;
  int stockMax_ = 0;
  int reloadTime_ = 0;              // an index of RELOAD_TIMES
  Array<Array<int>> rewardScript_;  // of an idea piece: [REWARD_*, ...]
  int reinforceEffect_ = 0, reinforceRate_ = 0;

  int num_ = 0;
  int stocksNum_ = 0;  // in the shop
  bool find_ = false;  // ever obtained
};
