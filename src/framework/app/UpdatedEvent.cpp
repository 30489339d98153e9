#include "framework/app/UpdatedEvent.h"

#include <algorithm>

void UpdatedEvent::Add(const void* owner, std::function<void()> handler) {
  const std::lock_guard lock(lock_);
  const auto isOwners = [owner](const auto& entry) { return entry.first == owner; };
  if (std::ranges::any_of(*handlers_, isOwners)) return;
  // Changes go into a copy: the old list may be running.
  auto changed = std::make_shared<Handlers>(*handlers_);
  changed->emplace_back(owner, std::move(handler));
  handlers_ = std::move(changed);
}

void UpdatedEvent::Remove(const void* owner) {
  const std::lock_guard lock(lock_);
  auto changed = std::make_shared<Handlers>(*handlers_);
  std::erase_if(*changed, [owner](const auto& entry) { return entry.first == owner; });
  handlers_ = std::move(changed);
}

void UpdatedEvent::Raise() {
  std::shared_ptr<const Handlers> handlers;
  {
    const std::lock_guard lock(lock_);
    handlers = handlers_;
  }
  for (const auto& [owner, handler] : *handlers) handler();
}
