/*
 * Passes work from other threads to the UI thread through a locked queue. Post adds a task and may
 * wait for it, while Execute takes tasks out and runs them. An atomic state decides whether the UI
 * thread runs a task or its aborted poster withdraws it.
 */
#include "framework/app/UiTasks.h"

#include <atomic>
#include <exception>
#include <utility>

#include "framework/runtime/JThread.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/Turns.h"

struct UiTasks::Task {
  enum States { Queued, Running, Finished, Withdrawn };

  /// Whether this caller made the step.
  bool Change(States from, States to) {
    // The exchange overwrites this copy when it fails.
    States expected = from;
    return state.compare_exchange_strong(expected, to);
  }
  void Run();
  void Withdraw();

  std::function<void()> action;
  std::exception_ptr error;
  std::atomic<States> state = Queued;
  Turns::Handle waiter;
};

void UiTasks::Task::Run() {
  try {
    action();
  } catch (...) {
    // Kept for a waiting poster; the loop in Execute goes on with the next task.
    error = std::current_exception();
    Log::Info("ExecuteUIMethods", error);
  }
  action = nullptr;  // destroy the captures on this thread, before the poster continues
  // Set after error, since the poster reads that as soon as it sees Finished.
  state = Finished;
  Turns::Wake(waiter);
}

void UiTasks::Task::Withdraw() {
  // The task may refer to its poster's stack, so it must either never start or finish first.
  if (Change(Queued, Withdrawn)) return;
  while (state == Running) JThread::Yield();
}

void UiTasks::Post(std::function<void()> action, bool wait) {
  const auto task = std::make_shared<Task>();
  task->action = std::move(action);
  // Must precede the push, after which the UI thread may already run the task.
  if (wait) task->waiter = Turns::Current();
  {
    const std::lock_guard lock(lock_);
    tasks_.push_back(task);
  }
  if (!wait) return;
  try {
    while (task->state != Task::Finished) JThread::Sleep(1);
  } catch (...) {
    task->Withdraw();
    throw;
  }
  if (task->error) std::rethrow_exception(task->error);
}

int UiTasks::Execute() {
  int count = 0;
  while (const std::shared_ptr<Task> task = Take()) {
    // Its poster withdrew it.
    if (!task->Change(Task::Queued, Task::Running)) continue;
    task->Run();
    if (!task->error) ++count;
  }
  return count;
}

std::shared_ptr<UiTasks::Task> UiTasks::Take() {
  const std::lock_guard lock(lock_);
  if (tasks_.empty()) return nullptr;
  std::shared_ptr<Task> task = std::move(tasks_.front());
  tasks_.pop_front();
  return task;
}
