/*
 * Runs the planning phase, in which the staff work out proposals for the next game, and keeps the
 * lists of proposals and of stocked ones. StartPlanning sets the clock to 0, UpdatePlanning moves
 * it on, and once the time is up a pause lets the last plans come in. EndPlanning then shows the
 * proposals or, if none is left, calls Replan, which leads back to StartPlanning by way of two
 * flags. planningElapsedTime_ and planPauseFrame_ hold the state of this cycle, with -1 for not
 * running. Planning stands still while a started project is on sale.
 */
#include <algorithm>

#include "base/Numbers.h"
#include "game/data/GameWorld.h"
#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/games/HardwareData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/company/Surroundings.h"
#include "game/model/office/Room.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/platform/Notifier.h"
#include "game/screens/toolkit/FormOperations.h"
#include "game/screens/toolkit/Lib.h"
#include "game/subforms/SubForm.h"

namespace {

/// Stands in for the project's platform until one has been chosen.
constexpr int DEFAULT_PLATFORM_ID = 1;
/// Ticks in which the staff hand in their plans once the time is up. Who still has to come to the desk gets more.
constexpr int PLAN_PAUSE_TICKS = 30, PLAN_PAUSE_MAX = 600;
/// A special challenge may come with this chance in percent, once that many starts of the day have been counted.
constexpr int SPECIAL_CHALLENGE_RATE = 50, SPECIAL_CHALLENGE_STARTS = 2;

// The saved id is -1 until a platform has been chosen. Planning time and the hardware of staff
// proposals both depend on this platform.
const PlatformData* PlanningPlatform() {
  const int id = GameWorld::GetInstance()->save_->ints[GameWorld::SAVEI_LAST_PLATFORM];
  return DataManager::GetInstance()->platformData_[id == -1 ? DEFAULT_PLATFORM_ID : id];
}

// Returns a reference, so StartPlanning can store the id through it and UseSpeedDevelop can find
// the notification again.
int& PlanningNotificationId() {
  return GameWorld::GetInstance()->sysSave_->ints[GameWorld::SYSSAVEI_PLANNING_NOTIFICATION_ID];
}

void DrawSpecialChallenge(Player& player) {
  const std::int64_t lastChallenge =
      GameWorld::GetInstance()->save_->lngs[GameWorld::SAVEL_SPECIAL_CHALLENGE_LAST_TIME];
  // Above zero, the day of the last challenge isn't over yet.
  if (player.GetNextDay4HourSec(lastChallenge) > 0) return;
  const int draw = Lib::Random(100);
  if (draw >= SPECIAL_CHALLENGE_RATE) return;
  const Ref<Staff> leader = player.GetLeader();
  // A draw that succeeds still comes to nothing without a leader, or when the leader's room has a
  // project of its own.
  if (!leader || leader->room_->HasOwnProject()) return;

  leader->BitOn(Staff::FLAG_SPECIAL_CHALLENGE);
  surroundings::StartHint(EventIds::EV_FIRST_SPECIAL_DEVELOP);
}

void CountPlanningStart(Player& player) {
  Property& save = *GameWorld::GetInstance()->save_;
  int& startsToday = save.ints[GameWorld::SAVEI_PLANNING_COUNT_TODAY];
  std::int64_t& lastStart = save.lngs[GameWorld::SAVEL_PLANNING_LAST_TIME];

  // The start that opens a new day sets the count to 0 and isn't counted itself. Such a day goes
  // 0, 1, 2, and its fourth start is the first to draw a challenge. A lastStart of 0 means that no
  // start has been noted, so there is no day to close.
  if (lastStart > 0 && player.GetNextDay4HourSec(lastStart) < 1) {
    startsToday = 0;
  } else {
    if (startsToday >= SPECIAL_CHALLENGE_STARTS) DrawSpecialChallenge(player);
    ++startsToday;
  }
  // Written last, because the test for a new day needs the previous start.
  lastStart = player.currentTime_;
}

/// A reserved re-planning waits one step, and then for the office to be on top. True when this call moved it on.
bool UpdateReplanning(Player& player) {
  if (player.Check(Player::FLAG_RESERVED_REPLANNING)) {
    player.BitOff(Player::FLAG_RESERVED_REPLANNING);
    player.BitOn(Player::FLAG_START_REPLANNING);
    return true;
  }
  // The flag stays set until the office is on top. Until then false lets UpdatePlanning go on with
  // its other work.
  if (!player.Check(Player::FLAG_START_REPLANNING) || !surroundings::IsOfficeOnTop()) return false;
  player.BitOff(Player::FLAG_START_REPLANNING);
  player.StartPlanning();
  return true;
}

// The pause ends at tick 31 at the earliest, as soon as no room has a plan due, and at tick 601
// whatever the rooms say, so a plan that doesn't arrive can't block the game. Before the pause the
// counter is -1 and the answer is false.
bool HasPauseEnded(const Player& player) {
  if (player.planPauseFrame_ <= PLAN_PAUSE_TICKS) return false;
  return player.planPauseFrame_ > PLAN_PAUSE_MAX ||
         std::ranges::none_of(player.rooms_, [](const auto& room) { return room->IsPlanDue(); });
}

void EndPlanning(Player& player) {
  player.planPauseFrame_ = -1;
  player.planningElapsedTime_ = -1;
  player.BitOff(Player::FLAG_SPEED_DEVELOP);
  for (const auto& room : player.rooms_) room->OnEndPlanning();

  FastVector<Ref<Proposal>>& proposals = player.proposalList_;
  // Drops proposals whose author is no longer in the company, except stocked ones. It runs from
  // the end so that a removal doesn't shift entries still to be checked.
  for (int i = proposals.Size() - 1; i >= 0; --i) {
    const Ref<Proposal> proposal = proposals.ElementAt(i);
    if (!proposal->IsStock() && !player.GetStaffByUniqueId(proposal->staffUniqueId_)) proposals.RemoveElementAt(i);
  }
  if (proposals.IsEmpty()) return player.Replan();
  FormOperations::Push(SubForm::CreateSubForm(SubForm::TYPE_PROPOSAL_ARRIVAL));
}

Ref<Proposal> MakeProposal(HardwareData* hardware, IdeaData* genre, IdeaData* content, IdeaData* method) {
  Ref<Proposal> proposal = New<Proposal>();
  proposal->hardware_ = hardware;
  proposal->SetIdea(IdeaData::TYPE_GENRE, genre);
  proposal->SetIdea(IdeaData::TYPE_CONTENT, content);
  proposal->SetIdea(IdeaData::TYPE_METHOD, method);
  return proposal;
}

// Takes the hardware last used on the planning platform and derives the grade from the genre and
// the plan's quality. The caller has to put the proposal into the list.
Ref<Proposal> MakeStaffProposal(IdeaData* genre, IdeaData* content, IdeaData* method, int staffUniqueId, int quality) {
  HardwareData* hardware = DataManager::GetInstance()->hardwareData_[PlanningPlatform()->lastHardwareId_];
  Ref<Proposal> proposal = MakeProposal(hardware, genre, content, method);
  proposal->staffUniqueId_ = staffUniqueId;
  proposal->quality_ = quality;
  proposal->grade_ = genre->GetGradeByPlanQuality(quality);
  return proposal;
}

IdeaData* FirstIdeaOfType(int type) {
  return DataManager::GetInstance()->ideaData_.FindIf([type](const IdeaData* idea) { return idea->type_ == type; });
}

// Needs at least one idea of the type in the list, since the index is used as drawn.
IdeaData* DrawIdeaOfType(int type) {
  const Array<IdeaData*> ideas = GameWorld::GetInstance()->GetIdeaList(type, true);
  const int index = GameWorld::Random(ideas.Length());
  return ideas[index];
}

/// Without a genre it draws one too.
Ref<Proposal> MakeRandomProposal(IdeaData* genre) {
  const Table<HardwareData>& hardware = DataManager::GetInstance()->hardwareData_;
  const int hardwareId = GameWorld::Random(hardware.Length());
  if (!genre) genre = DrawIdeaOfType(IdeaData::TYPE_GENRE);
  IdeaData* content = DrawIdeaOfType(IdeaData::TYPE_CONTENT);
  IdeaData* method = DrawIdeaOfType(IdeaData::TYPE_METHOD);
  return MakeProposal(hardware[hardwareId], genre, content, method);
}

}  // namespace

