/*
 * Runs the president's growth, experience, profile answers and history. Answering the gender
 * question and then setting the birthday each call GrowthOneStep, which turns the baby into a
 * child and then into an adult with clothes, a face and a helper. Experience goes into a stock
 * with AddExpStock and is moved over in small steps by UpdateExp, which lets AddExp raise the
 * level. Profile answers are kept twice, as an index into the choices and as text, and
 * GetProfileString picks between them. InitProfile sizes both arrays to the question table, so it
 * or a load must come before answers are set.
 */
#include "game/model/people/Avatar.h"

#include <algorithm>
#include <numeric>

#include "framework/runtime/Log.h"
#include "game/data/GameWorld.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/people/HelperData.h"
#include "game/data/tables/people/HistoryData.h"
#include "game/data/tables/people/ProfileData.h"
#include "game/model/company/Player.h"

namespace {

constexpr int EXP_PER_LEVEL = 1000;
/// The most experience that one step takes from the stock.
constexpr int EXP_FLOW = 5;
// expendStep_, in 4096ths
constexpr int EXPEND_STEP_FIRST = 8192, EXPEND_STEP_LEAP = 40960, EXPEND_STEP_LAST = 81920;

ProfileData& ProfileRow(int type) { return *DataManager::GetInstance()->profileData_[type]; }

/// The item's own, or those of the question that fills it.
const Array<std::string>& ChoicesOf(int type) {
  // The first history row whose profileId_ names this question wins over the profile row's own
  // list.
  const HistoryData* question = DataManager::GetInstance()->historyData_.FindIf(
      [type](const HistoryData* row) { return row->profileId_ == type; });
  return question ? question->choices_ : ProfileRow(type).choices_;
}

int BirthYearOf(const Avatar& avatar) { return avatar.birthday_ >> 16; }

/// The first parts of the gender. A president of mystery gender wears women's clothes without owning them.
void DressAsAdult(Avatar& avatar, Player& company) {
  if (avatar.gender_ == -1) return;
  const int clothes = avatar.GetPartsStartIndex(Avatar::PART_CLOTHES),
            face = avatar.GetPartsStartIndex(Avatar::PART_FACE);
  // Mystery gender gets body 56, the first of the women's clothes, while `clothes` is 0 for it, so
  // the part marked as owned below is the first men's one.
  avatar.bodyIndex_ = avatar.gender_ == Avatar::GENDER_MYSTERY ? Avatar::PARTS_NUM[Avatar::PART_CLOTHES] : clothes;
  avatar.headIndex_ = face;
  company.avatarPartList_[Avatar::PART_CLOTHES][clothes] = true;
  company.avatarPartList_[Avatar::PART_FACE][face] = true;
}

}  // namespace

Avatar::Avatar(bool isFriendsData, int saveDataVersion)
    : isFriendsData_(isFriendsData), saveDataVersion_(saveDataVersion) {
  // A friend's block brings its talent, unless it is an old one.
  if (!isFriendsData || saveDataVersion < VERSION_TALENT) type_ = GameWorld::Random(TYPE_END);
}

void Avatar::InitProfile() {
  const int questions = DataManager::GetInstance()->profileData_.Length();
  profiles_.assign(questions, -1);
  profileStrings_.assign(questions, std::string(NAME_DEFAULT));
  const Property& system = *GameWorld::GetInstance()->sysSave_;
  lastName_ = system.strs[GameWorld::SYSSAVES_AVATAR_LAST_NAME];
  firstName_ = system.strs[GameWorld::SYSSAVES_AVATAR_FIRST_NAME];
}

int Avatar::GetLvExp(int lv) { return lv * EXP_PER_LEVEL; }

// Level 1 starts at 1000 points, not at 0; the floor keeps anything below that at level 1 too.
int Avatar::GetExpLv(int exp) { return std::max(exp / EXP_PER_LEVEL, 1); }

int Avatar::GetNextExpRatio() const {
  // At level 2 with 2350 points, (2350 - 2000) * 100 / 1000 gives 35 percent. The last level has
  // no next one and shows as full.
  return GetLv() >= LV_MAX ? 100 : (exp_ - GetLvExp(GetLv())) * 100 / EXP_PER_LEVEL;
}

