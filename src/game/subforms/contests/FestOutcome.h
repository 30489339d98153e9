#pragma once

#include <string_view>

class Player;

/// What a booth at the game exhibition brings.
struct FestOutcome {
  /// `rank` is the booth's. Recent titles and fans draw the visitors.
  static FestOutcome Of(const Player& company, int rank);

  int visitors = 0;
  int visitorRatio = 0;      // percent of what a booth of that rank expects
  int downloadRatio = 100;   // percent
  std::string_view verdict;  // untranslated
};
