/*
 * Manages an idea's stock, know-how and refinement, and derives its strength, cost, trend,
 * compatibility and bonuses from them. Most values run along a curve between two table numbers,
 * placed by GetRank, which joins the table's rank with the refined one. Stock changes also keep
 * the world's shared ideaList_ in step, so num_ should be changed through Add and Sub. Genres
 * additionally keep a bit set of the combinations found, which must be sized before it is read or
 * written. Drawing puts frame, icon and stars together.
 */
#include "game/data/tables/games/IdeaData.h"

#include <algorithm>

#include "framework/graphics/Graphics.h"
#include "framework/graphics/offscreen/Offscreen.h"
#include "framework/runtime/math/Graph.h"
#include "game/data/SaveContext.h"
#include "game/data/tables/RowSupport.h"
#include "game/data/tables/StringArrayStream.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/games/ContentMatchListData.h"
#include "game/data/tables/games/MethodMatchListData.h"
#include "game/screens/toolkit/Gauges.h"
#include "game/screens/toolkit/Lib.h"

namespace {

constexpr int VERSION_REFINEMENT = 29, VERSION_DESTROYED = 252;
/// Saves of this version may hold an infinite idea that isn't marked found.
constexpr int VERSION_UNFOUND_INFINITE = 105;

constexpr int COMBINATIONS_PER_WORD = 32;
// The match level where no table row names the idea.
constexpr int NEUTRAL_MATCH = 2;
// How the curves over the ranks bend.
constexpr int STRENGTH_EDGING = -70, STAMINA_EDGING = -50;
constexpr int STAMINA_PER_GRADE = 2;
constexpr int HP_PER_KNOW_HOW_AND_RANK = 5;
// A parameter bonus in percent, without and with full know-how.
constexpr int KNOW_HOW_FACTOR_MIN = 30, KNOW_HOW_FACTOR_MAX = 300;
/// A parameter bonus is never drawn from less than 1 to this.
constexpr int SMALL_BONUS_MAX = 5;

/// The trend level, by the days since the idea's trend day.
constexpr std::array BOOM_LEVELS{5, 1, 0, 1, 2, 3, 4};
/// The plan quality of each grade at a ranking difficulty of 100 %.
constexpr std::array GRADE_BASE_LINES{0, 80, 180, 250, 400, 650, 1000};
/// The least and the most damage in percent, by compatibility.
const Array<Array<int>> ATTRIBUTE_DAMAGE_RATIOS{{50, 75}, {120, 150}, {75, 100}};

// Idea 37 has bit 5 of word 1. The unsigned shift lets bit 31 be used too.
int CombinationBit(int ideaId) { return static_cast<int>(1u << ideaId % COMBINATIONS_PER_WORD); }

}  // namespace

void IdeaData::Load(StringArrayStream& columns) {
  columns.Read(id_, name_, type_, rank_, staminaCost_, iconU_, iconV_, hp_, boomDayOfWeek_, skillGroup_, stability_,
               bonusParams_, rankingDifficulty_, likeAttribute_, dislikeAttribute_);
  // The joined string lists need a reader of their own, so the columns are read in stretches,
  // still in table order.
  randomNameList_ = columns.GetJoinedStrings();
  columns.Read(flag_);
  genreModifier_ = columns.GetJoinedStrings();
  columns.Read(dayOfWeek_, saleRank_, price_, ideaPiece_);
}

void IdeaData::NewGame() {
  num_ = knowHow_ = refinedRank_ = 0;
  find_ = newDelete_ = false;
  new_ = true;
  bestRank_ = -1;
  clear_ = refinedInfinity_ = destroyed_ = false;
  active_ = true;
  findCombi_.clear();
  // Clearing dropped the words, and a genre needs them back before any lookup.
  FitCombinations();
}

