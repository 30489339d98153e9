#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "base/Array.h"
#include "framework/io/masked/SecureInt.h"

class Proposal;
class SaveReader;
class SaveWriter;

/// What the company remembers of a title that it has released.
class GameRecord {
 public:
  static constexpr int GAME_STATUS_TYPE_SELL = 0, GAME_STATUS_TYPE_REVIEW = 1, GAME_STATUS_TYPE_STABILITY = 2,
                       GAME_STATUS_TYPE_PRICE = 3, GAME_STATUS_TYPE_SURPRISE = 4, GAME_STATUS_TYPE_END = 5;

  GameRecord() = default;
  GameRecord(const Proposal& title, std::int64_t releaseDate);

  /// With its number in the series, from the second title on.
  std::string GetName() const;
  const std::string& GetOriginalName() const { return name_; }
  void SetName(std::string name) { name_ = std::move(name); }
  /// -1 for a type that is none of genre, content and method.
  int GetIdeaDataId(int ideaType) const;
  bool IsHallOfFame() const;
  bool IsPublishable() const;

  int GetGameStatus(int type) const { return GetGameStatus(type, params_); }
  static int GetGameStatus(int type, const Array<int>& params);
  /// The number of release events of a sale. For a title with little surprise each call draws it anew.
  static int GetEventExecNum(const Array<int>& params);

  int GetLife() const { return life_ == -1 ? GetMaxLife() : life_; }
  int GetMaxLife() const;
  void SetLife(int life) { life_ = life; }

  void Serialize(SaveWriter& out) const;
  void Deserialize(SaveReader& in);

  int id_ = 0;
  std::string name_;
  int seriesCount_ = 1;
  bool isMadeSeries_ = false;  // it has a sequel
  int platformId_ = 0, hardwareId_ = 0;
  int genreId_ = 0, contentId_ = 0, methodId_ = 0;
  int developPolicy_ = 0;
  Array<int> params_ = Array<int>(5);

  std::int64_t releaseDate_ = 0, publishedDate_ = 0;
  SecureLong downloads_;
  int review_ = 0;  // the average, in hundredths
  int rank_ = 999, weeklyRank_ = 999;
  int life_ = -1;  // as a published game; -1: full
  int bestEntryScore_ = 0;
};
