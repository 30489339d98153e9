#pragma once

#include <string>

#include "localservice/Dice.h"
#include "localservice/Settings.h"

namespace localservice {

/// A made-up player. Nothing of one is stored, since all follows from the id: 1LLLvv, with the president's start level
/// LLL and the variant vv.
class Person {
 public:
  static constexpr int LEAST_LEVEL = 1, MOST_LEVEL = 999, VARIANTS = 100;

  static bool Exists(int id) { return id >= Of(LEAST_LEVEL, 0).id_ && id <= Of(MOST_LEVEL, VARIANTS - 1).id_; }
  explicit Person(int id) : id_(id) {}
  static Person Of(int level, int variant) { return Person(ID_BASE + level * VARIANTS + variant); }

  int Id() const { return id_; }
  int StartLevel() const { return (id_ - ID_BASE) / VARIANTS; }
  int Variant() const { return id_ % VARIANTS; }
  std::string Nickname(bool japanese) const;
  std::string CompanyName(bool japanese) const;
  /// President and leader as the game publishes them, before they are sealed.
  std::string Profile(int level, bool japanese, const MasterData& master) const;

  /// Each trait has random numbers of its own, which are the same every time.
  enum class Trait { Name, Company, Looks, Leader, Pace, LastStart, Gifts, Visits };
  Dice DiceFor(Trait trait, std::int64_t period = 0) const { return {id_, static_cast<int>(trait), period}; }

 private:
  static constexpr int ID_BASE = 100'000;

  /// 0: a man, 1: a woman.
  int Gender() const { return DiceFor(Trait::Name).Between(0, 1); }
  std::string President(int level, bool japanese, int questions) const;
  std::string Leader(const MasterData& master) const;

  int id_;
};

}  // namespace localservice
