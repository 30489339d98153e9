/*
 * Puts checks in front of FastVector: an index goes through Checked before the base sees it, and
 * begin() wraps the base's iterator in one that remembers the count of changes.
 */
#pragma once

#include "framework/runtime/FastVector.h"

/// A list that checks indexes against its elements: ArgumentOutOfRangeException. A loop over a list that changes
/// meanwhile ends with InvalidOperationException.
template <class T>
class VList : public FastVector<T> {
 public:
  template <class Element>
  class Iterator;

  void SetElementAt(T element, int index) { FastVector<T>::SetElementAt(std::move(element), Checked(index)); }

  const T& ElementAt(int index) const { return FastVector<T>::ElementAt(Checked(index)); }
  T& ElementAt(int index) { return FastVector<T>::ElementAt(Checked(index)); }
  const T& FirstElement() const { return ElementAt(0); }
  // For an empty list this asks for index -1, which the check refuses.
  const T& LastElement() const { return ElementAt(this->Size() - 1); }

  Iterator<T> begin() { return FastVector<T>::begin(); }
  Iterator<const T> begin() const { return FastVector<T>::begin(); }

 private:
  int Checked(int index) const {
    this->CheckElement(index, this->Size());
    return index;
  }
};

template <class T>
template <class Element>
class VList<T>::Iterator : public FastVector<T>::template Iterator<Element> {
 public:
  using Base = typename FastVector<T>::template Iterator<Element>;

  // Not explicit, so that begin() can return the base's iterator directly.
  Iterator(Base first) : Base(std::move(first)), changes_(Base::Changes()) {}

  Iterator& operator++() {
    // Tested on the way to the next element: a loop that changes the list and leaves at once
    // doesn't throw.
    if (Base::Changes() != changes_) throw InvalidOperationException("the list has changed under a loop");
    Base::operator++();
    return *this;
  }

 private:
  int changes_;
};
