#include "framework/io/masked/MaskedArray.h"

#include "framework/io/masked/XConfig.h"
#include "framework/runtime/JSystem.h"

template <class Unit>
MaskedArray<Unit>& MaskedArray<Unit>::Set(std::span<const Unit> plain) {
  const auto mask = static_cast<Unit>(XConfig::NextMask());
  Array<Unit> masked(plain.begin(), plain.end());
  for (Unit& unit : masked) unit ^= mask;
  const std::lock_guard lock(XConfig::LockOf(this));
  bitmask_ = mask;
  value_.swap(masked);
  return *this;
}

template <class Unit>
Array<Unit> MaskedArray<Unit>::Get() const {
  const std::lock_guard lock(XConfig::LockOf(this));
  Array<Unit> plain = value_;
  for (Unit& unit : plain) unit ^= bitmask_;
  return plain;
}

template <class Unit>
std::optional<Array<Unit>> MaskedArray<Unit>::ToArray(const std::optional<MaskedArray>& holder) {
  return holder ? std::optional(holder->Get()) : std::nullopt;
}

template <class Unit>
Unit MaskedArray<Unit>::operator[](int index) const {
  const std::lock_guard lock(XConfig::LockOf(this));
  return value_[index] ^ bitmask_;
}

template <class Unit>
int MaskedArray<Unit>::Length() const {
  const std::lock_guard lock(XConfig::LockOf(this));
  return value_.Length();
}

template <class Unit>
void MaskedArray<Unit>::Arraycopy(const MaskedArray& source, int sourceIndex, MaskedArray& target, int targetIndex,
                                  int length) {
  Array<Unit> plain = target.Get();
  JSystem::Arraycopy(source.Get(), sourceIndex, plain, targetIndex, length);
  target.Set(plain);
}

template class MaskedArray<std::uint8_t>;
template class MaskedArray<char16_t>;