void Avatar::AddExpStock(int exp) {
  expStock_ += exp;
  // Each new deposit starts the step again from its first value, even while an older stock is
  // still flowing.
  expendStep_ = EXPEND_STEP_FIRST;
}

bool Avatar::UpdateExp() {
  if (expStock_ <= 0) return false;
  const int exp = std::min(expStock_, EXP_FLOW);
  expStock_ -= exp;
  const int levels = AddExp(exp);
  // Grows the step by its square in 4096ths, divided by 100: 8192 gives 16384 / 100 = 163, so 8355
  // comes next. The product needs 64 bits, since 81920 squared does not fit in an int.
  expendStep_ += static_cast<int>((std::int64_t{expendStep_} * expendStep_ >> 12) / 100);
  // Past 40960 the step jumps to 81920 and stays there, as each later growth is cut back to the
  // same value.
  if (expendStep_ > EXPEND_STEP_LEAP) expendStep_ = EXPEND_STEP_LAST;
  return levels > 0;
}

int Avatar::AddExp(int exp) {
  if (GetLv() >= LV_MAX) {
    // At the last level the gain is dropped and the experience is pinned to that level's start,
    // 999000.
    exp_ = GetLvExp(LV_MAX);
    params_[PARAM_LV] = LV_MAX;
    return 0;
  }
  exp_ += exp;
  // The level follows the experience but never falls here. At level 1, 1998 + 5 = 2003 points
  // reach level 2 and return 1; a lower result counts as 0.
  const int levels = std::max(GetExpLv() - GetLv(), 0);
  params_[PARAM_LV] += levels;
  return levels;
}

// The sum covers the whole array, so level and energy count along with the three abilities.
int Avatar::GetTotalParam() const { return std::accumulate(params_.begin(), params_.end(), 0); }

void Avatar::AddParam(int type, int value) {
  int& param = params_[type];
  // Keeps each parameter within its own range: energy 4 plus 3 stops at 5, and the level cannot go
  // below 1.
  param = std::clamp(param + value, PARAM_MIN[type], PARAM_MAX[type]);
}

bool Avatar::UseEnergy(int value) {
  // Too little energy refuses the whole cost, so nothing is taken in part.
  if (!CheckEnergy(value)) return false;
  AddParam(PARAM_ENERGY, -value);
  return true;
}

int Avatar::GetEnergyRatio() const { return params_[PARAM_ENERGY] * 100 / ENERGY_MAX; }

void Avatar::AddPlatformKnowledge(int value) {
  platformKnowledge_ = std::clamp(platformKnowledge_ + value, 0, PLATFORM_KNOWLEDGE_MAX);
}

void Avatar::ChangeType(int type) {
  if (type < 0 || type >= TYPE_END) {
    Log::Info("Avatar.changeType(): 謎type " + std::to_string(type));
    return;
  }
  type_ = type;
}

std::string Avatar::GetProfileString(int type) const {
  if (type == PROFILE_TYPE_NAME) return name_;
  if (type == PROFILE_TYPE_BIRTHDAY) {
    if (birthday_ == -1) return std::string(NAME_DEFAULT);
    return GameWorld::LT("<0>年<1>月<2>日", std::to_string(BirthYearOf(*this)) + '\t' +
                                                std::to_string(GetBirthMonth()) + '\t' +
                                                std::to_string(GetBirthDayOfMonth()));
  }
  const Array<std::string>& choices = ChoicesOf(type);
  const int choice = profiles_[type];
  // A valid index reads the text from the current table. A typed answer has -1 and, like an index
  // beyond the list, gives the stored text instead.
  return choice >= 0 && choice < choices.Length() ? choices[choice] : profileStrings_[type];
}

void Avatar::SetProfile(int type, int value) {
  if (type == PROFILE_TYPE_GENDER) {
    // gender_ must be set before the step of growth, which picks the body from it. `value` indexes
    // the row's choices directly, so it has to be a valid place in that list.
    gender_ = value;
    GrowthOneStep();
  }
  profiles_[type] = value;
  profileStrings_[type] = ProfileRow(type).choices_[value];
}

