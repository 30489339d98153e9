/*
 * Guards the stack of forms with one mutex that is held for a single call, so a count or index may
 * be out of date by the next call.
 */
#include "framework/forms/FormStack.h"

#include <algorithm>

#include "framework/forms/FormBase.h"

int FormStack::Count() const {
  std::lock_guard lock(lock_);
  return static_cast<int>(forms_.size());
}

Ref<FormBase> FormStack::At(int index) const {
  std::lock_guard lock(lock_);
  // Checked under the lock, as a caller's earlier Count may no longer hold.
  const bool exists = index >= 0 && static_cast<std::size_t>(index) < forms_.size();
  return exists ? forms_[static_cast<std::size_t>(index)] : nullptr;
}

Ref<FormBase> FormStack::Top() const {
  std::lock_guard lock(lock_);
  return forms_.empty() ? nullptr : forms_.back();
}

std::vector<Ref<FormBase>> FormStack::All() const {
  std::lock_guard lock(lock_);
  return forms_;
}

int FormStack::IndexOf(const FormBase* form) const {
  std::lock_guard lock(lock_);
  const auto found = std::ranges::find(forms_, form, &Ref<FormBase>::get);
  return found == forms_.end() ? -1 : static_cast<int>(found - forms_.begin());
}

void FormStack::Insert(Ref<FormBase> form, int index) {
  std::lock_guard lock(lock_);
  // In a stack of 2, -1 becomes 0, the bottom, and 9 becomes 2, the top.
  const auto place = std::clamp<std::ptrdiff_t>(index, 0, std::ssize(forms_));
  forms_.insert(forms_.begin() + place, std::move(form));
}

void FormStack::Add(Ref<FormBase> form) {
  std::lock_guard lock(lock_);
  forms_.push_back(std::move(form));
}

bool FormStack::Remove(const FormBase* form) {
  std::lock_guard lock(lock_);
  // Takes out every entry of the form, should it be there twice.
  return std::erase_if(forms_, [form](const Ref<FormBase>& other) { return other.get() == form; }) > 0;
}

void FormStack::Clear() {
  std::vector<Ref<FormBase>> forms;  // destroyed without the lock
  // Declared after forms, so it is released first: a form's destructor may then use the stack,
  // whose mutex isn't recursive.
  std::lock_guard lock(lock_);
  forms.swap(forms_);
}
