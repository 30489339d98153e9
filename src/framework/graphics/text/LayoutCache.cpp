/*
 * Keeps finished text layouts in slots, finds them by text and key, and reuses slots that have
 * gone without access for a while.
 */
#include "framework/graphics/text/LayoutCache.h"

#include <algorithm>

LayoutCache::LayoutCache(int size) : slots_(static_cast<std::size_t>(std::max(size, 0))) {}

TextLayout* LayoutCache::Search(std::string_view text, const Key& key, int frame) {
  const std::size_t hash = std::hash<std::string_view>()(text);
  for (Slot& slot : slots_) {
    // The cheap hash comes first; comparing the text itself settles collisions.
    if (slot.hash != hash || !slot.layout || slot.key != key || slot.text != text) continue;
    slot.lastAccess = frame;
    return slot.layout.get();
  }
  return nullptr;
}

TextLayout& LayoutCache::Add(std::string_view text, const Key& key, int frame, TextLayout layout) {
  Slot& slot = FindRoom(frame);
  slot = {std::hash<std::string_view>()(text), std::string(text), key, frame,
          std::make_unique<TextLayout>(std::move(layout))};
  return *slot.layout;
}

LayoutCache::Slot& LayoutCache::FindRoom(int frame) {
  const auto empty = std::ranges::find_if(slots_, [](const Slot& slot) { return !slot.layout; });
  if (empty != slots_.end()) return *empty;
  const auto oldest = std::ranges::min_element(slots_, {}, &Slot::lastAccess);
  // At frame 10 a slot last used in frame 8 can be reused, but one from frame 9 can't; then the
  // list grows past its first size. Layouts sit behind pointers, so growth leaves them in place.
  return oldest != slots_.end() && oldest->lastAccess < frame - 1 ? *oldest : slots_.emplace_back();
}

void LayoutCache::Clear() {
  for (Slot& slot : slots_) slot = {};
}
