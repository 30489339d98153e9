/*
 * Runs a member's team work, the making of plans, idea and inspiration points, and the movements
 * of a meeting. Each kind of team work starts through OnStartTeamWork, which ends talk and errands
 * and sees the member to the desk, and then sets its own mark. While planning, UpdatePlanning2
 * turns elapsed time into quality up to a target that BeginPlan drew; after a short delay
 * HandInPlan adds a proposal to the company. In a meeting, UpdateMeeting moves the figure by the
 * current processStep_.
 */
#include <algorithm>

#include "base/Numbers.h"
#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ManagementData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/games/PlatformContentData.h"
#include "game/data/tables/people/SkillData.h"
#include "game/model/company/FestivalManager.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/company/Surroundings.h"
#include "game/model/office/Room.h"
#include "game/model/people/Avatar.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/StaffSupport.h"
#include "game/screens/toolkit/EffectKind.h"
#include "game/screens/toolkit/Lib.h"
#include "resources/ResSound.h"

namespace {

using staffing::Phrase;

constexpr int PLANNING_PHRASES[]{Phrase::GANBARUZO, Phrase::KAIHATSU_HAJIME, Phrase::YARUZO, Phrase::YOISYO,
                                 Phrase::GANBAROU};

// In 101
constexpr int PLANNING_PHRASE_CHANCE = 31, SEQUEL_CHANCE = 31, REDRAW_CHANCE = 51, INSPIRATION_STOP_CHANCE = 41;
// In 100
constexpr int FESTIVAL_PLAN_CHANCE = 50, SEQUEL_TAKE_CHANCE = 60;

/// A member does one kind of team work at a time, so each kind that starts clears the marks of all.
constexpr int TEAM_WORK_MARKS = Staff::FLAG_PLANNING | Staff::FLAG_PLATFORM_DEVELOP | Staff::FLAG_REINFORCE;

constexpr int QUALITY_DRAWS = 20, IDEA_PER_QUALITY = 11;
/// Planning steps from a complete plan to its hand-in.
constexpr int HAND_IN_DELAY = 10;
constexpr int PLANNING_TICKS_PER_SECOND = 20;
constexpr int PLATFORM_SCATTER = 3;
constexpr int MEETING_GAUGE_SHOWN_TICKS = 40;

// A member and the chair together: above the first total, idea points come slowly
constexpr int IDEA_TOTAL_VETERAN = 2000, IDEA_TOTAL_MAX = 20000, IDEA_POINT_MAX = 30;

constexpr int MEETING_ENTRY_TICKS = 35;
constexpr float RUSH_SPEED_MAX = 20;

Player& Employer() { return *GameWorld::GetInstance()->player_; }

/// The member's percentage of the company's planning time. The fastest get 0 or less.
int PlanningTimeShare(const Staff& staff) {
  // A job speed of 80 with an effect of 125 percent makes 100, and so a share of (210 - 100) / 2 -
  // 5 = 50. From a speed of 199 on the share is 0 or less.
  const int speed =
      staff.GetJobSpeed() * ManagementData::GetEffectPercent(ManagementData::EFFECT_TYPE_DEVELOP_SPEED_UP) / 100;
  return (210 - speed) / 2 - 5;
}

int PlanningProgress(const Staff& staff) {
  // With 60000 ms for the company and a share of 50 the plan takes 30000 ms, so 12000 ms elapsed
  // are 40 percent. A duration of 0 or less counts as complete, which also avoids a division by
  // zero.
  const std::int64_t duration = Employer().GetPlanningTimeMillis() * PlanningTimeShare(staff) / 100;
  if (duration <= 0) return 100;
  return static_cast<int>(std::clamp<std::int64_t>(staff.planningTotalElapsedTime_ * 100 / duration, 0, 100));
}

// The skill makes up for a dislike: it counts only for genres that the job group of its owner
// dislikes.
bool ImprovesPlansOf(const Staff& staff, const IdeaData& genre) {
  return staffing::HasSkill(staff, SkillData::TYPE_QUALITY_UP) &&
         genre.GetAttributeCompatibility(staff.GetAttribute()) == IdeaData::ATTRIBUTE_DISLIKE;
}

IdeaData* GenreOf(const GameRecord& game) { return DataManager::GetInstance()->ideaData_[game.genreId_]; }

Array<Ref<GameRecord>> SequelCandidates() {
  Array<Ref<GameRecord>> candidates;
  for (const Ref<GameRecord>& game : Employer().gameRecordList_) {
    // A sequel needs a hall of fame game that has none yet, and a genre that is active and still
    // in stock.
    if (!game->IsHallOfFame() || game->isMadeSeries_) continue;
    const IdeaData* genre = GenreOf(*game);
    if (genre->active_ && (genre->IsInfinity() || genre->num_ > 0)) candidates.push_back(game);
  }
  return candidates;
}

/// Returns the genre; null when the company has none.
IdeaData* ProposeNewTitle(Staff& staff) {
  const Array<IdeaData*> genres = GameWorld::GetInstance()->GetIdeaList(IdeaData::TYPE_GENRE, false, true);
  if (genres.empty()) return nullptr;
  const int drawn = GameWorld::Random(genres.Length());
  IdeaData* genre = genres[drawn];
  // Comes before the stamina check because the grade, and with it the cost, follows from the
  // raised quality.
  staff.RaisePlanQualityBySkill(genre);

  const int stamina = genre->GetStaminaCost(genre->GetGradeByPlanQuality(staff.planQuality_));
  // A genre too costly for the company is drawn again about half of the time. The second draw is
  // final: it may give the same genre or another costly one.
  if (Employer().GetStaminaMax() < stamina && staffing::Chance(REDRAW_CHANCE)) {
    const int redrawn = GameWorld::Random(genres.Length());
    genre = genres[redrawn];
    staffing::Trace("ｽﾀﾐﾅｵｰﾊﾞｰで再抽選");
  }

  const Ref<Proposal> proposal = Employer().AddProposal(genre->id_, staff.uniqueId_, staff.planQuality_);
  if (staff.Check(Staff::FLAG_SPECIAL_CHALLENGE)) {
    proposal->BitOn(Proposal::FLAG_SPECIAL_DEVELOP);
  } else if (staff.Check(Staff::FLAG_FESTIVAL)) {
    proposal->BitOn(Proposal::FLAG_FESTIVAL_DEVELOP);
  }
  return genre;
}

// Each candidate in turn is taken with 60 in 100, and the first one if all are passed over. With
// two candidates the first gets 60 + 16 = 76 percent and the second 24. The list must not be
// empty, and it must outlive the returned reference.
const Ref<GameRecord>& ChoosePredecessor(const Array<Ref<GameRecord>>& candidates) {
  for (const Ref<GameRecord>& game : candidates) {
    const int drawn = Lib::Random(100);
    if (drawn < SEQUEL_TAKE_CHANCE) return game;
  }
  return candidates[0];
}

/// Returns the genre.
IdeaData* ProposeSequel(Staff& staff, const Array<Ref<GameRecord>>& candidates) {
  const Ref<GameRecord>& game = ChoosePredecessor(candidates);
  IdeaData* genre = GenreOf(*game);
  staff.RaisePlanQualityBySkill(genre);
  Employer().AddSeriesProposal(game, staff.uniqueId_, staff.planQuality_);
  return genre;
}

void ShowHandIn(const Staff& staff, const IdeaData& genre) {
  const int x = ToInt(staff.x_), y = ToInt(staff.y_), floor = staff.GetFloor();
  const int grade = genre.GetGradeByPlanQuality(staff.planQuality_);
  surroundings::AddEffect(effects::GenreIcon{x, y - 49, floor, genre.id_, grade});
  // The toast appears only for the planner's own skill, although a colleague in the room can raise
  // the quality as well.
  if (ImprovesPlansOf(staff, genre)) {
    surroundings::AddEffect(effects::Toast{x, y - 60, floor, SkillData::STR_SEB_FRAME_QUALITY_UP});
  }
  surroundings::PlaySe(RESSOUND_SND_SE_KIRAN);
}

void HandInPlan(Staff& staff) {
  // Set before anything else, so that UpdatePlanning2 does not come back here on its next call,
  // even when no genre is found.
  staff.BitOn(Staff::FLAG_PLANNING_COMPLETED);
  const bool isChallenge = staff.Check(Staff::FLAG_SPECIAL_CHALLENGE);
  const Array<Ref<GameRecord>> candidates = SequelCandidates();
  // A challenge always becomes a new title. The chance is drawn last, and only when a sequel is
  // possible.
  const bool isSequel = !candidates.empty() && !isChallenge && staffing::Chance(SEQUEL_CHANCE);
  const IdeaData* genre = isSequel ? ProposeSequel(staff, candidates) : ProposeNewTitle(staff);
  if (!genre) return;
  ShowHandIn(staff, *genre);
  // Cleared only now, because ProposeNewTitle copies the mark onto the proposal.
  staff.BitOff(isChallenge ? Staff::FLAG_SPECIAL_CHALLENGE : Staff::FLAG_FESTIVAL);
}

void BeginPlan(Staff& staff) {
  // The special challenge is not cleared here: it belongs to the plan that now begins.
  staff.BitOff(Staff::FLAG_PLANNING_COMPLETED | Staff::FLAG_FESTIVAL);
  staff.planningRate_ = staff.oldPlanningRate_ = staff.planQuality_ = 0;
  staff.planningElapsedTime_ = staff.planningTotalElapsedTime_ = 0;
  // -1 means that the plan is not complete yet; UpdatePlanning2 sets 0 at completion and counts up
  // from there.
  staff.planningEndDelayFrame_ = -1;
  staff.targetQualityPoint_ = staff.DecideTargetQualityPoint();

  if (staff.Check(Staff::FLAG_SPECIAL_CHALLENGE) || !FestivalManager::GetInstance()->IsFestivalDevelop()) return;
  const int drawn = Lib::Random(100);
  if (drawn < FESTIVAL_PLAN_CHANCE) staff.BitOn(Staff::FLAG_FESTIVAL);
}

// The steps of STATE_MEETING

void EnterMeeting(Staff& staff) {
  // Only the sign of dx2_ matters here, so the walk in is two pixels a tick whatever its size.
  staff.ofx_ += static_cast<float>(2 * GameWorld::Sign(staff.dx2_));
  if (staff.frame_ > MEETING_ENTRY_TICKS) staff.processStep_ = Staff::MEETING_STEP_WAIT;
  staffing::AdvanceSprite(staff, 2);
  staffing::CountTick(staff);
}

void Rush(Staff& staff) {
  staff.ofx_ += staff.dx2_ * staff.speed_;
  staff.ofy_ += staff.dy2_ * staff.speed_;
  staff.speed_ = std::min(staff.speed_ + staff.accel_, RUSH_SPEED_MAX);
  // The acceleration grows as well, so the rush starts gently: from 0 and 0 the speed goes 0, 0.2,
  // 0.6, 1.2 and on to the cap of 20.
  staff.accel_ += 0.2f;
  staffing::AdvanceSprite(staff, 4);
}

void Bounce(Staff& staff) {
  staff.ofx_ += staff.vx_;
  staff.ofy_ += staff.vy_;
  // Drag works against the sideways motion, whichever way it goes, while the next line pulls the
  // figure down.
  staff.vx_ -= 0.1f * static_cast<float>(GameWorld::Sign(staff.vx_));
  staff.vy_ += 0.5f;
  // A figure sent upwards or level grows by 10 a tick, and one sent downwards shrinks by 3 until
  // nothing is left. Any scale but 100 makes Draw take its scaled route.
  staff.scale_ = std::max(staff.scale_ + (staff.dy2_ <= 0 ? 10 : -3), 0);
  staffing::AdvanceSprite(staff);
}

// The move uses the speed from before this tick's gravity. With vy_ at -4, a gravity of 0.4 ends
// the rise after about 10 ticks, and one of 0.05 after about 80.
void Leap(Staff& staff, float gravity) {
  staff.x_ += staff.vx_;
  staff.y_ += staff.vy_;
  staff.vy_ += gravity;
  staffing::AdvanceSprite(staff);
}

}  // namespace

