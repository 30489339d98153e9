#pragma once

#include <algorithm>
#include <iterator>
#include <span>
#include <string>

#include "base/Array.h"
#include "framework/runtime/Slots.h"

/// The game's own list. Reading is checked against the buffer only: a slot behind the last element reads as an empty
/// one. Elements are found by ==, which for a Ref means the same object.
///
/// A loop may change its list. It goes on to the last element of the buffer that it started in. Take the elements by
/// value when the loop removes some: those behind move down.
template <class T>
class FastVector {
 public:
  template <class Element>
  class Iterator;

  FastVector() = default;
  FastVector(const FastVector& other) : slots_(other.ToArray()) {}
  FastVector(FastVector&& other) noexcept = default;
  FastVector& operator=(FastVector other) noexcept {
    std::swap(slots_, other.slots_);
    return *this;
  }

  void AddElement(T element) { InsertElementAt(std::move(element), Size()); }
  /// Later elements move up. `index` may be Size().
  void InsertElementAt(T element, int index);
  void SetElementAt(T element, int index);

  const T& ElementAt(int index) const { return Slot(index); }
  T& ElementAt(int index) { return Slot(index); }
  const T& FirstElement() const { return Slot(0); }
  const T& LastElement() const { return Slot(Size() - 1); }
  int Size() const { return slots_ ? slots_->Count() : 0; }
  bool IsEmpty() const { return Size() == 0; }

  /// From `index` on; -1 when there is none.
  int IndexOf(const T& element, int index = 0) const;
  int LastIndexOf(const T& element) const;
  bool Contains(const T& element) const { return IndexOf(element) >= 0; }

  /// Later elements move down.
  void RemoveElementAt(int index);
  /// The first one. False when there is none.
  bool RemoveElement(const T& element);
  void RemoveAllElements();
  /// The same, but the buffer stays for the next elements.
  void RemoveAllElementsKeep();

  /// The elements in place, for sorting and the like. Good until the list grows.
  std::span<T> Elements() { return {Data(), static_cast<std::size_t>(Size())}; }
  std::span<const T> Elements() const { return {Data(), static_cast<std::size_t>(Size())}; }
  Array<T> ToArray() const { return Array<T>(Data(), Data() + Size()); }

  Iterator<T> begin() { return slots_; }
  Iterator<const T> begin() const { return slots_; }
  std::default_sentinel_t end() const { return {}; }

 protected:
  void CheckElement(int index, int end) const {
    if (index < 0 || index >= end) ThrowOutside<ArgumentOutOfRangeException>(index, Size());
  }

 private:
  /// Slots by which a full list grows.
  static constexpr int CAPACITY_INCREMENT = 2;

  T& Slot(int index) const {
    const int length = Capacity();
    if (static_cast<unsigned>(index) >= static_cast<unsigned>(length)) {
      ThrowOutside<IndexOutOfRangeException>(index, length);
    }
    return Data()[index];
  }
  template <class Failure>
  [[noreturn]] static void ThrowOutside(int index, int end);
  T* Data() const { return slots_ ? slots_->slots.data() : nullptr; }
  int Capacity() const { return slots_ ? static_cast<int>(slots_->slots.size()) : 0; }
  void Grow();

  Slots<T> slots_;
};

template <class T>
template <class Element>
class FastVector<T>::Iterator {
 public:
  Iterator(const Slots<T>& slots)
      : slots_(slots), at_(slots ? slots->slots.data() : nullptr), end_(slots ? &slots->end : &NOTHING) {}

  Element& operator*() const { return *at_; }
  Iterator& operator++() {
    ++at_;
    return *this;
  }
  bool operator==(std::default_sentinel_t) const { return at_ >= *end_; }

 protected:
  int Changes() const { return slots_ ? slots_->changes : 0; }

 private:
  static constexpr T* NOTHING = nullptr;

  Slots<T> slots_;
  Element* at_;
  T* const* end_;
};

template <class T>
void FastVector<T>::InsertElementAt(T element, int index) {
  CheckElement(index, Size() + 1);
  if (Size() == Capacity()) Grow();
  T* const place = Data() + index;
  std::move_backward(place, slots_->end, slots_->end + 1);
  *place = std::move(element);
  slots_->SetCount(Size() + 1);
}

template <class T>
void FastVector<T>::SetElementAt(T element, int index) {
  Slot(index) = std::move(element);
  ++slots_->changes;
}

template <class T>
int FastVector<T>::IndexOf(const T& element, int index) const {
  for (; index < Size(); ++index) {
    if (Slot(index) == element) return index;
  }
  return -1;
}

template <class T>
int FastVector<T>::LastIndexOf(const T& element) const {
  int index = Size() - 1;
  while (index >= 0 && !(Slot(index) == element)) --index;
  return index;
}

template <class T>
void FastVector<T>::RemoveElementAt(int index) {
  CheckElement(index, Size());
  T* const place = Data() + index;
  std::move(place + 1, slots_->end, place);
  *(slots_->end - 1) = T();
  slots_->SetCount(Size() - 1);
}

template <class T>
bool FastVector<T>::RemoveElement(const T& element) {
  const int index = IndexOf(element);
  if (index < 0) return false;
  RemoveElementAt(index);
  return true;
}

template <class T>
void FastVector<T>::RemoveAllElements() {
  if (!slots_) return;
  slots_->SetCount(0);  // for running loops
  slots_ = {};
}

template <class T>
void FastVector<T>::RemoveAllElementsKeep() {
  if (!slots_) return;
  std::ranges::fill(Elements(), T());
  slots_->SetCount(0);
}

template <class T>
void FastVector<T>::Grow() {
  const int count = Size();
  if (slots_.IsShared()) ++slots_->changes;
  if (!slots_ || slots_.IsShared()) slots_ = Slots<T>(ToArray());
  slots_->slots.resize(slots_->slots.size() + CAPACITY_INCREMENT);
  slots_->SetCount(count);
}

template <class T>
template <class Failure>
void FastVector<T>::ThrowOutside(int index, int end) {
  throw Failure("element " + std::to_string(index) + " of " + std::to_string(end));
}
