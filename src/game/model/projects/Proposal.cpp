/*
 * Works out a game project's names and costs and writes and reads its save block. Much of it rests
 * on the genre idea, which is read without a null check and so must be set first. Naming takes two
 * stages: DecidePlanName draws the index of a genre word, and DecideGameName joins that word with
 * one of the content's. A sequel takes its name and an extra cost from lastGame_ instead.
 */
#include "game/model/projects/Proposal.h"

#include <numeric>

#include "game/data/GameWorld.h"
#include "game/data/SaveContext.h"
#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/HardwareData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Develop.h"
#include "game/screens/toolkit/Lib.h"

namespace {

/// Two words of more UTF-8 bytes than this leave no room for a particle between them.
constexpr std::size_t PARTICLE_WORD_BYTES_MAX = 29;
constexpr std::array<std::string_view, 4> PARTICLE_PATTERNS{"<0>の<1>", "<0>で<1>", "<0>を<1>", "<0>と<1>"};

// Each is the first save version that holds the field; older saves are read without it.
constexpr int VERSION_DOWNLOAD_RATIO = 17, VERSION_PLAN_QUALITY = 40, VERSION_SPECIAL_DEVELOP = 46,
              VERSION_FEST_RATIO = 252;

// Kana and kanji take three bytes each, so nine of them in both words together, 27 bytes, still
// get a particle, while ten make 30 and are simply joined.
std::string_view ChooseNamePattern(std::size_t wordBytes) {
  if (GameWorld::IsEn()) return "<0> <1>";
  if (wordBytes > PARTICLE_WORD_BYTES_MAX) return "<0><1>";
  const int index = GameWorld::Random(std::ssize(PARTICLE_PATTERNS));
  return PARTICLE_PATTERNS[index];
}

/// The array keeps its length, whatever the save says.
void ReadFixedInts(SaveReader& in, Array<int>& values) {
  const std::size_t length = values.size();
  values = in.ReadIntArray();
  // A shorter array is padded and a longer one cut, so code that indexes by a fixed position stays
  // in range.
  values.resize(length);
}

Array<IdeaData*> ReadProjectIdeas(SaveReader& in) {
  Array<IdeaData*> ideas(in.ReadCount(sizeof(std::int32_t)));
  for (IdeaData*& idea : ideas) idea = in.ReadOptionalRow(DataManager::GetInstance()->ideaData_);
  // Single ideas may be empty, but the slots must exist and the genre must be there, because names
  // and costs use it unchecked.
  if (ideas.Length() < IdeaData::TYPE_ALL || !ideas[IdeaData::TYPE_GENRE]) SaveReader::Fail("a project lacks ideas");
  return ideas;
}

Ref<GameRecord> ReadPredecessor(SaveReader& in) {
  if (!in.ReadPresence()) return nullptr;
  const Ref<GameRecord> game = New<GameRecord>();
  game->Deserialize(in);
  return game;
}

}  // namespace

// The slot must be filled, unlike in GetIdeaName, which gives an empty text for an empty one.
int Proposal::GetIdeaDataId(int type) const { return GetIdea(type)->id_; }

std::string Proposal::GetIdeaName(int type) const { return GetIdea(type) ? GetIdea(type)->name_ : ""; }

bool Proposal::HasIdeasOf(const GameRecord& game) const {
  return game.genreId_ == GetIdeaDataId(IdeaData::TYPE_GENRE) &&
         game.contentId_ == GetIdeaDataId(IdeaData::TYPE_CONTENT) &&
         game.methodId_ == GetIdeaDataId(IdeaData::TYPE_METHOD);
}

bool Proposal::IsFree() const {
  return developPolicy_ == DEVELOP_POLICY_FREE || developPolicy_ == DEVELOP_POLICY_FREE_AND_PUBLISH;
}

int Proposal::GetTotalParams() const { return std::accumulate(params_.begin(), params_.end(), 0); }

void Proposal::EnableFestival(int festivalDataId) {
  festivalDataId_ = festivalDataId;
  BitOn(FLAG_FESTIVAL_DEVELOP);
}

// Names

