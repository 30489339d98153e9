#pragma once

#include <algorithm>
#include <utility>
#include <vector>

/// The buffer under a list. A running loop holds it too: the list then moves on to a buffer of its own before it grows,
/// and what the loop looks at stays in place. The holders are counted without locks, for a list belongs to one thread
/// at a time.
template <class T>
class Slots {
 public:
  struct Buffer {
    std::vector<T> slots;
    T* end = nullptr;  // behind the last element
    int changes = 0;   // for loops that don't bear any
    int holders = 1;
    Slots older;  // left behind under a loop, which still goes by the count of the list

    int Count() const { return static_cast<int>(end - slots.data()); }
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
  /// Keeps what fits. Loops don't count it as a change.
  void Resize(int length);

 private:
  bool IsShared() const { return buffer_->holders > 1; }
  [[gnu::noinline]] static void Delete(Buffer* buffer) { delete buffer; }  // keeps loops small

  Buffer* buffer_ = nullptr;
};

template <class T>
void Slots<T>::Buffer::SetCount(int count) {
  end = slots.data() + std::min(static_cast<std::size_t>(count), slots.size());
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
  buffer_->end = buffer_->slots.data() + count;
}
