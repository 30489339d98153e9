/*
 * Sends waiting tasks one by one under two locks. passLock_ is held for a whole pass, while lock_
 * guards the list and generation_ and is released during a send, so other threads can add or read
 * tasks meanwhile.
 */
#include "framework/service/client/RetryQueue.h"

#include "framework/runtime/Host.h"
#include "framework/runtime/time/ClockTime.h"

namespace {

bool IsWithinLimits(const ConnectTask& task) {
  constexpr std::int64_t dayMillis = 86'400'000;
  // Days are whole: with dayMax_ 3 a task of 71 hours counts 2 and stays, one of 72 hours goes. -1
  // means no limit.
  const bool isYoung = task.dayMax_ == -1 || (ClockTime::GetTime() - task.time_) / dayMillis < task.dayMax_;
  return isYoung && (task.countMax_ == -1 || task.count_ < task.countMax_);
}

}  // namespace

void RetryQueue::Add(ConnectTask task) {
  const std::lock_guard lock(lock_);
  tasks_.push_back(std::move(task));
}

int RetryQueue::Size() const {
  const std::lock_guard lock(lock_);
  return static_cast<int>(tasks_.size());
}

Array<ConnectTask> RetryQueue::Get() const {
  const std::lock_guard lock(lock_);
  return {tasks_.begin(), tasks_.end()};
}

void RetryQueue::Set(const Array<ConnectTask>& tasks) {
  const std::lock_guard lock(lock_);
  tasks_.assign(tasks.begin(), tasks.end());
  ++generation_;
}

void RetryQueue::RunPass(const Sender& send) {
  std::unique_lock pass(passLock_, std::try_to_lock);
  if (!pass && Host::Get().CheckUiThread()) return;
  if (!pass) pass.lock();
  while (SendFirst(send)) {
  }
}

bool RetryQueue::SendFirst(const Sender& send) {
  std::unique_lock lock(lock_);
  if (tasks_.empty()) return false;
  ConnectTask task = tasks_.front();
  const int generation = generation_;
  lock.unlock();

  const Outcome outcome = send(task);
  // Counted before the limit is checked: with countMax_ 3, a count_ of 2 becomes 3 and the task
  // goes.
  if (outcome == Outcome::Failed) ++task.count_;
  const bool stays = outcome == Outcome::Maintenance || (outcome == Outcome::Failed && IsWithinLimits(task));

  lock.lock();
  // Set replaced the list during the send, so popping now would lose a task never sent.
  if (generation != generation_) return false;
  tasks_.pop_front();
  if (stays) tasks_.push_back(std::move(task));
  return outcome == Outcome::Sent;
}
