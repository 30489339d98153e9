/*
 * Draws the events and user reviews that follow a release, and queues trophies, prizes, hints and
 * download milestones for display. PrepareReleaseEvent builds one flat list for the last released
 * game, in which null entries part the groups, and ExeReleaseEvent later picks one group out of it
 * by number. The other methods test conditions and fill queues such as trophyEvent_ and
 * prizeEvent_, or add forms directly. Prizes and milestones are marked as handled when they are
 * queued, so a later call passes over them.
 */
#include <algorithm>

#include "framework/runtime/Log.h"
#include "framework/runtime/math/Graph.h"
#include "game/data/GameWorld.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/PrizeData.h"
#include "game/data/tables/company/TrophyData.h"
#include "game/data/tables/events/DownloadEventData.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/events/ReleaseEventData.h"
#include "game/data/tables/games/HardwareData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Develop.h"
#include "game/model/projects/Proposal.h"
#include "game/screens/toolkit/FormOperations.h"
#include "game/screens/toolkit/Lib.h"
#include "game/subforms/SubForm.h"

namespace {

// The assistant gives a hint when the company first has this little.
constexpr int HINT_MONEY = 100, HINT_STAMINA = 3;

constexpr int SECOND_REVIEW_Y = 33;

/// The releases in a row before the project's own, which is the newest, that were made of the same ideas.
int CountRut(const FastVector<Ref<GameRecord>>& games, const Proposal& project) {
  // Entry 0 is the project's own release, so the comparison starts at 1. The first game made of
  // other ideas ends the count, even if older ones match again.
  int rut = 0;
  while (rut + 1 < games.Size() && project.HasIdeasOf(*games.ElementAt(rut + 1))) ++rut;
  Log::Info("マンネリカウント = " + std::to_string(rut) + "作");
  return rut;
}

/// Bugs make bad news likelier. `project` may be null.
int ReleaseEventWeight(const ReleaseEventData& event, int rank, const Proposal* project) {
  const int weight = event.GetHitRate(rank);
  if (event.type_ != ReleaseEventData::TYPE_BAD_EVENT || !project) return weight;
  // A project without bugs takes one off, which can give -1; DecideReleaseEvents raises that to 0.
  return project->bugsNum_ > 0 ? weight + Graph::Easing(1, 20, 100, project->bugsNum_, 0) : weight - 1;
}

}  // namespace

// Needs at least one released game. For two groups the list becomes null, events, null, events,
// null; each group is drawn anew.
void Player::PrepareReleaseEvent() {
  releaseEventList_.RemoveAllElements();
  const int groups = GameRecord::GetEventExecNum(GetLastGameRecord()->params_);
  for (int i = 0; i < groups; ++i) {
    releaseEventList_.AddElement(nullptr);
    DecideReleaseEvents();
  }
  releaseEventList_.AddElement(nullptr);
}

void Player::DecideReleaseEvents() {
  const Proposal* project = GameWorld::GetInstance()->proposal_.get();
  const int rut = project ? CountRut(gameRecordList_, *project) : 0;

  Array<ReleaseEventData*> pool;
  for (ReleaseEventData* event : DataManager::GetInstance()->releaseEventData_) {
    if (event->mannerismCount_ > rut) continue;
    // An event goes in as often as its weight says, so after the shuffle a weight of 6 comes up
    // twice as often as a weight of 3. Weight 0 leaves it out.
    pool.insert(pool.end(), std::max(ReleaseEventWeight(*event, rank_, project), 0), event);
  }
  for (int i = 0; i < pool.Length(); ++i) {
    const int other = GameWorld::Random(pool.Length());
    std::swap(pool[i], pool[other]);
  }
  for (ReleaseEventData* event : pool) releaseEventList_.AddElement(event);
}

void Player::DecideCurrentReleaseEvent(int count) {
  currentReleaseEvents_.RemoveAllElements();
  // The first null raises this to 0, so group 0 is what stands between the first two nulls. A
  // count past the last group leaves currentReleaseEvents_ empty.
  int group = -1;
  for (ReleaseEventData* event : releaseEventList_) {
    if (!event) {
      ++group;
    } else if (group == count) {
      currentReleaseEvents_.AddElement(event);
    }
  }
}

