/*
 * Answers questions about the date and hour of the company's clock. The getters without an
 * argument each build a new calendar: GetTime reads the player's clock, and GetCalendar puts that
 * time into the zone from GetTimeZone. A caller that needs several fields of one moment should
 * take one calendar and read them all from it. Without a company GetTime gives -1, which
 * GetCalendar turns into 0, so the getters then describe the start of 1970 instead of failing.
 */
#include "game/data/GameCalendar.h"

#include <cmath>

#include "framework/language/Language.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/time/ClockTime.h"
#include "game/data/GameWorld.h"
#include "game/model/company/Player.h"

namespace {

constexpr int EVENING_HOUR = 12, NIGHT_HOUR = 19;
// Only the displayed word uses this hour; the conditions use DAY_START_HOUR. At 5 o'clock
// GetGameTimeZone says morning while GetGameTimeZoneStr still gives the word for night.
constexpr int MORNING_WORD_HOUR = 6;
constexpr std::int64_t END_OF_TIME = 250'000'000'000'000;  // in the year 9892; no date may reach 10000

constexpr std::array WEEKDAY_WORDS{"日", "月", "火", "水", "木", "金", "土"};
constexpr std::array BAND_WORDS{"朝", "夕", "夜"};

struct DateTerm {
  static constexpr int ANY_BAND = -1;
  int firstDay, dayCount;  // weekdays, which may wrap from Saturday to Sunday
  int band = ANY_BAND;
};

// In the order of DATE_TERM_STRS.
constexpr std::array<DateTerm, GameCalendar::DATE_TERM_STRS.size()> DATE_TERMS{{
    {JCalendar::MONDAY, 3},
    {JCalendar::THURSDAY, 2},
    {JCalendar::MONDAY, 5},
    {JCalendar::SATURDAY, 2},
    {JCalendar::SUNDAY, 7, GameCalendar::TIME_ZONE_MORNING},
    {JCalendar::SUNDAY, 7, GameCalendar::TIME_ZONE_EVENING},
    {JCalendar::SUNDAY, 7, GameCalendar::TIME_ZONE_NIGHT},
    {JCalendar::SUNDAY, 7},
    {JCalendar::SUNDAY, 1},
    {JCalendar::MONDAY, 1},
    {JCalendar::TUESDAY, 1},
    {JCalendar::WEDNESDAY, 1},
    {JCalendar::THURSDAY, 1},
    {JCalendar::FRIDAY, 1},
    {JCalendar::SATURDAY, 1},
}};

// Night wraps around midnight, so both of its ends are tested first. With a morning hour of 4,
// hour 3 is night, 4 to 11 morning, 12 to 18 evening, and 19 night again.
int BandOf(const JCalendar& calendar, int morningHour) {
  const int hour = calendar.Get(JCalendar::HOUR_OF_DAY);
  if (hour < morningHour || hour >= NIGHT_HOUR) return GameCalendar::TIME_ZONE_NIGHT;
  return hour < EVENING_HOUR ? GameCalendar::TIME_ZONE_MORNING : GameCalendar::TIME_ZONE_EVENING;
}

JCalendar CompanyCalendar() { return GameCalendar::GetCalendar(GameCalendar::GetTime()); }

}  // namespace

std::int64_t GameCalendar::GetTime() {
  const Ref<Player>& player = GameWorld::GetInstance()->player_;
  return player ? player->GetCurrentTime() : -1;
}

int GameCalendar::GetYear() { return CompanyCalendar().Get(JCalendar::YEAR); }

int GameCalendar::GetMonth() { return CompanyCalendar().Get(JCalendar::MONTH) + 1; }

int GameCalendar::GetDay() { return CompanyCalendar().Get(JCalendar::DAY_OF_MONTH); }

int GameCalendar::GetHour() { return CompanyCalendar().Get(JCalendar::HOUR_OF_DAY); }

int GameCalendar::GetMinute() { return CompanyCalendar().Get(JCalendar::MINUTE); }

int GameCalendar::GetSecond() { return CompanyCalendar().Get(JCalendar::SECOND); }

int GameCalendar::GetDayOfWeek() { return CompanyCalendar().Get(JCalendar::DAY_OF_WEEK); }

int GameCalendar::GetGameTimeZone() { return GetGameTimeZone(CompanyCalendar()); }

int GameCalendar::GetGameTimeZone(const JCalendar& cal) { return BandOf(cal, DAY_START_HOUR); }

