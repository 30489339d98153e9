#pragma once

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

    int Count() const { return static_cast<int>(end - slots.data()); }
    void SetCount(int count) {
      end = slots.data() + count;
      ++changes;
    }
  };

  Slots() = default;
  explicit Slots(std::vector<T> elements) : buffer_(new Buffer{std::move(elements)}) {
    buffer_->SetCount(static_cast<int>(buffer_->slots.size()));
  }
  Slots(const Slots& other) : buffer_(other.buffer_) {
    if (buffer_) ++buffer_->holders;
  }
  Slots(Slots&& other) noexcept : buffer_(std::exchange(other.buffer_, nullptr)) {}
  Slots& operator=(Slots other) noexcept {
    std::swap(buffer_, other.buffer_);
    return *this;
  }
  ~Slots() {
    if (buffer_ && --buffer_->holders == 0) delete buffer_;
  }

  explicit operator bool() const { return buffer_ != nullptr; }
  Buffer* operator->() const { return buffer_; }
  bool IsShared() const { return buffer_ && buffer_->holders > 1; }

 private:
  Buffer* buffer_ = nullptr;
};
