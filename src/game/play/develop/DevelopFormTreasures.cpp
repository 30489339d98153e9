/*
 * Decides when the enemy drops a treasure box, what it holds and where it flies. InitTreasures
 * prepares the judge points, the drop rate and the rank bonuses; JudgeTreasures then compares the
 * enemy's HP with those points and rolls for each one passed. A successful roll leads through
 * ChooseTreasureType and a few substitutions to the second ObtainTreasureBox, which creates the
 * box and its flight. Boxes are kept in tempTreasureStock_, and the company receives each one when
 * it arrives at the chest.
 */
#include <algorithm>

#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/play/develop/BattleSupport.h"
#include "game/play/develop/DevelopForm.h"
#include "game/play/develop/Treasure.h"
#include "game/play/develop/TreasureContents.h"
#include "game/subforms/widgets/IdeaScores.h"
#include "resources/ResEffect.h"

namespace {

/// How a kind of development drops boxes. Its judge points divide the enemy's HP evenly.
struct DropRule {
  int judges;
  int rateMin, ratePlus;  // percent at a judge point, and what each miss adds
};
constexpr DropRule ORDINARY_DROPS{4, 20, 30}, SPECIAL_DROPS{10, 50, 20}, FESTIVAL_DROPS{3, 64, 18};

/// An ordinary development has a higher base rate for an idea that matches its genre so well.
struct MatchingDrops {
  int score, rate;
};
// Sorted from the highest score down, because the first entry reached is taken: a score of 105
// gives 36 percent.
constexpr MatchingDrops MATCHING_DROPS[]{{120, 48}, {100, 36}, {80, 28}};

// The types are tried in this order, each with its own rate in percent
constexpr std::array<int, Treasure::TYPE_END> TREASURE_GET_RATES{20, 38, 70, -1, 10, 13, 20, 20, 38, 18};
// A type gets its roll after all those before it have missed, so moving an entry changes the odds
// of everything behind it. The rates above are indexed by type, not by this order.
constexpr std::array TREASURE_GET_RATE_ORDER{
    Treasure::TYPE_IDEA_PIECE,      Treasure::TYPE_MONEY,         Treasure::TYPE_RESUME, Treasure::TYPE_ITEM,
    Treasure::TYPE_SPECIAL_COMMAND, Treasure::TYPE_MEETING_POINT, Treasure::TYPE_HELPER, Treasure::TYPE_SPEED_DEVELOP,
    Treasure::TYPE_MEETING,         Treasure::TYPE_COIN};
// Applied after a judge point has already succeeded, so even a rate of 100 can end without a box.
constexpr int NO_DROP_PERCENT = 13;
/// A company with so few titles finds more résumés.
constexpr int BEGINNER_TITLES = 5, BEGINNER_RESUME_RATE = 50, USUAL_RESUME_RATE = 16;
/// One with so many finds neither résumés nor meetings in so many battles of 101.
constexpr int VETERAN_TITLES = 50, VETERAN_BARREN_CHANCE = 91;
constexpr int IDEA_PIECE_BOOM = 4, SPEED_TICKETS_ENOUGH = 5;

// Has to return the constant itself and not a copy, because ResetTreasureGetRate compares
// addresses. A treasure fever takes precedence over a festival.
const DropRule& CurrentDropRule() {
  const Proposal& project = battling::Project();
  if (project.Check(Proposal::FLAG_SPECIAL_DEVELOP) &&
      project.specialDevelopType_ == Proposal::SPECIAL_DEVELOP_TREASURE_FEVER) {
    return SPECIAL_DROPS;
  }
  return project.Check(Proposal::FLAG_FESTIVAL_DEVELOP) ? FESTIVAL_DROPS : ORDINARY_DROPS;
}

// The genre must have a piece and the player none of it; then a special development or a strong
// enough boom suffices.
bool IsIdeaPieceDue() {
  const ItemData* piece = battling::Genre()->GetIdeaPiece();
  if (!piece || piece->GetNum() > 0) return false;
  return battling::Project().Check(Proposal::FLAG_SPECIAL_DEVELOP) || battling::Genre()->GetBoom() >= IDEA_PIECE_BOOM;
}

Vector2D ChestPlace() { return {15, DevelopForm::GetBaseY(DevelopForm::LAYER_WORK_PLACE) + 76}; }

}  // namespace

// When a box drops

