/*
 * Keeps a platform's discovery and contract, and works out its costs, users and contract terms on
 * demand. FLAG_MY_COMPANY switches many of the getters: the own platform takes its name and age
 * groups from the company and its base of users from the platform contents, where the others use
 * their table row. A single number, intimacy_, holds both the contract and its closeness, and it
 * also moves the development cost. The growth in users isn't stored but follows from findDate_ and
 * the game clock.
 */
#include "game/data/tables/games/PlatformData.h"

#include <algorithm>

#include "framework/graphics/Graphics.h"
#include "framework/language/Language.h"
#include "framework/runtime/math/Graph.h"
#include "game/data/SaveContext.h"
#include "game/data/tables/RowSupport.h"
#include "game/data/tables/StringArrayStream.h"
#include "game/data/tables/games/HardwareData.h"
#include "game/data/tables/games/PlatformContentData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Company.h"
#include "resources/ResCom.h"

namespace {

constexpr int VERSION_PLATFORM_NEW_MARK = 39;
constexpr int INTIMACY_FOR_GOOD_TITLE = 9, INTIMACY_FOR_TITLE = 3;
/// The own platform gains one user an hour for this many that it has.
constexpr int USERS_PER_HOURLY_USER = 216;
constexpr std::int64_t MILLIS_PER_MINUTE = 60'000, MILLIS_PER_HOUR = 60 * MILLIS_PER_MINUTE;
/// In the sheet, a plate lies this many cells below its logo.
constexpr int PLATE_ROW_OFFSET = 3;

// Value may be a pointer to a member function or to a field, as std::invoke takes both. The sum is
// 64-bit even where the values are ints.
template <class Value>
std::int64_t SumOverContents(Value value) {
  std::int64_t sum = 0;
  for (const PlatformContentData* content : rows::Tables().platformContentData_) sum += std::invoke(value, content);
  return sum;
}

std::int64_t UsersOfContents() { return SumOverContents(&PlatformContentData::GetTotalUsersNum); }

void DrawPlatformCell(Graphics& g, int column, int row, int x, int y, int scale) {
  constexpr int cell = PlatformData::ICON_WIDTH;
  // Dividing only at the end keeps the percentage exact until then. At scale 50 this is 2500,
  // which draws 25 pixels wide and starts 12 left of x.
  const int hundredths = scale * cell;
  g.DrawScaledImage(rows::CommonImage(RESCOM_IMG_ICON_PLATFORM), x - hundredths / 200, y - hundredths / 200,
                    hundredths / 100, hundredths / 100, column * cell, row * cell, cell, cell);
}

/// Reviews count in hundredths: 450 is "4.50".
std::string ReviewScoreText(int review) {
  const auto digit = [&](int place) { return std::to_string(GameWorld::GetFigNumber(review, place)); };
  return digit(3) + "." + digit(2) + digit(1);
}

}  // namespace

void PlatformData::Load(StringArrayStream& columns) {
  columns.Read(id_, name_);
  // The columns are taken in order, so this must stay between the two Reads.
  membersNum_ = columns.Get<int>();
  columns.Read(cost_, explain_, iconU_, iconV_, hardwareRank_, flag_, ageGroups_, usersNumBoostPerHour_, managerChara_,
               termQuality_, event_, dl_up_rate_, terms_, planningTime_, developCosts_);
}

void PlatformData::NewGame() {
  // The own platform starts under contract at full intimacy; the others start without a contract.
  intimacy_ = IsOwn() ? INTIMACY_MAX : -1;
  find_ = false;
  findDate_ = 0;
  lastHardwareId_ = 0;
  new_ = true;
  deleteNew_ = false;
}

void PlatformData::Serialize(SaveWriter& out) const {
  out.WriteInt(intimacy_);
  // Stored inverted: 0 means found. Deserialize turns it back.
  out.WriteInt(find_ ? 0 : 1);
  out.WriteLong(findDate_);
  out.WriteInt(lastHardwareId_);
  // Has to look at the version before the next line raises it.
  if (out.Version() < VERSION_PLATFORM_NEW_MARK) rows::Trace("apdat_.save_.ints[AppData.SAVEI_SAVEDATA_VERSION] < 39");
  out.RaiseVersion(VERSION_PLATFORM_NEW_MARK);
  out.WriteBool(new_);
}

