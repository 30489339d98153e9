#include "localservice/world/World.h"

#include <algorithm>

#include "framework/runtime/text/StringUtil.h"
#include "localservice/world/Sealing.h"

namespace localservice {
namespace {

constexpr int STRANGER_LEVEL_SPREAD = 5, RIVALS = 30;
/// The game offers only rows of this edition as partners.
constexpr int ROW_EDITION = 2;
constexpr int GIFT_HELD = 2;
/// The row of the visitors' list, where the level stands for the company's years.
constexpr int VISITOR_ROW = 1;

constexpr std::int64_t ANSWER_DELAY = 60 * SECOND, APPLICANT_INTERVAL = 2 * DAY;
constexpr int MINUTES_BEFORE_APPLICANTS = 5, MOST_APPLICANTS = 3;  // counted in the open office only: an hour of play
constexpr int MINUTES_PER_LEVEL = 30, LEAST_DAILY_MINUTES = 20, MOST_DAILY_MINUTES = 90;

}  // namespace

// Who is there

std::vector<int> World::MeetStrangers(int leastLevel, int mostLevel, int count) {
  leastLevel = std::max(leastLevel, Person::LEAST_LEVEL);
  mostLevel = std::min(mostLevel, Person::MOST_LEVEL);
  if (leastLevel > mostLevel) return {};
  const int perLevel = 1 + count / (mostLevel - leastLevel + 1);

  std::vector<int> ids;
  for (int level = leastLevel; level <= mostLevel; ++level) {
    const int first = player_.dice.Between(0, Person::VARIANTS - 1);
    for (int step = 0, found = 0; step < Person::VARIANTS && found < perLevel; ++step) {
      const int id = Person::Of(level, (first + step) % Person::VARIANTS).Id();
      if (call_.state.accounts.contains(id) || player_.RelationTo(id).state != Relation::STRANGER) continue;
      ids.push_back(id);
      ++found;
    }
  }
  return ids;
}

Person World::MeetStranger() {
  const int level = std::clamp(player_.Published(Column::LEVEL), Person::LEAST_LEVEL, Person::MOST_LEVEL);
  const std::vector<int> ids = MeetStrangers(level - STRANGER_LEVEL_SPREAD, level + STRANGER_LEVEL_SPREAD, 1);
  if (ids.empty()) throw InvalidOperationException("no stranger is left");
  return Person(player_.dice.Pick(ids));
}

std::vector<int> World::Rivals() {
  std::vector<int> ids;
  for (int level = 1; level <= RIVALS; ++level) ids.push_back(Person::Of(level, level).Id());
  return ids;
}

std::optional<Row> World::RowOf(const Person& person, int number) const {
  if (number != Account::MAIN_ROW && number != VISITOR_ROW) return std::nullopt;
  // A friend keeps pace with the player. Until the service knows how far that is, the game keeps what it has of them.
  const bool isFriend = player_.RelationTo(person.Id()).state == Relation::FRIEND;
  if (number == Account::MAIN_ROW && isFriend && !player_.rows.contains(Account::MAIN_ROW)) return std::nullopt;
  Row row = number == VISITOR_ROW ? VisitorRow(person) : MainRow(person);
  row.Set(Column::COMPANY, person.CompanyName(call_.request.IsJapanese()));
  row.Set(Column::IS_ALIVE, "1");
  return row;
}

// Friends keep pace with the player, each by a lead or a lag of their own: what their jobs can find depends on it.
Row World::MainRow(const Person& person) const {
  int level = person.StartLevel();
  if (player_.RelationTo(person.Id()).state == Relation::FRIEND) {
    const int lead = person.Variant() % 30 - 10;
    level = std::max(level + DaysOfFriendship(person), player_.Published(Column::LEVEL) + lead);
    level = std::min(level, Person::MOST_LEVEL);
  }
  const int rankLead = person.Variant() % 11 - 5;

  Row row;
  row.Set(Column::LEVEL, level);
  row.Set(Column::RANK, std::max(1, player_.Published(Column::RANK) + rankLead));
  row.Set(Column::EDITION, ROW_EDITION);
  for (const char* column : {Column::MEETING_FAVOURS, Column::JOB_FAVOURS, Column::MAIL_COUNT}) row.Set(column, "0");
  int held = GiftsHeld(person);
  for (const char* slot : Column::GIFTS) row.Set(slot, held-- > 0 ? GIFT_HELD : 0);
  row.Set(Column::PROFILE, SealProfile(person.Profile(level, call_.request.IsJapanese(), call_.settings.masterData())));
  return row;
}

// Its columns are the year; the visits; and year, month, week and money.
Row World::VisitorRow(const Person& person) const {
  Dice dice = person.DiceFor(Person::Trait::Visits);
  const int year = person.StartLevel();
  const int visits = dice.Between(0, 10 * year);
  const int month = dice.Between(0, 11);
  const int money = year * dice.Between(10'000, 200'000);

  Row row;
  row.Set("v0", year);
  row.Set("v1", visits);
  row.Set("s1", StringUtil::Join(",", year, month, 0, money));
  return row;
}

int World::DaysOfFriendship(const Person& person) const {
  const Relation relation = player_.RelationTo(person.Id());
  return relation.state == Relation::FRIEND && now_ > relation.since ? static_cast<int>((now_ - relation.since) / DAY)
                                                                     : 0;
}

int World::MinutesPlayed(const Person& person) const {
  const int daily = person.DiceFor(Person::Trait::Pace).Between(LEAST_DAILY_MINUTES, MOST_DAILY_MINUTES);
  return person.StartLevel() * MINUTES_PER_LEVEL + (1 + DaysOfFriendship(person)) * daily;
}

// Everybody plays once a day, at a time of his own.
std::int64_t World::LastStart(const Person& person) const {
  const std::int64_t timeOfDay = person.DiceFor(Person::Trait::LastStart).Between(0, DAY / MINUTE - 1) * MINUTE;
  return now_ - (now_ - timeOfDay) % DAY;
}

// Friendship

void World::UpdateRelations() {
  // After the clock was set back, waits begin now instead of lasting until it has caught up. A friendship keeps its
  // beginning, from which the friend's level grows: the clock may be wrong just now.
  for (Relation& relation : player_.relations) {
    if (relation.state != Relation::FRIEND) relation.since = std::min(relation.since, now_);
  }
  dealings_.lastApplicant = std::min(dealings_.lastApplicant, now_);
  AcceptApplications();
  SendApplicants();
}

void World::AcceptApplications() {
  for (const Relation& asked : player_.Relations(Relation::ASKED)) {
    if (std::ssize(player_.Relations(Relation::FRIEND)) >= MOST_FRIENDS) return;
    if (now_ - asked.since >= ANSWER_DELAY) player_.Relate(asked.id, Relation::FRIEND, now_);
  }
}

void World::SendApplicants() {
  if (player_.minutes < MINUTES_BEFORE_APPLICANTS) return;
  std::int64_t due = dealings_.lastApplicant == NEVER ? 1 : (now_ - dealings_.lastApplicant) / APPLICANT_INTERVAL;
  if (due == 0) return;
  dealings_.lastApplicant = now_;
  if (std::ssize(player_.Relations(Relation::FRIEND)) >= MOST_FRIENDS) return;
  for (; due > 0 && std::ssize(player_.Relations(Relation::APPLICANT)) < MOST_APPLICANTS; --due) {
    player_.Relate(MeetStranger().Id(), Relation::APPLICANT, now_);
  }
}

}  // namespace localservice
