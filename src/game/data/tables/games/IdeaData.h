#pragma once

#include "base/Ref.h"
#include "game/data/tables/BaseData.h"
#include "game/data/tables/games/IdeaTypes.h"

class Image;
class ItemData;

/// A genre, a content or a method: what a title is made of, and the opponent of its development battle.
class IdeaData : public BaseData, public IdeaTypes {
 public:
  static constexpr int FLAG_INIT_FIND = 1, FLAG_MEETING = 2, FLAG_INFINITY = 4;
  /// A sale term: the shop sells the genre once it has been found.
  static constexpr int TERM_SALE_AFTER_GOTTEN = 16;
  static constexpr int NUM_MAX = 999, KNOW_HOW_MAX = 100, RANK_MAX = 5;
  /// The largest stock that fits the row's entry in the save; see IdeaTable.
  static constexpr int STORED_NUM_MAX = 127;
  static constexpr int ENEMY_MAX_HP_DOWN_RATIO_MAX = 25, ENEMY_ATTACK_DOWN_RATIO_MAX = 10;
  static constexpr int ATTRIBUTE_LIKE = 0, ATTRIBUTE_DISLIKE = 1, ATTRIBUTE_NORMAL = 2;
  static constexpr int IDEA_FRAME_WIDTH = 32, IDEA_FRAME_HEIGHT = 48, ICON_WIDTH = 24, ICON_HEIGHT = 24;
  static constexpr int DRAW_FLAG_MINI_STAR = 2;

  // By type. The images are of the common set.
  static inline const Array<int> IDEA_FRAME_IMAGE_ID{113, 115, 114};
  static inline const Array<int> ICON_IDEA_IMAGE_ID{116, 118, 117};

  void Load(StringArrayStream& columns) override;
  void NewGame() override;
  void Serialize(SaveWriter& out) const override;
  void Deserialize(SaveReader& in) override;

  // Stock. These keep GameWorld::ideaList_, the list of held ideas.
  bool Add(int add);
  /// False when too few are held. An infinite idea gives without losing any.
  bool Sub(int sub);
  int GetNum() const { return num_; }
  bool IsInfinity() const { return refinedInfinity_ || Check(FLAG_INFINITY); }
  void Infinite();

  bool AddKnowHow(int add);
  int GetKnowHow() const { return knowHow_; }
  void RankUp(int value);
  int GetBaseRank() const { return rank_; }
  /// With its refinements.
  int GetRank() const;
  /// No title with it has been ranked yet.
  bool IsFirst() const { return bestRank_ == -1; }
  /// Null when it has none.
  ItemData* GetIdeaPiece() const;

  // Genres only: whether its combination with that idea is discovered.
  bool CheckFindCombi(int ideaId) const;
  void FindCombi(int ideaId);
  /// The grade of this content or method with the genre, 0 to 6; 2 is neutral.
  int CheckMatching(const IdeaData* genre) const;

  // Values by rank.
  int GetEasingValue(int v0, int v1, int edging) const;
  int GetRankingDifficulty() const;
  int GetStaminaCost(int grade) const;
  int GetHp() const;
  int GetHp(int edging) const;
  int GetPrice() const;
  int GetSaleRank() const;
  int GetBonusParamByTypeOf(int type) const;
  int GetGradeByPlanQuality(int planQuality) const;
  /// Today's trend, 0 to 5.
  int GetBoom() const;

  // The development battle.
  int GetEnemyMaxHpDownRatio() const;
  int GetEnemyAttackDownRatio() const;
  int GetAttributeCompatibility(int attribute) const;
  /// Draws the damage of one hit.
  int GetDamage(int power, int compatibility) const;
  /// Draws the bonus to a game parameter.
  int GetBonusParam(int type, const IdeaData* genre) const;
  int GetBonusParam(int type, int bonusRatio, int stability, const IdeaData* genre) const;

  /// The card.
  void Draw(Graphics& g, int x, int y, int flag = 0) const;
  static void DrawFrame(Graphics& g, int type, int x, int y);
  void DrawIcon(Graphics& g, int x, int y) const;
  void DrawScaledIcon(Graphics& g, int x, int y, int w, int h) const;
  /// The card as a picture of its own.
  Ref<Image> CreateIdeaImage() const;

  // Pairs hold the values at rank 1 and at rank 5.
  int type_ = 0, rank_ = 0;
  Array<int> staminaCost_;
  int iconU_ = 0, iconV_ = 0;
  Array<int> hp_;
  int boomDayOfWeek_ = 0;
  int skillGroup_ = 0;
  int stability_ = 0;              // percent: how little the bonus scatters
  Array<Array<int>> bonusParams_;  // a pair for each game parameter
  Array<int> rankingDifficulty_;
  int likeAttribute_ = 0, dislikeAttribute_ = 0;
  Array<std::string> randomNameList_, genreModifier_;
  int dayOfWeek_ = 0;  // when the shop sells it: a date term or TERM_SALE_AFTER_GOTTEN
  Array<int> saleRank_, price_;
  int ideaPiece_ = -1;

  int num_ = 0;
  bool find_ = false, new_ = true;
  int knowHow_ = 0;
  int bestRank_ = -1;
  bool clear_ = false;    // its opponent has been beaten
  Array<int> findCombi_;  // a bit for each idea; empty but for genres
  bool active_ = true;    // staff may propose the genre
  int refinedRank_ = 0;
  bool refinedInfinity_ = false;
  bool destroyed_ = false;  // the genre's opponent fell in this battle

  bool newDelete_ = false;  // not saved

 private:
  int ByRank(const Array<int>& range, int edging) const { return GetEasingValue(range[0], range[1], edging); }
  void FitCombinations();
  void ListAsHeld();
};