// Team work

void Staff::OnStartTeamWork() {
  OnFinishTalk();
  colleagueId_ = -1;
  // The goal tile is released before GotoDesk sends the member elsewhere.
  if (ObjChip* tile = staffing::GoalTile(*this)) tile->OnUseComplate(this);
  // Who has set out on an errand in this very tick is still marked as seated.
  if (IsSitting() && state_ != STATE_MOVE) {
    staffing::ShowTyping(*this, true);
  } else {
    GotoDesk();
  }
  // Removes the marks of all kinds, so a caller must set its own mark after this method and not
  // before.
  BitOff(FLAG_SLEEPING | TEAM_WORK_MARKS);
  BitOn(FLAG_TYPING);
}

void Staff::OnEndTeamWork() {
  BitOff(FLAG_TYPING);
  // Someone on the move keeps the walking sprite; only the typing mark is dropped.
  if (state_ != STATE_MOVE) staffing::ShowTyping(*this, false);
}

void Staff::OnStartPlanning() {
  // Planning does not interrupt platform work, whereas platform work that starts does replace
  // planning.
  if (Check(FLAG_PLATFORM_DEVELOP)) return;
  OnStartTeamWork();
  BitOn(FLAG_PLANNING);
  if (staffing::Chance(PLANNING_PHRASE_CHANCE)) AddFukidashi_(PLANNING_PHRASES);
  // A plan that is still there goes on with its time and quality; only without one do the counters
  // start afresh.
  if (!HasPlan()) BeginPlan(*this);
}