std::string Proposal::GetName(int type) const {
  switch (type) {
    case NAME_TYPE_GAME:
      // The number is added to the bare name_, so a predecessor with a seriesCount_ of 2 leads to
      // a name ending in 3 and not in 23.
      return IsSeries() ? lastGame_->name_ + std::to_string(lastGame_->seriesCount_ + 1) : gameName_;
    case NAME_TYPE_PROPOSAL:
      if (IsSeries()) return GameWorld::LT("<0>続編", lastGame_->GetName());
      return GameWorld::LT("<0>ｹﾞｰﾑ", GetGenre()->name_);
    default:
      return "ｵﾘｼﾞﾅﾙｹﾞｰﾑ";
  }
}

std::string Proposal::GetOriginalName() const { return IsSeries() ? lastGame_->name_ : gameName_; }

void Proposal::DecidePlanName() {
  if (IsSeries()) {
    gameName_ = lastGame_->GetOriginalName();
    return;
  }
  // Drawn even if the name was changed by hand, as DecideGameName needs an index that fits this
  // genre's list.
  randomGenreNameIndex_ = GameWorld::Random(GetGenre()->randomNameList_.Length());
  if (!Check(FLAG_NAME_CHANGED)) gameName_ = GetName(NAME_TYPE_PROPOSAL);
}

void Proposal::DecideGameName() {
  const std::string& genreWord = GetGenre()->randomNameList_[randomGenreNameIndex_];
  const Array<std::string>& contentWords = GetIdea(IdeaData::TYPE_CONTENT)->randomNameList_;
  const int contentIndex = GameWorld::Random(contentWords.Length());
  const std::string& contentWord = contentWords[contentIndex];

  const std::string_view pattern = ChooseNamePattern(genreWord.size() + contentWord.size());
  const bool contentFirst = GameWorld::Random() % 2 != 0;
  // The tab separates the two words for <0> and <1>. Swapping them here lets each pattern serve
  // both orders.
  gameName_ = GameWorld::LT(pattern, contentFirst ? contentWord + "\t" + genreWord : genreWord + "\t" + contentWord);
}

const std::string& Proposal::ChooseCatchPhrase() const {
  const Array<std::string>& phrases = GetGenre()->genreModifier_;
  const int phrase = Lib::Random(phrases.Length());
  return phrases[phrase];
}

// Costs

int Proposal::GetGenreStaminaCost() const { return GetGenre()->GetStaminaCost(grade_); }

// A sequel adds its predecessor's count: a genre cost of 20 and a seriesCount_ of 2 make 22.
int Proposal::GetBaseStaminaCost() const { return GetGenreStaminaCost() + (IsSeries() ? lastGame_->seriesCount_ : 0); }

int Proposal::GetStaminaCost() const {
  // A festival game costs half the maximum whatever its genre, rounded down, so 45 gives 22.
  // Sequels pay the usual cost.
  if (Check(FLAG_FESTIVAL_DEVELOP) && !IsSeries()) return GameWorld::GetInstance()->player_->GetStaminaMax() / 2;
  return GetBaseStaminaCost();
}

int Proposal::GetDebugStaminaCost() const { return Balance::REDEBUG_STAMINA_COSTS.at(GetGenre()->GetRank()); }

// Grows with the square of the rank: rank 3 pays nine times the rate.
std::int64_t Proposal::GetSpecialDevelopCost() const {
  const int rank = GameWorld::GetInstance()->player_->GetRank();
  return rank * rank * Balance::SPECIAL_DEVELOP_COST_RATE;
}

void Proposal::StartDevelopment(int platformId, int developPolicy) {
  platformId_ = platformId;
  developPolicy_ = developPolicy;
  // Starting uses up one of the genre idea; the other ideas are not reduced here.
  GetGenre()->Sub(1);
}

// The save block. It holds the flags twice, and no price: that follows from parameters and policy.

