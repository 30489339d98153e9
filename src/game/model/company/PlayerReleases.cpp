/*
 * Keeps the company's finished games, puts them on sale and enters them for awards.
 * gameRecordList_ runs from the newest game to the oldest, and the lookups, the award entries and
 * the trimming of the list build on that order. The publish slots share their records with this
 * list, so a game on sale is not dropped from it. For an award, TryEntryGameAwards passes the
 * newest games one by one to a jury, which keeps the best score of each category between them and
 * writes entries and winners into the player.
 */
#include <algorithm>
#include <numeric>

#include "framework/runtime/Log.h"
#include "game/data/GameWorld.h"
#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/AwardData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/projects/Proposal.h"
#include "game/screens/toolkit/FormOperations.h"
#include "game/subforms/SubForm.h"

namespace {

constexpr int PUBLISH_PROCEEDS_PER_RANK = 1000, PUBLISH_GAME_REPORT_COUNT_MAX = 144;

constexpr int AWARD_GROUPS_NUM = 2, AWARD_CATEGORIES_NUM = 3;
/// The group of the overall prizes, of which a game takes one at most. Its first category wins the award.
constexpr int AWARD_GROUP_OVERALL = 1;
// Judge indexes this table and Player::AWARD_PARAM_TYPES with the same group and category, so both
// must keep the same order.
constexpr std::array<std::array<const char*, AWARD_CATEGORIES_NUM>, AWARD_GROUPS_NUM> AWARD_CATEGORY_NAMES{
    {{"ドハマリ賞", "インパクト賞", "zaru賞"}, {"最優秀大賞", "優秀賞", "銅賞"}}};

bool CheckPublishSlot(int index, const std::string& operation) {
  if (index >= 0 && index < Player::PUBLISH_GAMES_NUM_MAX) return true;
  Log::Info("[Player." + operation + "] index が範囲外。");
  return false;
}

/// One sitting of an award's jury. It fills the company's lists of entries and winners.
class AwardJury {
 public:
  // Making a jury clears the entries and winners of the previous sitting, so a jury must see its
  // games before another is made.
  AwardJury(Player& player, AwardData* award) : player_(player), award_(award) {
    player_.entryGameList_.RemoveAllElements();
    player_.winningGameList_.assign(AWARD_GROUPS_NUM, Array<Ref<GameRecord>>(AWARD_CATEGORIES_NUM));
    Note("difficulty_ = " + std::to_string(award_->GetDifficulty()));
    Note("winningRate_[min] = " + std::to_string(award_->winningRate_[0]));
    Note("entryScore = " + std::to_string(award_->GetEntryScore()));
  }

  void Judge(const Ref<GameRecord>& game) {
    Note(game->GetName());
    game->bestEntryScore_ = 0;
    for (int group = 0; group < AWARD_GROUPS_NUM; ++group) {
      for (int category = 0; category < AWARD_CATEGORIES_NUM; ++category) {
        Note(AWARD_CATEGORY_NAMES[group][category]);
        const int score = Score(game, Player::AWARD_PARAM_TYPES[group][category]);
        game->bestEntryScore_ = std::max(game->bestEntryScore_, score);
        // A game can enter in several categories, and each entry has its own draw.
        if (score >= award_->GetEntryScore()) Enter(game, group, category, score);
      }
    }
    Note("--------------------");
  }

 private:
  static void Note(const std::string& text) { Log::Info("[tryEntryGameAwards] " + text); }

  int Score(const Ref<GameRecord>& game, int paramType) const {
    if (!award_->Judges(game->genreId_)) {
      Note("ジャンル一致せず。評価ダウン");
      return 0;
    }
    const int score = Player::GetGameScore(game, paramType);
    Note("score = " + std::to_string(score));
    return score;
  }

  void Enter(const Ref<GameRecord>& game, int group, int category, int score) {
    Note("エントリー!");
    if (!player_.entryGameList_.Contains(game)) player_.entryGameList_.AddElement(game);

    const int rate = Player::GetWinningRate(award_, score);
    Note("受賞率 = " + std::to_string(rate));
    // The game wins when the draw does not exceed its rate. It must also beat the best score so
    // far, so on equal scores the game judged earlier keeps the prize.
    const int draw = GameWorld::Random(101);
    int& bestScore = bestScores_[group][category];
    if (rate < draw || score <= bestScore) return;
    Array<Ref<GameRecord>>& winners = player_.winningGameList_[group];
    const bool hasOther = group == AWARD_GROUP_OVERALL && std::ranges::count(winners, game) > 0;

    Note("受賞!");
    bestScore = score;
    // A game that already holds an overall prize leaves this category empty, but its score still
    // sets the bar. If it won category 0 and then draws category 1 with 520 points, a former
    // winner of category 1 is removed and a later game needs more than 520.
    winners[category] = hasOther ? nullptr : game;
    if (group == AWARD_GROUP_OVERALL && category == 0) award_->clear_ = true;
  }

