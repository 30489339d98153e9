#pragma once

#include <string>

#include "framework/forms/touch/SurfaceBase.h"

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
  GameBanner();
};
