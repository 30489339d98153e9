/*
 * Turns the model into a few integers by which the robot decides. The job's weights feed Weighted,
 * which gives Strength and Promise, and Strength in turn feeds TeamReach; Hardened scales a card's
 * values for CardHp and CardBlow; IncomeAt ranks the running titles for WeakestSlot and
 * HasStaleSlot. Divisions are integer ones that drop the remainder, so the order of the factors is
 * part of each result.
 */
#include "robot/career/Judgement.h"

#include <algorithm>
#include <array>

#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/company/ManagementData.h"
#include "game/data/tables/games/AwardData.h"
#include "game/data/tables/games/EnemySkillData.h"
#include "game/data/tables/games/HardwareData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/StaffSupport.h"
#include "game/screens/AppData.h"

namespace career {
namespace {

/// In percent.
int WeightOf(const Staff& member, int type) {
  // Only FurnitureWorth can ask for hit points; Weighted stops before PARAM_HP.
  constexpr int HP_WEIGHT = 5;
  return type < Staff::PARAM_HP ? staffing::ATTACK_POWER_PARAM_RATIO_TABLE[member.GetAttribute()][type] / 5 : HP_WEIGHT;
}

template <class Value>
int Weighted(const Staff& member, Value valueOf) {
  int sum = 0;
  for (int type = 0; type < Staff::PARAM_HP; ++type) sum += WeightOf(member, type) * valueOf(type);
  return sum / 100;
}

/// What the plan's grade, kind and place in a series make of a card's value.
int Hardened(const Proposal& plan, int value) {
  // lastGame_ is read for a sequel only. A value of 100 with grade 1, the special flag and a
  // series count of 2 becomes 150, then 270, then 378.
  const int sequels = plan.IsSeries() ? plan.lastGame_->seriesCount_ : 0;
  const int special = plan.Check(Proposal::FLAG_SPECIAL_DEVELOP) ? 180 : 100;
  return value * (2 + plan.grade_) / 2 * special / 100 * (10 + sequels * sequels) / 10;
}

int IncomeAt(const GameRecord& title, int life) {
  // With a sell status of 200, a life of 50 and a price of 10, that is 150 downloads and an income
  // of 45.
  const int downloads = (title.GetGameStatus(GameRecord::GAME_STATUS_TYPE_SELL) + 100) * life / 100;
  return downloads * title.GetGameStatus(GameRecord::GAME_STATUS_TYPE_PRICE) * 30 / 1000;
}

}  // namespace

AppData& World() { return *AppData::GetInstance(); }
DataManager& Tables() { return *DataManager::GetInstance(); }
// Needs a company: player_ is null until there is one, which is why WatchLife waits for it.
Player& Firm() { return *World().player_; }

Room& TeamFloor() { return **std::ranges::max_element(Firm().rooms_, {}, &Room::GetStaffsCapacity); }

Array<Ref<Staff>> Team() { return TeamFloor().GetStaffsVector().ToArray(); }

int Strength(const Staff& member) {
  return Weighted(member, [&](int type) { return member.GetParam(type); });
}

int Promise(const Staff& member) {
  return Weighted(member, [&](int type) {
    return 2 * member.staffData_->defParams_[type] + member.itemEffectParams_[type] +
           member.GetJobParam(type, member.level_);
  });
}

const IdeaData* JudgedGenre() {
  return Tables().ideaData_.Find(
      Tables().awardData_[World().save_->ints[AppData::SAVEI_CURRENT_GAME_AWARD]]->reviewGenre_);
}

int TeamReach(const IdeaData& idea) {
  constexpr int TIRED_PERCENT = 30;                  // of its usual damage, from a team that will fall early
  constexpr std::array DAMAGE_PERCENT{62, 135, 87};  // by the idea's compatibility with the job
  int damage = 0;
  for (const Ref<Staff>& member : Team()) {
    if (member->GetHp() < 1) continue;
    // Strength 50 and job speed 5 make 300 hundredths, so 150 damage, and 202 at 135 percent.
    const int blows = 280 + 4 * member->GetJobSpeed();  // of one fight, in hundredths
    damage += Strength(*member) * blows / 100 *
              DAMAGE_PERCENT.at(idea.GetAttributeCompatibility(member->GetAttribute())) / 100;
  }
  const int speed = ManagementData::FindByType(ManagementData::EFFECT_TYPE_DEVELOP_SPEED_UP)->GetEffectValueByLv();
  // Full fitness is reached at 70 percent of the hit points; at 50 percent the damage is cut to
  // 80.
  const int fitness = std::min(TIRED_PERCENT + TeamFloor().GetAllStaffsHpRatio(), 100);
  return damage * speed / 100 * fitness / 100;
}

int CardHp(const Proposal& plan, const IdeaData& idea) { return Hardened(plan, idea.GetHp()); }

int CardBlow(const Proposal& plan, IdeaData& idea) {
  // The idea's group must have a skill in the table, since the result is used at once. The
  // hardware's bonus comes after Hardened, so grade and series don't multiply it.
  EnemySkillData* const plain =
      Tables().enemySkillData_.FindIf([&](const EnemySkillData* skill) { return skill->group_ == idea.skillGroup_; });
  return Hardened(plan, plain->GetPower(&idea)) + plan.hardware_->GetPlusIdeaPower();
}

int RunningIncome(const Ref<GameRecord>& title) { return title ? IncomeAt(*title, title->GetLife()) : 0; }

int WeakestSlot() {
  const auto& running = Firm().publishGameList_;
  return static_cast<int>(std::ranges::min_element(running, {}, RunningIncome) - running.begin());
}

bool HasStaleSlot() {
  const Ref<GameRecord> last = Firm().GetLastGameRecord();
  // Below 70 percent of the last title's income at full life: if that is 100, a slot with 69 is
  // stale and one with 70 isn't. An empty slot counts as 0.
  return last && RunningIncome(Firm().GetPublishGame(WeakestSlot())) * 10 < IncomeAt(*last, last->GetMaxLife()) * 7;
}

int FurnitureWorth(const FurnitureData* piece, const Staff* owner) {
  if (!piece) return 0;
  const auto worthTo = [&](const Staff& member) { return WeightOf(member, piece->paramType_) * piece->paramValue_; };
  if (piece->type_ == ObjChip::OBJ_TYPE_DESK) return owner ? worthTo(*owner) : 0;
  // Recovery counts once, the parameter once for each member who profits: recovery 5, value 10 and
  // weights of 30 and 40 make 20 + 300 + 400 = 720.
  int worth = 4 * piece->recovery_;
  for (const Ref<Staff>& member : Team()) {
    const bool profits = piece->Check(FurnitureData::FLAG_EVERYONE) || piece->paramTarget_ == member->GetAttribute();
    if (profits) worth += worthTo(*member);
  }
  return worth;
}

}  // namespace career
