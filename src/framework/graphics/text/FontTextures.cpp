/*
 * Keeps rendered text pictures in order of use, returns one when all fields of a request match,
 * and otherwise renders a new picture and puts it in front.
 */
#include "framework/graphics/text/FontTextures.h"

#include <algorithm>

#include "framework/graphics/Graphics.h"
#include "framework/runtime/Config.h"

namespace {

constexpr int IDLE_FRAMES = 40;

/// Beyond this count the least recently used is evicted early.
constexpr std::size_t MANY = 100;
constexpr int MANY_IDLE_FRAMES = 5;

}  // namespace

std::vector<FontTextures::Entry> FontTextures::entries_;

Ref<Image> FontTextures::Get(const engine::Font& font, const Text& text) {
  // Images can be disposed while still listed, so these go before the search.
  std::erase_if(entries_, [](const Entry& entry) { return entry.image->IsDisposed(); });
  const auto found = std::ranges::find(entries_, text, &Entry::text);
  if (found != entries_.end()) {
    std::rotate(entries_.begin(), found, found + 1);
    return entries_.front().image;
  }
  // Each miss evicts one picture at most, and only one that lags by more than 5 counts, so the
  // list can pass 100 while all are in use.
  if (entries_.size() > MANY && Config::checkCount_ - entries_.back().image->checkCount_ > MANY_IDLE_FRAMES) {
    entries_.back().image->Dispose();
    entries_.pop_back();
  }
  const engine::Color color = Graphics::ArgbToColor(text.color);
  const float outline = static_cast<float>(text.outline);
  const auto texture =
      std::make_shared<engine::Texture2D>(font.Render(text.text, text.size, text.style, color, outline));
  const Ref<Image> image = New<Image>(texture);
  image->SetExpiration(true, IDLE_FRAMES);
  entries_.insert(entries_.begin(), {text, image});
  return image;
}
