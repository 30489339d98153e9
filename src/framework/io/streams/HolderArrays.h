#pragma once

#include <concepts>
#include <optional>

#include "base/Array.h"
#include "framework/runtime/JTool.h"

/// Arrays of masked values: the same for numbers and texts.
template <class Holder, class Plain>
class HolderArrays {
 public:
  static ::Array<Holder> Array(int count) { return JTool::MakeArray<Holder>(count); }
  static ::Array<::Array<Holder>> Array(int rows, int columns) { return JTool::MakeArray<Holder>(rows, columns); }

  /// From the first element to the last; an index outside an array throws when it is reached.
  template <class Element>
  static void Arraycopy(const ::Array<Element>& source, int sourceIndex, ::Array<Element>& target, int targetIndex,
                        int length) {
    for (int i = 0; i < length; ++i) target[targetIndex + i] = source[sourceIndex + i];
  }

  /// Holders from plain values or plain values from holders, in arrays of any depth. What is absent stays so.
  template <class Element>
  static auto ToArray(const ::Array<Element>& source) {
    ::Array<decltype(Convert(source.front()))> converted;
    for (const Element& element : source) converted.push_back(Convert(element));
    return converted;
  }

 private:
  template <class Element>
  static auto Convert(const Element& element) {
    if constexpr (std::same_as<Element, Plain>) {
      return Holder(element);
    } else if constexpr (std::same_as<Element, Holder>) {
      return element.Get();
    } else if constexpr (requires { element.has_value(); }) {
      return element ? std::optional(Convert(*element)) : std::nullopt;
    } else {
      return ToArray(element);
    }
  }
};
