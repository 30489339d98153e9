#include "game/data/tables/people/HelperData.h"

#include <algorithm>

#include "framework/graphics/images/Image.h"
#include "framework/runtime/math/Graph.h"
#include "game/data/SaveContext.h"
#include "game/data/tables/RowSupport.h"
#include "game/data/tables/StringArrayStream.h"
#include "game/data/tables/company/ManagementData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/people/JobData.h"
#include "game/model/company/Player.h"
#include "game/model/company/Surroundings.h"
#include "game/model/people/Avatar.h"
#include "game/play/develop/DevelopForm.h"
#include "game/play/develop/Treasure.h"
#include "game/screens/AppData.h"
#include "game/screens/toolkit/Lib.h"

namespace {

constexpr int VERSION_HELPER_PROGRESS = 11, VERSION_HELPER_RECORD = 12;
constexpr int HELPER_RECORD_CONVERTED = 100;
constexpr int HELPER_COST_MIN = 10;

/// The company rank at which a parameter effect reaches its largest value.
constexpr int FULL_EFFECT_RANK = 98;
constexpr int PARAM_RISE_BASE = 20, PRESIDENT_HEAL_BASE = 20;
constexpr int HELPER_BOXES_MIN = 2, HELPER_BOXES_MAX = 4;
constexpr int HELPER_DAMAGE_REDUCTION = 50;  // percent

int DrawEffectValue(const HelperData& helper) {
  return AppData::Random(helper.effect_[HelperData::EFFECT_MIN], helper.effect_[HelperData::EFFECT_MAX]);
}

void RaiseGameParam(DevelopForm& battle, int type, const Array<int>& range) {
  const int effectRate = Graph::Easing(range[0], range[1], FULL_EFFECT_RANK, +rows::Company().rank_, 0);
  int rate = 100;
  if (const ManagementData* upgrade = ManagementData::FindByType(ManagementData::EFFECT_TYPE_HELPER_EFFECT_UP)) {
    rate = upgrade->GetEffectValueByLv();
    rows::Trace("経営の助っ人の効果up");
  }
  const int param = battle.GetParam(type);
  const int rise = rate * (effectRate * param / 100) / 100 + PARAM_RISE_BASE;
  rows::Trace("param = ", param, "\neffectRate = ", effectRate, "\nrate = ", rate, "\nparam上昇値 = ", rise);
  battle.AddParam(type, rise);
}

void HealTeam(DevelopForm& battle, const HelperData& helper) {
  if (helper.Check(HelperData::FLAG_PRESIDENT)) {
    const int points = rows::Company().avatar_->GetParam(Avatar::PARAM_STAMINA) + PRESIDENT_HEAL_BASE;
    battle.RecoveryHpAllStaffs(points, DevelopForm::RECOVERY_VALUE_TYPE_ABS);
  } else {
    const int percent = DrawEffectValue(helper);
    battle.RecoveryHpAllStaffs(percent, DevelopForm::RECOVERY_VALUE_TYPE_RATE);
  }
}

void ThrowBomb(DevelopForm& battle, const Array<int>& range, int attribute) {
  const int power = Lib::Random(range[0], range[1]);
  battle.BombAttack(power, attribute, DevelopForm::STAFF_ID_HELPER);
}

void DropBoxes(DevelopForm& battle, int kind) {
  const IdeaData* idea = battle.enemy_.currentIdea_;
  if (!idea) return;
  const int drawn = AppData::Random(idea->GetRank() - 1, idea->GetRank() + 1);
  const int count = std::clamp(drawn, HELPER_BOXES_MIN, HELPER_BOXES_MAX);
  for (int i = 0; i < count; ++i) battle.ObtainTreasureBox(battle.isGetTreasureDirectly_, kind);
}

void StrengthenEnemy(Enemy& enemy, int hp) {
  enemy.AddMaxHp(hp);
  enemy.RecoveryHp(hp);
}

}  // namespace

void HelperData::Load(StringArrayStream& columns) {
  columns.Read(id_, name_, explain_, term_, rate_, rank_, costType_, cost_, img_, bigImg_, helloTalk_, goodbyeTalk_,
               execTalk_, effectType_, effect_, flag_);
}

void HelperData::NewGame() {
  num_ = 0;
  find_ = used_ = false;
  new_ = true;
  ver_ = -1;
}

void HelperData::Serialize(SaveWriter& out) const {
  out.RaiseVersion(VERSION_HELPER_RECORD);
  out.WriteMark(find_);
  out.WriteMark(used_);
  out.WriteInt(num_);
  out.WriteMark(new_);
  out.WriteInt(ver_);
}

