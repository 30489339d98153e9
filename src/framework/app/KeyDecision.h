#pragma once

#include <array>

#include "framework/app/MousePointer.h"
#include "framework/app/PinchEmulation.h"
#include "framework/app/WheelKeys.h"

class Canvas;
class FormBase;
class Keypad;

/// Turns keyboard, pad and mouse into the keys that screens know. Once a frame, before any screen asks.
class KeyDecision {
 public:
  explicit KeyDecision(Canvas& canvas);

  /// From any thread: the keys are decided on the UI thread.
  void Decide();

  /// The keys of a modal component go before those of the screen.
  Keypad& GetFocusKeypad();
  /// Whether the wheel zooms on this screen; else it scrolls.
  static bool IsWheelZoom();
  WheelKeys& Wheel() { return wheelKeys_; }

  /// Physical keys don't act on these bits.
  void SetDisableKeyBits(int keyBits) { disableKeyBits_ = keyBits; }
  /// A key was pressed on a keyboard since the start.
  bool HasKeyboard() const { return hasKeyboard_; }

 private:
  void DecideOnUiThread();
  void CancelDialog();

  // Keyboard
  void UpdateKeys(const FormBase* top);
  bool IsCodePressed(int keyCode, const FormBase* top);
  void OnKeyDown(int keyCode);
  void OnKeyUp(int keyCode);
  void PressMenuOrBack(int keyCode);
  bool IsIgnored(int keyCode) const;
  int KeyBitOf(int keyCode) const;

  // Pad and mouse (KeyDecisionPad.cpp)
  bool IsPressedByPad(int keyCode, const FormBase* top);
  bool IsReleasedFor(int button, int keyCode, const FormBase* top);
  void UpdatePadKeys();
  void UpdateMouse();

  Canvas& canvas_;
  Keypad* focus_ = nullptr;  // gets the keys of this frame
  WheelKeys wheelKeys_;
  PinchEmulation pinch_;
  MousePointer mouse_;
  std::array<bool, 27> isOn_{};  // by row of the table of keys
  int disableKeyBits_ = 0;
  bool wheelZooms_ = false;
  bool hasKeyboard_ = false, hasConfirmKey_ = false;
  const bool mayDebug_;  // a pad's minus button shows and hides what developers see
};