void IdeaData::Serialize(SaveWriter& out) const {
  // The stock is stored in one byte, so it is cut to the storable limit rather than wrapped.
  out.WriteByte(std::min(num_, STORED_NUM_MAX));
  out.WriteMark(find_);
  out.WriteMark(new_);
  out.WriteShort(knowHow_);
  out.WriteShort(bestRank_);
  out.WriteBool(clear_);
  // The mark tells the reader whether an array follows; ideas without combinations cost just this
  // mark.
  out.WriteBool(!findCombi_.empty());
  if (!findCombi_.empty()) out.WriteIntArray(findCombi_);
  out.WriteBool(active_);
  out.RaiseVersion(VERSION_REFINEMENT);
  out.WriteInt(refinedRank_);
  out.WriteBool(refinedInfinity_);
  out.RaiseVersion(VERSION_DESTROYED);
  out.WriteBool(destroyed_);
}

void IdeaData::Deserialize(SaveReader& in) {
  num_ = static_cast<std::uint8_t>(in.ReadByte());  // old saves kept the low 8 bits of a larger stock
  find_ = in.ReadMark();
  new_ = in.ReadMark();
  knowHow_ = in.ReadShort();
  bestRank_ = in.ReadShort();
  clear_ = in.ReadBool();
  if (in.ReadBool()) findCombi_ = in.ReadIntArray();
  // Comes after the read, since a saved array may be shorter than the present table needs.
  FitCombinations();
  active_ = in.ReadBool();
  if (in.Version() >= VERSION_REFINEMENT) {
    refinedRank_ = in.ReadInt();
    refinedInfinity_ = in.ReadBool();
  }
  if (in.Version() >= VERSION_DESTROYED) destroyed_ = in.ReadBool();

  // The list of held ideas isn't written here; membership follows from the stock.
  if (num_ > 0) ListAsHeld();
  const bool mayBeUnmarked =
      Config::APPLI_TYPE == Config::APPLITYPE_ANDROID && in.Version() == VERSION_UNFOUND_INFINITE;
  if (mayBeUnmarked && IsInfinity()) find_ = true;
}

/// A genre has a bit for every idea, also for those that the table got after the save was written.
void IdeaData::FitCombinations() {
  if (type_ != TYPE_GENRE) return;
  // Rounds up: 70 ideas need (70 + 31) / 32 = 3 words. Longer arrays are left as they are, so no
  // found bit is lost.
  const int words = (rows::Tables().ideaData_.Length() + COMBINATIONS_PER_WORD - 1) / COMBINATIONS_PER_WORD;
  if (findCombi_.Length() < words) findCombi_.resize(static_cast<std::size_t>(words));
}

void IdeaData::ListAsHeld() {
  Array<IdeaData*>& held = rows::World().ideaList_;
  // Add calls this at every increase, so the search keeps the idea from being listed twice.
  if (std::ranges::find(held, this) == held.end()) held.push_back(this);
}

// A negative amount takes away, stopping at 0, and anything above NUM_MAX is lost. An idea that
// runs out leaves the list but stays marked as found.
bool IdeaData::Add(int add) {
  num_ = std::clamp(num_ + add, 0, NUM_MAX);
  if (num_ > 0) {
    find_ = true;
    ListAsHeld();
  } else {
    std::erase(rows::World().ideaList_, this);
  }
  return true;
}

// All or nothing: taking 5 from a stock of 3 returns false and leaves 3. An infinite idea grants
// every request and keeps its stock.
bool IdeaData::Sub(int sub) {
  if (IsInfinity()) return true;
  if (num_ < sub) return false;
  num_ -= sub;
  if (num_ == 0) std::erase(rows::World().ideaList_, this);
  return true;
}

void IdeaData::Infinite() {
  refinedInfinity_ = true;
  // An idea with no stock gets one, which also marks it found and lists it as held.
  if (num_ < 1) Add(1);
}

bool IdeaData::AddKnowHow(int add) {
  knowHow_ = std::min(knowHow_ + add, KNOW_HOW_MAX);
  rows::Trace("addKnowHow + ", add);
  return true;
}

// Holds only the steps gained by refinement, hence the limit of one below RANK_MAX.
void IdeaData::RankUp(int value) { refinedRank_ = std::clamp(refinedRank_ + value, 0, RANK_MAX - 1); }

// The sum can exceed the top rank even though each part is limited: with a RANK_MAX of 5, rank 3
// plus 4 refined steps gives 5.
int IdeaData::GetRank() const { return std::clamp(rank_ + refinedRank_, 1, RANK_MAX); }

