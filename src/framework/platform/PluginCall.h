#pragma once

#include <atomic>
#include <mutex>
#include <optional>

#include "engine/device/Device.h"
#include "framework/runtime/Host.h"

// How the facade asks the device. Arguments are copied, because the caller's wait may be interrupted.
namespace plugin {

/// `question` gets the device on the UI thread.
template <class Question>
auto Ask(Question question) {
  if (Host::Get().CheckUiThread()) return question(engine::Device::Get());
  return Host::Get().AskOnUiThread([question] { return question(engine::Device::Get()); });
}

template <class Action>
void Tell(Action action) {
  Host::Get().RunOnUiThread([action] { action(engine::Device::Get()); }, true);
}

/// Counts the device's starts; answers cached before the last one are stale.
inline std::atomic<int> starts = 0;

/// A cached answer, so that workers don't wait a frame for it again.
template <class T>
class Kept {
 public:
  std::optional<T> Find() const {
    const std::lock_guard lock(lock_);
    return start_ == starts ? value_ : std::nullopt;
  }
  void Set(std::optional<T> value) {
    const std::lock_guard lock(lock_);
    value_ = std::move(value);
    start_ = starts;
  }
  /// Asks only when nothing is kept.
  template <class Question>
  T Get(Question question) {
    const std::optional<T> kept = Find();
    return kept ? *kept : Renew(question);
  }
  template <class Question>
  T Renew(Question question) {
    const T answer = Ask(question);
    Set(answer);
    return answer;
  }

 private:
  mutable std::mutex lock_;
  std::optional<T> value_;
  int start_ = 0;
};

}  // namespace plugin
