#pragma once

#include <functional>
#include <memory>
#include <mutex>
#include <utility>
#include <vector>

/// Handlers that run once a frame on the UI thread. They may be added and removed from any thread, also by a handler.
class UpdatedEvent {
 public:
  /// An owner has one handler at most: a further one is ignored.
  void Add(const void* owner, std::function<void()> handler);
  void Remove(const void* owner);
  void Raise();

 private:
  using Handlers = std::vector<std::pair<const void*, std::function<void()>>>;

  std::mutex lock_;
  std::shared_ptr<const Handlers> handlers_ = std::make_shared<Handlers>();
};
