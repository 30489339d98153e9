#pragma once

#include <string>

#include "localservice/Call.h"

namespace localservice {

/// Saves that wait under a code for another device, for a week.
class Migrations {
 public:
  static std::string Answer(Call& call);
};

}  // namespace localservice
