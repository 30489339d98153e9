/*
 * Answers questions about the battling team in staffs_ and applies auras, skills and healing to
 * its members. Filtered queries build a new list in team order, and the random picks draw from the
 * team or from such a list, giving null when it is empty. Job counts are cached: CountAttributes
 * has to run after the team changes and before the counts, the bonus ratio or the bonus text are
 * read. Healing goes through RecoveryHpStaffs, which passes over downed members, whereas
 * RevivalAllStaffs treats nobody else.
 */
#include <algorithm>
#include <iterator>

#include "game/data/tables/people/JobData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/play/develop/BattleRules.h"
#include "game/play/develop/BattleSupport.h"
#include "game/play/develop/DevelopForm.h"
#include "resources/ResEffect.h"
#include "resources/ResSound.h"

namespace {

/// By ATTRIBUTE_BONUS_TYPE_.
constexpr std::array ATTRIBUTE_BONUS_TEXTS{"", "プログラマー不在! 能力半減…", "全職種が揃う! 能力+5%",
                                           "ｽﾃｷなﾒﾝﾊﾞー! 能力+10%"};

constexpr int RECOVERY_PHRASES[]{AppData::FUKIDASHI::KAIFUKU};
// As a value it wins over the valueType, so it heals fully even where a percentage is expected.
constexpr int FULL_RECOVERY = -1;

// The algorithm invokes the test through std::invoke, so a member function such as &Staff::IsAlive
// works as well as a lambda.
template <class Test>
DevelopForm::Team MembersWhere(const DevelopForm::Team& team, Test test) {
  DevelopForm::Team found;
  std::ranges::copy_if(team, std::back_inserter(found), test);
  return found;
}

// Emptiness is checked first, because there is no valid index to draw for an empty team.
Ref<Staff> DrawMember(const DevelopForm::Team& team) {
  return team.empty() ? nullptr : team[AppData::Random(team.Length())];
}

// Multiplies before dividing, or any percentage below 100 would become 0. 30 percent of 45 is 1350
// / 100 = 13, with the fraction dropped.
int PercentOfMaxHp(const Staff& staff, int percent) { return percent * staff.GetParam(Staff::PARAM_HP) / 100; }

}  // namespace

// Lookups

Ref<Staff> DevelopForm::GetStaff(int staffId) const {
  const auto found = std::ranges::find(staffs_, staffId, &Staff::id_);
  return found == staffs_.end() ? nullptr : *found;
}

// A position outside the team gives null; RecoveryHpStaffAndBothSides relies on this at both ends
// of the row.
Ref<Staff> DevelopForm::GetStaffAt(int position) const {
  return position >= 0 && position < staffs_.Length() ? staffs_[position] : nullptr;
}

Ref<Staff> DevelopForm::GetStaffRandom() const { return DrawMember(staffs_); }

Ref<Staff> DevelopForm::GetStaffCloneRandom() const {
  const Ref<Staff> staff = GetStaffRandom();
  return staff ? staff->Clone() : nullptr;
}

DevelopForm::Team DevelopForm::GetAliveStaffs() const { return MembersWhere(staffs_, &Staff::IsAlive); }

Ref<Staff> DevelopForm::GetAliveStaffRandom() const { return DrawMember(GetAliveStaffs()); }

DevelopForm::Team DevelopForm::GetTargetAttributeStaffs(int attribute) const {
  return MembersWhere(staffs_,
                      [=](const Ref<Staff>& staff) { return staff->IsAlive() && staff->GetAttribute() == attribute; });
}

Ref<Staff> DevelopForm::GetTargetAttributeStaffRandom(int attribute) const {
  return DrawMember(GetTargetAttributeStaffs(attribute));
}

Array<int> DevelopForm::GetStaffDataIdList() const {
  Array<int> ids;
  for (const Ref<Staff>& staff : staffs_) ids.push_back(staff->staffData_->id_);
  return ids;
}

// True for an empty team as well, as is AllStaffsAreAlive.
bool DevelopForm::IsAllStaffsDowned() const { return std::ranges::none_of(staffs_, &Staff::IsAlive); }

bool DevelopForm::AllStaffsAreAlive() const { return std::ranges::all_of(staffs_, &Staff::IsAlive); }

// Downed members are ignored, so one member at full HP beside downed colleagues still counts as a
// full team.
bool DevelopForm::IsAllStaffsHpMax() const {
  return std::ranges::none_of(staffs_,
                              [](const Ref<Staff>& staff) { return staff->GetHp() > 0 && staff->GetHpRatio() < 100; });
}

// The mix of jobs

int DevelopForm::CountAttributeNumOf(int attribute) const {
  // Counts downed members too, unlike GetTargetAttributeStaffs.
  return static_cast<int>(std::ranges::count(staffs_, attribute, &Staff::GetAttribute));
}

int DevelopForm::GetAttributeNumOf(int attribute) const { return attributeNumList_.at(attribute); }

void DevelopForm::CountAttributes() {
  for (int attribute = 0; attribute < JobData::ATTRIBUTE_END; ++attribute) {
    attributeNumList_[attribute] = CountAttributeNumOf(attribute);
  }
  // Worked out from the counts just stored, so it has to follow the loop.
  attributeCombiBonus_ = BattleRules::GetAttributeBonus(attributeNumList_);
}

int DevelopForm::GetAttributeCombiBonusRatio() const {
  return BattleRules::GetAttributeBonusRate(attributeCombiBonus_);
}

