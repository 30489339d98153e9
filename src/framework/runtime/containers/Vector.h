#pragma once

#include "framework/runtime/containers/VList.h"

/// The list of the framework: form stack, sounds, friends, tasks. An empty one has T() as first and last element. A
/// copy has elements of its own; holders that share one list hold a Ref to it.
template <class T>
class Vector : public VList<T> {
 public:
  using VList<T>::VList;

  using VList<T>::Add;
  void Add(int index, T element) { this->InsertElementAt(std::move(element), index); }
  T FirstElement() const { return this->IsEmpty() ? T() : VList<T>::FirstElement(); }
  T LastElement() const { return this->IsEmpty() ? T() : VList<T>::LastElement(); }

  /// Appends T() or removes from the end.
  void SetSize(int newSize) {
    while (this->Size() < newSize) this->AddElement(T());
    while (this->Size() > newSize) this->RemoveElementAt(this->Size() - 1);
  }
  void EnsureCapacity(int minCapacity) {
    if (this->Capacity() < minCapacity) this->SetCapacity(minCapacity);
  }
  /// As many as fit.
  void CopyInto(Array<T>& array) const {
    std::copy_n(this->Elements().begin(), std::min(array.Length(), this->Size()), array.begin());
  }
  std::string ToString() const { return "Vector"; }
};
