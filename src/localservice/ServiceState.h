#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <tuple>
#include <vector>

#include "localservice/Dice.h"
#include "localservice/Times.h"
#include "localservice/table/Row.h"

// All that the service remembers. Fields lists what the state file keeps of each, in order: a change there needs a new
// version in StateFile.cpp.
namespace localservice {

/// How the player stands with a made-up one.
struct Relation {
  /// As in a friend's record. An APPLICANT waits for the player's answer, one who is ASKED has not answered yet.
  enum State : int { STRANGER, APPLICANT, ASKED, FRIEND };

  static auto Fields(auto& self) { return std::tie(self.id, self.state, self.since); }
  bool operator==(const Relation&) const = default;

  int id = 0;
  State state = STRANGER;
  std::int64_t since = NEVER;
};

/// What the made-up players have done for the player, and what they owe.
struct Dealings {
  static auto Fields(auto& self) {
    return std::tie(self.lastApplicant, self.lastGift, self.lastFavours, self.lastMail, self.giftsSent, self.giftWeek,
                    self.giftsOfWeek, self.thanksOwed);
  }
  bool operator==(const Dealings&) const = default;

  std::int64_t lastApplicant = NEVER, lastGift = NEVER, lastFavours = NEVER, lastMail = NEVER;
  int giftsSent = 0;  // by the present company
  int giftWeek = 0;
  std::map<int, int> giftsOfWeek;  // how many each has got from the player in that week
  std::vector<int> thanksOwed;     // who will write
};

struct Scores {
  static auto Fields(auto& self) { return std::tie(self.best, self.week, self.bestOfWeek); }
  bool operator==(const Scores&) const = default;

  std::int64_t best = 0;
  int week = 0;
  std::int64_t bestOfWeek = 0;
};

struct Ledger {
  static auto Fields(auto& self) { return std::tie(self.purchases, self.bought, self.spent, self.usedCodes); }
  bool operator==(const Ledger&) const = default;

  std::map<std::string, int> purchases;  // the state of each "product,order"
  std::map<std::string, int> bought;     // coins by order
  std::map<std::string, int> spent;      // coins by "order,time"
  std::set<std::string> usedCodes;
};

/// A real player. The id is user id and friend id in one.
struct Account {
  /// The row that friends read.
  static constexpr int MAIN_ROW = 0;

  /// A column of the main row; 0 before the first upload.
  int Published(const std::string& column) const;
  /// A STRANGER since NEVER for anybody who is not in the list.
  Relation RelationTo(int other) const;
  std::vector<Relation> Relations(Relation::State state) const;
  /// Moves the other to the end of the list, or out of it for a STRANGER.
  void Relate(int other, Relation::State state, std::int64_t now);

  static auto Fields(auto& self) {
    return std::tie(self.id, self.nickname, self.country, self.minutes, self.dice, self.rows, self.relations,
                    self.dealings, self.scores, self.ledger);
  }
  bool operator==(const Account&) const = default;

  int id = 0;
  std::string nickname, country;
  int minutes = 0;                  // of play
  Dice dice;                        // for all that happens to this player by chance
  std::map<int, Row> rows;          // of the shared table, by number
  std::vector<Relation> relations;  // oldest first
  Dealings dealings;
  Scores scores;
  Ledger ledger;
};

/// Saves on their way to another device.
struct Migration {
  static auto Fields(auto& self) { return std::tie(self.owner, self.started, self.state, self.saves); }
  bool operator==(const Migration&) const = default;

  int owner = 0;
  std::int64_t started = NEVER;
  int state = 0;  // NuvraBase::MIGRATION_*
  std::string saves;
};

struct ServiceState {
  /// Makes the account when there is none.
  Account& Open(int id);

  static auto Fields(auto& self) { return std::tie(self.accounts, self.migrations); }
  bool operator==(const ServiceState&) const = default;

  std::map<int, Account> accounts;
  std::map<std::string, Migration> migrations;  // by code
};

}  // namespace localservice
