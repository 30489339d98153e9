#pragma once

#include <optional>
#include <string>

#include "base/Array.h"

struct GameAppli;

/// Links to the web and to stores, as the game's screens name them.
class Links {
 public:
  /// False when it can't be opened.
  static bool Open(const std::string& url);
  /// The page on which this game is reviewed.
  static std::string Review();

  /// The address that is opened for a link: with the player's language, such as "ja-JP", and a web address for a
  /// store's own.
  static std::string Resolve(const std::string& url, const std::string& language, int productId);
  /// The page of the game with this package name in the store of iOS, if possible in the player's language. None for a
  /// game that isn't sold there.
  static std::optional<std::string> FindIosPage(const std::string& package, const Array<GameAppli>& apps,
                                                bool japanese);
};