void HelperData::Deserialize(SaveReader& in) {
  if (in.Version() < VERSION_HELPER_PROGRESS) return;
  find_ = in.ReadMark();
  used_ = in.ReadMark();
  num_ = in.ReadInt();
  new_ = in.ReadMark();
  if (in.Version() >= VERSION_HELPER_RECORD) ver_ = in.ReadInt();
}

void HelperData::DeserializeFinal() {
  if (ver_ == -1) ver_ = HELPER_RECORD_CONVERTED;
}

void HelperData::Add(int num) {
  num_ += num;
  find_ = true;
}

void HelperData::Sub(int num) { num_ = std::max(num_ - num, 0); }

bool HelperData::GameFestTermIsOk() const { return !Check(FLAG_PRESIDENT) && AppData::CheckDateTerms(term_); }

int HelperData::GetCost() const {
  if (costType_ == COST_TYPE_COIN) return cost_;
  const int step = rows::Company().rank_ / 4;
  return std::max(cost_ * step * step / 8, HELPER_COST_MIN);
}

void HelperData::LoadImage(const JarInflater& jar) {
  DisposeImage();
  if (img_ != -1) image_ = rows::LoadPicture(jar, "helper" + std::to_string(bigImg_) + ".png");
}

void HelperData::DisposeImage() {
  if (image_) image_->Dispose();
  image_ = nullptr;
}

bool HelperData::CanExeEffect() const {
  rows::Trace("canExeEffect kita");
  if (surroundings::IsDeveloperBattle()) return true;
  const DevelopForm& battle = *AppData::GetInstance()->frmDevelop_;
  switch (effectType_) {
    case EFFECT_TYPE_RECOVERY_ALL:
      return !battle.IsAllStaffsHpMax();
    case EFFECT_TYPE_AURA_ALL:
      return !battle.AllStaffsAreAura();
    case EFFECT_TYPE_BUG_HALF:
    case EFFECT_TYPE_BUG_ONE_TENTH:
      return battle.GetBugsNum() > 0;
    case EFFECT_TYPE_REVIVAL_ALL:
      rows::Trace("effectType_ == EFFECT_TYPE_REVIVAL_ALL");
      if (!battle.AllStaffsAreAlive()) return true;
      rows::Trace("全員生きてる");
      return false;
    default:
      return true;
  }
}

void HelperData::ExeEffect() {
  if (surroundings::IsDeveloperBattle()) return;
  used_ = true;
  DevelopForm& battle = *AppData::GetInstance()->frmDevelop_;
  switch (effectType_) {
    case EFFECT_TYPE_FITS_UP:
    case EFFECT_TYPE_IMPACT_UP:
    case EFFECT_TYPE_USABILITY_UP:
    case EFFECT_TYPE_SOCIAL_UP:
    case EFFECT_TYPE_STABILITY_UP:
      return RaiseGameParam(battle, effectType_ - EFFECT_TYPE_FITS_UP, effect_);
    case EFFECT_TYPE_RECOVERY_ALL:
      return HealTeam(battle, *this);
    case EFFECT_TYPE_AURA_ALL:
      return battle.StartAllStaffsAura();
    case EFFECT_TYPE_BOMB_A:
      return ThrowBomb(battle, effect_, JobData::ATTRIBUTE_PROGRAMMER);
    case EFFECT_TYPE_BOMB_B:
      return ThrowBomb(battle, effect_, JobData::ATTRIBUTE_PLANNER);
    case EFFECT_TYPE_BOMB_C:
      return ThrowBomb(battle, effect_, JobData::ATTRIBUTE_NETWORK);
    case EFFECT_TYPE_TREASURE_ITEM_GET:
      return DropBoxes(battle, Treasure::TYPE_ITEM);
    case EFFECT_TYPE_TREASURE_MONEY_GET:
      return DropBoxes(battle, Treasure::TYPE_MONEY);
    case EFFECT_TYPE_BUG_HALF:
      return battle.MultiplyBugsNum(50);
    case EFFECT_TYPE_BUG_ONE_TENTH:
      return battle.MultiplyBugsNum(10);
    case EFFECT_TYPE_ENEMY_HP_UP:
      return StrengthenEnemy(battle.enemy_, DrawEffectValue(*this));
    case EFFECT_TYPE_REVIVAL_ALL:
      return battle.RevivalAllStaffs(DrawEffectValue(*this));
    // These last for the rest of the step.
    case EFFECT_TYPE_TREASURE_GET:
      active_ = battle.isGetTreasureDirectly_ = true;
      return battle.MoveTreasuresToChest();
    case EFFECT_TYPE_LIKE_AND_DISLIKE_UP:
      active_ = battle.isBetterCompatibility_ = true;
      return;
    case EFFECT_TYPE_DAMAGE_REDUCTION:
      active_ = true;
      return battle.SetDamageReductionRate(HELPER_DAMAGE_REDUCTION);
  }
}
