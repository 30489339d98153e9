#pragma once

#include <string>

#include "localservice/Call.h"

namespace localservice {

/// The banners of the system menu: hints about the game, which lead nowhere.
class News {
 public:
  /// Entries "picture#introduction#caption#address", joined by "|". The last is the introductions' background.
  static std::string List(Call& call);
  static std::string Picture(Call& call);
};

}  // namespace localservice
