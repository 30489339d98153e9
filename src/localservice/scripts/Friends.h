#pragma once

#include <string>

#include "localservice/Call.h"

namespace localservice {

/// The friend scripts. A record is "id|form-encoded nickname|state|minutes played|seconds of the last start".
class Friends {
 public:
  /// Takes the nickname and the minutes played; either may be missing.
  static std::string Register(Call& call);
  /// Friends, oldest first, then applicants, joined by commas.
  static std::string List(Call& call);
  /// A record, or nothing.
  static std::string Search(Call& call);
  /// The record of a stranger.
  static std::string Suggest(Call& call);
  static std::string Apply(Call& call);
  static std::string Approve(Call& call);
  /// Also ends a friendship.
  static std::string Refuse(Call& call);
};

}  // namespace localservice
