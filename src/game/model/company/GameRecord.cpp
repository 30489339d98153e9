/*
 * Condenses a released title into ids, parameters and dates, and derives ratings from the
 * parameters on demand. The constructor copies what the proposal knows; id, review, downloads and
 * life keep their defaults until other code sets them. GetGameStatus is the core: it weights the
 * parameters by one row of the table and puts the sum through a logarithmic curve. GetMaxLife and
 * GetEventExecNum build on its result. Serialize and Deserialize must handle the same fields in
 * the same order.
 */
#include "game/model/company/GameRecord.h"

#include <algorithm>
#include <array>

#include "base/Numbers.h"
#include "framework/runtime/Log.h"
#include "game/data/GameCalendar.h"
#include "game/data/SaveContext.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/HardwareData.h"
#include "game/data/tables/games/IdeaTypes.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/projects/Develop.h"
#include "game/model/projects/Proposal.h"
#include "game/screens/toolkit/Lib.h"

namespace {

// Compared with review_, which is in hundredths, so an average of 4.00 is enough.
constexpr int HALL_OF_FAME_REVIEW = 400;
// Caps the sell and stability statuses, and is also the divisor that turns stability into a
// percentage in GetMaxLife.
constexpr int STATUS_MAX = 9999;
/// The surprise that earns one release event, and the most of them.
constexpr int SURPRISE_PER_EVENT = 30, RELEASE_EVENTS_MAX = 3;
// Records in saves from this version on end with weeklyRank_.
constexpr int VERSION_WITH_WEEKLY_RANK = 57;

/// The weight in percent of each game parameter, by status.
constexpr std::array<std::array<int, Develop::PARAM_END>, GameRecord::GAME_STATUS_TYPE_END> GAME_STATUS_RATE_TABLE{{
    {200, 70, 100, 130, 0},  // sell
    {80, 120, 150, 150, 0},  // review
    {0, 0, 0, 100, 400},     // stability
    {100, 50, 50, 250, 50},  // price
    {50, 350, 0, 100, 0},    // surprise
}};

/// The logarithmic scale of most statuses: 0 at 0, 1 at 450.
float StatusScale(float points) { return GameCalendar::Log10(2 * (points + 100) / 100 - 1); }

}  // namespace

// The title must have its hardware set, and a series title its last game too. The number goes on
// from that game: a sequel to number 2 becomes 3.
GameRecord::GameRecord(const Proposal& title, std::int64_t releaseDate)
    : name_(title.GetOriginalName()),
      platformId_(title.platformId_),
      hardwareId_(title.hardware_->id_),
      genreId_(title.GetIdeaDataId(IdeaTypes::TYPE_GENRE)),
      contentId_(title.GetIdeaDataId(IdeaTypes::TYPE_CONTENT)),
      methodId_(title.GetIdeaDataId(IdeaTypes::TYPE_METHOD)),
      developPolicy_(title.developPolicy_),
      params_(title.params_),
      releaseDate_(releaseDate),
      weeklyRank_(title.GetWeeklyRankMax()) {
  if (title.IsSeries()) seriesCount_ = title.lastGame_->seriesCount_ + 1;
}

std::string GameRecord::GetName() const { return seriesCount_ > 1 ? name_ + std::to_string(seriesCount_) : name_; }

int GameRecord::GetIdeaDataId(int ideaType) const {
  switch (ideaType) {
    case IdeaTypes::TYPE_GENRE:
      return genreId_;
    case IdeaTypes::TYPE_CONTENT:
      return contentId_;
    case IdeaTypes::TYPE_METHOD:
      return methodId_;
    default:
      return -1;
  }
}

bool GameRecord::IsHallOfFame() const { return review_ >= HALL_OF_FAME_REVIEW; }

bool GameRecord::IsPublishable() const { return developPolicy_ == Proposal::DEVELOP_POLICY_FREE_AND_PUBLISH; }

