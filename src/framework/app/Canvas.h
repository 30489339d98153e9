#pragma once

#include <cstdint>
#include <limits>
#include <memory>
#include <string>
#include <vector>

#include "base/Ref.h"
#include "framework/app/ButtonHints.h"
#include "framework/app/DepthProbe.h"
#include "framework/app/InputGuard.h"
#include "framework/app/JoystickState.h"
#include "framework/app/KeyDecision.h"
#include "framework/app/Keypad.h"
#include "framework/app/Keys.h"
#include "framework/app/ScreenCapture.h"
#include "framework/app/ScreenCursor.h"
#include "framework/app/SoftLabels.h"
#include "framework/app/TouchEffects.h"
#include "framework/app/TouchInput.h"
#include "framework/resources/Font.h"

class AdMobView;
class Graphics;
class SurfaceBase;
class SurfaceManagerBase;

/// The screen with its keys and touches: lends the drawing context for each paint pass, and answers what is pressed.
/// One for the whole run.
class Canvas {
 public:
  static Canvas& GetInstance();

  // Paint passes. Begin gives the context to draw with, freshly reset: the screen's for null, else `g` itself. It is
  // null while the screen's context is lent already. PaintScope closes a pass for sure.
  Graphics* BeginPaint() { return BeginPaint(nullptr, -1); }
  void EndPaint() { EndPaint(graphics_, -1); }
  /// `meshId`: only this mesh manager of the context begins anew; -1: all.
  Graphics* BeginPaint(Graphics* g, int meshId);
  /// Shows what was drawn, or hands it to the target that `g` belongs to.
  void EndPaint(Graphics* g, int meshId);
  /// Adds to static meshes and takes out of them instead of drawing them anew.
  Graphics* BeginAlterStaticRender(Graphics* g, int meshId);
  void EndAlterStaticRender(Graphics* g, int meshId);
  /// Ends a pass that failed: what was collected is dropped.
  void AbandonPaint(Graphics* g);
  /// The screen's context while it is lent.
  Graphics* GetGraphicsInstance() const { return graphics_; }

  void SetBackground(int color) { background_ = color; }
  int GetBackColor() const { return background_; }

  // The screen, in drawn pixels
  int GetWidth() const;
  int GetHeight() const;
  /// Only this part of it is used; 0, 0: all.
  void SetAspectRatio(int width, int height);
  bool IsFullscreen() const;
  void Fullscreen(bool enable);
  /// Null while there is none.
  SurfaceManagerBase* GetSurfaceManager() const { return surfaceManager_.get(); }
  void SetSurfaceManager(Ref<SurfaceManagerBase> surfaces) { surfaceManager_ = std::move(surfaces); }
  /// The first surface; null while there is none.
  Ref<SurfaceBase> GetGameView() const;
  bool CheckInGameView(float x, float y) const;

  // The platform's banner advert
  /// Makes or removes it as the configuration says, and makes it anew when the screen has changed. False when all
  /// stays as it is. From any thread.
  bool UpdateAdMobView();
  /// Null while there is none.
  AdMobView* GetAdMobView() const { return admobView_.get(); }
  void RemoveAdMobView();

  // Keys, as screens ask for them: bits or pad codes of Keys.h. Nothing is pressed while the input is guarded.
  bool CheckKeyState(int key);
  /// Newly pressed; only the first to ask in a frame hears of it.
  bool CheckKeyPulse(int key);
  bool GetKeyPulse(int key);
  /// Newly pressed, or held for long enough. Intervals are frames; 0: the usual one.
  bool CheckKeyRepeat(int key, int interval = 0);
  bool CheckKeyDouble(int key, int interval = 0);
  int GetKeyState() { return CurrentKeypad().GetKeyState(); }
  /// What is held at this very moment.
  int GetKeypadState() { return CurrentKeypad().GetKeypadState(); }
  bool CheckPhysicalKey() { return CurrentKeypad().CheckPhysicalKey(); }
  void SetKeyRepeatInterval(int frames) { keyRepeatInterval_ = frames; }
  int GetKeyRepeatInterval() const { return keyRepeatInterval_; }

  // Keys, pressed by the program or, when `physical`, by a device
  void KeyDown(int key, bool pulse, bool physical = false);
  void KeyUp(int key, bool physical = false);
  /// For one frame, the next one.
  void KeyClick(int key, bool physical = false);
  /// In this very frame.
  void KeyClickImmediate(int key, bool physical = false);
  /// Everything that is pressed or touched is forgotten, and touches are ignored until all fingers are up. From any
  /// thread.
  void ClearKeyBuffer();

  void SetInputGuard(std::int64_t millis) { guard_.SetTime(millis); }
  void SetInputGuardJoystick() { guard_.SetJoystick(); }

  /// That of the modal component which is being updated, else the screen's own.
  Keypad& CurrentKeypad() { return currentKeypad_ ? *currentKeypad_ : keypad_; }
  /// Returns the one before; null: the screen's own.
  Keypad* SetCurrentKeypad(Keypad* keypad) { return std::exchange(currentKeypad_, keypad); }
  Keypad& ScreenKeypad() { return keypad_; }

  // In every frame
  void OnInputUpdate() { touches_.Update(); }
  void DecideKeyState() { keys_.Decide(); }

  /// Saves a picture of the screen when the keys are decided next.
  void CaptureStart() { capture_.Start(); }

  // What belongs to the screen and lives by itself
  SoftLabels& Labels() { return labels_; }
  InputGuard& Guard() { return guard_; }
  JoystickState& Joystick() { return joystick_; }
  KeyDecision& Keys() { return keys_; }
  TouchInput& Touches() { return touches_; }
  TouchEffects& Effects() { return effects_; }
  ScreenCursor& Cursor() { return cursor_; }
  ScreenCapture& Capture() { return capture_; }
  ButtonHints& Hints() { return hints_; }

  /// False when the link can't be opened.
  bool OpenBrowser(const std::string& url);
  /// The frame in which a link was opened last.
  static inline int lastOpenBrowserFrame_ = -1;

 private:
  Canvas();
  ~Canvas();

  Graphics* OpenPass(Graphics& g, int meshId);
  void ClosePass(Graphics& g);

  std::unique_ptr<Graphics> graphicsBuffer_;  // the screen's context, made for the first pass
  Graphics* graphics_ = nullptr;
  std::vector<Graphics*> passes_;  // in progress, the innermost last
  Font defaultFont_;
  int background_ = 0;
  float aspectRatio_ = std::numeric_limits<float>::quiet_NaN();  // height in percent of the width
  Ref<SurfaceManagerBase> surfaceManager_;
  std::unique_ptr<AdMobView> admobView_;

  SoftLabels labels_;
  InputGuard guard_;
  JoystickState joystick_{guard_};
  Keypad keypad_;
  Keypad* currentKeypad_ = nullptr;
  KeyDecision keys_{*this};
  int keyRepeatInterval_ = 10;
  TouchEffects effects_;
  TouchInput touches_{effects_};
  ScreenCursor cursor_{joystick_};
  ScreenCapture capture_;
  ButtonHints hints_;
  DepthProbe depthProbe_;
};

/// A paint pass that ends however the scope is left; after a failure what was collected is dropped.
class [[nodiscard]] PaintScope {
 public:
  explicit PaintScope(Graphics* g = nullptr, int meshId = -1);
  ~PaintScope() noexcept(false);
  PaintScope(const PaintScope&) = delete;
  PaintScope& operator=(const PaintScope&) = delete;

  /// Null when there is nothing to draw with now.
  Graphics* Get() const { return context_; }

 private:
  Graphics* context_;
  int meshId_, failures_;
};
