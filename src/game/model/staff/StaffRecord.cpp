/*
 * Keeps the lasting record of a staff member: identity, experience, parameters, hit points, job,
 * skill and evolution. Experience and healing go into stocks, which UpdateExp and UpdateRecoveryHp
 * pay out bit by bit over repeated calls. Parameters are worked out on request from table values,
 * item effects, the floor, mastered jobs and motivation, so the maximum of the hit points can fall
 * and they must then be clamped again. EvolveJob ties the parts together: it starts the level
 * afresh and turns the old job into a lasting bonus.
 */
#include <algorithm>
#include <bit>
#include <limits>

#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "framework/runtime/math/Graph.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/people/FavoriteData.h"
#include "game/data/tables/people/JobData.h"
#include "game/data/tables/people/SkillData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/staff/StaffSupport.h"
#include "resources/ResEffect.h"

namespace {

// The flow of experience, in 4096ths of a point for each step
constexpr int EXP_POINT = 4096;
constexpr int EXP_FLOW_FIRST = 2 * EXP_POINT, EXP_FLOW_MAX = 10 * EXP_POINT;

constexpr int MOTIVATED_RATIO_MAX = 150, MOTIVATION_MAX = 99, PROPOSAL_CHOICE_COUNT_MAX = 9999;

// In ticks
constexpr int RECOVERY_DELAY = 20, RECOVERY_INTERVAL = 3, HP_GAUGE_LINGER = 40;

/// Null before a game: the screen that founds the company shows staff already.
Player* RunningCompany() { return GameWorld::Exists() ? GameWorld::GetInstance()->player_.get() : nullptr; }

/// The counter is left on an id that is free.
int TakeUniqueId() {
  const Player* company = RunningCompany();
  if (!company || !GameWorld::GetInstance()->save_) return 0;
  auto& ints = GameWorld::GetInstance()->save_->ints;
  const int id = ints[GameWorld::SAVEI_STAFF_COUNT];
  int next = id;
  do {
    // The remainder wraps the counter to 0 before it can overflow. With the counter at 7, id 8 in
    // use and 9 free, the caller gets 7 and the counter is left on 9.
    next = (next + 1) % std::numeric_limits<int>::max();
  } while (!company->CheckUniqueId(next));
  ints[GameWorld::SAVEI_STAFF_COUNT] = next;
  return id;
}

bool ListsItem(const Array<int>& ids, const ItemData* item) { return item && std::ranges::count(ids, item->id_) > 0; }

const FavoriteData& Liking(int id) { return *DataManager::GetInstance()->favoriteData_[id]; }

int DeskBonus(const Staff& staff, int type) {
  if (staff.IsSubStaff()) return 0;
  const ObjChip* desk = staff.room_->GetObjChip(staff.deskId_);
  return desk && desk->HasObj() && desk->furnitureData_->paramType_ == type ? desk->furnitureData_->paramValue_ : 0;
}

int SumOfParams(const Staff& staff, int end) {
  int sum = 0;
  for (int type = 0; type < end; ++type) sum += staff.GetParam(type);
  return sum;
}

}  // namespace

// Job and cost change during play, so the row's values are copied and the shared table stays as it
// is. With -1 the member gets no row and draws no unique id.
Staff::Staff(int staffDataID) {
  if (staffDataID == -1) return;
  staffData_ = DataManager::GetInstance()->staffData_[staffDataID];
  params_ = staffData_->defParams_;
  firstName_ = staffData_->firstName_;
  lastName_ = staffData_->lastName_;
  jobId_ = staffData_->jobId_;
  skillId_ = staffData_->skill_;
  cost_ = staffData_->cost_;
  uniqueId_ = TakeUniqueId();
}

