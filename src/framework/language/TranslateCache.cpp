/*
 * Keeps translated texts by source, arguments and device, with one mutex around the map. Find sets
 * an entry's idle count back to 0, RemoveExpired raises every count, and an entry that reaches
 * LIFE_FRAMES goes.
 */
#include "framework/language/TranslateCache.h"

std::size_t TranslateCache::Hash::operator()(const Request& request) const {
  // The device is left out, so requests that differ only in it share a hash; Equal still tells
  // them apart.
  const std::hash<std::string_view> hash;
  return hash(request.source) * 31 + (request.arguments ? hash(*request.arguments) : 0);
}

std::shared_ptr<const std::string> TranslateCache::Find(const Request& request) {
  const std::lock_guard lock(lock_);
  const auto found = entries_.find(request);
  if (found == entries_.end()) return nullptr;
  found->second.idleFrames = 0;
  return found->second.result;
}

std::optional<std::string> TranslateCache::Get(const Request& request) {
  const std::shared_ptr<const std::string> known = Find(request);
  return known ? std::optional(*known) : std::nullopt;
}

void TranslateCache::Set(const Request& request, const std::string& result) {
  Key key{std::string(request.source), std::optional<std::string>(request.arguments), request.device};
  const std::lock_guard lock(lock_);
  // An entry that is already there stays: when two threads translate the same request, the first
  // result counts.
  entries_.emplace(std::move(key), Entry{std::make_shared<const std::string>(result)});
}

void TranslateCache::RemoveExpired() {
  const std::lock_guard lock(lock_);
  for (auto& [key, entry] : entries_) ++entry.idleFrames;
  std::erase_if(entries_, [](const auto& each) { return each.second.idleFrames >= LIFE_FRAMES; });
}

void TranslateCache::Clear() {
  const std::lock_guard lock(lock_);
  entries_.clear();
}
