#pragma once

#include <mutex>
#include <vector>

#include "base/Ref.h"

class FormBase;

/// The open forms, the lowest first. From any thread: screens that take long start and end on a worker.
class FormStack {
 public:
  int Count() const;
  /// Null outside of the stack.
  Ref<FormBase> At(int index) const;
  Ref<FormBase> Top() const;
  /// A copy, so that a loop may change the stack.
  std::vector<Ref<FormBase>> All() const;
  /// -1 when it isn't there.
  int IndexOf(const FormBase* form) const;

  void Insert(Ref<FormBase> form, int index);
  void Add(Ref<FormBase> form);
  /// False when it isn't there.
  bool Remove(const FormBase* form);
  void Clear();

 private:
  mutable std::mutex lock_;
  std::vector<Ref<FormBase>> forms_;
};