void Proposal::Serialize(SaveWriter& out) const {
  out.WriteRow(hardware_);
  out.WriteInt(ideas_.Length());
  for (const IdeaData* idea : ideas_) out.WriteRow(idea);
  out.WriteInt(grade_);
  out.WriteIntArray(paramRanks_);
  out.WriteInt(review_);
  out.WriteInt(totalReview_);
  out.WriteInt(reviewsNum_);
  out.WriteLong(restTime_);
  out.WriteIntArray(periodDownloads_);
  out.WriteIntArray(periodMaxDownloads_);
  out.WriteString(fukidashiStr_);
  out.WriteInt(fukidashiFrame_);
  out.WriteInt(flag_);
  out.WriteInt(newRecordFrame_);
  out.WriteLong(totalProceeds_);
  out.WriteInt(rank_);
  out.WriteInt(frame_);
  out.WriteInt(frame2_);
  out.WriteInt(flag_);
  if (out.WritePresence(IsSeries())) lastGame_->Serialize(out);
  out.WriteIntArray(params_);
  out.WriteInt(platformId_);
  out.WriteInt(staffUniqueId_);
  out.WriteBool(isGameFestExecuted_);
  out.WriteIntArray(combinationScores_);
  out.WriteInt(oldPeriod_);
  out.WriteInt(lastAddedReviewPoint_);
  out.WriteInt(reviewPointFukidashiFrame_);
  out.WriteInt(weeklyRank_);
  out.WriteInt(bestWeeklyRank_);
  out.WriteInt(randomGenreNameIndex_);
  out.WriteInt(bugsNum_);
  out.WriteInt(developPolicy_);
  out.WriteString(gameName_);
  out.RaiseVersion(VERSION_DOWNLOAD_RATIO);
  out.WriteInt(downloadRatio_);
  out.RaiseVersion(VERSION_PLAN_QUALITY);
  out.WriteInt(quality_);
  out.RaiseVersion(VERSION_SPECIAL_DEVELOP);
  out.WriteInt(specialDevelopType_);
  out.RaiseVersion(VERSION_FEST_RATIO);
  // 100 leaves the ratio as it is when Deserialize multiplies by it and divides by 100.
  out.WriteInt(100);  // the exhibition's boost, when it was kept apart
}

void Proposal::Deserialize(SaveReader& in) {
  const DataManager& tables = *DataManager::GetInstance();
  hardware_ = in.ReadRow(tables.hardwareData_);
  ideas_ = ReadProjectIdeas(in);
  grade_ = in.ReadInt();
  ReadFixedInts(in, paramRanks_);
  review_ = in.ReadInt();
  totalReview_ = in.ReadInt();
  reviewsNum_ = in.ReadInt();
  restTime_ = in.ReadLong();
  ReadFixedInts(in, periodDownloads_);
  ReadFixedInts(in, periodMaxDownloads_);
  fukidashiStr_ = in.ReadString();
  fukidashiFrame_ = in.ReadInt();
  flag_ = in.ReadInt();
  newRecordFrame_ = in.ReadInt();
  totalProceeds_ = in.ReadLong();
  rank_ = in.ReadInt();
  frame_ = in.ReadInt();
  frame2_ = in.ReadInt();
  flag_ = in.ReadInt();
  // The presence mark written for a sequel decides whether a predecessor follows; without it
  // lastGame_ is null.
  lastGame_ = ReadPredecessor(in);
  ReadFixedInts(in, params_);
  platformId_ = in.ReadOptionalId(tables.platformData_);
  staffUniqueId_ = in.ReadInt();
  isGameFestExecuted_ = in.ReadBool();
  ReadFixedInts(in, combinationScores_);
  oldPeriod_ = in.ReadInt();
  lastAddedReviewPoint_ = in.ReadInt();
  reviewPointFukidashiFrame_ = in.ReadInt();
  weeklyRank_ = in.ReadInt();
  bestWeeklyRank_ = in.ReadInt();
  randomGenreNameIndex_ = in.ReadInt();
  bugsNum_ = in.ReadInt();
  developPolicy_ = in.ReadIntIn(DEVELOP_POLICY_PAY, DEVELOP_POLICY_FREE_AND_PUBLISH);
  gameName_ = in.ReadString();
  if (in.Version() >= VERSION_DOWNLOAD_RATIO) downloadRatio_ = in.ReadInt();
  if (in.Version() >= VERSION_PLAN_QUALITY) quality_ = in.ReadInt();
  if (in.Version() >= VERSION_SPECIAL_DEVELOP) specialDevelopType_ = in.ReadIntIn(-1, SPECIAL_DEVELOP_END - 1);
  if (in.Version() >= VERSION_FEST_RATIO) {
    // Folds the separate boost into the ratio: 150 with a boost of 120 becomes 180. The product is
    // formed in 64 bits so that it cannot overflow before the division.
    downloadRatio_ = static_cast<int>(std::int64_t{downloadRatio_} * in.ReadInt() / 100);
  }

  if (restTime_ > SALES_TIME) SaveReader::Fail("a sale with too much time left");
  // Has to wait until the parameters and the policy have been read.
  if (IsStarted()) DecidePrice();
}
