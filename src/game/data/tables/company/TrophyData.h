#pragma once

#include <cstdint>
#include <optional>

#include "game/data/tables/BaseData.h"

/// A goal of the company. It counts only while a found prize asks for it.
class TrophyData : public BaseData {
 public:
  static constexpr int TERM_MONEY = 0, TERM_STAFF_NUM = 1, TERM_CONTINUE = 2, TERM_TOTAL_DAYS = 3, TERM_RANK = 4,
                       TERM_DL = 5, TERM_STAFF_AVE_LV = 6, TERM_GAMES_NUM = 7, TERM_FURNITURES_NUM = 8,
                       TERM_GENRE_RANKING = 9, TERM_FLOOR = 10, TERM_GAME_AWARDS = 11;

  void Load(StringArrayStream& columns) override;
  void NewGame() override;
  void Serialize(SaveWriter& out) const override;
  void Deserialize(SaveReader& in) override;

  /// How far the company has ever come, in the unit of the term's value; for a genre its best rank, for an award
  /// whether it is won. Null for an unknown kind of term.
  std::optional<std::int64_t> GetProgress() const;
  /// Whether it is earned now and not complete yet.
  bool CheckTerm() const;
  bool IsGettable() const;
  bool IsComplete() const { return isComplete_; }
  void SetComplete(bool isComplete) { isComplete_ = isComplete; }
  std::string GetName() const;

  std::string explain_;
  int playPoint_ = 0;
  Array<int> termScript_;  // TERM_*, value
  std::string progressText_;
  int icon_ = 0;

  bool new_ = true;
  bool newDelete_ = false;  // not saved

 private:
  bool IsTermMet() const;

  bool isComplete_ = false;
};
