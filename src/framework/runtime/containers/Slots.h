#pragma once

#include <algorithm>
#include <atomic>
#include <type_traits>
#include <utility>
#include <vector>

/// The reference-counted buffer under a list. Iterators hold it too, so a list that grows during a loop copies it and
/// the iterator's elements stay in place. The count is atomic: several threads may read one list.
template <class T>
class Slots {
 public:
  /// Wrapped, since std::vector<bool> has no addressable elements.
  struct Flag {
    bool value;
  };
  using Cell = std::conditional_t<std::is_same_v<T, bool>, Flag, T>;

  struct Buffer {
    std::vector<Cell> slots;
    T* end = nullptr;  // behind the last element
    int changes = 0;   // modification count; iterators check it
    std::atomic<int> holders = 1;
    Slots older;  // a buffer that an iterator still holds; its count follows the list's

    T* Data() { return reinterpret_cast<T*>(slots.data()); }
    int Count() { return static_cast<int>(end - Data()); }
    void SetCount(int count);
  };

  Slots() = default;
  Slots(const Slots& other) : buffer_(other.buffer_) {
    if (buffer_) ++buffer_->holders;
  }
  Slots(Slots&& other) noexcept : buffer_(std::exchange(other.buffer_, nullptr)) {}
  Slots& operator=(Slots other) noexcept {
    std::swap(buffer_, other.buffer_);
    return *this;
  }
  ~Slots() {
    if (buffer_ && --buffer_->holders == 0) Delete(buffer_);
  }

  explicit operator bool() const { return buffer_ != nullptr; }
  Buffer* operator->() const { return buffer_; }
  /// Keeps what fits; leaves the modification count alone.
  void Resize(int length);

 private:
  bool IsShared() const { return buffer_->holders > 1; }
  [[gnu::noinline]] static void Delete(Buffer* buffer) { delete buffer; }  // keeps loops small

  Buffer* buffer_ = nullptr;
};

template <class T>
void Slots<T>::Buffer::SetCount(int count) {
  end = Data() + std::min(static_cast<std::size_t>(count), slots.size());
  ++changes;
  while (older && !older.IsShared()) older = older->older;
  if (older) older->SetCount(count);
}

template <class T>
void Slots<T>::Resize(int length) {
  const int count = buffer_ ? std::min(buffer_->Count(), length) : 0;
  if (!buffer_) buffer_ = new Buffer;
  if (IsShared()) buffer_ = new Buffer{.slots = buffer_->slots, .older = std::move(*this)};
  buffer_->slots.resize(static_cast<std::size_t>(length));
  buffer_->end = buffer_->Data() + count;
}
