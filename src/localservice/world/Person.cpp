#include "localservice/world/Person.h"

#include <algorithm>

#include "localservice/Wire.h"
#include "localservice/world/Names.h"

namespace localservice {
namespace {

constexpr int PROFILE_VERSION = 102;
constexpr int HEADS_PER_GENDER = 84, BODIES_PER_GENDER = 56, TALENTS = 6;
/// Platform knowledge from 0 to 23 gives one, two or three contents for a job, equally often.
constexpr int KNOWLEDGE_STEPS = 24;
constexpr int GENDER_QUESTION = 1, UNANSWERED = -1, NO_PART = -1, ADULT = 2, FULL_ENERGY = 5;
constexpr int EXP_PER_LEVEL = 1000, EXP_FIRST_STEP = 8192;
constexpr int LEVELS_PER_LEADER_LEVEL = 10, STAFF_VALUES = 6;
/// The year in which the presidents' ages are right; the game works them out anew from the birthdays.
constexpr int AGE_YEAR = 2025;

/// The byte that says that it is not null, and the count.
std::string ArrayHead(int count) { return '\0' + Int32s({count}); }

}  // namespace

std::string Person::Nickname(bool japanese) const {
  Dice dice = DiceFor(Trait::Name, 1);
  return std::string(dice.Pick(NICKNAMES[Gender()]).In(japanese));
}

std::string Person::CompanyName(bool japanese) const {
  Dice dice = DiceFor(Trait::Company);
  const Name head = dice.Pick(COMPANY_HEADS);
  const Name tail = dice.Pick(COMPANY_TAILS);
  return std::string(head.In(japanese)).append(tail.In(japanese));
}

std::string Person::Profile(int level, bool japanese, const MasterData& master) const {
  return Int32s({PROFILE_VERSION}) + President(level, japanese, master.profileQuestions) + Leader(master);
}

// The form of Avatar::Serialize.
std::string Person::President(int level, bool japanese, int questions) const {
  Dice dice = DiceFor(Trait::Looks);
  const int head = Gender() * HEADS_PER_GENDER + dice.Between(0, HEADS_PER_GENDER - 1);
  const int body = Gender() * BODIES_PER_GENDER + dice.Between(0, BODIES_PER_GENDER - 1);
  const int age = dice.Between(20, 60);
  const int month = dice.Between(1, 12);
  const int day = dice.Between(1, 28);
  // Each grows as a real president's does by levels alone, from a start of its own.
  const int charisma = 3 * level + dice.Between(10, 40);
  const int intelligence = 5 * level + dice.Between(10, 40);
  const int stamina = 2 * level + dice.Between(10, 40);

  std::string block = Int32s({head, body, NO_PART, NO_PART});
  block += ArrayHead(5) + Int32s({level, charisma, intelligence, stamina, FULL_ENERGY});
  block += ArrayHead(questions);
  for (int question = 0; question < questions; ++question) {
    block += Int32s({question == GENDER_QUESTION ? Gender() : UNANSWERED});
  }
  block += Int32s({age, (AGE_YEAR - age) << 16 | month << 8 | day, level * EXP_PER_LEVEL, 0, EXP_FIRST_STEP});
  block += Int32s({0, Gender(), ADULT, 0});  // no history, and no free answers
  return block + Int32s({Variant() % KNOWLEDGE_STEPS}) + Block(Nickname(japanese)) + Int32s({Variant() % TALENTS});
}

// The form of Staff::SerializeLeaderData: no mastered jobs, no bonuses from items, no plans so far.
std::string Person::Leader(const MasterData& master) const {
  if (master.leaders.empty()) return {};
  const MasterData::Leader leader = DiceFor(Trait::Leader).Pick(master.leaders);
  const int level = std::min(1 + StartLevel() / LEVELS_PER_LEADER_LEVEL, leader.maxLevel);
  return Int32s({leader.staffId, level, leader.jobId, 0, STAFF_VALUES, 0, 0, 0, 0, 0, 0, 0});
}

}  // namespace localservice