// Counts the start first, as a special challenge may be given to the leader there. Old plans are
// forgotten before the rooms begin, and the notification is set for the whole planning time
// because the clock has just been reset.
void Player::StartPlanning() {
  CountPlanningStart(*this);
  planningElapsedTime_ = 0;
  for (const Ref<Staff>& staff : staffs_) staff->ForgetPlan();
  for (const auto& room : rooms_) room->OnStartPlanning();
  PlanningNotificationId() =
      Notifier::GetInstance()->ReserveNotification(Notifier::TYPE_PLANNING, GetPlanningTimeMillis());
}

void Player::UpdatePlanning(std::int64_t elapsedTime) {
  if (IsSelling() || UpdateReplanning(*this)) return;

  GameWorld* world = GameWorld::GetInstance();
  // Catches planning that was already complete when this tick began, and opens the pause once, as
  // the counter then leaves -1.
  if (IsCompletedPlanning() && planPauseFrame_ == -1) {
    planningElapsedTime_ = GetPlanningTimeMillis();
    planPauseFrame_ = 0;
    world->ReserveAutoSave();
  } else if (IsWaitingPlan()) {
    // The speed-up stretches the step, and the rooms get the same stretched step, so the staff
    // keep pace with the clock.
    const std::int64_t step = IsSpeedDevelop() ? elapsedTime * Balance::SPEED_DEVELOP_RATE : elapsedTime;
    planningElapsedTime_ = std::min(planningElapsedTime_ + step, GetPlanningTimeMillis());
    for (const auto& room : rooms_) room->UpdatePlanning(step);
  }

  // A title from the stock, which was made meanwhile, first goes on sale.
  if (world->proposal_ || !surroundings::IsOfficeRunning()) return;
  // Reached only with no current project and a running office, so the pause doesn't count down
  // behind other screens.
  if (HasPauseEnded(*this)) return EndPlanning(*this);
  if (!IsCompletedPlanning()) return;
  // Still -1 here means that this tick's own step used up the time, after the check above had
  // passed. The increment then opens the pause at 0.
  if (planPauseFrame_ == -1) world->ReserveAutoSave();
  ++planPauseFrame_;
}

