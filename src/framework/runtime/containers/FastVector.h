#pragma once

#include <algorithm>
#include <concepts>
#include <iterator>
#include <span>
#include <string>

#include "base/Array.h"
#include "base/Ref.h"
#include "framework/runtime/containers/Slots.h"

/// How a list hands out an element: a Ref by value, so that the object survives a method that removes it from the list.
template <class Element>
struct HandedOut {
  using Type = Element&;
};
template <class T>
struct HandedOut<Ref<T>> {
  using Type = const Ref<T>;  // const: an assignment to the copy must not compile
};
template <class T>
struct HandedOut<const Ref<T>> : HandedOut<Ref<T>> {};
template <class Element>
using ElementOf = typename HandedOut<Element>::Type;

/// The game's own list. Reading is checked against the buffer only: a slot behind the last element holds T() or an
/// earlier element, which lives until the slot is used again. Elements are found by ==, which for a Ref means the same
/// object. A copy has elements of its own; holders that share one list hold a Ref to it.
///
/// A loop may change its list. It goes on as far as the list's count and the buffer that it started in both reach. When
/// the loop removes elements, those behind move down.
template <class T>
class FastVector {
 public:
  template <class Element>
  class Iterator;

  /// Slots by which a full list grows.
  int capacityIncrement = 2;

  FastVector() = default;
  explicit FastVector(int initialCapacity, int increment = 2) : capacityIncrement(increment) {
    if (initialCapacity > 0) SetCapacity(initialCapacity);
  }
  FastVector(const FastVector& other);
  FastVector(FastVector&& other) noexcept = default;
  FastVector& operator=(FastVector other) noexcept {
    capacityIncrement = other.capacityIncrement;
    std::swap(slots_, other.slots_);
    return *this;
  }

  void AddElement(T element) { InsertElementAt(std::move(element), Size()); }
  void Add(T element) { AddElement(std::move(element)); }
  /// Later elements move up. `index` may be Size().
  void InsertElementAt(T element, int index);
  void SetElementAt(T element, int index);

  /// Throws IndexOutOfRangeException outside the buffer, NullReferenceException when there is none.
  ElementOf<const T> ElementAt(int index) const { return Slot(index); }
  ElementOf<T> ElementAt(int index) { return Slot(index); }
  ElementOf<const T> FirstElement() const { return Slot(0); }
  ElementOf<const T> LastElement() const { return Slot(Size() - 1); }
  int Size() const { return slots_ ? slots_->Count() : 0; }
  bool IsEmpty() const { return Size() == 0; }

  // From `index` upward or downward; -1 when there is none.
  int IndexOf(const T& element, int index = 0) const;
  int LastIndexOf(const T& element, int index) const;
  int LastIndexOf(const T& element) const { return LastIndexOf(element, Size() - 1); }
  bool Contains(const T& element) const { return IndexOf(element) >= 0; }

  /// Later elements move down.
  void RemoveElementAt(int index);
  void Remove(int index) { RemoveElementAt(index); }
  /// The first one. False when there is none.
  bool RemoveElement(const T& element);
  bool Remove(const T& element) requires(!std::same_as<T, int>) { return RemoveElement(element); }
  /// Drops the buffer.
  void RemoveAllElements();
  void RemoveAll() { RemoveAllElements(); }
  void Clear() { RemoveAllElements(); }
  /// The buffer and its slots stay for the next elements.
  void RemoveAllElementsKeep() {
    if (slots_) slots_->SetCount(0);
  }

  // By identity, which == is for a Ref.
  int IndexOfFast(const T& element, int index = 0) const { return IndexOf(element, index); }
  int LastIndexOfFast(const T& element, int index) const { return LastIndexOf(element, index); }
  int LastIndexOfFast(const T& element) const { return LastIndexOf(element); }
  bool ContainsFast(const T& element) const { return Contains(element); }
  bool RemoveElementFast(const T& element) { return RemoveElement(element); }

  /// Slots of the buffer become elements as they are; others are T().
  void SetSize(int newSize);
  int Capacity() const { return slots_ ? static_cast<int>(slots_->slots.size()) : 0; }
  /// The buffer grows only when an element is added.
  void EnsureCapacity(int /*minCapacity*/) {}
  void TrimToSize();

