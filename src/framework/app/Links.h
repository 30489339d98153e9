#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

/// Links to the web and to stores, as the game's screens name them.
class Links {
 public:
  /// One of the maker's games in one language.
  struct App {
    std::string language, androidPackage, iosPackage, iosId;
  };
  /// All of them; put in place by the client of the game service.
  static inline std::function<std::vector<App>()> appList;

  /// False when it can't be opened.
  static bool Open(const std::string& url);
  /// The page on which this game is reviewed.
  static std::string Review();

  /// The address that is opened for a link: with the player's language, such as "ja-JP", and a web address for a
  /// store's own.
  static std::string Resolve(const std::string& url, const std::string& language, int productId);
  /// The page of the game with this package name in the store of iOS, if possible in the player's language. None for a
  /// game that isn't sold there.
  static std::optional<std::string> FindIosPage(const std::string& package, const std::vector<App>& apps,
                                                bool japanese);
};