// Doesn't start planning itself. It drops the project and the proposals and sets a flag, which
// UpdateReplanning takes up in later ticks.
void Player::Replan() {
  GameWorld* world = GameWorld::GetInstance();
  world->proposal_ = nullptr;
  RemoveAllProposals();
  BitOn(FLAG_RESERVED_REPLANNING);
  world->ReserveAutoSave();
  surroundings::StartHint(EventIds::EV_PROPOSAL_NOT_ARRIVE);
}

std::int64_t Player::GetPlanningTimeMillis() const { return PlanningPlatform()->GetPlanningTimeMillis(); }

int Player::GetPlanningProgressRate() const {
  // Multiplies before dividing to keep the fraction: 90000 of 360000 ms gives 25.
  return static_cast<int>(std::min<std::int64_t>(Div(planningElapsedTime_ * 100, GetPlanningTimeMillis()), 100));
}

std::int64_t Player::GetRemainingPlanningTime() const {
  return std::max<std::int64_t>(GetPlanningTimeMillis() - planningElapsedTime_, 0);
}

bool Player::IsSelling() const {
  const Ref<Proposal>& project = GameWorld::GetInstance()->proposal_;
  return project && project->IsStarted();
}

void Player::UseSpeedDevelop() {
  // A second use while the speed-up is on would waste one, as the flag lasts until EndPlanning
  // however often it is set.
  if (IsSpeedDevelop() || speedDevelopNum_ < 1) return;
  --speedDevelopNum_;
  BitOn(FLAG_SPEED_DEVELOP);
  // The notification runs in real time, which is shorter now: at a rate of 2, 600000 ms of
  // planning left pass in 300000.
  Notifier::GetInstance()->SetNotificationTime(PlanningNotificationId(),
                                               GetRemainingPlanningTime() / Balance::SPEED_DEVELOP_RATE);
}

// Content and method are just the first of their type in the table; the plan decides genre and
// quality alone.
Ref<Proposal> Player::AddProposal(int genreId, int staffUniqueId, int planQuality) {
  Ref<Proposal> proposal =
      MakeStaffProposal(DataManager::GetInstance()->ideaData_[genreId], FirstIdeaOfType(IdeaData::TYPE_CONTENT),
                        FirstIdeaOfType(IdeaData::TYPE_METHOD), staffUniqueId, planQuality);
  InsertProposal(proposal);
  return proposal;
}