std::string GameCalendar::GetDayOfWeekStr() { return GetDayOfWeekStr(CompanyCalendar()); }

std::string GameCalendar::GetDayOfWeekStr(const JCalendar& cal) {
  return Language::LT(WEEKDAY_WORDS.at(cal.Get(JCalendar::DAY_OF_WEEK) - JCalendar::SUNDAY));
}

std::string GameCalendar::GetGameTimeZoneStr(const JCalendar& cal) {
  return Language::LT(BAND_WORDS.at(BandOf(cal, MORNING_WORD_HOUR)));
}

bool GameCalendar::CheckDateTerms(int terms) { return CheckDateTerms(terms, CompanyCalendar()); }

// `terms` is an index into DATE_TERMS, and one outside it never holds. A term with a band needs
// both the band and the weekday to match.
bool GameCalendar::CheckDateTerms(int terms, const JCalendar& cal) {
  if (terms < 0 || terms >= std::ssize(DATE_TERMS)) return false;
  const DateTerm& term = DATE_TERMS[terms];
  if (term.band != DateTerm::ANY_BAND && term.band != GetGameTimeZone(cal)) return false;
  // Counts the days since the term's first day; adding 7 keeps the remainder from going negative.
  // For the weekend term Sunday gives (-6 + 7) % 7 = 1, below 2, so it holds; Monday gives 2 and
  // doesn't.
  return (cal.Get(JCalendar::DAY_OF_WEEK) - term.firstDay + 7) % 7 < term.dayCount;
}

bool GameCalendar::Comp(std::int64_t num1, int sign, std::int64_t num2) {
  const std::array answers{(num1 < num2), (num1 <= num2), (num1 >= num2), (num1 > num2), num1 == num2, num1 != num2};
  return sign >= 0 && sign < std::ssize(answers) && answers[sign];
}

JTimeZone GameCalendar::GetTimeZone() {
  // Fixed by the first call, so a change of the device's zone while the program runs doesn't shift
  // the hours.
  static const JTimeZone zone = JTimeZone::GetDefault();
  if (!GameWorld::Exists() || !GameWorld::GetInstance()->sysSave_) return zone;

  // A reference into the system save: the name is noted in memory and reaches the disk with a
  // later SaveSystem. It is never read back as the zone.
  std::string& noted = GameWorld::GetInstance()->sysSave_->strs[GameWorld::SYSSAVES_TIME_ZONE];
  if (noted.empty()) {
    noted = zone.GetID();
    if (Config::DEBUG) Log::Info("---- time zone=" + noted + " -----");
  }
  return zone;
}

JCalendar GameCalendar::GetCalendar(std::int64_t ms) {
  JCalendar calendar(GetTimeZone());
  calendar.SetTimeInMillis(ms >= 0 && ms < END_OF_TIME ? ms : 0);
  return calendar;
}

JCalendar GameCalendar::GetNextDay4Hour(std::int64_t milltime) {
  JCalendar calendar = GetCalendar(milltime);
  // At 3:00 on the 5th the next start is 4:00 on the 5th; at exactly 4:00 it is already that of
  // the 6th. Adding a day, not raising the day's number, carries over the end of a month.
  if (calendar.Get(JCalendar::HOUR_OF_DAY) >= DAY_START_HOUR) calendar.Add(JCalendar::DAY_OF_MONTH, 1);
  calendar.Set(JCalendar::HOUR_OF_DAY, DAY_START_HOUR);
  calendar.Set(JCalendar::MINUTE, 0);
  calendar.Set(JCalendar::SECOND, 0);
  return calendar;
}

std::int64_t GameCalendar::GetNextDay4HourSec(std::int64_t milltime) {
  return (GetNextDay4Hour(milltime).GetTimeInMillis() - ClockTime::GetTime()) / 1000;
}

float GameCalendar::Log10(float value) {
  // Near 1, ln s is about 2 (s - 1) / (s + 1); each square root halves the logarithm.
  constexpr int roots = 15;
  // Turns the natural logarithm into the decimal one. A value of 1 gives exactly 0, and 0 gives
  // about -28462 instead of minus infinity.
  constexpr double ln10 = 2.302585092994046;
  double s = value;
  for (int i = 0; i < roots; ++i) s = std::sqrt(s);
  return static_cast<float>(((s - 1) + (s - 1)) * (1 << roots) / (s + 1) / ln10);
}

double GameCalendar::Pow(int x, int y) {
  int power = 1;
  for (int i = 0; i < y; ++i) power *= x;
  return power;
}