// The copy takes over level, job, parameters and hit points, but not the unique id or the cost.
// Its link to the source is weak and does not keep the source alive; the source must itself be
// held by a shared pointer, or the link stays empty.
Ref<Staff> Staff::Clone() {
  const Ref<Staff> copy = CreateStaff(staffData_ ? staffData_->id_ : -1);
  copy->original_ = weak_from_this();
  copy->state_ = STATE_NORMAL;
  copy->firstName_ = firstName_;
  copy->lastName_ = lastName_;
  copy->room_ = room_;
  copy->floor_ = room_ ? room_->floor_ : 0;
  copy->id_ = id_;
  copy->deskId_ = deskId_;
  copy->jobId_ = jobId_;
  copy->skillId_ = skillId_;
  copy->level_ = level_;
  copy->params_ = params_;
  copy->itemEffectParams_ = itemEffectParams_;
  copy->masterJobIdList_ = masterJobIdList_;
  copy->proposalChoiceCount_ = proposalChoiceCount_;
  copy->hp_ = hp_;
  copy->auraGauge_ = auraGauge_;
  return copy;
}

int Staff::GetFloor() const { return room_ ? room_->floor_ : -1; }

std::string Staff::GetFullName() const { return lastName_ + (GameWorld::IsEn() ? " " : "") + firstName_; }

std::string Staff::GetProfile(int type) const {
  switch (type) {
    case PROFILE_TYPE_OCCUPATION:
      return GetJobName();
    case PROFILE_TYPE_FAVORITE:
      return Liking(staffData_->favorite_).name_;
    case PROFILE_TYPE_HOBBY:
      return Liking(staffData_->hobby_).name_;
    default:
      return "";
  }
}

// The lower limit of 1 also matters to saves: Deserialize takes a cost of 0 as missing and puts
// the table's cost back.
void Staff::SubCost(int value) { cost_ = std::max(cost_ - value, 1); }

bool Staff::IsFavorite(const ItemData* item, bool containsHobby) const {
  return ListsItem(Liking(staffData_->favorite_).fitItem_, item) || (containsHobby && IsHobby(item));
}

bool Staff::IsHobby(const ItemData* item) const { return ListsItem(Liking(staffData_->hobby_).fitItem_, item); }

// Experience

void Staff::AddExpStock(int exp) {
  if (IsJobLvMax()) return;
  expendStep_ = EXP_FLOW_FIRST;
  expStock_ += exp;
}

// Pays one portion into exp_ and gains at most one level per call, which true reports. Level 2
// costs 12, so a member at level 1 with 15 points moves up and keeps 3. On reaching the job's top
// level the rest of the stock is dropped.
bool Staff::UpdateExp() {
  if (expStock_ <= 0) return false;
  exp_ += ExpendExpStock();
  const int needed = GetLvExp(level_ + 1);
  if (exp_ < needed) return false;

  exp_ -= needed;
  ++level_;
  if (IsJobLvMax()) {
    level_ = GetJobMaxLv();
    expStock_ = 0;
  }
  return true;
}

// Pays whole points, never more than the stock holds, then speeds the flow up by about as many
// percent as it paid points. A step of 8192 is worth 2 points and grows by 163 to 8355.
int Staff::ExpendExpStock() {
  const int taken = std::min(expStock_, expendStep_ / EXP_POINT);
  expStock_ -= taken;
  const std::int64_t step = expendStep_;
  expendStep_ = static_cast<int>(std::min<std::int64_t>(step + step * step / EXP_POINT / 100, EXP_FLOW_MAX));
  return taken;
}

int Staff::GetLvExp(int lv) { return (lv - 1) * (lv - 1) * 6 + 6; }

int Staff::GetLvExpRatio() const { return IsJobLvMax() ? 100 : exp_ * 100 / GetLvExp(level_ + 1); }

int Staff::GetRemaingExpNextLv() const { return IsJobLvMax() ? 0 : GetLvExp(level_ + 1) - exp_; }

bool Staff::IsJobLvMax() const { return level_ >= GetJobMaxLv(); }

// Parameters

int Staff::GetParam(int type, int level) const { return GetBaseParam(type, level) + GetJobParam(type, level); }

