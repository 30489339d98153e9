#pragma once

#include "framework/forms/touch/SurfaceManagerBase.h"

class GameBanner;
class GamePad;
class GameView;

/// Lays out the game view, the pad and the banner strip on the screen, and draws the touch effects over them.
class SurfaceManager : public SurfaceManagerBase {
 public:
  /// Once, at start.
  static void Setup();
  /// Null before Setup.
  static SurfaceManager* GetInstance() { return instance_; }

  void Draw(Graphics& g) override;
  void DrawComponents(Graphics& g) override;

  /// Creates or removes the banner, as MyConfig::ADVERTS says.
  static void UpdateAdMobView();
  /// For developers: the view gets exactly the height of the viewport.
  void SetLayoutMode(bool enable) { layoutMode_ = enable; }
  bool IsLayoutMode() const { return layoutMode_; }

  static inline GameView* view_ = nullptr;
  static inline GamePad* gpad_ = nullptr;
  static inline GameBanner* gban_ = nullptr;

 protected:
  void AdjustSurfaceLayout() override;

 private:
  static inline SurfaceManager* instance_ = nullptr;

  bool layoutMode_ = false;
};