void PlatformData::Deserialize(SaveReader& in) {
  intimacy_ = in.ReadInt();
  find_ = in.ReadInt() == 0;
  findDate_ = in.ReadLong();
  lastHardwareId_ = in.ReadId(rows::Tables().hardwareData_);
  if (in.Version() >= VERSION_PLATFORM_NEW_MARK) new_ = in.ReadBool();
}

// Belongs after NewGame, which would clear the find again.
void PlatformData::Init() {
  if (Check(FLAG_INITIAL)) Find();
}

void PlatformData::Find() {
  // While the platform stays found, a repeated call must not move findDate_, from which the hourly
  // growth counts. After Unfind, the next call sets a new date.
  if (IsFind()) return;
  find_ = true;
  findDate_ = GameWorld::GetTime();
}

// Lifts -1 to 0 and leaves the intimacy of an existing contract as it is.
void PlatformData::Contract() { intimacy_ = std::max(intimacy_, 0); }

// The lower bound is 0, not -1, so even a negative value makes a contract out of none, and a loss
// can't end one. This is why the two methods below check IsContracted first. Without a contract, a
// gain of 3 leads to 2, as it starts from -1.
void PlatformData::PlusIntimacy(int value) { intimacy_ = std::clamp(intimacy_ + value, 0, INTIMACY_MAX); }

void PlatformData::PlusIntimacyByQuality(int quality) {
  // A quality equal to termQuality_ already earns the larger gain.
  if (IsContracted()) PlusIntimacy(quality >= termQuality_ ? INTIMACY_FOR_GOOD_TITLE : INTIMACY_FOR_TITLE);
}

void PlatformData::MinusIntimacy() {
  if (IsContracted()) PlusIntimacy(-1);
}

std::string PlatformData::GetName() const { return IsOwn() ? rows::Company().platformName_ : name_; }

// A tenth of cost_, rounded down, and on the own platform also what each content adds for its
// developments.
int PlatformData::GetPlanningCost() const {
  const std::int64_t forContents = IsOwn() ? SumOverContents(&PlatformContentData::GetPlusGameDevelopCost_) : 0;
  return cost_ / 10 + static_cast<int>(forContents);
}

std::int64_t PlatformData::GetPlanningTimeMillis() const { return planningTime_ * MILLIS_PER_MINUTE; }

std::int64_t PlatformData::GetDevelopCost(int developPolicy) const {
  const Array<std::int64_t>& range = developCosts_[developPolicy];
  return Graph::Easing(range[0], range[1], INTIMACY_MAX, intimacy_, 0);
}

const Array<Array<int>>& PlatformData::GetAgeRatio() const {
  return IsOwn() ? rows::Company().platformAgeGroup_ : ageGroups_;
}

// Adds the base of users, the fans of the companies here and the growth since the find. With 10000
// members, 500 fans and 40 users an hour for 3 hours it is 10620.
std::int64_t PlatformData::GetUsersNum() const {
  return (IsOwn() ? UsersOfContents() : membersNum_.Get()) + GetCompaniesUserNum() + GetIncreasedPerHourUsersNum();
}

int PlatformData::GetCompaniesNum() const {
  const auto isHere = [this](const Ref<Company>& company) { return company->platformId_ == id_; };
  return static_cast<int>(std::ranges::count_if(rows::World().companyList_, isHere));
}

std::int64_t PlatformData::GetCompaniesUserNum() const {
  std::int64_t fans = 0;
  for (const Ref<Company>& company : rows::World().companyList_) {
    if (company->platformId_ == id_) fans += company->GetFansNum();
  }
  return fans;
}

