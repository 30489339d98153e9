#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

#include "base/Array.h"
#include "base/Ref.h"
#include "game/data/tables/games/IdeaTypes.h"

class GameRecord;
class HardwareData;
class IdeaData;
class SaveReader;
class SaveWriter;

/// A title from its plan to the end of its sale.
class Proposal {
 public:
  static constexpr int FLAG_SALE_START = 1, FLAG_MILLION_SELLER = 2, FLAG_NEW_RECORD = 4,
                       FLAG_IS_LAST_PERIOD_REVIEWED = 8, FLAG_NAME_CHANGED = 16, FLAG_10000000_SELLER = 32,
                       FLAG_100000000_SELLER = 64, FLAG_IS_STOCK = 128, FLAG_SPECIAL_DEVELOP = 256,
                       FLAG_FESTIVAL_DEVELOP = 512;
  static constexpr int NAME_TYPE_PROPOSAL = 0, NAME_TYPE_GAME = 1;

  static constexpr int DEVELOP_POLICY_PAY = 0, DEVELOP_POLICY_FREE = 1, DEVELOP_POLICY_FREE_AND_PUBLISH = 2;

  static constexpr int SPECIAL_DEVELOP_TREASURE_FEVER = 0, SPECIAL_DEVELOP_END = 1;
  static constexpr std::array<std::string_view, SPECIAL_DEVELOP_END> SPECIAL_DEVELOP_STRS{"宝箱の出現率が大幅アップ!"};

  /// A sale in units of sale time, of which a tick takes 50; a period in thousands of them.
  static constexpr int SALES_TIME = 40000, PERIODS_NUM = 10, PERIOD_TIME = 4;

  // Proposal.cpp
  void SetIdea(int type, IdeaData* idea) { ideas_[type] = idea; }
  IdeaData* GetIdea(int type) const { return ideas_[type]; }
  IdeaData* GetGenre() const { return GetIdea(IdeaTypes::TYPE_GENRE); }
  int GetIdeaDataId(int type) const;
  /// Empty while it isn't chosen.
  std::string GetIdeaName(int type) const;
  bool HasIdeasOf(const GameRecord& game) const;
  bool IsSeries() const { return lastGame_ != nullptr; }
  bool IsFree() const;
  int GetTotalParams() const;

  std::string GetName(int type) const;
  /// Without the number in the series.
  std::string GetOriginalName() const;
  /// What the plan is called until the title is finished, unless the player has named it.
  void DecidePlanName();
  void DecideGameName();
  /// One of the genre's, drawn anew by each call.
  const std::string& ChooseCatchPhrase() const;

  int GetGenreStaminaCost() const;
  int GetBaseStaminaCost() const;
  int GetStaminaCost() const;
  /// Of another round of debugging.
  int GetDebugStaminaCost() const;
  /// In money.
  std::int64_t GetSpecialDevelopCost() const;
  /// Turns the plan into a project, which uses up a card of its genre.
  void StartDevelopment(int platformId, int developPolicy);

  void BitOn(int bit) { flag_ |= bit; }
  void BitOff(int bit) { flag_ &= ~bit; }
  bool Check(int bit) const { return (flag_ & bit) != 0; }
  void Stock() { BitOn(FLAG_IS_STOCK); }
  bool IsStock() const { return Check(FLAG_IS_STOCK); }
  void EnableFestival(int festivalDataId);

  void Serialize(SaveWriter& out) const;
  /// The company's game records must have been read.
  void Deserialize(SaveReader& in);

  // ProposalSales.cpp
  void StartSales();
  void UpdateSales();
  void AdvanceTime(std::int64_t time);
  int GetPeriod() const;
  bool IsStarted() const { return Check(FLAG_SALE_START); }
  bool IsSaling() const { return IsStarted() && restTime_ > 0; }
  bool IsSaleEnd() const;

  /// The audience that the title can reach.
  std::int64_t GetUsersNum() const;
  int GetBasePeriodMaxDownloads(int period) const;
  void ResetPeriodMaxDownloads();
  /// Sets the targets of the remaining periods to `ratio` percent of their base, in place of the boost before.
  void BoostDownloads(int ratio);
  bool IsGoodEvent() const { return downloadRatio_ > 100; }
  bool IsBadEvent() const { return downloadRatio_ < 100; }
  std::int64_t GetTotalDownloads() const;
  int GetMaxDownloadsOfPeriods() const;
  int GetDownloadsRatio() const;
  void AddProceeds(std::int64_t proceeds) { totalProceeds_ += proceeds; }

  void UpdateWeeklyRank();
  /// The best weekly rank that the title can reach.
  int GetWeeklyRankMax() const;
  void Review(int period);
  void AddReviewPoint(int point, bool isDrawsFukidashi);

  // The plan
  Array<IdeaData*> ideas_ = Array<IdeaData*>(3);  // genre, content, method
  HardwareData* hardware_ = nullptr;
  int platformId_ = 0;
  Ref<GameRecord> lastGame_;  // the predecessor of a sequel
  int staffUniqueId_ = 0;     // its author
  int quality_ = 0, grade_ = 0;
  int developPolicy_ = DEVELOP_POLICY_PAY;
  Array<int> combinationScores_ = Array<int>(3);
  int specialDevelopType_ = -1;
  int festivalDataId_ = -1;  // not saved
  int flag_ = 0;

  // The developed game
  std::string gameName_ = "ｵﾘｼﾞﾅﾙｹﾞｰﾑ";
  int randomGenreNameIndex_ = 0;
  Array<int> params_ = Array<int>(5), paramRanks_ = Array<int>(5);  // by Develop::PARAM_
  int bugsNum_ = 0;

  // The sale
  std::int64_t restTime_ = 0;
  int frame_ = 0;   // ticks since the sale ended
  int frame2_ = 0;  // ticks of the sale
  int oldPeriod_ = 0;
  Array<int> periodDownloads_ = Array<int>(PERIODS_NUM), periodMaxDownloads_ = Array<int>(PERIODS_NUM);
  int downloadRatio_ = 100;
  int price_ = 5;
  std::int64_t totalProceeds_ = 0;
  int rank_ = 999, weeklyRank_ = 999, bestWeeklyRank_ = 0;
  int weeklyRankFrame_ = 0;  // ticks of the period
  int review_ = 0;           // the average, in hundredths
  int totalReview_ = 0, reviewsNum_ = 0;
  bool isGameFestExecuted_ = false;  // its invitation to the exhibition has been answered

  // What the office shows of it, each with the ticks left
  std::string fukidashiStr_;
  int fukidashiFrame_ = 0;
  int lastAddedReviewPoint_ = 0, reviewPointFukidashiFrame_ = 0;
  int newRecordFrame_ = 0;

 private:
  void DecidePrice();
  void UpdateRunningSale();
  void SellBatch(int period);
  void UpdateRank();
  void CheckMilestones();
  void StartPeriod(int period);
  /// `occasionsLeft` includes this one.
  void TryReleaseEvent(int occasionsLeft);
};