ItemData* IdeaData::GetIdeaPiece() const { return ideaPiece_ == -1 ? nullptr : rows::Tables().itemData_[ideaPiece_]; }

bool IdeaData::CheckFindCombi(int ideaId) const {
  // Only a genre's array is sized by FitCombinations, so ask this of a genre, with an id from the
  // idea table.
  return (findCombi_[ideaId / COMBINATIONS_PER_WORD] & CombinationBit(ideaId)) != 0;
}

void IdeaData::FindCombi(int ideaId) { findCombi_[ideaId / COMBINATIONS_PER_WORD] |= CombinationBit(ideaId); }

// Looks for the first row of this content or method and reads its entry for the genre. An idea of
// another type, or one without a row, is neutral.
int IdeaData::CheckMatching(const IdeaData* genre) const {
  if (type_ == TYPE_CONTENT) {
    for (const ContentMatchListData* match : rows::Tables().contentMatchListData_) {
      if (match->contentId_ == id_) return match->list_[genre->id_];
    }
  } else if (type_ == TYPE_METHOD) {
    for (const MethodMatchListData* match : rows::Tables().methodMatchListData_) {
      if (match->methodId_ == id_) return match->list_[genre->id_];
    }
  }
  return NEUTRAL_MATCH;
}

int IdeaData::GetEasingValue(int v0, int v1, int edging) const {
  // Rank 1 is step 0 and yields v0; RANK_MAX is the last step and yields v1.
  return Graph::Easing(v0, v1, RANK_MAX - 1, GetRank() - 1, edging);
}

int IdeaData::GetRankingDifficulty() const { return ByRank(rankingDifficulty_, STRENGTH_EDGING); }

int IdeaData::GetStaminaCost(int grade) const {
  // Grades 0 and 1 cost nothing extra; grade 4 adds 2 * 3 = 6.
  return ByRank(staminaCost_, STAMINA_EDGING) + STAMINA_PER_GRADE * std::max(grade - 1, 0);
}

int IdeaData::GetHp() const { return GetHp(STRENGTH_EDGING); }

// Know-how counts more at higher ranks: 20 points at rank 3 add 20 * 3 * 5 = 300.
int IdeaData::GetHp(int edging) const { return ByRank(hp_, edging) + knowHow_ * GetRank() * HP_PER_KNOW_HOW_AND_RANK; }

int IdeaData::GetPrice() const { return ByRank(price_, 0); }

int IdeaData::GetSaleRank() const { return ByRank(saleRank_, 0); }

int IdeaData::GetBonusParamByTypeOf(int type) const { return ByRank(bonusParams_[type], STRENGTH_EDGING); }

// Climbs until the next base line is out of reach. At a difficulty of 150 the first lines are 120,
// 270 and 375, so a quality of 300 gives grade 2. The top is grade 6, where the table ends.
int IdeaData::GetGradeByPlanQuality(int planQuality) const {
  const int difficulty = GetRankingDifficulty();
  int grade = 0;
  for (; grade + 1 < std::ssize(GRADE_BASE_LINES); ++grade) {
    const int baseLine = GRADE_BASE_LINES[grade + 1] * difficulty / 100;
    rows::Trace("baseLine = ", baseLine, ", planQuality = ", planQuality);
    if (planQuality < baseLine) break;
  }
  return grade;
}

int IdeaData::GetBoom() const {
  const int week = std::ssize(BOOM_LEVELS);
  // Adding a week keeps the index from going negative: trend day 6 and today 1 give (1 - 6 + 7) %
  // 7 = 2, thus level 0.
  return BOOM_LEVELS.at((GameWorld::GetDayOfWeek() - boomDayOfWeek_ + week) % week);
}

// Multiplies first, since dividing know-how by its maximum would give 0 for anything below full.
int IdeaData::GetEnemyMaxHpDownRatio() const { return knowHow_ * ENEMY_MAX_HP_DOWN_RATIO_MAX / KNOW_HOW_MAX; }

