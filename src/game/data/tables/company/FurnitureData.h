#pragma once

#include "game/data/tables/BaseData.h"

/// A piece of office furniture.
class FurnitureData : public BaseData {
 public:
  static constexpr int CATEGORY_DESK = 0, CATEGORY_STORAGE = 1, CATEGORY_HIGH_TECH = 2, CATEGORY_ENVIRON = 3,
                       CATEGORY_RECOMMENDED = 4;
  static constexpr int PASS_TYPE_PASSABLE = 0, PASS_TYPE_CENTER = 1, PASS_TYPE_NO_WAY = 2;
  static constexpr int FLAG_OVERRIDE = 1, FLAG_ANIME_ALWAYS = 2, FLAG_ANIME_USE = 4, FLAG_ANIME_GAUGE_MAX = 8;
  // Who profits.
  static constexpr int FLAG_ATTRIBUTE = 16, FLAG_USER = 32, FLAG_EVERYONE = 64;
  // Pieces with an animation of their own.
  static constexpr int FLAG_ROCKET = 128, FLAG_HOLE = 256, FLAG_VOLCANO = 512, FLAG_AQUARIUM = 1024,
                       FLAG_PASTURE = 2048, FLAG_NUVRAKUN = 4096;
  static constexpr int FLAG_VACANT = 8192, FLAG_INIT_DESK = 16384, FLAG_INIT_PLACE = 32768;
  static constexpr int PARAM_TARGET_ALL = 0;
  // Positions in terms_ and in useBonus_.
  static constexpr int TERM_RANK = 0, TERM_DATE = 1, TERM_END = 2;
  static constexpr int USE_BONUS_GAUGE = 0, USE_BONUS_TYPE = 1, USE_BONUS_VALUE = 2, USE_BONUS_END = 3;
  static constexpr int USE_BONUS_TYPE_INSPIRATION = 0, USE_BONUS_TYPE_MONEY = 1;
  static constexpr int NUM_MAX = 999;

  void Load(StringArrayStream& columns) override;
  void NewGame() override;
  void Serialize(SaveWriter& out) const override;
  void Deserialize(SaveReader& in) override;

  void PlusNum();
  void MinusNum();

  /// Whether the shop offers it now.
  bool CheckTerms() const;
  bool IsTimeLimited() const { return terms_[TERM_DATE] != DATE_TERM_ANY_TIME; }
  bool IsNew() const { return new_; }
  /// Rises with the pieces owned, but not for desks.
  std::int64_t GetPrice() const;
  int GetBasePrice() const { return price_; }
  /// 0 to 3.
  int GetRecoveryRating() const;
  /// 1 to 3.
  int GetParamRating() const;
  std::string GetTargetName() const;

  /// A frame of its animation.
  void Draw(Graphics& g, int x, int y, int frame) const;
  /// The shop's picture.
  void Draw(Graphics& g, int x, int y, bool isDrawCursor = false) const;
  void DrawParamIcon(Graphics& g, int x, int y) const;
  void DrawParamIconAnchor(Graphics& g, int x, int y, int anchor) const;
  static int ReturnWidthOfParamIcon(int paramType);

  /// The piece that the player is placing or moving.
  static inline FurnitureData* selectFurnitureData_ = nullptr;

  int category_ = 0;
  int type_ = 0;  // of the tile that it needs
  int price_ = 0, priceRise_ = 0;
  std::string explain_;
  Array<int> terms_;
  int seb_ = 0, subSeb_ = 0, img_ = -1;  // of the chip set
  int paramType_ = 0;                    // a staff parameter; from 5 on a special effect
  int paramValue_ = 0, paramTarget_ = 0;
  int recovery_ = 0;
  int buildTime_ = 0;
  Array<int> useBonus_;
  Array<Array<int>> passMap_;
  int costMaxUpValue_ = 0, stockMaxUpValue_ = 0;

  int num_ = 0;  // not saved: the floors count their pieces when they are read
  bool placed_ = false;
  bool new_ = true;
  bool newDelete_ = false;  // not saved
};
