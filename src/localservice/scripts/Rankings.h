#pragma once

#include <string>

#include "localservice/Call.h"

namespace localservice {

/// The high scores of the week and of all time: made-up ones, and the caller's among them.
class Rankings {
 public:
  /// "rank|players" of today, week, month and all time, joined by commas; on a second line the caller's best score.
  static std::string RegisterScore(Call& call);
  /// "page,next page or -1"; on a second line the rows "rank|score|name in Base64", joined by commas.
  static std::string Page(Call& call);
};

}  // namespace localservice
