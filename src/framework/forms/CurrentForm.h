#pragma once

#include "framework/forms/FormManagerBase.h"

/// Until the scope is left, this form is the one whose hook runs.
class [[nodiscard]] FormManagerBase::CurrentForm {
 public:
  CurrentForm(FormManagerBase& manager, const Ref<FormBase>& form) : manager_(manager) { Set(form); }
  ~CurrentForm() { Set(nullptr); }
  CurrentForm(const CurrentForm&) = delete;
  CurrentForm& operator=(const CurrentForm&) = delete;

 private:
  void Set(const Ref<FormBase>& form) {
    std::lock_guard lock(manager_.currentFormLock_);
    manager_.currentForm_ = form;
  }

  FormManagerBase& manager_;
};