Ref<Proposal> Player::AddSeriesProposal(const Ref<GameRecord>& game, int staffUniqueId, int planQuality) {
  const IdeaTable& ideas = DataManager::GetInstance()->ideaData_;
  Ref<Proposal> proposal = MakeStaffProposal(ideas[game->genreId_], ideas[game->contentId_], ideas[game->methodId_],
                                             staffUniqueId, planQuality);
  // The link to the earlier game is set before the proposal enters the list, and the waiting
  // sequels are updated once it is in.
  proposal->lastGame_ = game;
  InsertProposal(proposal);
  UpdateWaitingSequels();
  return proposal;
}

// Keeps the list in descending order of genre id, then grade, provided it was so before. A new
// proposal goes in front of equal ones: with (5,2), (3,4), (3,1) in the list, another (3,4) lands
// at index 1.
void Player::InsertProposal(const Ref<Proposal>& proposal) {
  const auto key = [](const Ref<Proposal>& p) { return std::pair(p->GetGenre()->id_, p->grade_); };
  int index = 0;
  while (index < proposalList_.Size() && key(proposalList_.ElementAt(index)) > key(proposal)) ++index;
  proposalList_.InsertElementAt(proposal, index);
}

void Player::RemoveProposalByStaffUniqueId(int staffUniqueId) {
  for (int i = 0; i < proposalList_.Size(); ++i) {
    // Removes the first match only and returns at once, so the loop doesn't run on over the
    // shifted list.
    if (proposalList_.ElementAt(i)->staffUniqueId_ == staffUniqueId) return proposalList_.RemoveElementAt(i);
  }
}

// Replaces the whole list with random proposals: one for each listed genre, then extras whose
// genre is drawn too, so a genre can occur twice. The cheapest in stamina come first, and equal
// costs keep the order in which they were made.
void Player::CreateProposalList() {
  RemoveAllProposals();
  for (IdeaData* genre : GameWorld::GetInstance()->GetIdeaList(IdeaData::TYPE_GENRE, false)) {
    proposalList_.AddElement(MakeRandomProposal(genre));
  }
  const int extras = GameWorld::Random(1, 2);
  for (int i = 0; i < extras; ++i) proposalList_.AddElement(MakeRandomProposal(nullptr));
  std::ranges::stable_sort(proposalList_.Elements(), {}, [](const Ref<Proposal>& p) { return p->GetStaminaCost(); });
}

// Picks a hall of fame game that has no sequel yet and whose genre is active. Returns null if
// there is none, before an index is drawn from an empty list.
Ref<GameRecord> Player::GetSeriesLastGameByRandom() const {
  Array<Ref<GameRecord>> candidates;
  for (const Ref<GameRecord>& game : gameRecordList_) {
    const bool genreIsActive = DataManager::GetInstance()->ideaData_[game->genreId_]->active_;
    if (game->IsHallOfFame() && !game->isMadeSeries_ && genreIsActive) candidates.push_back(game);
  }
  if (candidates.empty()) return nullptr;
  const int index = GameWorld::Random(candidates.Length());
  return candidates[index];
}

// Rooms add places, so the limit can fall when they change; AdjustProposalStock then brings the
// stock back within it.
int Player::GetProposalStockMaxNum() const {
  int places = Balance::PROPOSAL_STOCK_MAX;
  for (const auto& room : rooms_) places += room->GetStockPlusNum();
  return places;
}

// Does nothing, without telling the caller, when the stock is full or the proposal is already
// stocked. The mark set by Stock() is also what lets a proposal outlast its author in EndPlanning.
void Player::AddProposalStock(const Ref<Proposal>& proposal) {
  if (GetProposalStocksNum() >= GetProposalStockMaxNum() || proposal->IsStock()) return;
  proposal->Stock();
  proposalStock_.AddElement(proposal);
}

// New proposals are added at the end, so the longest stocked go first: with 7 in stock and 5
// places, the first 2 are dropped.
void Player::AdjustProposalStock() {
  while (GetProposalStocksNum() > GetProposalStockMaxNum()) proposalStock_.RemoveElementAt(0);
}