void Avatar::SetProfileString(int type, std::string text, int choice) {
  profiles_[type] = choice;
  profileStrings_[type] = std::move(text);
  ProfileRow(type).find_ = true;
}

int Avatar::GetProfileChoicesNum(int type) const { return ProfileRow(type).choices_.Length(); }

std::string Avatar::GetTalkText(int type) const {
  // The birthday uses its first text because SetBirthday records no answer in profiles_. Other
  // questions need a chosen answer first, as -1 is no valid index.
  return ProfileRow(type).texts[type == PROFILE_TYPE_BIRTHDAY ? 0 : profiles_[type]];
}

void Avatar::SetBirthday(int year, int month, int day) {
  // Packs the date into one int with 8 bits each for month and day: 1990, 4, 15 becomes 130416640
  // + 1024 + 15 = 130417679.
  birthday_ = year << 16 | month << 8 | day;
  GrowthOneStep();
}

int Avatar::GetBirthMonth() const { return birthday_ >> 8 & 0xFF; }

int Avatar::GetBirthDayOfMonth() const { return birthday_ & 0xFF; }

bool Avatar::IsBirthday() const {
  // An unset birthday of -1 unpacks to month 255 and day 255, which match no date.
  return GetBirthMonth() == GameWorld::GetMonth() && GetBirthDayOfMonth() == GameWorld::GetDay();
}

int Avatar::GetAge() {
  const JCalendar today = GameWorld::GetCalendar(GameWorld::GetInstance()->player_->GetCurrentTime());
  // The calendar counts months from 0 and the birthday from 1. The pairs compare the month first,
  // then the day.
  const std::pair date(today.Get(JCalendar::MONTH) + 1, today.Get(JCalendar::DAY_OF_MONTH));
  const bool hasHadBirthday = date >= std::pair(GetBirthMonth(), GetBirthDayOfMonth());
  // Counts the full years before this one, then adds this year's birthday if it has come: born on
  // 15 April 1990, the age on 14 April 2010 is 19 + 0, and a day later 19 + 1.
  age_ = std::max(today.Get(JCalendar::YEAR) - BirthYearOf(*this) - 1, 0) + hasHadBirthday;
  return age_;
}

std::string Avatar::GetAgeString() { return birthday_ == -1 ? std::string(NAME_DEFAULT) : std::to_string(GetAge()); }

void Avatar::GrowthOneStep() {
  // The group stops at adult, so a further call runs the adult part below again.
  ageGroup_ = std::min(ageGroup_ + 1, AGE_GROUP_ADULT);
  if (ageGroup_ == AGE_GROUP_CHILD) {
    bodyIndex_ = gender_ + 1;
    return;
  }
  Player& company = *GameWorld::GetInstance()->player_;
  DressAsAdult(*this, company);
  const auto isPresident = [](const HelperData* helper) { return helper->Check(HelperData::FLAG_PRESIDENT); };
  if (HelperData* helper = DataManager::GetInstance()->helperData_.FindIf(isPresident)) {
    company.AddHelper(helper);
    company.AddMenu(Player::MENU_HELPER);
  }
}

int Avatar::GetPartsStartIndex(int partType) const { return gender_ == GENDER_FEMALE ? PARTS_NUM.at(partType) : 0; }

void Avatar::AddHistory(int age, int historyDataId, int answerId) {
  const bool isChoice = answerId != HistoryData::FREE_ANSWER;
  // A typed answer is stored as its index in freeAnswerStrList_, so the size must be read before
  // the text is appended.
  const int answer = isChoice ? answerId : freeAnswerStrList_.Size();
  if (!isChoice) freeAnswerStrList_.AddElement(freeAnswerStr_);
  int position = 0;
  while (position < history_.Size() && history_.ElementAt(position)[HISTORY_AGE] > age) ++position;
  history_.InsertElementAt({age, historyDataId, answer, isChoice}, position);
}

std::string Avatar::GetFreeAnswerStrAt(int index) const { return freeAnswerStrList_.ElementAt(index); }
