/*
 * Keeps a list of handlers that is replaced and never altered, so Raise can walk it without
 * holding the lock.
 */
#include "framework/app/UpdatedEvent.h"

#include <algorithm>

void UpdatedEvent::Add(const void* target, std::string_view name, std::function<void()> handler) {
  const std::lock_guard lock(lock_);
  if (std::ranges::any_of(*handlers_, [&](const Entry& entry) { return entry.Is(target, name); })) return;
  // Copy on write: the old list may be being iterated.
  auto changed = std::make_shared<Handlers>(*handlers_);
  changed->push_back({target, std::string(name), std::move(handler)});
  handlers_ = std::move(changed);
}

void UpdatedEvent::Remove(const void* target, std::string_view name) {
  const std::lock_guard lock(lock_);
  auto changed = std::make_shared<Handlers>(*handlers_);
  std::erase_if(*changed, [&](const Entry& entry) { return entry.Is(target, name); });
  handlers_ = std::move(changed);
}

void UpdatedEvent::Raise() {
  std::shared_ptr<const Handlers> handlers;
  {
    const std::lock_guard lock(lock_);
    // This copy keeps the list alive while handlers add or remove others. Such changes count from
    // the next Raise; a handler removed meanwhile may still run in this one.
    handlers = handlers_;
  }
  for (const Entry& entry : *handlers) entry.handler();
}
