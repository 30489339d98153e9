#pragma once

#include <atomic>
#include <concepts>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "base/Ref.h"
#include "framework/app/input/ButtonHints.h"
#include "framework/app/input/InputDevices.h"
#include "framework/app/input/InputGuard.h"
#include "framework/app/input/JoystickConstants.h"
#include "framework/app/input/JoystickState.h"
#include "framework/app/input/KeyBits.h"
#include "framework/app/input/KeyDecision.h"
#include "framework/app/input/KeyEvent.h"
#include "framework/app/input/KeyTable.h"
#include "framework/app/input/Keypad.h"
#include "framework/app/input/ScreenCursor.h"
#include "framework/app/input/SoftLabels.h"
#include "framework/app/input/TouchEffects.h"
#include "framework/app/input/TouchInput.h"
#include "framework/app/services/Links.h"
#include "framework/graphics/text/Font.h"
#include "framework/runtime/Config.h"

class AdMobView;
class Graphics;
class IApplication;
class SurfaceBase;
class SurfaceManagerBase;

/// The screen with its keys and touches: lends the drawing context for each paint pass, and answers what is pressed.
/// One for the whole run; for the UI thread unless an operation says otherwise. Its constants stand in KeyBits.h and
/// JoystickConstants.h.
class Canvas : public KeyBits, public JoystickConstants {
 public:
  using Label = SoftLabels::Label;
  using Keypads = KeyDecision::Keypads;

  static Canvas& GetInstance() { return *GetInstance(true); }
  /// Null while there is none, unless `make`.
  static Canvas* GetInstance(bool make);

  // Paint passes. Begin gives the context to draw with, freshly reset: the screen's for null, else `g` itself. It is
  // null while the screen's context is lent already. PaintScope closes a pass for sure.
  Graphics* BeginPaint() { return BeginPaint(nullptr, -1); }
  void EndPaint() { EndPaint(graphics_, -1); }
  /// `meshId`: only this mesh manager, which the context must hold, begins anew; -1: all.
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
  void SetBackColor(int color) { background_ = color; }
  int GetBackColor() const { return background_; }

  // The screen, in drawn pixels; from any thread
  int GetWidth() const;
  int GetHeight() const;
  int GetWidth2() const { return GetWidth(); }
  int GetHeight2() const { return GetHeight(); }
  /// The height follows the width in this proportion; without arguments it is the screen's again.
  void SetAspectRatio(int width, int height);
  void SetAspectRatio() { aspectRatio_ = NO_ASPECT_RATIO; }
  bool IsFullscreen() const;
  /// Ignored while pictures of the screen are taken.
  void Fullscreen(bool enable);
  int GetStatusBarHeight() const;
  int GetStatusBarPosition() const;

  // Touch surfaces
  /// Null while there is none.
  SurfaceManagerBase* GetSurfaceManager() const { return surfaceManager_.get(); }
  void SetSurfaceManager(Ref<SurfaceManagerBase> surfaces) { surfaceManager_ = std::move(surfaces); }
  /// The first surface; null while there is none.
  Ref<SurfaceBase> GetGameView() const;
  bool CheckInGameView(float x, float y) const;

  // Soft labels: what is set is shown from UpdateSoftLabel on
  void SetSoftLabel(Label sk1, Label sk2, Label sk3 = {}, Label sk4 = {}) { labels_.Set(sk1, sk2, sk3, sk4); }
  /// This one is shown at once, and with it the others.
  void SetSoftLabel(int type, Label label) { labels_.Set(type, std::move(label)); }
  void UpdateSoftLabel() { labels_.Update(); }
  const Label& GetSoftLabel(int type) const { return labels_.Get(type); }
  const Label& GetSoftLabelL() const { return labels_.Get(SOFT_KEY_1); }
  const Label& GetSoftLabelR() const { return labels_.Get(SOFT_KEY_2); }
  // Texts, in any case, that mean "back" and "menu", and the soft key that shows one: KEY_SOFT1, KEY_SOFT2 or -1
  void RegistBackSoftLabel(std::string_view label) { labels_.RegisterBack(label); }
  void RegistMenuSoftLabel(std::string_view label) { labels_.RegisterMenu(label); }
  void UnregistBackSoftLabel(std::string_view label) { labels_.UnregisterBack(label); }
  void UnregistMenuSoftLabel(std::string_view label) { labels_.UnregisterMenu(label); }
  int GetShowBackSoftKey() const { return labels_.ShownBackKey(); }
  int GetShowMenuSoftKey() const { return labels_.ShownMenuKey(); }

