/*
 * Runs one timed activity of the president: CheckTerms decides whether it is on offer, Start sets
 * the clock, Update counts it down, and DecideResult fixes the outcome that IsSuccess reports.
 * Start and Update neither draw that outcome nor raise the completion counts.
 */
#include "game/data/tables/people/ScheduleData.h"

#include <algorithm>

#include "game/data/SaveContext.h"
#include "game/data/tables/RowSupport.h"
#include "game/data/tables/StringArrayStream.h"
#include "game/model/company/Player.h"
#include "game/screens/toolkit/Lib.h"

namespace {

constexpr int VERSION_SCHEDULE_RESULT = 2;
// The chance of success in percent, when an activity asks for anything.
constexpr int SUCCESS_RATE_MIN = 50, SUCCESS_RATE_MAX = 90;

}  // namespace

void ScheduleData::Load(StringArrayStream& columns) {
  columns.Read(id_, name_, time_, costType_, cost_, params_, exp_, icon_, meal_, terms_, bgType_, execNum_, termParams_,
               flag_);
  // Sized first, because the loop reads one column into each slot.
  talkTexts_ = Array<Array<std::string>>(TEXT_TYPE_END);
  for (Array<std::string>& texts : talkTexts_) columns.Read(texts);
}

void ScheduleData::NewGame() {
  reamingTime_ = 0;
  completeNum_ = successNum_ = 0;
  success_ = false;
}

void ScheduleData::Serialize(SaveWriter& out) const {
  out.WriteLong(reamingTime_);
  out.WriteInt(completeNum_);
  out.WriteMark(IsSuccess());
  out.WriteInt(successNum_);
}

void ScheduleData::Deserialize(SaveReader& in) {
  reamingTime_ = in.ReadLong();
  completeNum_ = in.ReadInt();
  // Older saves hold no result; reading on would consume the data that follows.
  if (in.Version() < VERSION_SCHEDULE_RESULT) return;
  success_ = in.ReadMark();
  successNum_ = in.ReadInt();
}

bool ScheduleData::CheckTerms() const {
  if (execNum_ != -1 && completeNum_ >= execNum_) return false;
  switch (terms_[TERMS_TERM]) {
    case TERMS_NONE:
      return true;
    case TERMS_RANK:
      // An upper limit: a value of 10 admits rank 10 but not 11.
      return rows::Company().rank_ <= terms_[TERMS_VALUE];
    case TERMS_DATE:
      return GameWorld::CheckDateTerms(terms_[TERMS_VALUE]);
    default:
      return false;
  }
}

void ScheduleData::DecideResult(std::span<const int> params) {
  const int required = static_cast<int>(std::ranges::count_if(termParams_, [](int need) { return need > 0; }));
  if (required == 0) {
    success_ = true;
    rows::Trace("成功率 = 100%");
    return;
  }

  const int share = 100 / required;
  rows::Trace("ﾊﾟﾗﾒｰﾀ１つ当たりの最大成功率 = ", share);
  int rate = 0;
  for (int i = 0; i < std::ssize(params); ++i) {
    // Skips what isn't asked, which also avoids a division by zero. termParams_ must be at least
    // as long as params.
    if (termParams_[i] <= 0) continue;
    // With three demands the share is 33. Having 30 of 40 gives 75 percent, which adds 33 * 75 /
    // 100 = 24. Meeting all three exactly gives 99, cut to 90 below.
    const int part = std::clamp(share * (params[i] * 100 / termParams_[i]) / 100, 0, 100);
    rows::Trace("ﾊﾟﾗﾒｰﾀ[", i, "]の成功率 = ", part);
    rate += part;
  }
  rate = std::clamp(rate, SUCCESS_RATE_MIN, SUCCESS_RATE_MAX);
  rows::Trace("成功率 = ", rate, "%");

  const int draw = Lib::Random(101);
  success_ = draw <= rate;
  rows::Trace("結果 = ", IsSuccess() ? "成功" : "失敗");
}

void ScheduleData::Start() {
  reamingTime_ = time_ * 1000;
  BitOff(FLAG_COMPLETE);
}

bool ScheduleData::Update(std::int64_t elapsedTime) {
  const std::int64_t left = reamingTime_ - elapsedTime;
  reamingTime_ = std::max<std::int64_t>(left, 0);
  // Strictly below zero: with 100 ms left, a step of 100 stores 0 and returns false, and a next
  // step of 16 returns true.
  return left < 0;
}

int ScheduleData::GetChangeAvatarType() const {
  for (int type = 0; type < TYPE_CHANGE_FLAG_LIST.Length(); ++type) {
    // The position in the list is the type, so the lowest one wins if several flags are set.
    if (Check(TYPE_CHANGE_FLAG_LIST[type])) return type;
  }
  return -1;
}
