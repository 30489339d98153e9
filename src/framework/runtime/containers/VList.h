/*
 * Narrows FastVector by protected inheritance, so callers reach the members named here and not the
 * base's access to the whole buffer. Reads and replacements pass through Checked before the base
 * sees the index; insertion relies on the base's own check. Removal lets the base shift the
 * elements, then overwrites the slots that fall free. Loops compare the buffer's change count at
 * each step.
 */
#pragma once

#include "framework/runtime/containers/FastVector.h"

/// A list that checks indexes against its elements: ArgumentOutOfRangeException. A loop over a list that changes
/// meanwhile ends with InvalidOperationException. Removed elements are released at once.
template <class T>
class VList : protected FastVector<T> {
  using Base = FastVector<T>;

 public:
  template <class Element>
  class Iterator;

  VList() = default;
  // The second parameter is ignored: a full list still grows by the base's default of 2 slots.
  explicit VList(int initialCapacity, int /*capacityIncrement*/ = 0) : Base(initialCapacity) {
    if (initialCapacity < 0) throw ArgumentOutOfRangeException("capacity " + std::to_string(initialCapacity));
  }
  template <class List, class = decltype(std::declval<List>().begin())>
  explicit VList(const List& list) {
    for (const T& element : list) AddElement(element);
  }

  using Base::Add, Base::AddElement, Base::InsertElementAt;
  void Insert(int index, T element) { InsertElementAt(std::move(element), index); }
  void SetElementAt(T element, int index) { Base::SetElementAt(std::move(element), Checked(index)); }
  void Set(T element, int index) { SetElementAt(std::move(element), index); }

  // The base checks against the buffer alone: with 2 elements in 4 slots, it would accept index 3.
  ElementOf<const T> ElementAt(int index) const { return Base::ElementAt(Checked(index)); }
  ElementOf<T> ElementAt(int index) { return Base::ElementAt(Checked(index)); }
  ElementOf<const T> Get(int index) const { return ElementAt(index); }
  ElementOf<const T> operator[](int index) const { return ElementAt(index); }
  ElementOf<T> operator[](int index) { return ElementAt(index); }
  ElementOf<const T> FirstElement() const { return ElementAt(0); }
  ElementOf<const T> LastElement() const { return ElementAt(Size() - 1); }
  using Base::Size, Base::IsEmpty;
  int Count() const { return Size(); }

  using Base::Contains;
  /// From `index` upward, which may be Size(); -1 when there is none.
  int IndexOf(const T& element, int index = 0) const { return Base::IndexOf(element, Checked(index, 1)); }
  int LastIndexOf(const T& element) const { return Base::LastIndexOf(element); }
  int LastIndexOf(const T& element, int index) const {
    return IsEmpty() ? -1 : Base::LastIndexOf(element, Checked(index));
  }

  void RemoveElementAt(int index);
  void Remove(int index) { RemoveElementAt(index); }
  /// The first one. False when there is none.
  bool RemoveElement(const T& element);
  bool Remove(const T& element) requires(!std::same_as<T, int>) { return RemoveElement(element); }
  /// The capacity stays.
  void RemoveAllElements();
  void Clear() { RemoveAllElements(); }

  using Base::Capacity, Base::TrimToSize;
  using Base::Elements, Base::ToArray;

  Iterator<T> begin() { return Base::begin(); }
  Iterator<const T> begin() const { return Base::begin(); }
  using Base::end;

 private:
  // `behind` extends the range past the last element: with 3 elements, index 3 throws at 0 and
  // passes at 1.
  int Checked(int index, int behind = 0) const {
    this->CheckElement(index, Size() + behind);
    return index;
  }
};

template <class T>
template <class Element>
class VList<T>::Iterator : public FastVector<T>::template Iterator<Element> {
 public:
  using Base = typename FastVector<T>::template Iterator<Element>;

  Iterator(Base first) : Base(std::move(first)), changes_(Base::Changes()) {}

  Iterator& operator++() {
    // Checked before the step, so a change made at the last element throws too, unless the loop is
    // left at once. SetElementAt counts as a change, an assignment through a reference doesn't.
    if (Base::Changes() != changes_) throw InvalidOperationException("the list has changed under a loop");
    Base::operator++();
    return *this;
  }

 private:
  int changes_;
};

template <class T>
void VList<T>::RemoveElementAt(int index) {
  Base::RemoveElementAt(index);
  // When elements moved down, the base leaves a copy of the last one behind the new end; this
  // drops it.
  Base::Slot(Size()) = T();
}

template <class T>
bool VList<T>::RemoveElement(const T& element) {
  const int index = IndexOf(element);
  // The base's RemoveElement would call its own RemoveElementAt and leave that copy in place.
  if (index >= 0) RemoveElementAt(index);
  return index >= 0;
}

template <class T>
void VList<T>::RemoveAllElements() {
  // Must come before the count drops to 0, since Elements covers counted slots only.
  std::ranges::fill(Elements(), T());
  Base::RemoveAllElementsKeep();
}