  // Keys, as screens ask for them: key bits or pad codes. Nothing is pressed while the input is guarded.
  bool CheckKeyState(int key);
  /// Newly pressed; the first query in a frame consumes it. A pad button counts on release.
  bool CheckKeyPulse(int key);
  /// The same without consuming it, and not for a pad.
  bool GetKeyPulse(int key);
  /// Newly pressed, or held for long enough. Intervals are frames.
  bool CheckKeyRepeat(int key, int interval);
  bool CheckKeyRepeat(int key) { return CheckKeyRepeat(key, defaultKeyRepeatInterval_); }
  bool CheckKeyDouble(int key, int interval);
  bool CheckKeyDouble(int key) { return CheckKeyDouble(key, defaultKeyDoubleInterval_); }
  void SetKeyRepeatInterval(int frames) { defaultKeyRepeatInterval_ = frames; }
  int GetKeyRepeatInterval() const { return defaultKeyRepeatInterval_; }
  void SetKeyDoubleInterval(int frames) { defaultKeyDoubleInterval_ = frames; }
  int GetKeyDoubleInterval() const { return defaultKeyDoubleInterval_; }
  // These ignore the input guard.
  int GetKeyState() { return CurrentKeypad().GetKeyState(); }
  /// The keys that are down now, not latched.
  int GetKeypadState() { return CurrentKeypad().GetKeypadState(); }
  /// The last key came from a device, not from the program.
  bool CheckPhysicalKey() { return CurrentKeypad().CheckPhysicalKey(); }

  // Keys, pressed by the program; -1 is none
  void KeyDown(int key, bool pulse);
  void KeyUp(int key);
  /// For one frame, the next one.
  void KeyClick(int key);
  /// In this very frame.
  void KeyClickImmediate(int key);
  /// Everything that is pressed or touched is forgotten, and touches are ignored until all fingers are up. From any
  /// thread.
  void ClearKeyBuffer();

  // The input guard: what closed one screen doesn't act on the next
  void SetInputGuard(std::int64_t millis) { guard_.SetTime(millis); }
  /// Whenever `form` is on top.
  void SetInputGuard(const FormBase& form, bool guard) { guard_.SetForm(form, guard); }
  /// Until no key is held.
  void SetInputGuardKey() { guard_.SetKey(); }
  bool CheckInputGuard() { return guard_.Check(); }
  /// For the pad only, until it has been at rest for two frames.
  void SetInputGuardJoystick() { inputGuardJoystick_ = true; }
  bool CheckJoystickGuard();
  /// The frame in which the pad came to rest.
  int inputGuardJoystickAppFrame_ = 0;

  // Whose keys
  /// The one that is asked: that of the modal component which is being updated, else the screen's own.
  Keypad& CurrentKeypad() { return currentKeypad_ ? *currentKeypad_ : keypad_; }
  /// Returns the one before; null: the screen's own.
  Keypad* SetCurrentKeypad(Keypad* keypad) { return std::exchange(currentKeypad_, keypad); }
  /// The one that is pressed: that of the foremost modal component, else the screen's own.
  Keypad& GetFocusKeypad() { return keys_.GetFocusKeypad(); }

