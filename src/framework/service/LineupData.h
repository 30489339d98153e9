#pragma once

#include <array>
#include <optional>
#include <string>

#include "base/Array.h"
#include "base/Ref.h"
#include "base/SharedBytes.h"

class Image;
class JarInflater;

/// The advert for one of our other games.
class LineupData {
 public:
  /// From "text@link or package@file suffix@priority@game,weight&game,weight". Throws when that is malformed.
  void Load(int gameId, const std::string& source);
  /// Its weight in this game's draw; 0: it is never shown here.
  int GetRatio() const;

  /// Of the banner.
  std::string GetFileName() const { return "gm" + std::to_string(gameId_) + file_ + ".png"; }
  /// From the pack, else from the cache.
  std::optional<SharedBytes> FindBanner(const JarInflater& pack) const;
  /// Never asks the server and never fails. True when there is a picture now.
  bool LoadImage();
  void UnloadImage();

  int GetGameId() const { return gameId_; }
  const std::string& GetExplain() const { return explain_; }
  const std::string& GetURL() const { return url_; }
  int GetPriority() const { return priority_; }
  const Ref<Image>& GetImage() const { return image_; }

  int gameId_ = 0;
  std::string explain_, url_, file_;
  int priority_ = 0;                 // 1 or more: it comes first until it was shown once
  Array<std::array<int, 2>> ratio_;  // a game that shows it and the weight there; the first pair is for all others
  Ref<Image> image_;
};
