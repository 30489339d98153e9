#pragma once

#include <array>
#include <memory>
#include <optional>

#include "framework/app/input/JoystickConstants.h"

class Canvas;
class FormBase;

/// The pad: its buttons, sampled once a frame, its sticks, and how it steers. Unless Config::JOYSTICK_ENABLE is on, and
/// while the input is guarded, nothing is pressed.
class JoystickState : JoystickConstants {
 public:
  using Pointer = std::array<float, 3>;

  explicit JoystickState(Canvas& canvas) : canvas_(canvas) {}
  /// The settings as at the start.
  void Init();

  /// Once a frame.
  void Update();

  // Raw device state, ignoring the settings
  static bool GetButton(int index);
  static float GetAxis(int index);

  bool Press(int index);
  /// In the first frame, and in every frame once it is held for as long as keys take to repeat.
  bool PressEdge(int index);
  bool ReleaseEdge(int index);
  /// Frames.
  int GetPressCount(int index) const;
  bool HoldDown(int index, int frames);
  /// -1 to 1; with `deadZone` small values are 0.
  static float Analog(int index, bool deadZone);
  bool AnalogPress(int index, bool deadZone);
  /// The left stick; with `deadZone` none while it rests.
  std::optional<Pointer> GetPointer(bool deadZone) const;
  void SetPointerDeadZone(float radius) { pointerDeadZone_ = radius; }

  /// The index of a pad's key code such as KEY_A, -1 for other keys.
  static int IndexOfKey(int key);
  /// The keys that ZL and ZR press; 0 for other buttons.
  int GetKeycode(int index) const;
  void SetKeycodes(int zl, int zr) { keycodeZL_ = zl, keycodeZR_ = zr; }

  /// Confirm and cancel change places.
  void SetKeyReverse(bool reverse) { keyReverse_ = reverse; }
  int GetKeyOK() const { return keyReverse_ ? JOYSTICK_INDEX_B : JOYSTICK_INDEX_A; }
  int GetKeyCancel() const { return keyReverse_ ? JOYSTICK_INDEX_A : JOYSTICK_INDEX_B; }

  // How it steers: from button to button, or with a cursor on the screen
  int GetControllerType() const { return CONTROLLER_TABLE[controllerIndex_]; }
  void SetControllerType(int type);
  void ChangeControllerType();

  /// A button was held since the start.
  bool HasJoystick() const { return hasJoystick_; }
  /// The form was on top when the button went down: only then it gets the key on release.
  bool WasPressedOn(int index, const FormBase& form) const;
  // The button that confirms on a form, or goes back; -1: none
  int GetEnterButton(const FormBase& form) const;
  int GetBackButton(const FormBase& form) const;

 private:
  static constexpr float POINTER_DEAD_ZONE = 0.1f;

  struct Button {
    int press = 0;  // frames
    bool pressEdge = false, releaseEdge = false;
    std::weak_ptr<FormBase> form;
  };
  void Sample(int index);
  static bool IsHeld(int index);
  bool IsBlocked();
  Button& At(int index) { return buttons_.at(static_cast<std::size_t>(index % JOYSTICK_INDEX_MAX)); }
  const Button& At(int index) const { return buttons_.at(static_cast<std::size_t>(index % JOYSTICK_INDEX_MAX)); }

  Canvas& canvas_;
  std::array<Button, JOYSTICK_INDEX_MAX> buttons_;
  bool hasJoystick_ = false, keyReverse_ = false;
  int keycodeZL_ = 256, keycodeZR_ = 260;  // 0 and 4 of the number pad
  std::size_t controllerIndex_ = 0;        // into CONTROLLER_TABLE
  Pointer pointer_{};
  float pointerDeadZone_ = POINTER_DEAD_ZONE;
};
