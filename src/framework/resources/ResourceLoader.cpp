/*
 * Queues load tasks, runs the unfinished ones in order and publishes the finished share. A failed
 * task stays incomplete, so the next StartLoading tries it again.
 */
#include "framework/resources/ResourceLoader.h"

#include <algorithm>
#include <exception>

#include "framework/runtime/Log.h"

void ResourceLoader::Add(LoadTask task) {
  // Replacing an entry also resets isComplete, so a task that had finished will run again.
  const auto same = std::ranges::find_if(tasks_, [&](const Entry& entry) { return entry.task.IsSameAs(task); });
  if (same == tasks_.end()) {
    tasks_.push_back({std::move(task)});
  } else {
    *same = {std::move(task)};
  }
  UpdateProgress();
}

void ResourceLoader::StartLoading() {
  std::exception_ptr firstFailure;
  // By index and on a copy: a callback may add tasks.
  for (std::size_t i = 0; i < tasks_.size(); ++i) {
    if (tasks_[i].isComplete) continue;
    try {
      LoadTask(tasks_[i].task).Execute();
      tasks_[i].isComplete = true;
      UpdateProgress();
    } catch (const ThreadAbortException&) {
      // An abort ends the run at once; other failures let the remaining tasks go on.
      throw;
    } catch (const std::exception& failure) {
      if (firstFailure) Log::Info(failure);
      if (!firstFailure) firstFailure = std::current_exception();
    }
  }
  if (firstFailure) std::rethrow_exception(firstFailure);
}

void ResourceLoader::UpdateProgress() {
  // Add stores an entry before calling this, so the count isn't zero.
  progress_ = static_cast<int>(std::ranges::count_if(tasks_, &Entry::isComplete) * 100 / std::ssize(tasks_));
}
