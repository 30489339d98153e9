#pragma once

#include <utility>

#include "base/Array.h"

/// One kind of values in a property tree. An absent section takes the length of the data that it loads; a present one,
/// even without values, keeps its own.
template <class T>
class Section : public Array<T> {
 public:
  Section() = default;
  Section(Array<T> values) : Array<T>(std::move(values)), present_(true) {}
  Section(std::initializer_list<T> values) : Array<T>(values), present_(true) {}
  /// The same values in other holders.
  template <class U>
  explicit Section(const Section<U>& other) : Array<T>(other.begin(), other.end()), present_(other.IsPresent()) {}

  bool IsPresent() const { return present_ || !this->empty(); }

 private:
  bool present_ = false;
};
