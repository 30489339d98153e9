/*
 * Gives std::vector a signed length and index, both checked before the vector sees them. Only []
 * and the int constructors are covered: iterators, data() and the other inherited members work as
 * in any vector.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/Exceptions.h"

/// A vector with int indexes. An index from data, a save or a server can be wrong: [] throws then.
template <class T>
class Array : public std::vector<T> {
 public:
  using std::vector<T>::vector;
  Array() = default;
  explicit Array(int length) : std::vector<T>(CheckedLength(length)) {}
  Array(int length, const T& value) : std::vector<T>(CheckedLength(length), value) {}
  Array(std::vector<T> values) : std::vector<T>(std::move(values)) {}

  int Length() const { return static_cast<int>(this->size()); }

  // decltype(auto) passes on just what the vector returns, a reference or, for bool, its proxy
  // object.
  decltype(auto) operator[](int index) { return std::vector<T>::operator[](CheckedIndex(index)); }
  decltype(auto) operator[](int index) const { return std::vector<T>::operator[](CheckedIndex(index)); }

 private:
  static std::size_t CheckedLength(int length) {
    if (length < 0) ThrowNegativeLength(length);
    return static_cast<std::size_t>(length);
  }

  std::size_t CheckedIndex(int index) const {
    // The cast turns a negative index into a huge number, so one comparison catches both ends.
    if (static_cast<std::size_t>(index) >= this->size()) ThrowIndexOutOfRange(index, this->size());
    return static_cast<std::size_t>(index);
  }
};

using Bytes = Array<std::uint8_t>;