  // Keys, from the devices. Codes are those of engine/input/Input.h.
  /// Once a frame, before any screen asks. From any thread.
  void DecideKeyState() { keys_.Decide(); }
  /// No keypads: the screen's own. False when the key is ignored.
  bool OnKeyDown(int keyCode, const KeyEvent& event, Keypads keypads = {});
  bool OnKeyUp(int keyCode, const KeyEvent& event, Keypads keypads = {});
  /// The number of its bit, -1 for a key without one.
  static int GetKeyID(int keyCode) { return KeyTable::GetKeyId(keyCode); }
  /// Devices don't act on these bits.
  void SetDisableKeyBits(int keyBits) { disableKeyBits_ = keyBits; }
  /// Keys that are pressed between these two count as coming from a device.
  void BeginPhysicalInput() { beginPhysicalInput_ = true; }
  void EndPhysicalInput() { beginPhysicalInput_ = false; }
  static constexpr int WHEEL_SCROLLS = 1, WHEEL_ZOOMS = 2;
  int GetMouseWheelMode() const;
  /// What plus, minus and the right stick ask of the world that is shown: 1 is nearer, -1 further away.
  float GetZoomKeys() const;

  // Touches
  /// On each pointer event of a frame: tells the surfaces what the fingers did.
  void OnInputUpdate() { touches_.Update(); }
  /// To all surfaces, the last one first.
  bool OnTouchEvent(const MotionEvent& event);
  /// More fingers than a developer's gesture needs came down: all are ignored until none is left.
  bool touchCancel_ = false;
  // Ripples under the fingers, when Config::TOUCH_EFFECT_FPS asks for them
  void InitTouchEffect() { effects_ = {}; }
  void AddTouchEffect(float x, float y) { effects_.Add(x, y); }
  void DrawTouchEffect(Graphics& g) { effects_.Draw(g); }

  // Which device the player uses; a change is seen when the next keys are decided
  InputDevices GetCurrentInputDevice() const { return lastInputDevice_; }
  void SetCurrentInputDevice(InputDevices device) { lastInputDeviceWork_ = device; }
  /// It points at x, y. Outside of the game's view that only tells that there is some device.
  void SetCurrentInputDevice(InputDevices device, float x, float y);
  bool IsPointingDevice() const;
  /// A key was pressed on a keyboard since the start.
  bool HasKeyboard() const { return keys_.HasKeyboard(); }
  // In this frame; while a recording is played, only what it holds
  bool IsFingerTouch() const;
  bool IsAnyInput() const;

  // The pad, by JOYSTICK_INDEX. Nothing is pressed while it is guarded or Config::JOYSTICK_ENABLE is off.
  static bool IsJoystickEnable() { return Config::JOYSTICK_ENABLE; }
  /// Its settings and signs as at the start.
  void InitJoystick();
  bool GetJoystickPress(int index) { return joystick_.Press(index); }
  /// In the first frame, and in every frame once it is held for as long as keys take to repeat.
  bool GetJoystickDown(int index) { return joystick_.PressEdge(index); }
  bool GetJoystickUp(int index) { return joystick_.ReleaseEdge(index); }
  bool GetJoystickHoldDown(int index, int frames) { return joystick_.HoldDown(index, frames); }
  bool GetJoystickAnalogPress(int index, bool asobi) { return joystick_.AnalogPress(index, asobi); }
  /// Guards it until it is cleared.
  bool InvalidJoystick = false;
  // These ignore the input guard. Sticks go from -1 to 1; with `asobi` they rest within their dead zone.
  int GetJoystickPressCount(int index) const { return joystick_.GetPressCount(index); }
  float GetJoystickAnalog(int index, bool asobi) const { return JoystickState::Analog(index, asobi); }
  /// The left stick: x, y and how far it is tilted. None while it rests.
  std::optional<JoystickState::Pointer> GetJoystickPointer(bool asobi) const { return joystick_.GetPointer(asobi); }
  void SetJoystickAsobi(float asobi) { joystick_.SetPointerDeadZone(asobi); }
  // Raw device state, ignoring the settings
  static bool GetJoystickButton(int index, bool /*ignoreKeyCode*/ = false) { return JoystickState::GetButton(index); }
  static float GetJoystickAxis(int index) { return JoystickState::GetAxis(index); }

