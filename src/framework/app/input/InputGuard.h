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
  /// Whenever `form` is on top.
  void SetForm(const FormBase& form, bool guard);

  bool Check();

 private:
  bool CheckTime();
  bool CheckForms();

  std::int64_t time_ = 0;  // its end, 0: none
  bool anyKey_ = false;
  std::vector<std::weak_ptr<const FormBase>> forms_;
};
