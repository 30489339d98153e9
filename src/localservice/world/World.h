#pragma once

#include <optional>
#include <set>
#include <string>
#include <vector>

#include "localservice/Call.h"
#include "localservice/world/Person.h"

namespace localservice {

/// The made-up players as the caller meets them. They do nothing between requests: what time has brought is worked
/// out when the caller looks.
class World {
 public:
  /// The game's limit, which the made-up players respect too.
  static constexpr int MOST_FRIENDS = 10;

  explicit World(Call& call) : call_(call), player_(call.Caller()), dealings_(player_.dealings), now_(call.now) {}

  // Who is there
  /// At least `count` ids, spread over these levels; others each time.
  std::vector<int> MeetStrangers(int leastLevel, int mostLevel, int count);
  /// One near the player's level.
  Person MeetStranger();
  /// Those who stand in the table's rankings.
  static std::vector<int> Rivals();
  /// None for a number that nobody has.
  std::optional<Row> RowOf(const Person& person, int number) const;
  int MinutesPlayed(const Person& person) const;
  std::int64_t LastStart(const Person& person) const;

  // Friendship
  /// Those who were asked say yes, and new applicants come.
  void UpdateRelations();

  // Gifts, favours and mail (WorldDeliveries.cpp)
  /// Puts into the player's row what is due in the columns that are being read. The game clears these columns right
  /// after reading them, so what came at any other time could be lost.
  void Deliver(const std::set<std::string>& columns);
  /// `change` is what the player wrote to the person's row, applied to an empty one.
  void NoteFavour(const Person& person, const Row& change);
  /// The player may have begun a new game.
  void NoteUpload(int rankBefore);

 private:
  int DaysOfFriendship(const Person& person) const;
  Row MainRow(const Person& person) const;
  Row VisitorRow(const Person& person) const;
  void AcceptApplications();
  void SendApplicants();

  int GiftsHeld(const Person& person) const;
  int GiftsDue() const;
  void DeliverGift(Row& row);
  void DeliverFavours(Row& row);
  void DeliverMail(Row& row);
  /// A greeting, one or two phrases of these groups, and a goodbye. Nothing when the box is full.
  void PostLetter(Row& row, int sender, const Array<int>& groups);

  Call& call_;
  Account& player_;
  Dealings& dealings_;
  const std::int64_t now_;
};

}  // namespace localservice
