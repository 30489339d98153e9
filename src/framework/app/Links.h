#pragma once

#include <string>

/// Links to the web and to stores, as the game's screens name them.
class Links {
 public:
  /// What a link depends on.
  struct Settings {
    std::string site;          // the maker's
    bool siteIsStore = false;  // it opens the game's page in the store instead
    std::string packageName;
    int productId = 0;
    std::string language;  // "ja-JP"
  };
  static Settings CurrentSettings();

  /// The address that is opened for a link: with the player's language, and a web address for a store's own.
  static std::string Resolve(const std::string& url, const Settings& settings);
  /// The page on which this game is reviewed.
  static std::string Review();

  /// False when it can't be opened.
  static bool Open(const std::string& url);
};
