#pragma once

#include <cstdint>
#include <memory>
#include <vector>

class FormBase;

/// While it is active screens see no key, so that what closed one screen doesn't act on the next.
class InputGuard {
 public:
  void SetTime(std::int64_t millis);
  /// Until no key is held.
  void SetKey() { anyKey_ = true; }
  /// For the pad only, until it is at rest.
  void SetJoystick() { joystick_ = true; }
  /// Whenever `form` is on top.
  void SetForm(const FormBase& form, bool guard);

  bool Check();
  bool CheckJoystick();

 private:
  bool CheckTime();
  bool CheckForms();

  std::int64_t time_ = 0;  // its end, 0: none
  bool anyKey_ = false, joystick_ = false;
  int joystickFrame_ = 0;  // in which the pad came to rest
  std::vector<std::weak_ptr<const FormBase>> forms_;
};