  /// The elements in place, for sorting and the like. Valid until the list grows.
  std::span<T> Elements() { return {Data(), static_cast<std::size_t>(Size())}; }
  std::span<const T> Elements() const { return {Data(), static_cast<std::size_t>(Size())}; }
  /// The whole buffer, whose first elementCount() slots are the list.
  std::span<T> elementData() { return {Data(), static_cast<std::size_t>(Capacity())}; }
  int elementCount() const { return Size(); }
  Array<T> ToArray() const { return Array<T>(Data(), Data() + Size()); }
  /// Throws IndexOutOfRangeException at the first element that doesn't fit.
  void CopyInto(Array<T>& array) const {
    for (int i = 0; i < Size(); ++i) array[i] = Slot(i);
  }
  std::string ToString() const { return "FastVector:size=" + std::to_string(Capacity()); }

  Iterator<T> begin() { return slots_; }
  Iterator<const T> begin() const { return slots_; }
  std::default_sentinel_t end() const { return {}; }

 protected:
  void CheckElement(int index, int end) const {
    if (index < 0 || index >= end) ThrowOutside<ArgumentOutOfRangeException>(index, Size());
  }
  void SetCapacity(int capacity) { slots_.Resize(capacity); }
  T& Slot(int index) const {
    if (!slots_) ThrowOutside<NullReferenceException>(index, 0);
    if (static_cast<unsigned>(index) >= static_cast<unsigned>(Capacity())) {
      ThrowOutside<IndexOutOfRangeException>(index, Capacity());
    }
    return Data()[index];
  }

 private:
  template <class Failure>
  [[noreturn]] static void ThrowOutside(int index, int end);
  T* Data() const { return slots_ ? slots_->Data() : nullptr; }

  Slots<T> slots_;
};

template <class T>
template <class Element>
class FastVector<T>::Iterator {
 public:
  Iterator(const Slots<T>& slots)
      : slots_(slots), at_(slots ? slots->Data() : nullptr), end_(slots ? &slots->end : &NOTHING) {}

  ElementOf<Element> operator*() const { return *at_; }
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
FastVector<T>::FastVector(const FastVector& other) : capacityIncrement(other.capacityIncrement) {
  SetSize(other.Size());
  std::ranges::copy(other.Elements(), Data());
}

template <class T>
void FastVector<T>::InsertElementAt(T element, int index) {
  CheckElement(index, Size() + 1);
  if (Size() == Capacity()) {
    if (capacityIncrement < 1) ThrowOutside<IndexOutOfRangeException>(Size(), Capacity());
    SetCapacity(Capacity() + capacityIncrement);
  }
  T* const place = Data() + index;
  std::move_backward(place, slots_->end, slots_->end + 1);
  *place = std::move(element);
  slots_->SetCount(Size() + 1);
}

template <class T>
void FastVector<T>::SetElementAt(T element, int index) {
  Slot(index) = std::move(element);
  slots_->SetCount(Size());  // counts as a change
}

template <class T>
int FastVector<T>::IndexOf(const T& element, int index) const {
  for (; index < Size(); ++index) {
    if (Slot(index) == element) return index;
  }
  return -1;
}

template <class T>
int FastVector<T>::LastIndexOf(const T& element, int index) const {
  while (index >= 0 && !(Slot(index) == element)) --index;
  return std::max(index, -1);
}

template <class T>
void FastVector<T>::RemoveElementAt(int index) {
  CheckElement(index, Size());
  T* const place = Data() + index;
  T* const last = slots_->end - 1;
  [[maybe_unused]] const T removed = std::exchange(*place, T());  // destroyed once the list is consistent again
  if (place != last) {
    std::move(place + 1, last, place);
    last[-1] = *last;  // a loop that took the count beforehand still finds an element in the last slot
  }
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
void FastVector<T>::SetSize(int newSize) {
  if (newSize < 0) ThrowOutside<ArgumentOutOfRangeException>(newSize, Size());
  if (newSize == Size()) return;
  if (newSize < Size() || newSize > Capacity()) {
    SetCapacity(newSize);
    std::ranges::fill(elementData().subspan(Elements().size()), T());
  }
  slots_->SetCount(newSize);
}

template <class T>
void FastVector<T>::TrimToSize() {
  if (Size() == Capacity()) return;
  IsEmpty() ? RemoveAllElements() : SetCapacity(Size());
}

template <class T>
template <class Failure>
void FastVector<T>::ThrowOutside(int index, int end) {
  throw Failure("element " + std::to_string(index) + " of " + std::to_string(end));
}