std::int64_t PlatformData::GetUsersNumBoostPerHour() const {
  // Must not call GetUsersNum, which comes back here through GetIncreasedPerHourUsersNum and would
  // never end. 21600 users give 100 an hour, and fewer than 216 give none.
  return IsOwn() ? (UsersOfContents() + GetCompaniesUserNum()) / USERS_PER_HOURLY_USER : usersNumBoostPerHour_;
}

std::int64_t PlatformData::GetIncreasedPerHourUsersNum() const {
  if (!IsFind()) return 0;
  // The game clock may have been set back behind the find.
  const std::int64_t hours = std::max<std::int64_t>(GameWorld::GetTime() - findDate_, 0) / MILLIS_PER_HOUR;
  // Growth stops at the number of members, so it can at most double them; on the own platform it
  // stops at twice the summed quality of the contents.
  const std::int64_t cap = IsOwn() ? 2 * SumOverContents(&PlatformContentData::param_) : membersNum_.Get();
  // Only full hours count, and today's rate applies to all of them. When the own platform's rate
  // changes, its growth for past hours changes too.
  return std::min(GetUsersNumBoostPerHour() * hours, cap);
}

bool PlatformData::CheckTerm(int index) const {
  const Array<int>& term = terms_[index];
  switch (term[0]) {
    case TERM_TYPE_BEST_PROCEEDS:
      return rows::SavedLong(GameWorld::SAVEL_BEST_PROCEEDS) >= term[1];
    case TERM_TYPE_BEST_REVIEW:
      return rows::SavedInt(GameWorld::SAVEI_BEST_REVIEW) >= term[1];
    // A smaller rank is better, so this comparison runs the other way: a term of 10 is met by a
    // best rank of 3 but not by 12.
    case TERM_TYPE_BEST_WEEKLY_RANK:
      return rows::SavedInt(GameWorld::SAVEI_BEST_WEEKLY_RANK) <= term[1];
    case TERM_TYPE_COMPANY_RANK:
      return rows::Company().rank_ >= term[1];
    default:
      // TERM_TYPE_NONE lands here and counts as met.
      return true;
  }
}

// An empty list of terms passes.
bool PlatformData::CheckTerms() const {
  for (int i = 0; i < terms_.Length(); ++i) {
    if (!CheckTerm(i)) return false;
  }
  return true;
}

// Can be less than the length of terms_, as empty terms keep their place there. The index of
// CheckTerm and GetTermValueStr counts those places too.
int PlatformData::GetTermsNum() const {
  return static_cast<int>(
      std::ranges::count_if(terms_, [](const Array<int>& term) { return term[0] != TERM_TYPE_NONE; }));
}

std::string PlatformData::GetTermValueStr(int index) const {
  const Array<int>& term = terms_[index];
  const int type = term[0];
  // The type is also the index into TERM_VALUE_STRS, so that array must keep the order of the
  // TERM_TYPE_ constants. The default keeps -1 away from it.
  switch (type) {
    case TERM_TYPE_BEST_PROCEEDS:
      return Language::LT(TERM_VALUE_STRS[type], GameWorld::CommaSeparate(term[1]));
    case TERM_TYPE_BEST_REVIEW:
      return Language::LT(TERM_VALUE_STRS[type], ReviewScoreText(term[1]));
    case TERM_TYPE_BEST_WEEKLY_RANK:
    case TERM_TYPE_COMPANY_RANK:
      return Language::LT(TERM_VALUE_STRS[type], term[1]);
    default:
      return Language::LT("条件なし");
  }
}

void PlatformData::DrawScaledIcon(Graphics& g, int x, int y, int scale) const {
  // The plate goes first, or it would cover the logo.
  DrawScaledIconBg(g, x, y, scale);
  DrawScaledLogo(g, x, y, scale);
}

void PlatformData::DrawScaledIconBg(Graphics& g, int x, int y, int scale) const {
  DrawPlatformCell(g, iconU_, iconV_ + PLATE_ROW_OFFSET, x, y, scale);
}

void PlatformData::DrawScaledLogo(Graphics& g, int x, int y, int scale) const {
  DrawPlatformCell(g, iconU_, iconV_, x, y, scale);
}
