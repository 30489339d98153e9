// Gifts, favours and mail.
#include <algorithm>
#include <utility>

#include "localservice/world/Sealing.h"
#include "localservice/world/World.h"

namespace localservice {
namespace {

constexpr std::int64_t GIFT_INTERVAL = 20 * HOUR, FAVOUR_INTERVAL = 8 * HOUR, LETTER_INTERVAL = DAY;
constexpr int GIFT_WAITING = 1, MOST_GIFTS_AT_WEEK_START = 2;
/// The game pays for no more of a kind.
constexpr int MOST_FAVOURS = 10;
constexpr int MOST_MAILS = 10, JOBS_PER_THANKS = 3;
/// Longer absences would fill every limit anyway.
constexpr std::int64_t MOST_INTERVALS = 100;

constexpr int GIFT_WORD = -1;
constexpr int WORDS_HELLO = 0, WORDS_CHAT = 2, WORDS_GOODBYE = 3, WORDS_JOY = 4, WORDS_THANKS = 8;

/// How many intervals, counted from `start`, have ended after `last`. Looking often therefore loses nothing. A start
/// that lies ahead comes from a clock that was wrong, and only tells when the intervals end.
int IntervalsEnded(std::int64_t start, std::int64_t interval, std::int64_t last, std::int64_t now) {
  if (start > now && last == NEVER) return 0;
  const std::int64_t from = start > now ? last : std::max(last, start);
  // Subtracting two counts from the same start keeps the boundaries fixed, however often one
  // looks. With intervals of 8 hours, a last look at hour 7 and one at hour 17 give 2 - 0 = 2,
  // though just 10 hours lie between.
  const std::int64_t ended = (now - start) / interval - (from - start) / interval;
  return static_cast<int>(std::clamp<std::int64_t>(ended, 0, MOST_INTERVALS));
}

int FilledGiftSlots(const Row& row) {
  return static_cast<int>(std::ranges::count_if(Column::GIFTS, [&](const char* slot) { return row.Number(slot) > 0; }));
}

void PostMail(Row& row, int sender, const Array<int>& words) {
  row.Append(Column::MAIL, SealMail(sender, words));
  row.Set(Column::MAIL_COUNT, row.Number(Column::MAIL_COUNT) + 1);
}

}  // namespace

// Does nothing until the player has a main row. Gifts go first: one may post a mail, which then
// counts towards the limit that letters in the same request must respect.
void World::Deliver(const std::set<std::string>& columns) {
  if (!player_.rows.contains(Account::MAIN_ROW)) return;
  Row& row = player_.rows.at(Account::MAIN_ROW);
  if (columns.contains(Column::GIFTS[0])) DeliverGift(row);
  if (columns.contains(Column::MEETING_FAVOURS)) DeliverFavours(row);
  if (columns.contains(Column::MAIL)) DeliverMail(row);
}

void World::NoteFavour(const Person& person, const Row& change) {
  const bool isGift = FilledGiftSlots(change) > 0;
  if (isGift) {
    // The exchange stores the current week and returns the previous one, so the counts are cleared
    // by the first gift of a new week. giftsSent is not cleared here, since it adds to what the
    // player is due.
    if (std::exchange(dealings_.giftWeek, WeekOf(now_)) != WeekOf(now_)) dealings_.giftsOfWeek.clear();
    ++dealings_.giftsOfWeek[person.Id()];
    ++dealings_.giftsSent;
  }
  // The game knows no other sender's name.
  if (player_.RelationTo(person.Id()).state != Relation::FRIEND) return;
  // A gift earns thanks for certain, a job favour one time in three. The letter is queued here and
  // written by DeliverMail.
  const bool thanks = isGift || (change.Number(Column::JOB_FAVOURS) > 0 && player_.dice.OneIn(JOBS_PER_THANKS));
  if (thanks && std::ssize(dealings_.thanksOwed) < MOST_MAILS) dealings_.thanksOwed.push_back(person.Id());
}

// A published rank below the earlier one, with no gift slot filled, is taken as a new game: the
// wait for the next gift ends, and gifts sent before no longer add to those due.
void World::NoteUpload(int rankBefore) {
  if (!player_.rows.contains(Account::MAIN_ROW) || player_.Published(Column::RANK) >= rankBefore) return;
  if (FilledGiftSlots(player_.rows.at(Account::MAIN_ROW)) > 0) return;
  dealings_.lastGift = NEVER;
  dealings_.giftsSent = 0;
}

// Gifts

int World::GiftsHeld(const Person& person) const {
  const int week = WeekOf(now_);
  // Drawn from the person and the week, so repeated reads within a week agree. A draw of 2 and one
  // gift from the player make 3.
  const int fromOthers = person.DiceFor(Person::Trait::Gifts, week).Between(0, MOST_GIFTS_AT_WEEK_START);
  const bool gotSome = dealings_.giftWeek == week && dealings_.giftsOfWeek.contains(person.Id());
  return fromOthers + (gotSome ? dealings_.giftsOfWeek.at(person.Id()) : 0);
}

// A total to compare with the filled slots, not what is still missing. With ranks 5, 10 and 20
// needed, rank 12 and one gift sent give 2 + 1 = 3.
int World::GiftsDue() const {
  const auto isReached = [rank = player_.Published(Column::RANK)](int needed) { return rank >= needed; };
  return static_cast<int>(std::ranges::count_if(call_.settings.giftRanks, isReached)) + dealings_.giftsSent;
}

// It needs no friend: each gift opens a floor, and a player who never applies to anybody would be stuck on two.
void World::DeliverGift(Row& row) {
  // If the clock was set back, the wait starts from now instead of lasting until the old time is
  // reached again.
  dealings_.lastGift = std::min(dealings_.lastGift, now_);
  const auto slot = std::ranges::find_if(Column::GIFTS, [&](const char* each) { return row.Number(each) <= 0; });
  if (slot == Column::GIFTS.end() || FilledGiftSlots(row) >= GiftsDue()) return;
  if (now_ - dealings_.lastGift < GIFT_INTERVAL) return;

  row.Set(*slot, GIFT_WAITING);
  dealings_.lastGift = now_;
  // Without a friend the gift still arrives, just with no mail to announce it.
  const std::vector<Relation> friends = player_.Relations(Relation::FRIEND);
  if (!friends.empty()) PostMail(row, player_.dice.Pick(friends).id, {GIFT_WORD});
}

// Favours and mail

void World::DeliverFavours(Row& row) {
  for (const Relation& each : player_.Relations(Relation::FRIEND)) {
    for (int left = IntervalsEnded(each.since, FAVOUR_INTERVAL, dealings_.lastFavours, now_); left > 0; --left) {
      // Half of the intervals bring nothing, and the rest are split evenly between the two kinds.
      // What exceeds a kind's limit is dropped.
      if (!player_.dice.OneIn(2)) continue;
      const char* const kind = player_.dice.OneIn(2) ? Column::MEETING_FAVOURS : Column::JOB_FAVOURS;
      if (row.Number(kind) < MOST_FAVOURS) row.Set(kind, row.Number(kind) + 1);
    }
  }
  // Shared by all friends, so it may change only after the loop; set earlier, it would leave the
  // later friends with no intervals.
  dealings_.lastFavours = now_;
}

void World::DeliverMail(Row& row) {
  // Thanks go before chat so that they get the room left in the box. The exchange empties the
  // queue, so thanks that find the box full are not tried again.
  for (const int sender : std::exchange(dealings_.thanksOwed, {})) PostLetter(row, sender, {WORDS_THANKS});

  const std::vector<Relation> friends = player_.Relations(Relation::FRIEND);
  if (friends.empty()) return;
  // The longest-listed friend's start sets the rhythm for the whole group: one letter per
  // interval, from a friend drawn at random.
  for (int left = IntervalsEnded(friends.front().since, LETTER_INTERVAL, dealings_.lastMail, now_); left > 0; --left) {
    const int sender = player_.dice.Pick(friends).id;
    PostLetter(row, sender, {WORDS_CHAT, WORDS_JOY});
  }
  dealings_.lastMail = now_;
}

void World::PostLetter(Row& row, int sender, const Array<int>& groups) {
  if (row.Number(Column::MAIL_COUNT) >= MOST_MAILS) return;
  // A local copy, because words are erased from it as they are used; this keeps a word from being
  // drawn twice from its group in one letter.
  MasterData master = call_.settings.masterData();
  Array<int> words;
  const auto addWordOf = [&](int group) {
    Array<int>& unused = master.mailWords[group];
    if (unused.empty()) return;
    words.push_back(player_.dice.Pick(unused));
    std::erase(unused, words.back());
  };
  addWordOf(WORDS_HELLO);
  for (int left = player_.dice.Between(1, 2); left > 0; --left) addWordOf(player_.dice.Pick(groups));
  addWordOf(WORDS_GOODBYE);
  if (!words.empty()) PostMail(row, sender, words);
}

}  // namespace localservice