// Motivation scales the whole sum, and the clamp comes after it. GetParam adds the job's share on
// top of the clamped value, so a total can exceed PARAM_MAX. The level has no influence here, only
// on the job's share.
int Staff::GetBaseParam(int type, int /*level*/) const {
  int sum = staffData_->defParams_[type] + itemEffectParams_[type];
  if (room_) sum += room_->GetEquipParam(type, GetAttribute()) + DeskBonus(*this, type);
  for (const int job : masterJobIdList_.Elements()) {
    sum += DataManager::GetInstance()->jobData_[job]->GetMasterLvBonusParam(type);
  }
  return std::clamp(sum * GetMotivationParamUpRatio() / 100, 1, PARAM_MAX);
}

int Staff::GetJobParam(int type, int level) const {
  return GetJob()->GetParam(type, level) * GetMotivationParamUpRatio() / 100;
}

int Staff::GetTotalParam() const { return SumOfParams(*this, PARAM_END); }

int Staff::GetParamAvg() const { return SumOfParams(*this, PARAM_HP) / PARAM_HP; }

void Staff::AddParam(int type, int value) { params_[type] = std::clamp(params_[type] + value, 0, PARAM_MAX); }

// The count is stored in full but works only up to the company's rank: 12 at rank 5 gives 5, and a
// later rise in rank brings more of it into effect.
int Staff::GetMotivation() const {
  const Player* company = RunningCompany();
  return company ? GameWorld::Clamp(proposalChoiceCount_, 0, company->rank_) : 0;
}

int Staff::GetMotivationParamUpRatio() const {
  return Graph::Easing(100, MOTIVATED_RATIO_MAX, MOTIVATION_MAX, GetMotivation(), 0);
}

void Staff::PlusProposalChoiceCount() {
  proposalChoiceCount_ = std::clamp(proposalChoiceCount_ + 1, 0, PROPOSAL_CHOICE_COUNT_MAX);
}

// Hit points

int Staff::GetHpRatio() const { return staffing::HpRatio(hp_, GetParam(PARAM_HP)); }

// True means that the maximum is reached, which also ends sleep. RecoverHpMax goes through here so
// that it wakes the member too.
bool Staff::RecoverHp(int value) {
  const int maxHp = GetParam(PARAM_HP);
  hp_ = GameWorld::Clamp(hp_ + value, 0, maxHp);
  if (hp_ < maxHp) return false;
  BitOff(FLAG_SLEEPING);
  return true;
}

void Staff::RecoverHpMax() { RecoverHp(GetParam(PARAM_HP)); }

void Staff::ClampHpMax() { hp_ = std::min(hp_, GetParam(PARAM_HP)); }

// Each addition restarts the delay, so healing begins with the 20th update after the latest one,
// even for points that were already waiting.
void Staff::AddRecoveryHpStock(int value) {
  recoveryHpStock_ += value;
  frameToStartRecovery_ = RECOVERY_DELAY;
}

void Staff::UpdateRecoveryHp() {
  // The decrement stands first so that the delay runs down with or without a stock. Once points
  // flow, one is paid on each third value of frame_, which has to be advanced elsewhere.
  if (--frameToStartRecovery_ <= 0 && recoveryHpStock_ > 0) {
    frameToStartRecovery_ = 0;
    recoveryEffectFrame_ = std::max(recoveryEffectFrame_, 0);
    if (frame_ % RECOVERY_INTERVAL == 0) {
      RecoverHp(1);
      if (--recoveryHpStock_ == 0) frameToHideHpGauge_ = HP_GAUGE_LINGER;
    }
  }
  frameToHideHpGauge_ = std::max(frameToHideHpGauge_ - 1, 0);

  if (recoveryEffectFrame_ < 0) return;
  const int frames = GameWorld::GetInstance()->resEffect_->seb[RESEFFECT_SEB_RECOVERY]->GetMaxFrame();
  if (++recoveryEffectFrame_ >= frames) recoveryEffectFrame_ = -1;
}

