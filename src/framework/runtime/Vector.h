#pragma once

#include "framework/runtime/VList.h"

/// The list of the framework: form stack, sounds, friends, tasks. An empty one has T() as first and last element.
template <class T>
class Vector : public VList<T> {
 public:
  T FirstElement() const { return this->IsEmpty() ? T() : VList<T>::FirstElement(); }
  T LastElement() const { return this->IsEmpty() ? T() : VList<T>::LastElement(); }
};
