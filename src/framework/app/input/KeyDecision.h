#pragma once

#include <array>
#include <span>

#include "framework/app/debug/ScreenCapture.h"
#include "framework/app/input/MousePointer.h"
#include "framework/app/input/WheelKeys.h"

class Canvas;
class FormBase;
class Keypad;

/// Turns keyboard, pad and mouse into the keys that screens know. Once a frame, before any screen asks.
class KeyDecision {
 public:
  using Keypads = std::span<Keypad* const>;

  explicit KeyDecision(Canvas& canvas);

  /// From any thread: the keys are decided on the UI thread.
  void Decide();

  /// The keys of a modal component go before those of the screen.
  Keypad& GetFocusKeypad();
  /// A screen asked for these keys, which tells how the wheel serves it.
  void CountQuery(int key) { wheelKeys_.CountQuery(key); }
  void StartCapture() { capture_.Start(); }

  // What was pressed since the start: any key of a keyboard, and one that confirms
  bool HasKeyboard() const { return hasKeyboard_; }
  bool HasConfirmKey() const { return hasConfirmKey_; }
  // What is held in this frame
  bool IsReplayInput() const { return mouse_.IsReplayInput(); }
  bool IsGameSkip() const;

 private:
  void DecideOnUiThread();
  void CancelDialog();
  /// To the keypad that has the focus, as coming from a device.
  void Send(int keyCode, bool down);

  // Keyboard
  void UpdateKeys(const FormBase* top);
  bool IsCodePressed(int keyCode, const FormBase* top);

  // Pad and mouse (KeyDecisionPad.cpp)
  bool IsPressedByPad(int keyCode, const FormBase* top);
  bool IsReleasedFor(int button, int keyCode, const FormBase* top);
  void UpdatePadKeys();
  void UpdateDesktop();

  Canvas& canvas_;
  Keypad* focus_ = nullptr;  // gets the keys of this frame
  WheelKeys wheelKeys_;
  MousePointer mouse_;
  ScreenCapture capture_;
  std::array<bool, 27> isOn_{};  // by row of the table of keys
  bool wheelZooms_ = false;
  bool hasKeyboard_ = false, hasConfirmKey_ = false;
  const bool mayDebug_;  // a pad's minus button shows and hides what developers see
};