void Staff::OnEndPlanning() {
  OnEndTeamWork();
  typingFrame_ = 0;
  BitOff(FLAG_PLANNING);
}

void Staff::OnStartPlatformDevelop() {
  OnStartTeamWork();
  BitOn(FLAG_PLATFORM_DEVELOP);
}

void Staff::OnEndPlatformDevelop() {
  OnEndTeamWork();
  BitOff(FLAG_PLATFORM_DEVELOP);
}

void Staff::OnStartReinforce() {
  OnStartTeamWork();
  BitOn(FLAG_REINFORCE);
}

void Staff::OnEndReinforce() {
  OnEndTeamWork();
  BitOff(FLAG_REINFORCE);
}

// Plans

void Staff::UpdatePlanning2(std::int64_t elapsedTime) {
  if (!Check(FLAG_PLANNING)) return;
  planningTotalElapsedTime_ += elapsedTime;  // on the way to the desk, too
  if (!IsSitting()) return;
  const int progress = PlanningProgress(*this);
  if (progress < 100) {
    // Quality grows in step with time: at 40 percent a target of 300 shows 120.
    planQuality_ = progress * targetQualityPoint_ / 100;
  } else if (planningEndDelayFrame_ < 0) {
    // The first call at 100 percent fixes the quality and stops the typing. The next 10 calls
    // count the delay, and the one after them hands in the plan.
    planningEndDelayFrame_ = 0;
    planQuality_ = targetQualityPoint_;
    OnEndTeamWork();
  } else if (Check(FLAG_PLANNING_COMPLETED)) {
    // After the hand-in the member goes back to typing for as long as FLAG_PLANNING stays set.
    if (!IsTyping()) OnStartTyping();
  } else if (planningEndDelayFrame_ < HAND_IN_DELAY) {
    ++planningEndDelayFrame_;
  } else {
    HandInPlan(*this);
  }
}