void DevelopForm::ShowAttributeBonus() {
  if (attributeCombiBonus_ != ATTRIBUTE_BONUS_TYPE_NONE) AddSmokeText(ATTRIBUTE_BONUS_TEXTS[attributeCombiBonus_]);
}

// Auras and skills

bool DevelopForm::AllStaffsAreAura() const { return std::ranges::all_of(staffs_, &Staff::IsAura); }

int DevelopForm::GetAuraGaugeMaxStaffsNum() const {
  return static_cast<int>(
      std::ranges::count_if(staffs_, [](const Ref<Staff>& staff) { return battling::CanSpendAura(*staff); }));
}

// Members who can spend their aura use their active skill, or start a plain aura if they have
// none. Returns how many did; the sound plays once, even when that is 0.
int DevelopForm::StartAuraAllStaffs() {
  int fired = 0;
  for (const Ref<Staff>& staff : staffs_) {
    if (!battling::CanSpendAura(*staff)) continue;
    ++fired;
    if (!battling::HasActiveSkill(*staff)) {
      staff->StartAura();
      continue;
    }
    staff->UseSkill();
    if (battling::SkillOfType(*staff, SkillData::TYPE_RECOVERY_BOTH_SIDES_STAFF)) {
      AddToast(*staff, STR_SEB_FRAME_RECOVERY);
    }
  }
  apdat_->PlaySe(RESSOUND_SND_SE_PURIN_C);
  return fired;
}

// Does nothing for a member who cannot spend an aura. One without an active skill who is already
// in an aura is not started again, and just the sound plays.
void DevelopForm::FireSkill(Staff& staff) {
  if (!battling::CanSpendAura(staff)) return;
  const SkillData* skill = staff.GetSkill();
  if (skill) battling::Trace("スキル = ", skill->name_, ", ", staff.GetFullName());

  if (battling::HasActiveSkill(staff)) {
    // The skill pointer is used unchecked from here on, so HasActiveSkill must imply that there is
    // a skill.
    battling::Trace("スキル ", skill->name_, " 発動: ", staff.GetFullName());
    staff.UseSkill();
    if (skill->type_ == SkillData::TYPE_ATTACK_IDEA) AddToast(staff, STR_SEB_FRAME_SPECIAL_AURA);
    if (skill->type_ == SkillData::TYPE_RECOVERY_BOTH_SIDES_STAFF) AddToast(staff, STR_SEB_FRAME_RECOVERY);
  } else if (!staff.IsAura()) {
    battling::Trace("オーラ発動: ", staff.GetFullName());
    staff.StartAura();
  }
  apdat_->PlaySe(RESSOUND_SND_SE_PURIN_C);
}

// Consults no gauge and uses no skill, in contrast to StartAuraAllStaffs.
void DevelopForm::StartAllStaffsAura() {
  for (const Ref<Staff>& staff : GetAliveStaffs()) staff->StartAura(false);
}

void DevelopForm::ChargeAllStaffsAuraMax() {
  for (const Ref<Staff>& staff : staffs_) staff->auraGauge_ = Staff::AURA_GAUGE_MAX;
}

// Recovery

void DevelopForm::RecoveryHpStaffs(const Team& staffs, int value, int valueType) {
  for (const Ref<Staff>& staff : staffs) {
    // Null entries are normal here: a member at the end of the row has no neighbour on one side.
    if (!staff || !staff->IsAlive()) continue;
    if (value == FULL_RECOVERY) {
      staff->RecoverHpMax();
    } else if (valueType == RECOVERY_VALUE_TYPE_RATE) {
      staff->RecoverHp(PercentOfMaxHp(*staff, value));
    } else {
      // An unknown valueType heals 0, yet the effect and the phrase still appear.
      staff->RecoverHp(valueType == RECOVERY_VALUE_TYPE_ABS ? value : 0);
    }
    ShowRecovery(*staff);
    staff->AddFukidashi_(RECOVERY_PHRASES);
  }
}

void DevelopForm::RecoveryHpAllStaffs(int value, int valueType) { RecoveryHpStaffs(staffs_, value, valueType); }

// Needs developStaffId_ to be the member's index in staffs_. At position 0 the left neighbour is
// -1, which becomes null and is skipped. Each one heals by a percentage of their own maximum.
void DevelopForm::RecoveryHpStaffAndBothSides(const Staff& staff, int value) {
  const int position = staff.developStaffId_;
  RecoveryHpStaffs({GetStaffAt(position), GetStaffAt(position + 1), GetStaffAt(position - 1)}, value,
                   RECOVERY_VALUE_TYPE_RATE);
}

// With a rate of 50, a downed member with a maximum of 240 HP returns with 120; the living gain
// nothing.
void DevelopForm::RevivalAllStaffs(int recoveryHpRate) {
  for (const Ref<Staff>& staff : staffs_) {
    if (staff->IsAlive()) continue;
    staff->RecoverHp(PercentOfMaxHp(*staff, recoveryHpRate));
    staff->developState_ = Staff::DEVELOP_STATE_CHARGE;
    ShowRecovery(*staff);
  }
}

void DevelopForm::ShowRecovery(const Staff& staff) {
  AddEffect(battle_effects::FireFlower{GetStaffDrawX(staff.developStaffId_) + 20,
                                       GetStaffDrawY(staff.developStaffId_) + 33, RESEFFECT_SEB_RECOVERY});
}