// Job and skill

JobData* Staff::GetJob() const { return DataManager::GetInstance()->jobData_[jobId_]; }

std::string Staff::GetJobName() const { return GetJob()->name_; }

int Staff::GetJobType() const { return GetJob()->type_; }

int Staff::GetJobIcon() const { return GetJob()->icon_; }

int Staff::GetJobMaxLv() const { return GetJob()->maxLv_; }

int Staff::GetJobSpeed() const { return GetJob()->speed_; }

bool Staff::IsJobRankMax() const { return GetJob()->evolutionJob_ == -1; }

int Staff::GetAttribute() const { return GetJob()->jobGroup_; }

std::string Staff::GetAttributeNameWithPic() const {
  const std::string icon = GameWorld::ATTRIBUTES_PIC.at(GetJobIcon());
  return "<pic=pic_icon_" + icon + ">" + GameWorld::LT(JobData::ATTRIBUTE_STRS[GetAttribute()]);
}

SkillData* Staff::GetSkill() const { return DataManager::GetInstance()->skillData_.Find(skillId_); }

void Staff::UseSkill() {
  if (!IsAuraGaugeMax()) return;
  auraGauge_ = 0;
  if (SkillData* skill = GetSkill()) skill->Invoke(*this);
}

// Evolution

bool Staff::IsEvolutionItem(const ItemData* item) const { return ListsItem(GetJob()->evolutionItems_, item); }

int Staff::GetEvolutionItemDataId(int index) const { return GetJob()->evolutionItems_[index]; }

FastVector<ItemData*> Staff::GetEvolutionItemList() const {
  FastVector<ItemData*> items;
  for (const int id : GetJob()->evolutionItems_) {
    if (id != -1) items.AddElement(DataManager::GetInstance()->itemData_[id]);
  }
  return items;
}

// Each thrown item is one bit, and the mask keeps the lowest EVOLUTION_ITEMS_NUM of them. With
// three slots, a state of 5 (binary 101) counts as 2.
int Staff::GetEvolutionItemThrownNum() const {
  return std::popcount(static_cast<unsigned>(evolutionItemStates_) & ((1u << EVOLUTION_ITEMS_NUM) - 1));
}

int Staff::GetRemaingEvolveCount() const { return std::max(staffData_->evolveMaxNum_ - evolvedCount_, 0); }

// Walks the chain of jobs until -1, so the table must not link jobs in a circle. Three jobs ahead
// with two evolutions left gives 1; zero or less means that the last job is within reach.
int Staff::GetMissingEvolveCount() const {
  int jobsAhead = 0;
  for (int next = GetJob()->evolutionJob_; next != -1; ++jobsAhead) {
    next = DataManager::GetInstance()->jobData_[next]->evolutionJob_;
  }
  return jobsAhead - GetRemaingEvolveCount();
}

bool Staff::IsEvolutionOk() const {
  return IsAllEvolutionItemsThrown() && IsJobLvMax() && !IsJobRankMax() && GetRemaingEvolveCount() > 0;
}

JobData* Staff::GetEvolutionJob() const {
  return IsJobRankMax() ? nullptr : DataManager::GetInstance()->jobData_[GetJob()->evolutionJob_];
}

std::string Staff::GetEvolutionJobName() const { return IsJobRankMax() ? "" : GetEvolutionJob()->name_; }

// Checks only that a next job exists; the remaining conditions are in IsEvolutionOk. The old job
// must join the mastered list before jobId_ changes, because GetBaseParam takes the lasting bonus
// from that list.
void Staff::EvolveJob() {
  if (IsJobRankMax()) return;
  masterJobIdList_.AddElement(jobId_);
  jobId_ = GetJob()->evolutionJob_;
  evolutionItemStates_ = 0;
  ++evolvedCount_;
  level_ = 1;
  exp_ = expStock_ = 0;
}
