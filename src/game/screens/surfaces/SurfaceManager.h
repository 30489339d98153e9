#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "framework/forms/touch/SurfaceManagerBase.h"

class FormBase;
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

  /// Keeps second clicks from the surfaces (SurfaceManagerTaps.cpp).
  void OnReceiveTouchEvent(const MotionEvent& event) override;
  /// Whether a tap there, in pixels, would be the second click of a double click and choose something on a screen that
  /// has come up in between.
  bool IsSecondClick(float x, float y) const;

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
  struct Tap {
    std::weak_ptr<FormBase> screen;
    std::string softKey;  // its label; empty for all else
    Point place;
    std::int64_t millis = 0;
  };
  Tap TapAt(float x, float y) const;

  static inline SurfaceManager* instance_ = nullptr;

  Tap lastTap_;
  std::optional<MotionEvent> secondClick_;  // kept back, for it may still become a drag
  bool layoutMode_ = false;
};