// `params` must hold at least PARAM_END values. An unknown type gives 0 without reading them.
int GameRecord::GetGameStatus(int type, const Array<int>& params) {
  if (type < 0 || type >= GAME_STATUS_TYPE_END) return 0;
  int sum = 0;
  // Each product is cut to whole points before it is added, so a parameter of 1 at 50 percent adds
  // nothing.
  for (int i = 0; i < Develop::PARAM_END; ++i) sum += params[i] * GAME_STATUS_RATE_TABLE[type][i] / 100;
  const float points = static_cast<float>(sum);

  switch (type) {
    case GAME_STATUS_TYPE_REVIEW:
      // For 450 points the scale of 1800 is about 1.57, and times 256.4 that gives a review of
      // about 402.
      return std::clamp(ToInt(StatusScale(4 * points) * 333.3f / 1.3f), 0, 1000);
    case GAME_STATUS_TYPE_PRICE:
      // The factors multiply to 5.2, so 450 points give 5. The lower bound keeps a weak title at
      // 3.
      return std::clamp(ToInt(StatusScale(points) / 2.5f * 0.01f * 1000 * 1.3f), 3, 10);
    case GAME_STATUS_TYPE_SURPRISE: {
      // 500 points make growth 2, and the logarithm of its square, 0.602, gives a surprise of 60.
      const float growth = points / 500 + 1;
      return std::clamp(ToInt(GameCalendar::Log10(growth * growth) * 100), 0, 100);
    }
    default: {
      const float scale = StatusScale(points);
      // Sell and stability rise with the square of the scale: 450 points give about 1587.
      return std::clamp(ToInt(scale * scale / 2.1f * 3333.3f), 0, STATUS_MAX);
    }
  }
}

int GameRecord::GetEventExecNum(const Array<int>& params) {
  const int surprise = GetGameStatus(GAME_STATUS_TYPE_SURPRISE, params);
  Log::Info("サプライズ性 = " + std::to_string(surprise));
  // A surprise of 60 earns two events. Below 30 the quotient is 0, and chance decides between none
  // and one.
  int events = std::min(surprise / SURPRISE_PER_EVENT, RELEASE_EVENTS_MAX);
  if (events == 0) events = Lib::Random(2);
  Log::Info("イベント実行回数 = " + std::to_string(events));
  return events;
}

// Ranges from 50 to 150, as the status lies between 0 and STATUS_MAX.
int GameRecord::GetMaxLife() const { return GetGameStatus(GAME_STATUS_TYPE_STABILITY) * 100 / STATUS_MAX + 50; }

void GameRecord::Serialize(SaveWriter& out) const {
  out.WriteInt(id_);
  out.WriteString(name_);
  out.WriteLong(releaseDate_);
  out.WriteLong(downloads_);
  out.WriteInt(review_);
  out.WriteInt(rank_);
  out.WriteInt(hardwareId_);
  out.WriteInt(genreId_);
  out.WriteInt(contentId_);
  out.WriteInt(methodId_);
  out.WriteInt(platformId_);
  out.WriteInts(params_);
  out.WriteInt(life_);
  out.WriteInt(seriesCount_);
  out.WriteLong(publishedDate_);
  out.WriteInt(bestEntryScore_);
  out.WriteBool(isMadeSeries_);
  out.WriteInt(developPolicy_);
  out.RaiseVersion(VERSION_WITH_WEEKLY_RANK);
  out.WriteInt(weeklyRank_);
}

void GameRecord::Deserialize(SaveReader& in) {
  const DataManager& tables = *DataManager::GetInstance();
  id_ = in.ReadInt();
  name_ = in.ReadString();
  releaseDate_ = in.ReadLong();
  downloads_ = in.ReadLong();
  review_ = in.ReadInt();
  rank_ = in.ReadInt();
  hardwareId_ = in.ReadId(tables.hardwareData_);
  genreId_ = in.ReadId(tables.ideaData_);
  contentId_ = in.ReadId(tables.ideaData_);
  methodId_ = in.ReadId(tables.ideaData_);
  platformId_ = in.ReadId(tables.platformData_);
  params_ = in.ReadInts();
  // GetGameStatus reads PARAM_END entries unchecked, so a list of another length in the save must
  // be brought to that size.
  params_.resize(Develop::PARAM_END);
  life_ = in.ReadInt();
  seriesCount_ = in.ReadInt();
  publishedDate_ = in.ReadLong();
  bestEntryScore_ = in.ReadInt();
  isMadeSeries_ = in.ReadBool();
  developPolicy_ = in.ReadIntIn(Proposal::DEVELOP_POLICY_PAY, Proposal::DEVELOP_POLICY_FREE_AND_PUBLISH);
  // An older save has no such value here; reading one would shift everything after it. The field
  // then keeps its default of 999.
  if (in.Version() >= VERSION_WITH_WEEKLY_RANK) weeklyRank_ = in.ReadInt();
}