void DevelopForm::InitTreasures() {
  // Decided once here and kept. Draws from 0 to 90 out of 0 to 100 succeed, which is about 90
  // percent.
  isNoResumeAndMeeting_ =
      !IsFestivalDevelop() && battling::TitlesMade() >= VETERAN_TITLES && AppData::Random(101) < VETERAN_BARREN_CHANCE;
  if (isNoResumeAndMeeting_) battling::Trace("求人もミーティングも出ない");
  // One flag more than there are judges: point 0 stands for 0 percent HP, which the ratio cannot
  // fall below, so it is never rolled.
  isTreasureBoxJudged_ = Array<bool>(CurrentDropRule().judges + 1, false);
  treasureGetRate_ = CurrentDropRule().rateMin;
  treasureBoxFrame_ = -1;

  treasureRankUpValues_ = {};
  for (const Ref<Staff>& staff : staffs_) {
    const SkillData* skill = battling::SkillOfType(*staff, SkillData::TYPE_TREASURE_RANK_UP);
    // The skill helps just when its owner's job is a strong match for the genre.
    if (!skill || battling::Genre()->GetAttributeCompatibility(staff->GetAttribute()) != MATCH_STRONG) continue;
    const Array<int>& rankUps = skill->effects_[SkillData::EFFECT_TREASURE_RANK];
    // The bound guards against a skill list longer than the set of types; types missing from a
    // shorter list keep their value.
    for (int type = 0; type < std::min(rankUps.Length(), Treasure::TYPE_END); ++type) {
      // The best bonus counts, not the sum: members with 1 and 2 give 2.
      treasureRankUpValues_[type] = std::max(treasureRankUpValues_[type], rankUps[type]);
    }
  }
}

void DevelopForm::ResetTreasureGetRate() {
  const DropRule& rule = CurrentDropRule();
  treasureGetRate_ = rule.rateMin;
  // The matching score matters for ordinary drops alone, in the content and method steps and with
  // a current idea; otherwise the minimum rate stands.
  if (&rule != &ORDINARY_DROPS || (step_ != STEP_CONTENT && step_ != STEP_METHOD) || !enemy_.currentIdea_) return;
  const int score = GetMatchingScore(battling::Genre(), enemy_.currentIdea_);
  const auto better = std::ranges::find_if(MATCHING_DROPS, [=](MatchingDrops drops) { return score >= drops.score; });
  if (better != std::end(MATCHING_DROPS)) treasureGetRate_ = better->rate;
}

// Four judges make five points 20 percent apart. If one blow takes the enemy from 100 to 30
// percent, the points at 40, 60 and 80 are all rolled in this call, in that order.
void DevelopForm::JudgeTreasures() {
  const int points = isTreasureBoxJudged_.Length();
  for (int point = 0; point < points; ++point) {
    if (isTreasureBoxJudged_[point] || point * (100 / points) <= enemy_.GetHpRatio()) continue;
    // Marked before the roll, so a point gets one chance whether it hits or misses.
    isTreasureBoxJudged_[point] = true;
    if (AppData::Random(101) > treasureGetRate_) {
      // In an ordinary development, misses raise the rate from 20 to 50, 80 and then 100, where
      // the roll can no longer exceed it.
      treasureGetRate_ = std::min(treasureGetRate_ + CurrentDropRule().ratePlus, 100);
      battling::Trace("宝箱でず。 次の出現率 = ", treasureGetRate_);
    } else {
      battling::Trace("宝箱get 出現率 = ", treasureGetRate_);
      ObtainTreasureBox(isGetTreasureDirectly_);
      ResetTreasureGetRate();
    }
  }
}

// What it holds

void DevelopForm::ObtainTreasureBox(bool directGet) {
  if (AppData::Random(100) < NO_DROP_PERCENT) return;
  int type = ChooseTreasureType();
  const bool bringsPeople = type == Treasure::TYPE_RESUME || type == Treasure::TYPE_MEETING;
  // After the first résumé or meeting, later ones turn into items, so a battle brings at most one
  // of the two by this path.
  if (bringsPeople && (isGottenResume_ || isGottenMeeting_)) type = Treasure::TYPE_ITEM;
  if (type == Treasure::TYPE_SPEED_DEVELOP && battling::Company().GetSpeedDevelopNum() >= SPEED_TICKETS_ENOUGH) {
    type = Treasure::TYPE_MONEY;
  }
  ObtainTreasureBox(directGet, type);
}