int IdeaData::GetEnemyAttackDownRatio() const { return knowHow_ * ENEMY_ATTACK_DOWN_RATIO_MAX / KNOW_HOW_MAX; }

int IdeaData::GetAttributeCompatibility(int attribute) const {
  // The liking is tested first and wins if both columns name the same attribute.
  if (attribute == likeAttribute_) return ATTRIBUTE_LIKE;
  return attribute == dislikeAttribute_ ? ATTRIBUTE_DISLIKE : ATTRIBUTE_NORMAL;
}

int IdeaData::GetDamage(int power, int compatibility) const {
  // The compatibility is the row index, so the ATTRIBUTE_* values and the order of the rows belong
  // together.
  const Array<int>& range = ATTRIBUTE_DAMAGE_RATIOS[compatibility];
  const int ratio = GameWorld::Random(range[0], range[1]);
  return power * ratio / 100;
}

int IdeaData::GetBonusParam(int type, const IdeaData* genre) const {
  return GetBonusParam(type, 100, stability_, genre);
}

// Draws around a centre, then scales by know-how. An own value of 80 and a destroyed genre's 40
// give 80 + 20 = 100 at a ratio of 100; at stability 50 the spread is 20 * 50 / 100 = 10, so the
// draw runs from 90 to 110. A draw of 100 without know-how ends at 30. The genre must not be null.
int IdeaData::GetBonusParam(int type, int bonusRatio, int stability, const IdeaData* genre) const {
  // Only a destroyed genre contributes, with half its value.
  const int fromGenre = genre->destroyed_ ? genre->GetBonusParamByTypeOf(type) / 2 : 0;
  const int hundredths = bonusRatio * (fromGenre + GetBonusParamByTypeOf(type));
  const int centre = hundredths / 100;
  // At no stability it scatters by a fifth.
  const int spread = std::max(hundredths / 500 * (100 - stability) / 100, 1);
  const int drawn = GameWorld::Random(centre - spread, centre + spread);

  const int bonus = drawn * Graph::Easing(KNOW_HOW_FACTOR_MIN, KNOW_HOW_FACTOR_MAX, KNOW_HOW_MAX, knowHow_, 0) / 100;
  // Results up to 5, zero included, are replaced by a fresh small draw, so the bonus is at least
  // 1.
  return bonus > SMALL_BONUS_MAX ? bonus : Lib::Random(1, SMALL_BONUS_MAX);
}

void IdeaData::Draw(Graphics& g, int x, int y, int flag) const {
  DrawFrame(g, type_, x, y);
  DrawIcon(g, x + 4, y + 12);
  // Drawn last so that the stars lie over frame and icon.
  if (flag & DRAW_FLAG_MINI_STAR) Gauges::DrawItemMiniStar(g, x + 2, y + 40, GetRank());
}

void IdeaData::DrawFrame(Graphics& g, int type, int x, int y) {
  g.DrawImage(rows::CommonImage(IDEA_FRAME_IMAGE_ID[type]), x, y);
}

void IdeaData::DrawIcon(Graphics& g, int x, int y) const { DrawScaledIcon(g, x, y, ICON_WIDTH, ICON_HEIGHT); }

void IdeaData::DrawScaledIcon(Graphics& g, int x, int y, int w, int h) const {
  // The type picks the image, and iconU_ and iconV_ count whole cells in it: column 3 starts at 3
  // * ICON_WIDTH. Only the target size is scaled.
  g.DrawScaledImage(rows::CommonImage(ICON_IDEA_IMAGE_ID[type_]), x, y, w, h, iconU_ * ICON_WIDTH, iconV_ * ICON_HEIGHT,
                    ICON_WIDTH, ICON_HEIGHT);
}

Ref<Image> IdeaData::CreateIdeaImage() const {
  const Ref<Image> card = Image::CreateImage(IDEA_FRAME_WIDTH, IDEA_FRAME_HEIGHT, Image::Format::ARGB32);
  // The card is painted at its own origin, and each call renders it again with the rank of that
  // moment.
  Offscreen::Render(card, [this](Graphics& g, Offscreen&) {
    Draw(g, 0, 0);
    return true;
  });
  return card;
}
