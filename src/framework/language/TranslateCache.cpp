#include "framework/language/TranslateCache.h"

#include "framework/app/screen/Canvas.h"
#include "framework/app/IApplication.h"

namespace {

InputDevices CurrentDevice() {
  const Canvas* const canvas = Canvas::GetInstance(false);
  return canvas ? canvas->GetCurrentInputDevice() : InputDevices::Unknown;
}

}  // namespace

std::optional<std::string> TranslateCache::Get(const std::string& source, const Arguments& arguments) {
  const std::lock_guard lock(lock_);
  const auto found = entries_.find(source);
  if (found == entries_.end()) return std::nullopt;
  for (Entry& entry : found->second) {
    if (entry.arguments != arguments || entry.device != CurrentDevice()) continue;
    entry.frame = IApplication::TotalFrames();
    return entry.result;
  }
  return std::nullopt;
}

void TranslateCache::Set(const std::string& source, const Arguments& arguments, const std::string& result) {
  const std::lock_guard lock(lock_);
  entries_[source].push_back({arguments, CurrentDevice(), result, IApplication::TotalFrames()});
}

void TranslateCache::RemoveExpired() {
  constexpr int lifeFrames = 20;
  const int now = IApplication::TotalFrames();
  const std::lock_guard lock(lock_);
  for (auto& [source, entries] : entries_) {
    std::erase_if(entries, [now](const Entry& entry) { return now - entry.frame >= lifeFrames; });
  }
  std::erase_if(entries_, [](const auto& each) { return each.second.empty(); });
}

void TranslateCache::Clear() {
  const std::lock_guard lock(lock_);
  entries_.clear();
}
