#pragma once

#include <string>
#include <type_traits>

#include "framework/io/streams/StreamUtilObjects.h"
#include "framework/runtime/JSystem.h"

/// How many slots an enumeration needs: its largest value and one more. Those that end in END need nothing; others
/// specialise it.
template <class T>
inline constexpr int enumCount = static_cast<int>(T::END);

/// An array with a slot for each value of the enumeration T, addressed by value or number. Stored as an int32 count and
/// the slots.
template <class T, class U>
class EnumArray : public Array<U> {
 public:
  EnumArray() : Array<U>(enumCount<T>) {}
  /// The first values, as many as there are slots.
  explicit EnumArray(Array<U> values) : Array<U>(std::move(values)) { this->resize(enumCount<T>); }

  using Array<U>::operator[];
  decltype(auto) operator[](T key) { return (*this)[GetIndex(key)]; }
  decltype(auto) operator[](T key) const { return (*this)[GetIndex(key)]; }
  static int GetIndex(T key) { return static_cast<int>(key); }
  /// The slots that T needs.
  static constexpr int GetLength() { return enumCount<T>; }
  int Count() const { return this->Length(); }

  /// The slots themselves.
  Array<U>& ToArray() { return *this; }
  void CopyTo(Array<U>& array, int index) const { JSystem::Arraycopy(*this, 0, array, index, Count()); }
  void Clear() { Init(U()); }
  void Init(const U& value) { this->assign(this->size(), value); }

  void Serialize(OutputStream& stream) const { StreamUtil::WriteArray(stream, *this, 4); }
  /// Surplus stored values are dropped; slots beyond the data keep their values.
  void Deserialize(InputStream& stream);
};

template <class T>
using EnumInts = EnumArray<T, int>;
template <class T>
using EnumStrs = EnumArray<T, std::string>;

template <class T, class U>
void EnumArray<T, U>::Deserialize(InputStream& stream) {
  const int count = StreamUtil::ReadInt(stream);
  for (int i = 0; i < count; ++i) {
    U value = StreamUtil::ReadObject<U>(stream);
    if (i < this->Length()) (*this)[i] = std::move(value);
  }
}
