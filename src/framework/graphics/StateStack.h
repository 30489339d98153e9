#pragma once

#include <cstddef>
#include <vector>

/// A piece of state with the values that it had before. One Pop too many changes nothing.
template <class T>
class StateStack {
 public:
  StateStack(T value = {}) : value_(value) {}

  const T& Get() const { return value_; }
  void Set(const T& value) { value_ = value; }
  void Push() { saved_.push_back(value_); }
  bool Pop() {
    if (saved_.empty()) return false;
    value_ = saved_.back();
    saved_.pop_back();
    return true;
  }
  std::size_t Depth() const { return saved_.size(); }
  /// Keeps its capacity, so that a steady frame doesn't allocate.
  void Reset(const T& value) {
    value_ = value;
    saved_.clear();
  }

 private:
  T value_;
  std::vector<T> saved_;
};
