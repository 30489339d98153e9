#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "base/Array.h"
#include "framework/forms/touch/SurfaceBase.h"
#include "framework/runtime/math/JRandom.h"

class Image;
class JarInflater;

/// The banner strip of the screen. It shows the game's own banners in turn while no advert is there.
class GameBanner : public SurfaceBase {
 public:
  static GameBanner* GetInstance();

  std::string GetTypeName() const override { return "GameBanner"; }
  bool IsGameSurface() const override { return false; }
  void OnTouchEvent(const TouchEvent& event) override;

  /// It is on the screen, and no advert covers it.
  bool Visible() const;
  /// Chooses the next banner.
  void Load();
  void Unload();

 protected:
  void Draw(Graphics& g) override;

 private:
  static constexpr int NO_BANNER = -1, FRIEND_BANNER = 0;

  GameBanner();
  Array<int> FindCandidates(const JarInflater& pack) const;
  /// Starts the advert, or changes the banner, when that is due.
  void Rotate();
  void DrawBanner(Graphics& g);

  Ref<Image> image_;
  int current_ = NO_BANNER;
  const std::int64_t showBeginTime_;
  std::optional<std::int64_t> currentBeginTime_;  // also of a try that found no banner; none: one is due at once
  JRandom random_;
  std::string friendBanner_;  // the invitation
};
