#pragma once

#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

/// Handlers that run once a frame on the UI thread. They may be added and removed from any thread, also by a handler.
class UpdatedEvent {
 public:
  /// Functions can't be compared: a handler is known by its target and a name. A second such one is ignored.
  void Add(const void* target, std::string_view name, std::function<void()> handler);
  void Remove(const void* target, std::string_view name);
  void Raise();

 private:
  struct Entry {
    bool Is(const void* otherTarget, std::string_view otherName) const {
      return target == otherTarget && name == otherName;
    }

    const void* target;
    std::string name;
    std::function<void()> handler;
  };
  using Handlers = std::vector<Entry>;

  std::mutex lock_;
  std::shared_ptr<const Handlers> handlers_ = std::make_shared<Handlers>();
};