  // What the pad's buttons mean
  /// Of a pad code such as KEY_A; -1 for other keys.
  static int GetJoystickIndex(int key) { return JoystickState::IndexOfKey(key); }
  /// The codes of the keys that ZL and ZR press; 0 for none, and for other buttons.
  void SetJoystickKeyCode(int zl, int zr) { joystick_.SetKeycodes(zl, zr); }
  int GetJoystick2Keycode(int index) const { return joystick_.GetKeycode(index); }
  /// Confirm and cancel change places.
  void SetJoystickKeyReverse(bool reverse) { joystick_.SetKeyReverse(reverse); }
  int GetJoystickKeyOK() const { return joystick_.GetKeyOK(); }
  int GetJoystickKeyCancel() const { return joystick_.GetKeyCancel(); }

  // How the pad steers, by CONTROLLER_TYPE
  /// Only those of CONTROLLER_TABLE.
  void SetControllerType(int type) { joystick_.SetControllerType(type); }
  void ChangeControllerType() { joystick_.ChangeControllerType(); }
  bool IsJoystick() const { return joystick_.GetControllerType() == CONTROLLER_TYPE_JOYSTICK; }
  bool IsRemocon() const { return joystick_.GetControllerType() == CONTROLLER_TYPE_REMOTECONTROLLER; }
  bool IsScreenCursor() const { return joystick_.GetControllerType() == CONTROLLER_TYPE_SCREENCURSOR; }
  bool IsPointingMode() const { return !IsJoystick(); }

  // The pad's cursor, in pixels; it stays a little inside of the screen
  void InitScreenCursor() { cursor_.Reset(); }
  void SetScreenPointer(float x, float y) { cursor_.Set(x, y); }
  void SetScreenCursor(float x, float y) { cursor_.Set(x, y); }
  /// With a flash that shows where it went.
  void JumpScreenCursor(float x, float y) { cursor_.Jump(x, y); }
  /// None unless IsPointingMode().
  std::optional<ScreenCursor::Place> GetScreenCursor() const { return cursor_.Get(); }
  void DrawScreenCursor(Graphics& g) { cursor_.Draw(g); }

  // Signs of pad buttons over the screen, each of which fades with its button's use. In every drawing, in this order:
  void ResetJoystickButtonDraw() { hints_.Hide(); }
  /// `id` tells signs of the same button apart. Pixels and percent.
  void SetJoystickButtonDraw(int button, int x, int y, int id, int scale) { hints_.Show(button, x, y, id, scale); }
  void DrawJoystickButtons(Graphics& g) { hints_.Draw(g, cursor_.IsBeat()); }
  /// As if no button had been used.
  void RaiseJoystickButtonDraw() { hints_.Renew(); }
  /// Their looks, by JOYSTICK_BUTTON.
  int GetJoystickButtonType() const { return hints_.GetStyle(); }
  void ChangeJoystickButtonType() { hints_.ChangeStyle(); }
  /// On a PC their places count from the game's picture, not from the window around it.
  void SetSteamOffsetEnable(bool enable) { steamOffsetEnable_ = enable; }
  bool IsSteamOffsetEnable() const { return steamOffsetEnable_; }

  // The device; from any thread
  /// Blocks until the text is entered.
  std::string ImeOnBlock(const std::string& text, int displayMode, int inputMode);
  /// Milliseconds off, on, off ...
  void Vibrator(const std::vector<std::int64_t>& pattern);
  void Vibrator(std::int64_t millis) { Vibrator(std::vector<std::int64_t>{0, millis}); }
  void Vibrator(std::same_as<bool> auto flag) {
    if (flag) Vibrator(100);
  }

  // Links; from any thread. False when they can't be opened.
  bool OpenBrowser(const std::string& url) { return Links::Open(url); }
  bool JumpReview() { return OpenBrowser(Links::Review()); }
  /// The frame in which a link was opened last.
  static inline int lastOpenBrowserFrame_ = -1;

  // The platform's banner advert
  /// Has it made or removed as the configuration says, and made anew when the screen has changed. False when all stays
  /// as it is, or a change is still waiting. From any thread.
  bool UpdateAdMobView();
  /// Null while there is none.
  AdMobView* GetAdMobView() const { return admobView_.get(); }
  void RemoveAdMobView();