  Player& player_;
  AwardData* award_;
  std::array<std::array<int, AWARD_CATEGORIES_NUM>, AWARD_GROUPS_NUM> bestScores_{};
};

}  // namespace

void Player::AddGameRecord(const Ref<GameRecord>& record) {
  // The newest record has the highest id, so after 7 comes 8. Ids start at 0, which leaves -1 free
  // for an empty publish slot in the save.
  record->id_ = gameRecordList_.IsEmpty() ? 0 : GetLastGameRecord()->id_ + 1;
  for (const Ref<GameRecord>& game : gameRecordList_) {
    if (record->seriesCount_ > 1 && game->name_ == record->name_) game->isMadeSeries_ = true;
  }
  gameRecordList_.InsertElementAt(record, 0);
  // Drops the oldest game that isn't on sale. The search needs one to exist, so GAME_RECORD_MAX
  // must not be below the number of publish slots.
  while (gameRecordList_.Size() > GAME_RECORD_MAX) {
    int oldest = gameRecordList_.Size() - 1;
    while (IsPublishing(gameRecordList_.ElementAt(oldest))) --oldest;
    gameRecordList_.RemoveElementAt(oldest);
  }
  // Has to follow the insertion, so that waiting plans can find the new game.
  UpdateWaitingSequels();
}

void Player::UpdateWaitingSequels() {
  for (const FastVector<Ref<Proposal>>* plans : {&proposalList_, &proposalStock_}) {
    for (const Ref<Proposal>& plan : *plans) {
      if (!plan->IsSeries()) continue;
      // An older series may have had the same name.
      const auto isLater = [&last = *plan->lastGame_](const Ref<GameRecord>& game) {
        // A plan that follows part 2 with id 5 moves on to part 3 with id 9, but not to a part 3
        // of the same name with id 3.
        return game->name_ == last.name_ && game->seriesCount_ > last.seriesCount_ && game->id_ > last.id_;
      };
      // The list starts with the newest game, so the first match is the latest part.
      const auto newest = std::ranges::find_if(gameRecordList_.Elements(), isLater);
      if (newest != gameRecordList_.Elements().end()) plan->lastGame_ = *newest;
    }
  }
}

Ref<GameRecord> Player::GetLastGameRecord() const {
  if (gameRecordList_.IsEmpty()) return nullptr;
  return gameRecordList_.FirstElement();
}

Ref<GameRecord> Player::GetPrevGameRecord(const Ref<GameRecord>& game) const {
  const int index = gameRecordList_.IndexOf(game);
  // The previous game stands one place further on. The oldest has none.
  if (index == -1 || index + 1 == gameRecordList_.Size()) return nullptr;
  return gameRecordList_.ElementAt(index + 1);
}

Ref<GameRecord> Player::FindGameRecord(int id) const {
  for (const Ref<GameRecord>& game : gameRecordList_) {
    if (game->id_ == id) return game;
  }
  return nullptr;
}

std::int64_t Player::GetBestDownloads() const {
  std::int64_t best = 0;
  for (const Ref<GameRecord>& game : gameRecordList_) best = std::max(best, game->downloads_.Get());
  return best;
}

bool Player::IsSaleDay() const { return GameWorld::GetDay() == 1; }

void Player::OnStartSelling() {
  Room* groundFloor = rooms_[0].get();
  groundFloor->ResetRoomSignFrames();

  // The rank rises before the selling form is made, and the rank-up form is added ahead of it.
  if (IsRankUpOk() && !GameWorld::GetInstance()->Check(GameWorld::FLAG_RANK_UP_GIFT_SENT)) {
    RankUp();
    FormOperations::AddEventForm(SubForm::CreateSubForm(SubForm::TYPE_RANK_UP));
  }
  const bool hasBoxes = GetTreasureBoxesNumAt(TREASURE_BOX_GAME_DEVELOP) > 0;
  FormOperations::AddEventForm(hasBoxes ? SubForm::CreateTreasureList(groundFloor, TREASURE_BOX_GAME_DEVELOP)
                                        : SubForm::CreateSellingStart(groundFloor));
}