// True as soon as the time is up, even if the member is not seated or the hand-in delay still
// runs.
bool Staff::IsPlanDue() const {
  return Check(FLAG_PLANNING) && !Check(FLAG_PLANNING_COMPLETED) && PlanningProgress(*this) == 100;
}

// Idea 330 gives a share of 30, to which a luck of 80 adds 24 and one of 120 adds 36; twenty draws
// of 100 make 600. Each draw adds at least 1, so even the weakest planner has a target of 20.
int Staff::DecideTargetQualityPoint() const {
  const int share = GetParam(PARAM_IDEA) / IDEA_PER_QUALITY;
  int target = 0;
  for (int i = 0; i < QUALITY_DRAWS; ++i) {
    const int luck = GameWorld::Random(80, 120);
    target += std::max(luck * share / 100, 1);
  }
  return target;
}

// Only the strongest helper in the room counts, as rates do not add up: a best rate of 150 turns
// 400 into 600. Starting from 100 keeps the skill from lowering a plan. The member must be on a
// floor, since room_ is used unchecked; empty slots are skipped.
void Staff::RaisePlanQualityBySkill(IdeaData* genre) {
  int rate = 100;
  for (const Ref<Staff>& member : room_->staffs_) {
    if (!member || !ImprovesPlansOf(*member, *genre)) continue;
    rate = std::max(rate, member->GetSkill()->effects_[SkillData::EFFECT_PLAN_QUALITY][0]);
  }
  planQuality_ = rate * planQuality_ / 100;
}