  // For developers
  static void DrawStringBG(Graphics& g, const std::string& text, int x, int y, int fontSize, int textColor, int bgColor,
                           int anchor);
  /// While Config::DEBUG is on: the screen's size, typed text and the pad; -1: at the right edge.
  void DrawDebugInfo(Graphics& g, int x = -1, int y = -1);
  /// While Config::DEBUG is on: the open forms and their soft labels.
  void DrawDebugForm(Graphics& g);
  /// A desktop saves a picture of the screen when the keys are decided next.
  void CaptureStart() { keys_.StartCapture(); }
  /// In the editor: the right mouse button or Control is held.
  bool IsGameSkip() const { return keys_.IsGameSkip(); }
  /// ZR has been held for a while.
  bool joystickSkip_ = false;

  // Other devices
  void Update() {}
  void SetDisplayCurrent(IApplication& /*app*/) {}
  void LockAndUnlock() {}
  void Paint(Graphics& /*g*/) {}
  void RemoveView() {}
  void BackLight(bool /*on*/) {}
  void SetLinearFilterEnable(bool /*enable*/) {}
  bool IsLinearFilterEnable() const { return false; }
  bool IsGetStatusBarHeight() const { return true; }
  bool IsGetStatusBarPosition() const { return false; }
  int GetSyncMillSecound(int /*frameRate*/) const { return 0; }
  bool OnTrackballEvent(const MotionEvent& /*event*/) { return true; }
  bool IsJcMouse() const { return false; }
  bool IsTimeSkip() const { return false; }
  bool IsMessageSkip() const { return false; }
  bool JumpStore(std::int64_t /*id*/) { return false; }
  bool JumpStore(std::string_view /*id*/) { return false; }
  bool JumpStoreNuvrawerk() { return false; }
  void VersionUp(std::string_view /*url*/) {}

 private:
  friend class KeyDecision;  // leads the other helpers through a frame

  Canvas();
  ~Canvas();

  Graphics* OpenPass(Graphics* g, int meshId, bool beginsMeshes);
  void EndPass(Graphics& g, int meshId, bool endsMeshes);
  void ClosePass(Graphics& g);

  bool IsIgnored(int keyCode) const;
  void PressMenuOrBack(int keyCode);

  void ChangeBanner(bool shown, bool wait);

  static constexpr float NO_ASPECT_RATIO = -1;
  static inline Canvas* instance_ = nullptr;  // never destroyed: workers may outlive main

  std::unique_ptr<Graphics> graphicsBuffer_;  // the screen's context, made for the first pass
  Graphics* graphics_ = nullptr;
  std::vector<Graphics*> passes_;  // in progress, the innermost last
  Font defaultFont_;
  int background_ = 0;
  std::atomic<float> aspectRatio_ = NO_ASPECT_RATIO;  // height in percent of the width
  Ref<SurfaceManagerBase> surfaceManager_;
  std::unique_ptr<AdMobView> admobView_;
  std::atomic<bool> hasBanner_ = false, updateAdMobViewRun_ = false;  // for other threads

  SoftLabels labels_;
  Keypad keypad_;
  Keypad* currentKeypad_ = nullptr;
  int defaultKeyRepeatInterval_ = 10, defaultKeyDoubleInterval_ = 4;
  int disableKeyBits_ = 0;
  bool beginPhysicalInput_ = false;
  InputGuard guard_;
  bool inputGuardJoystick_ = false;
  KeyDecision keys_{*this};
  std::atomic<InputDevices> lastInputDevice_ = InputDevices::Unknown;  // workers translate by it
  InputDevices lastInputDeviceWork_ = InputDevices::Unknown;

  TouchInput touches_{*this};
  TouchEffects effects_;

  JoystickState joystick_{*this};
  ScreenCursor cursor_{joystick_};
  ButtonHints hints_;
  bool steamOffsetEnable_ = true;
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