Ref<GameRecord> Player::GetPublishGame(int index) const {
  if (!CheckPublishSlot(index, "getPublishGame")) return nullptr;
  return publishGameList_[index];
}

bool Player::ChangePublishGame(int index, const Ref<GameRecord>& game) {
  if (!CheckPublishSlot(index, "changePublishGame") || IsPublishing(game)) return false;
  // With nothing on sale, the report time starts afresh, so the pause doesn't count towards
  // reports. This must run before the slot is filled, or the new game would already be counted.
  if (GetPublishGamesNum() == 0) RefreshLastPublishGameReportTime();
  publishGameList_[index] = game;
  // A null game empties the slot and counts as a successful change.
  if (!game) return true;

  game->SetLife(game->GetLife());
  game->publishedDate_ = currentTime_;
  return true;
}

bool Player::IsPublishing(const Ref<GameRecord>& game) const {
  return game && std::ranges::count(publishGameList_, game) > 0;
}

int Player::GetPublishGamesNum() const {
  return static_cast<int>(std::ranges::count_if(publishGameList_, [](const auto& game) { return game != nullptr; }));
}

int Player::GetPublishGameReportCount() const {
  const std::int64_t due = GetPublishGameReportElapsedTime() / Balance::UPDATE_PUBLISH_GAME_REPORT_INTERVAL;
  return static_cast<int>(std::clamp<std::int64_t>(due, 0, PUBLISH_GAME_REPORT_COUNT_MAX));
}

int Player::GetTimeToNextReport() const {
  const int interval = Balance::UPDATE_PUBLISH_GAME_REPORT_INTERVAL / 1000;
  // Counts down to 0 at each multiple of the interval. If the interval were 600 seconds, a clock
  // at 1250 would give 599 - 50 = 549.
  return interval - 1 - static_cast<int>(currentTime_ / 1000 % interval);
}

bool Player::OpenMissedPublishGameReport() {
  const int interval = Balance::UPDATE_PUBLISH_GAME_REPORT_INTERVAL;
  // Takes off what has run since the last multiple of the interval; the rest must fill a whole
  // interval. With an interval of 600 and 50 run, 640 elapsed leaves 590 and opens nothing, while
  // 660 leaves 610 and opens the report.
  if (GetPublishGameReportElapsedTime() - currentTime_ % interval < interval) return false;
  return FormOperations::Push(SubForm::CreateDuePublishGameReport(false, 0));
}

int Player::GetPublishGameProceedsMax() const { return rank_ * PUBLISH_PROCEEDS_PER_RANK; }

bool Player::TryEntryGameAwards() {
  if (gameRecordList_.IsEmpty()) return false;
  const int awardId = GameWorld::GetInstance()->save_->ints[GameWorld::SAVEI_CURRENT_GAME_AWARD];
  AwardJury jury(*this, DataManager::GetInstance()->awardData_[awardId]);
  for (int i = 0; i < std::min<int>(gameRecordList_.Size(), Balance::GAMES_PER_AWARDS); ++i) {
    jury.Judge(gameRecordList_.ElementAt(i));
  }
  // True when a game has entered, whether or not it won.
  return !entryGameList_.IsEmpty();
}

int Player::GetGameScore(const Ref<GameRecord>& record, int paramType) {
  // -1 asks for the plain sum of the parameters. A single one counts four times, so 120 scores
  // 480.
  if (paramType == -1) return std::accumulate(record->params_.begin(), record->params_.end(), 0);
  return record->params_[paramType] * 4;
}

int Player::GetWinningRate(AwardData* award, int score) {
  const int entryScore = award->GetEntryScore();
  // Rises evenly from the entry score to the sure score. With 200 and 400, a score of 300 gives 50
  // percent. A score right at entry is lifted from 0 to 1, and the inner maximum prevents a
  // division by zero when both scores are equal.
  return std::clamp((score - entryScore) * 100 / std::max(award->GetSureScore() - entryScore, 1), 1, 100);
}

int Player::GetClearedAwardsNum() const {
  int count = 0;
  for (const AwardData* award : DataManager::GetInstance()->awardData_) count += award->clear_;
  return count;
}