// For 60000 ms and a share of 50 this is 50 * 20 * 60 / 100 = 600 ticks. Parts of a second are
// dropped first, so the result can differ slightly from the duration in PlanningProgress.
int Staff::GetPlanningFinishFrameTime() const {
  const std::int64_t seconds = Employer().GetPlanningTimeMillis() / 1000;
  return static_cast<int>(PlanningTimeShare(*this) * PLANNING_TICKS_PER_SECOND * seconds / 100);
}

std::int64_t Staff::GetPlanningFinishMilliSecondsTime() const {
  return std::int64_t{GetPlanningFinishFrameTime()} * 1000 / PLANNING_TICKS_PER_SECOND;
}

int Staff::GetPlanningRate() const {
  return Lib::GetRatio(planningTotalElapsedTime_, GetPlanningFinishMilliSecondsTime());
}

void Staff::AddPlatformContentParam() {
  Player& company = Employer();
  PlatformContentData* content = company.platformContents_.ElementAt(company.GetPlatformContentCount());
  const auto& weights = staffing::ATTACK_POWER_PARAM_RATIO_TABLE.at(content->difficultyType_);
  // Keeps a difficulty of 0 from dividing by zero below.
  const int difficulty = std::max(content->difficulty_, 1);
  const int knowledge = company.GetPlatformKnowledgeEffectRatio();
  // Sums the five job parameters without hit points, rounding down at each division. A weight of
  // 50, a parameter of 300, difficulty 4 and knowledge 120 give 15000 / 4 / 100 = 37, then 44.
  int gain = 0;
  for (int type = 0; type < PARAM_HP; ++type)
    gain += weights[type] * GetParam(type) / difficulty / 100 * knowledge / 100;
  const int luck = GameWorld::Random(-PLATFORM_SCATTER, PLATFORM_SCATTER);
  // Bad luck can cancel the gain but never takes away what the content already has.
  content->param_ += std::max(gain + luck, 0);
}

// Meetings

void Staff::AddMeetingPointGauge(int value) {
  meetingPointGauge_ += value;
  // The surplus stays in the gauge for the next point. One call grants a single point at most,
  // however large the value.
  if (meetingPointGauge_ >= Balance::MEETING_POINT_GAUGE_MAX) {
    meetingPointGauge_ -= Balance::MEETING_POINT_GAUGE_MAX;
    AddInspirationPoint(1, 1);
  }
  lastMeetingPoint_ = value;
  meetingPointFrame_ = MEETING_GAUGE_SHOWN_TICKS;
}

void Staff::AddInspirationPoint(int min, int max) {
  int points = min;
  while (points <= max && !staffing::Chance(INSPIRATION_STOP_CHANCE)) ++points;
  // Running past the maximum falls back to 1, not to the maximum: from 1 to 3, missing the stop at
  // 1, 2 and 3 reaches 4 and so gives 1.
  if (points > max) points = 1;
  surroundings::AddInspirationPoint(points, ToInt(x_), ToInt(y_) - 18, GetFloor());
}

int Staff::GetIdeaPoint() const { return GetIdeaPoint(Employer().avatar_); }

int Staff::GetIdeaPoint(const Ref<Avatar>& avatar) const {
  const int total = std::min(GetTotalParam() + avatar->GetTotalParam(), IDEA_TOTAL_MAX);
  const bool isVeteran = total >= IDEA_TOTAL_VETERAN;
  const int luck = GameWorld::Random(isVeteran ? 6 : 3);
  // The two formulas meet at the veteran limit: a total of 1000 gives 5, 1999 gives 9, 2000 gives
  // 10 and the cap of 20000 gives 15, each before luck. The clamp below lifts a result of 0 to 1.
  const int points = isVeteran ? 10 + total * 27 / 100000 : total * 500 / 100000;
  return std::clamp(points + luck, 1, IDEA_POINT_MAX);
}

// Only the entering step moves on by itself, to the waiting one; the others last until
// processStep_ is set elsewhere.
void Staff::UpdateMeeting() {
  switch (processStep_) {
    case MEETING_STEP_ENTERING:
      return EnterMeeting(*this);
    case MEETING_STEP_WAIT:
      return staffing::AdvanceSprite(*this);
    case MEETING_STEP_RUSH:
      return Rush(*this);
    case MEETING_STEP_BOUND:
      return Bounce(*this);
    case MEETING_STEP_JUMP:
      return Leap(*this, 0.4f);
    case MEETING_STEP_FLY_AWAY:
      return Leap(*this, 0.05f);
  }
}