void Player::ExeReleaseEvent(int count) {
  // The group has to be chosen before the entry that sets off the display is added.
  DecideCurrentReleaseEvent(count);
  releaseEvent_.AddElement({});
}

// Needs a current project with its hardware set.
void Player::ExeUserReview(int review) {
  const Proposal& project = *GameWorld::GetInstance()->proposal_;
  const int age = GameWorld::Random(4);
  const int text = GameWorld::Random(6);
  const int gender = GameWorld::Random(2);
  const int scatter = Lib::Random(90, 110);
  const int baseScore = Graph::Easing(1, 999, 35000, project.params_[Develop::PARAM_FITS], -80);
  // Scatters the score by about a tenth and keeps it in range: 500 at 110 gives 550, while 999 at
  // 110 would give 1098 and stays 999.
  const int score = std::clamp(baseScore * scatter / 100, 1, 999);

  UserReview popup{
      .grade = review, .age = age, .gender = gender, .word = text, .hardware = project.hardware_->id_, .copies = score};
  // A popup in the first row always stands at the front of the list, so looking at the first
  // element is enough. If that row is taken, the new one goes below it and to the end.
  const bool firstRowIsFree = userReview_.IsEmpty() || userReview_.FirstElement().y != 0;
  if (firstRowIsFree) return userReview_.InsertElementAt(popup, 0);
  popup.y = SECOND_REVIEW_Y;
  userReview_.AddElement(popup);
}

void Player::ExeTrophyEvent() {
  // Trophies aren't marked here, so filling the queue again before it is empty could add the same
  // one twice.
  if (!trophyEvent_.IsEmpty()) return;
  for (const TrophyData* trophy : DataManager::GetInstance()->trophyData_) {
    if (trophy->CheckTerm()) trophyEvent_.AddElement({trophy->id_});
  }
}

void Player::ExeEvent() {
  for (PrizeData* prize : DataManager::GetInstance()->prizeData_) {
    if (prize->get_ || !prize->CheckTerm()) continue;
    prizeEvent_.AddElement(prize);
    // Set on queuing, not on display, so that the next call doesn't queue the prize again.
    prize->get_ = true;
  }
  if (money_ <= HINT_MONEY) StartEvent(EventIds::EV_FIRST_MONEY_UNDER);
  if (GetNumCoins() == 0) StartEvent(EventIds::EV_FIRST_COIN_UNDER);
  if (stamina_ <= HINT_STAMINA) StartEvent(EventIds::EV_FIRST_STAMINA_EMPTY);
}

// Shows the prize at the head of the queue and returns whether a form was opened. A head with
// nextTiem_ set holds back those behind it.
bool Player::UpdatePrizeEvent() {
  if (prizeEvent_.IsEmpty()) return false;
  PrizeData* prize = prizeEvent_.FirstElement();
  if (prize->nextTiem_) return false;

  StartEvent(EventIds::EV_FIRST_PRIZE_GET);
  FormOperations::Push(SubForm::CreateGetPrize(prize, GetRoom(0)));
  return true;
}

void Player::CheckJustDownLoads(std::int64_t downloads) {
  const Table<DownloadEventData>& milestones = DataManager::GetInstance()->downloadEventData_;
  int& shown = GameWorld::GetInstance()->save_->ints[GameWorld::SAVEI_JUST_DOWNLOADS_NUM];
  // `shown` is both the number of milestones already shown and the index of the next one, which
  // relies on a table in ascending order. If it is 2 and the downloads reach entries 2 and 3, both
  // forms are added and it becomes 4.
  for (int i = shown; i < milestones.Length(); ++i) {
    if (downloads < milestones[i]->downloads) continue;
    FormOperations::AddEventForm(SubForm::CreateDownloadEvent(milestones[i]));
    ++shown;
  }
}
