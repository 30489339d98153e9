/*
 * Decides whether keys are withheld from screens, by three independent guards: a key still held,
 * an end time, and a guarded form on top. Check asks them in that order and clears the first two
 * once they have run out.
 */
#include "framework/app/input/InputGuard.h"

#include <algorithm>

#include "framework/app/input/KInput.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/runtime/JSystem.h"

namespace {

/// A guard that ends later comes from a clock that was set back.
constexpr std::int64_t LONGEST_MILLIS = 10000;

}  // namespace

void InputGuard::SetTime(std::int64_t millis) { time_ = JSystem::CurrentTimeMillis() + millis; }

void InputGuard::SetForm(const FormBase& form, bool guard) {
  // Removing it first keeps a form from being listed twice.
  std::erase_if(forms_, [&](const auto& guarded) { return guarded.lock().get() == &form; });
  if (guard) forms_.push_back(form.weak_from_this());
}

bool InputGuard::Check() {
  if (anyKey_ && KInput::anyKey) return true;
  // Cleared at the first check without a held key, so later presses get through.
  anyKey_ = false;
  return CheckTime() || CheckForms();
}

bool InputGuard::CheckTime() {
  const std::int64_t now = JSystem::CurrentTimeMillis();
  // If the clock goes back an hour, the guard is dropped instead of lasting that hour. For the
  // same reason SetTime can't guard longer than 10000 ms.
  if (now < time_ && now >= time_ - LONGEST_MILLIS) return true;
  time_ = 0;
  return false;
}

bool InputGuard::CheckForms() {
  if (forms_.empty()) return false;
  std::erase_if(forms_, [](const auto& guarded) {
    const auto form = guarded.lock();
    return !form || form->GetProcessMode() == FormBase::MODE_FINISH;
  });
  const Ref<FormBase> top = FormManagerBase::FindTopForm();
  return top && std::ranges::any_of(forms_, [&](const auto& guarded) { return guarded.lock() == top; });
}
