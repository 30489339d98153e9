#pragma once

#include "game/data/tables/BaseData.h"

/// A game award for which titles are entered.
class AwardData : public BaseData {
 public:
  static constexpr int FLAG_INITIAL = 1, FLAG_HIJACK = 2, FLAG_INIT_CHALLENGE = 4;
  static constexpr int NO_AWARDS = -1;
  static constexpr int EVENT_FIRST = 0, EVENT_EVERY = 1;

  void Load(StringArrayStream& columns) override;
  void NewGame() override;
  void Serialize(SaveWriter& out) const override;
  void Deserialize(SaveReader& in) override;
  void Deserialized() override;

  bool Judges(int genreId) const { return reviewGenre_ == -1 || reviewGenre_ == genreId; }

  // These grow with the number of awards won.
  int GetDifficulty() const;
  int GetEntryScore() const;
  /// That surely wins.
  int GetSureScore() const;
  std::int64_t GetPrize() const;

  void BitOnExtraPrizeGet(int index);
  bool CheckExtraPrize(int index) const;
  /// The best place taken, 0 to 2; -1 for none.
  int GetBestRank() const;

  int difficulty_ = 0;
  Array<int> winningRate_;  // percent of the difficulty: for an entry, for a sure win
  int genreRank_ = 0, reviewGenre_ = -1;
  std::int64_t prize_ = 0;
  Array<int> event_;  // by EVENT_*
  std::string openingTalk_, endingTalk_;
  int surpriseEventId_ = -1;

  bool clear_ = false;  // won
  bool isChallenged = false, find_ = false;
  int extraPrizeGetFlag_ = 0;
};