int DevelopForm::ChooseTreasureType() const {
  auto rates = TREASURE_GET_RATES;
  if (IsFestivalDevelop()) {
    rates[Treasure::TYPE_MONEY] = rates[Treasure::TYPE_MEETING_POINT] = rates[Treasure::TYPE_HELPER] = 1;
  } else {
    rates[Treasure::TYPE_RESUME] = battling::TitlesMade() <= BEGINNER_TITLES ? BEGINNER_RESUME_RATE : USUAL_RESUME_RATE;
  }
  // Has to follow the branch above, which would otherwise give résumés their rate back.
  if (isNoResumeAndMeeting_) rates[Treasure::TYPE_RESUME] = rates[Treasure::TYPE_MEETING] = 0;
  if (isGottenIdeaPiece_ || !IsIdeaPieceDue()) {
    battling::Trace("アイデアのカケラの出現条件を満たさないので、出ない");
    rates[Treasure::TYPE_IDEA_PIECE] = 0;
  }

  for (const int type : TREASURE_GET_RATE_ORDER) {
    const int roll = AppData::Random(101);
    // The comparison includes equality, so a rate of 20 wins on 21 of 101 values. The test for a
    // positive rate is needed because a roll of 0 would otherwise win at rate 0.
    if (rates[type] > 0 && roll <= rates[type]) return type;
  }
  return Treasure::TYPE_ITEM;
}

// The rank is the enemy's plus the bonus for the requested type, held between 1 and RANK_MAX. With
// directGet the box flies straight to the chest, otherwise to a place in the list.
void DevelopForm::ObtainTreasureBox(bool directGet, int type) {
  const int rankUp = treasureRankUpValues_.at(type);
  const auto [found, value, rank] =
      TreasureContents::Draw(type, std::clamp(enemy_.GetRank() + rankUp, 1, IdeaData::RANK_MAX));
  // These go by the type that Draw returned, not the one asked for.
  isGottenResume_ |= found == Treasure::TYPE_RESUME;
  isGottenMeeting_ |= found == Treasure::TYPE_MEETING;
  isGottenIdeaPiece_ |= found == Treasure::TYPE_IDEA_PIECE;
  battling::Trace("お宝ランク = ", rank);
  if (directGet) treasureStock_.AddElement({found, value, rank, 1, 0, 0});

  // The bonus mark depends on rankUp alone, so it is set even when the clamp has cut the bonus
  // off.
  const int flag = Treasure::FLAG_DRAW_RANK | (rankUp > 0 ? Treasure::FLAG_DRAW_PLUS_ONE : 0) |
                   (rank == TreasureContents::NO_RANK ? Treasure::FLAG_NO_RANK : 0);
  const Ref<Treasure> box = Treasure::CreateTreasure(
      found, rank, value, directGet ? Treasure::STATE_MOVE_TO_TREASURE_BOX : Treasure::STATE_MOVE_TO_LIST, flag);
  box->x_ = GetEnemyCenterX();
  box->y_ = GetEnemyCenterY();

  // The length is read before the box is added, so the first box gets place 0.
  const Vector2D to = directGet ? ChestPlace() : GetTreasurePlace(tempTreasureStock_.Length());
  tempTreasureStock_.push_back(box);
  AddEffect(battle_effects::FireFlower{box->x_, box->y_, RESEFFECT_SEB_DESTROY_EXPLOSION});
  AddTreasureFlight(box, box->x_, box->y_, to.x, to.y);
}

// Where it goes

void DevelopForm::MoveTreasuresToChest() {
  const Vector2D chest = ChestPlace();
  for (const Ref<Treasure>& box : tempTreasureStock_) {
    // Boxes already on their way would otherwise get a second flight.
    if (box->GetState() == Treasure::STATE_MOVE_TO_TREASURE_BOX) continue;
    box->ChangeState(Treasure::STATE_MOVE_TO_TREASURE_BOX);
    AddTreasureFlight(box, box->x_, box->y_, chest.x, chest.y);
  }
}

void DevelopForm::OnTreasureBoxArrived(Treasure& treasure) {
  if (treasure.GetState() != Treasure::STATE_MOVE_TO_TREASURE_BOX) return treasure.ChangeState(Treasure::STATE_ON_LIST);
  // A box is handed over once, even if its arrival is reported again.
  if (std::exchange(treasure.booked_, true)) return;
  battling::Company().AddTreasureBox(Player::TREASURE_BOX_GAME_DEVELOP,
                                     {treasure.type_, treasure.value_, treasure.rank_});
}

// Compares the company's present number with the one noted before the step: 7 now and 4 then give
// 3.
int DevelopForm::CountBoxesOfStep() const {
  if (!IsInStep()) return 0;
  return battling::Company().GetTreasureBoxesNumAt(Player::TREASURE_BOX_GAME_DEVELOP) - beforeStep_.boxes;
}

// Empties the list of this battle's boxes but takes nothing back from the company.
void DevelopForm::LoseTreasures() {
  for (const Ref<Treasure>& box : tempTreasureStock_) {
    AddEffect(battle_effects::FireFlower{box->x_ - 20, box->y_ - 20, RESEFFECT_SEB_DESTROY_EXPLOSION});
  }
  tempTreasureStock_.clear();
}
