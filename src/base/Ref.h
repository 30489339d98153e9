#pragma once

#include <concepts>
#include <memory>
#include <utility>

#include "base/Exceptions.h"

/// A shared pointer for objects with several holders. Using an empty one throws instead of crashing.
template <class T>
class Ref : public std::shared_ptr<T> {
 public:
  using std::shared_ptr<T>::shared_ptr;
  Ref() = default;
  Ref(std::shared_ptr<T> pointer) : std::shared_ptr<T>(std::move(pointer)) {}

  T* operator->() const { return Checked(); }
  T& operator*() const { return *Checked(); }

 private:
  T* Checked() const {
    if (!this->get()) ThrowEmptyReference();
    return this->get();
  }
};

template <class T, class... Arguments>
Ref<T> New(Arguments&&... arguments) {
  return std::make_shared<T>(std::forward<Arguments>(arguments)...);
}

/// The same object as a T, empty when it is none.
template <class T, class U>
Ref<T> RefCast(const Ref<U>& object) {
  return std::dynamic_pointer_cast<T>(object);
}
