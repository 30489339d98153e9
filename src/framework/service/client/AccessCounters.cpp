/*
 * Keeps named counts under one lock; a sender takes the whole list with Exchange and hands it back
 * with PutBack when the sending fails.
 */
#include "framework/service/client/AccessCounters.h"

#include <algorithm>
#include <utility>

void AccessCounters::Add(const std::string& name, std::int64_t up) {
  const std::lock_guard lock(lock_);
  AddLocked({name, up});
}

Array<AccessCount> AccessCounters::Get() const {
  const std::lock_guard lock(lock_);
  return counters_;
}

Array<AccessCount> AccessCounters::Exchange(Array<AccessCount> counters) {
  const std::lock_guard lock(lock_);
  return std::exchange(counters_, std::move(counters));
}

// The unsent list becomes the base, so its names keep their places even at MOST_NAMES: unsent boot
// 2 and new boot 1 give boot 3.
void AccessCounters::PutBack(Array<AccessCount> unsent) {
  const std::lock_guard lock(lock_);
  for (const AccessCount& count : std::exchange(counters_, std::move(unsent))) AddLocked(count);
}

void AccessCounters::AddLocked(const AccessCount& count) {
  const auto known = std::ranges::find(counters_, count.name_, &AccessCount::name_);
  if (known != counters_.end()) {
    known->value_ += count.value_;
  } else if (counters_.Length() < MOST_NAMES) {
    counters_.push_back(count);
  }
}
