#pragma once

#include <coroutine>
#include <exception>
#include <memory>
#include <utility>

namespace engine {

/// co_await NextFrame{}: goes on in the next frame.
struct NextFrame {};

/// Work on the main thread that is spread over frames. Player::StartRoutine runs it, one step a frame. A routine that
/// awaits another goes on in the very step in which that one ends, and gets its failure.
class Routine {
 public:
  struct promise_type;
  using Handle = std::coroutine_handle<promise_type>;

  Routine() = default;
  Routine(Routine&& other) noexcept : handle_(std::exchange(other.handle_, {})) {}
  Routine& operator=(Routine&& other) noexcept {
    std::swap(handle_, other.handle_);
    return *this;
  }
  ~Routine() {
    if (handle_) handle_.destroy();
  }

  bool Finished() const { return !handle_ || handle_.done(); }
  /// Runs to the next NextFrame or to the end. Throws what the routine threw.
  void Step();

 private:
  explicit Routine(Handle handle) : handle_(handle) {}
  Handle handle_;
};

struct Routine::promise_type {
  Routine child;
  std::exception_ptr childFailure, failure;

  Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
  std::suspend_always initial_suspend() noexcept { return {}; }
  std::suspend_always final_suspend() noexcept { return {}; }
  void return_void() {}
  void unhandled_exception() { failure = std::current_exception(); }

  std::suspend_always await_transform(NextFrame) { return {}; }

  struct ChildAwaiter {
    promise_type& parent;
    bool await_ready() { return parent.StepChild(); }
    void await_suspend(Handle) {}
    void await_resume() {
      if (parent.childFailure) std::rethrow_exception(std::exchange(parent.childFailure, {}));
    }
  };
  ChildAwaiter await_transform(Routine routine) {
    child = std::move(routine);
    return {*this};
  }

  /// True when the awaited routine has ended, well or with a failure.
  bool StepChild() {
    try {
      child.Step();
    } catch (...) {
      childFailure = std::current_exception();
    }
    return child.Finished();
  }
};

inline void Routine::Step() {
  if (Finished()) return;
  promise_type& promise = handle_.promise();
  if (!promise.child.Finished() && !promise.StepChild()) return;
  handle_.resume();
  if (promise.failure) std::rethrow_exception(std::exchange(promise.failure, {}));
}

}  // namespace engine
