#pragma once

#include <concepts>
#include <optional>
#include <utility>

#include "base/Array.h"

template <class Holder, class Plain>
concept HolderOf = requires(const Holder& holder) {
  { holder.Get() } -> std::same_as<Plain>;
};

/// Whether a `From` and a `To` are the same value in different holders.
template <class From, class To>
concept SameValueAs =
    !std::same_as<To, From> && (HolderOf<To, From> || HolderOf<From, To> || std::same_as<To, std::optional<From>>);

/// One kind of values in a property tree. An absent section takes the length of the data that it loads; a present one,
/// even without values, keeps its own.
template <class T>
class Section : public Array<T> {
 public:
  Section() = default;
  Section(Array<T> values) : Array<T>(std::move(values)), present_(true) {}
  Section(std::initializer_list<T> values) : Array<T>(values), present_(true) {}
  template <SameValueAs<T> U>
  Section(const Array<U>& values) : Array<T>(values.begin(), values.end()), present_(true) {}
  template <SameValueAs<T> U>
  Section(const Section<U>& other) : Array<T>(other.begin(), other.end()), present_(other.IsPresent()) {}

  bool IsPresent() const { return present_ || !this->empty(); }

 private:
  bool present_ = false;
};
