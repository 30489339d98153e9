#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <mutex>

/// Work that other threads hand to the UI thread, in order.
class UiTasks {
 public:
  /// From any other thread. With `wait` returns when the task has run and throws what it threw. When the program ends
  /// the caller's wait is aborted, and the task either has run by then or never will.
  void Post(std::function<void()> task, bool wait);
  /// On the UI thread: runs everything that is queued, also what is added meanwhile. The count of tasks without
  /// failure.
  int Execute();

 private:
  struct Task;
  std::shared_ptr<Task> Take();

  std::mutex lock_;
  std::deque<std::shared_ptr<Task>> tasks_;
};
