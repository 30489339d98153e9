#pragma once

#include <array>
#include <cstdint>
#include <limits>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/Ref.h"
#include "framework/app/JoystickState.h"
#include "framework/app/Keypad.h"
#include "framework/app/Keys.h"
#include "framework/app/SoftLabels.h"
#include "framework/resources/Font.h"

class AdMobView;
class FormBase;
class Graphics;
class MotionEvent;
class SurfaceManagerBase;

/// The screen and its input: lends the drawing context for each paint pass, and turns touches, keys, pads and the mouse
/// into the key state and the motion events that screens read. One for the whole run.
class Canvas {
 public:
  static Canvas& GetInstance();
  static bool Exists();

  // Paint passes. Begin lends a context, null when there is none to draw with now; PaintScope closes the pass for sure.
  Graphics* BeginPaint();
  Graphics* BeginPaint(Graphics* g, int meshId);
  void EndPaint();
  void EndPaint(Graphics* g, int meshId);
  Graphics* BeginAlterStaticRender(Graphics* g, int meshId);
  void EndAlterStaticRender(Graphics* g, int meshId);
  Graphics* GetGraphicsInstance() const { return graphics_; }
  void SetBackground(int color) { background_ = color; }
  int GetBackColor() const { return background_; }
  void SetSurfaceManager(SurfaceManagerBase* manager) { surfaceManager_ = manager; }
  SurfaceManagerBase* GetSurfaceManager() const { return surfaceManager_; }

  SoftLabels& Labels() { return softLabels_; }
  JoystickState& Joystick() { return joystick_; }

  // Keys. All queries are false while the input guard holds.
  /// Once per frame, before screens are updated.
  void DecideKeyState();
  int GetKeyState() { return CurrentKeypad().GetKeyState(); }
  bool CheckPhysicalKey() { return CurrentKeypad().CheckPhysicalKey(); }
  bool CheckKeyState(int key);
  bool CheckKeyPulse(int key);
  bool GetKeyPulse(int key);
  bool CheckKeyRepeat(int key, int interval = 0);
  bool CheckKeyDouble(int key, int interval = 0);
  void SetKeyRepeatInterval(int frames) { keyRepeatInterval_ = frames; }
  int GetKeyRepeatInterval() const { return keyRepeatInterval_; }
  void SetKeyDoubleInterval(int frames) { keyDoubleInterval_ = frames; }
  int GetKeyDoubleInterval() const { return keyDoubleInterval_; }
  Keypad& CurrentKeypad() { return currentKeypad_ ? *currentKeypad_ : keypad_; }
  void SetCurrentKeypad(Keypad* keypad) { currentKeypad_ = keypad; }
  Keypad& GetFocusKeypad();

  // Keys that the program presses itself
  void KeyDown(int key, bool pulse = true);
  void KeyUp(int key);
  void KeyClick(int key);
  void KeyClickImmediate(int key);
  void ClearKeyBuffer();
  void SetDisableKeyBits(int keyBits) { disableKeyBits_ = keyBits; }

  // Guard against input that was meant for what is gone
  void SetInputGuard(std::int64_t millis);
  void SetInputGuardKey() { inputGuardAnyKey_ = true; }
  void SetInputGuardJoystick();
  void SetInputGuard(FormBase& form, bool guard);
  bool CheckInputGuard();
  bool CheckJoystickGuard();

  // Touches
  /// Reads the fingers and hands them on; called in the GUI pass.
  void OnInputUpdate();
  bool OnTouchEvent(const MotionEvent& event);
  /// All fingers must lift before touches count again.
  bool touchCancel_ = false;
  void AddTouchEffect(float x, float y);
  void DrawTouchEffect(Graphics& g);

  enum class InputDevices { Unknown, Touch, Keyboard, Mouse, Joystick };
  InputDevices GetCurrentInputDevice() const { return lastInputDevice_; }
  void SetCurrentInputDevice(InputDevices device) { lastInputDeviceWork_ = device; }
  bool IsPointingDevice() const;
  bool HasKeyboard() const { return pressKeyboardCount_ > 0; }
  bool IsFingerTouch() const;
  bool IsAnyInput() const;

  // Screen and device
  int GetWidth() const;
  int GetHeight() const;
  void SetAspectRatio(int width, int height);
  void ResetAspectRatio();
  bool IsFullscreen() const;
  void Fullscreen(bool enable);
  int GetStatusBarHeight() const;
  int GetStatusBarPosition() const;
  bool CheckInGameView(float x, float y) const;
  std::string ImeOnBlock(const std::string& text, int displayMode, int inputMode);
  void Vibrator(std::int64_t millis);

  // Links
  bool OpenBrowser(const std::string& url);
  bool JumpReview();
  /// The frame in which a link was opened last, -1 when none was.
  static int lastOpenBrowserFrame_;

  // Banner
  bool UpdateAdMobView();
  AdMobView* GetAdMobView() const { return admobView_.get(); }
  void RemoveAdMobView();

  // Overlays for developers
  void DrawDebugInfo(Graphics& g, int x = -1, int y = -1);
  void DrawDebugForm(Graphics& g);

 private:
  Canvas();
  ~Canvas();
  void Init();

  Graphics* graphics_ = nullptr;
  int background_ = 0;
  Font defaultFont_;
  SurfaceManagerBase* surfaceManager_ = nullptr;
  std::unique_ptr<AdMobView> admobView_;
  bool updateAdMobViewRun_ = false;
  float aspectRatio_ = std::numeric_limits<float>::quiet_NaN();

  SoftLabels softLabels_;
  Keypad keypad_;
  Keypad* currentKeypad_ = nullptr;
  JoystickState joystick_;
  int keyRepeatInterval_ = 10, keyDoubleInterval_ = 4;
  int disableKeyBits_ = 0, pressKeyboardCount_ = 0;

  struct Finger {
    float x = 0, y = 0, velocityX = 0, velocityY = 0;
  };
  std::map<int, Finger> onTouchPointer_;
  bool invalidTouch_ = false, beginPhysicalInput_ = false;
  InputDevices lastInputDevice_ = InputDevices::Unknown, lastInputDeviceWork_ = InputDevices::Unknown;

  std::int64_t inputGuardTime_ = 0;
  bool inputGuardAnyKey_ = false, inputGuardJoystick_ = false;
  std::vector<FormBase*> inputGuardForms_;

  struct TouchEffect {
    int x, y, frame;
  };
  std::vector<TouchEffect> touchEffects_;
};

/// A paint pass that ends however the scope is left; after a failure what was queued is dropped.
class PaintScope {
 public:
  explicit PaintScope(Graphics* g = nullptr, int meshId = -1);
  ~PaintScope();
  PaintScope(const PaintScope&) = delete;
  PaintScope& operator=(const PaintScope&) = delete;
  Graphics* Get() const { return context_; }

 private:
  Graphics* requested_;
  Graphics* context_;
  int meshId_, failures_;
};
