#pragma once

#include <cstdint>
#include <functional>
#include <memory>

/// The owner of a worker: a form or a service.
class JRunnable {
 public:
  virtual ~JRunnable() = default;
  virtual void Run() = 0;
};

/// A worker of the program. A JThread is a handle: copies name the same thread, and an empty one none. What its body
/// throws is logged and ends the thread.
class JThread {
 public:
  static constexpr int NORM_PRIORITY = 0, MAX_PRIORITY = 1, MIN_PRIORITY = 2;

  JThread() = default;
  explicit JThread(std::function<void()> start);
  /// The thread keeps `target` alive until it ends.
  explicit JThread(std::shared_ptr<JRunnable> target) : JThread([target] { target->Run(); }) {}

  /// At most once; nothing for an empty handle.
  void Start();
  /// Ends the thread's sleep, or else its next one, with ThreadInterruptedException.
  void Interrupt();

  /// Stored only; it has no effect on scheduling.
  int GetPriority() const { return priority_; }
  void SetPriority(int newPriority) { priority_ = newPriority; }

  /// Throws ThreadAbortException, also out of a sleep in progress, once the program ends.
  static void Sleep(std::int64_t millis);
  static void Yield();

  static JThread CurrentThread();
  static bool IsCurrentThread(const JThread& thread);

  /// Set once by the application when it ends; sleepers wake at once.
  static void SetAbort(bool abort);
  /// Whether every started thread has ended within `millis`. To be asked before the program's statics go.
  static bool JoinAll(std::int64_t millis);

  explicit operator bool() const { return thread_ != nullptr; }
  bool operator==(const JThread& other) const { return thread_ == other.thread_; }

 private:
  struct Thread;
  /// The calling thread's state.
  static std::shared_ptr<Thread>& Self();

  std::shared_ptr<Thread> thread_;
  int priority_ = 0;
};
