/*
 * Answers what a frame shows, where it lies and what colour it has, from the shared data and this
 * object's own mirroring. Single sprites go through GetSprite, which tries the cache before
 * FindSprite; whole rectangles come ready from the data and are mirrored here. Reverse and SetFlip
 * change what FindSprite returns, so they must empty the cache.
 */
#include "framework/resources/sprites/Seb.h"

#include <algorithm>

#include "framework/graphics/images/Image.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/SpriteBounds.h"
#include "framework/runtime/Log.h"

Seb::Seb(std::span<const std::uint8_t> file) : Seb(SebData::Read(file)) {}

Seb::Seb(std::shared_ptr<const SebData> data) : data_(std::move(data)) {}

Ref<Image> Seb::GetImage(int texId) const { return resource_ ? GetImage(resource_->img, texId) : nullptr; }

Ref<Image> Seb::GetImage(const Images& images, int texId) const {
  if (texId < 0) return nullptr;
  if (texId >= images.Length()) {
    Log::Println(name_ + " のテクスチャIDが画像配列の範囲外を指しています。" + std::to_string(texId) + "/" +
                 std::to_string(images.Length()));
    return nullptr;
  }
  // The set's own array is known by its address and goes through the set; another array is simply
  // indexed.
  const bool areOfSet = resource_ && &images == &resource_->img;
  return areOfSet ? resource_->GetImage(texId) : images[texId];
}

Sprite Seb::GetSprite(int frame, int layer) {
  if (cache_.empty()) return FindSprite(frame, layer);
  std::vector<CachedSprite>& slots = cache_.at(static_cast<std::size_t>(layer));
  auto slot = std::ranges::find(slots, frame, &CachedSprite::frame);
  // On a miss the last slot, the one unused for longest, is overwritten. The rotation then brings
  // it to the front and keeps the order of the others.
  if (slot == slots.end()) *--slot = {frame, FindSprite(frame, layer)};
  std::rotate(slots.begin(), slot, slot + 1);
  return slots.front().sprite;
}

Sprite Seb::FindSprite(int frame, int layer) const {
  // Two mirrorings cancel out: frame 10003 of a reversed animation looks like frame 3 of a plain
  // one.
  Sprite sprite = data_->At(GetRemoveFlipFrame(frame), layer, IsFlipFrame(frame) != reverseU_, reverseV_);
  if (sprite && flip_) sprite.ReverseU = !sprite.ReverseU;
  return sprite;
}

bool Seb::CheckEmpty(int frame) {
  return std::ranges::none_of(GetSprites(GetRemoveFlipFrame(frame)), [](const Sprite& sprite) {
    return sprite.IsDrawn() && (sprite.W != 0 || sprite.H != 0);
  });
}

int Seb::GetPixel(int frame, int layer, int x, int y) { return ColorAt(GetSprite(frame, layer), x, y).value_or(0); }

int Seb::GetTextureColor(int frame, int layer) {
  constexpr int black = static_cast<int>(0xFF000000);
  return ColorAt(GetSprite(frame, layer), 0, 0).value_or(black);
}

std::optional<int> Seb::ColorAt(const Sprite& sprite, int x, int y) const {
  const Ref<Image> image = GetImage(sprite.TexId);
  if (!image) return std::nullopt;
  image->CheckUse();
  // The texture may have several pixels for each design unit.
  const int width = image->StandardWidth(), height = image->StandardHeight();
  // With 512 pixels for a standard width of 256, U 10 and x 3 give pixel 26.
  const int u = width > 0 ? (sprite.U + x) * image->GetWidth() / width : sprite.U + x;
  const int v = height > 0 ? (sprite.V + y) * image->GetHeight() / height : sprite.V + y;
  return image->GetARGBPixel(u, v);
}

Rect Seb::Mirrored(Rect rect, bool u) const {
  // An even width gives -(X + Width). An odd one is rounded down first: X -10 and width 25 give
  // -14, not -15.
  if (u) rect.X = -2 * (rect.Width / 2) - rect.X;
  if (reverseV_) rect.Y = -2 * (rect.Height / 2) - rect.Y;
  return rect;
}

Rect Seb::GetBRect(int frame) const {
  return Mirrored(data_->bounds[GetRemoveFlipFrame(frame)], IsFlipFrame(frame) != reverseU_);
}

Rect Seb::GetBRect() const { return Mirrored(data_->bound, reverseU_); }

Rect Seb::GetBRect(int frame, int layer) {
  const Sprite sprite = GetSprite(frame, layer);
  return {sprite.X, sprite.Y, sprite.W, sprite.H};
}

Rect Seb::GetPixelRect(int frame) const {
  if (data_->pixelBounds.empty()) return GetBRect(frame);
  return Mirrored(data_->pixelBounds[GetRemoveFlipFrame(frame)], IsFlipFrame(frame) != reverseU_);
}

Rect Seb::GetPixelRect() const {
  if (data_->pixelBounds.empty()) return GetBRect();
  SpriteBounds all;
  for (const Rect& rect : data_->pixelBounds) all.Add(rect);
  return Mirrored(all.ToRect(), reverseU_);
}

void Seb::Reverse(bool u, bool v) {
  reverseU_ = u;
  reverseV_ = v;
  // The same size again, but with empty slots, since the old ones hold sprites mirrored the former
  // way.
  SetCacheSize(cache_.empty() ? 0 : static_cast<int>(cache_.front().size()));
}

void Seb::SetFlip(bool flip) {
  if (flip_ == flip) return;
  flip_ = flip;
  SetCacheSize(cache_.empty() ? 0 : static_cast<int>(cache_.front().size()));
}

void Seb::SetCacheSize(int size) {
  cache_.clear();
  if (size > 0) cache_.assign(data_->layers.size(), std::vector<CachedSprite>(static_cast<std::size_t>(size)));
}
