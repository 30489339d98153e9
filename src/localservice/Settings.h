#pragma once

#include <array>
#include <functional>
#include <map>
#include <string>

#include "base/Array.h"

namespace localservice {

/// What the made-up players need of the game's master tables.
struct MasterData {
  struct Leader {
    int staffId = 0, jobId = 0, maxLevel = 1;
  };

  Array<Leader> leaders;                // staff that any company can hire
  std::map<int, Array<int>> mailWords;  // ids by group
  int profileQuestions = 0;
};

struct Settings {
  /// Asked whenever a profile or a mail is made, so never before the game has loaded its tables.
  std::function<MasterData()> masterData = [] { return MasterData(); };
  /// The ids of the player's friends, as the game knows them.
  std::function<Array<int>()> knownFriends = [] { return Array<int>(); };
  /// The company's ranks that earn a gift each.
  std::array<int, 3> giftRanks = {10, 20, 30};
  /// What each code of the coin shop delivers, a line for each item.
  std::map<std::string, std::string> giftCodes = {{"WELCOME", "coin_5"}};
};

}  // namespace localservice
