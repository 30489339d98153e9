#pragma once

#include <array>
#include <memory>
#include <optional>

#include "engine/Geometry.h"

class FormBase;
class InputGuard;

/// The pad: its buttons, sampled once a frame, its sticks, and how it steers. Unless Config::JOYSTICK_ENABLE is on, and
/// while the input is guarded, nothing is pressed.
class JoystickState {
 public:
  enum Index : int {
    A,
    B,
    X,
    Y,
    StickL,
    StickR,
    L,
    R,
    ZL,
    ZR,
    Plus,
    Minus,
    Left,
    Up,
    Right,
    Down,
    StickLLeft,
    StickLUp,
    StickLRight,
    StickLDown,
    StickRLeft,
    StickRUp,
    StickRRight,
    StickRDown,
    MAX = 24
  };

  explicit JoystickState(InputGuard& guard) : guard_(guard) {}

  /// Once a frame.
  void Update();

  // What the device says now, whatever the settings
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
  float Analog(int index, bool deadZone) const;
  bool AnalogPress(int index, bool deadZone);
  /// The left stick; none while it rests.
  std::optional<engine::Vec2> GetPointer() const;
  void SetPointerDeadZone(float radius) { pointerDeadZone_ = radius; }

  /// The index of a pad's key code such as keys::KEY_A, none for other keys.
  static std::optional<int> IndexOfKey(int key);
  /// The keys that ZL and ZR press; 0 for other buttons.
  int GetKeycode(int index) const;
  void SetKeycodes(int zl, int zr) { keycodeZL_ = zl, keycodeZR_ = zr; }

  /// Confirm and cancel change places.
  void SetKeyReverse(bool reverse) { keyReverse_ = reverse; }
  bool IsKeyReverse() const { return keyReverse_; }
  int GetKeyOK() const { return keyReverse_ ? B : A; }
  int GetKeyCancel() const { return keyReverse_ ? A : B; }

  // How it steers: from button to button, or with a cursor on the screen
  enum class ControllerType { Joystick, ScreenCursor };
  ControllerType GetControllerType() const { return type_; }
  bool IsScreenCursor() const { return type_ == ControllerType::ScreenCursor; }
  void SetControllerType(ControllerType type);
  void ChangeControllerType();

  /// A button was held since the start.
  bool HasJoystick() const { return hasJoystick_; }
  /// The form was on top when the button went down: only then it gets the key on release.
  bool WasPressedOn(int index, const FormBase& form) const;
  // The button that confirms on a form, or goes back; -1: none
  int GetEnterButton(const FormBase& form) const;
  int GetBackButton(const FormBase& form) const;

  bool InvalidJoystick = false;

 private:
  struct Button {
    int press = 0;  // frames
    bool pressEdge = false, releaseEdge = false;
    std::weak_ptr<FormBase> form;
  };
  void Sample(int index);
  bool IsBlocked();
  Button& At(int index) { return buttons_.at(static_cast<std::size_t>(index % MAX)); }
  const Button& At(int index) const { return buttons_.at(static_cast<std::size_t>(index % MAX)); }

  InputGuard& guard_;
  std::array<Button, MAX> buttons_;
  bool hasJoystick_ = false, keyReverse_ = false;
  int keycodeZL_ = 256, keycodeZR_ = 260;  // 0 and 4 of the number pad
  ControllerType type_ = ControllerType::Joystick;
  engine::Vec2 pointer_;
  float pointerDeadZone_ = 0.1f;
};
