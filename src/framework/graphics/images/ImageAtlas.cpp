/*
 * Packs images into one large texture and moves their pixels between it and textures of their own.
 * ImageToAtlas makes a region for an image, and Pack finds it a place by hint or packer and copies
 * the picture there; AtlasToImage goes the other way. The image and regions_ share the region, so
 * both see whether it is valid or taken out. A page has to be set before images are packed or a
 * hint is read, since the packer gets its size from it.
 */
#include "framework/graphics/images/ImageAtlas.h"

#include <algorithm>
#include <cstring>
#include <new>

#include "framework/graphics/images/ImageAtlasManager.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/Log.h"

namespace {

/// Calls visit(texture pixel, block pixel) for the start of each row of a block that lies at x, y from the top left.
template <class Texture, class Visit>
void ForEachRow(Texture texture, int textureWidth, int textureHeight, const Rect& area, Visit visit) {
  // Texture rows run from the bottom up, so an area is found by its lower edge. In a texture 8
  // high, an area with Y 1 and height 2 has Bottom 3 and fills texture rows 5 and 6. Blocks keep
  // that row order, so no copy has to flip them.
  const int bottom = textureHeight - area.Bottom();
  for (int row = 0; row < area.Height; ++row) {
    visit(&texture[(std::size_t(bottom + row) * textureWidth + area.X) * 4], std::size_t(row) * area.Width * 4);
  }
}

engine::Pixmap CopyBlock(const engine::Texture2D& texture, const Rect& area) {
  engine::Pixmap block(area.Width, area.Height);
  ForEachRow(texture.Pixels(), texture.Width(), texture.Height(), area, [&](const std::uint8_t* row, std::size_t at) {
    std::memcpy(&block.rgba[at], row, std::size_t(area.Width) * 4);
  });
  return block;
}

void PasteBlock(engine::Texture2D& texture, const Rect& area, const engine::Pixmap& block) {
  ForEachRow(texture.ChangePixels(), texture.Width(), texture.Height(), area, [&](std::uint8_t* row, std::size_t at) {
    std::memcpy(row, &block.rgba[at], std::size_t(area.Width) * 4);
  });
}

/// Higher for what is packed first.
int PackingKey(const Ref<Image>& image) { return image ? image->GetHeight() * 100 + image->GetWidth() : 0; }

}  // namespace

// Needs a region that is still in an atlas: Remove and Reset set `atlas` to null.
const Ref<Image>& AtlasRegion::Page() const { return atlas->GetImage(); }

// The page

std::unique_ptr<ImageAtlas> ImageAtlas::CreateImageAtlas(int id, int width, int height, Image::Format format,
                                                         Image::Filter filter) {
  const auto page = std::make_shared<engine::Texture2D>(Image::GetPowerOf2Value(width), Image::GetPowerOf2Value(height),
                                                        Image::ToEngine(format));
  page->SetFilter(Image::ToEngine(filter));
  auto atlas = std::make_unique<ImageAtlas>(id);
  atlas->SetPage(New<Image>(page), Types::Create);
  return atlas;
}

void ImageAtlas::Load(const Ref<Image>& page, std::string_view hint, std::span<const std::string> excludeFiles) {
  Dispose();
  page->Use();
  page->SetExpiration(false);
  // Comes before SetHint, because ParseHint checks places against the packer, which SetPage makes
  // in the size of the page.
  SetPage(page, Types::Load);
  SetHint(hint, excludeFiles);
}

void ImageAtlas::SetPage(Ref<Image> page, Types type) {
  page_ = std::move(page);
  page_->SetName("ImageAtlas" + std::to_string(id_));
  type_ = type;
  ResetPlaces();
}

void ImageAtlas::Dispose() {
  if (!page_) return;
  // Hints go first so that the Reset below reserves nothing for them. Pixels are handed back
  // before the page ends, but not while the host shuts down or for a ready-made page.
  hints_.clear();
  hintSkyline_.clear();
  if (type_ == Types::Create && !Host::Get().Terminating()) AtlasToImages();
  Reset();
  page_->Dispose();
  page_ = nullptr;
  type_ = Types::Create;
}

// In

const AtlasRegion& ImageAtlas::ImageToAtlas(const Ref<Image>& image) {
  std::shared_ptr<AtlasRegion>& region = image->atlasRegion_;
  if (region && region->atlas == this) return *region;
  // The other atlas hands the pixels back first, as Pack copies from the image's own texture.
  if (region) region->atlas->AtlasToImage(*image);
  if (!image->GetTexture2D()) throw InvalidOperationException(image->ToString() + " has no pixels to pack");
  // The region stays in the list even when Pack finds no room; PackAnew then tries it again.
  region = regions_.emplace_back(std::make_shared<AtlasRegion>(AtlasRegion{this, image}));
  Pack(*region);
  if (!ImageAtlasManager::GetInstance().LockApply()) Apply();
  return *region;
}

void ImageAtlas::Pack(AtlasRegion& region) {
  const Ref<Image> image = region.image.lock();
  // An image without a texture of its own is passed over; PackAnew relies on this when it goes
  // through the list twice.
  if (!image || !image->image_) return;
  const std::optional<Rect> place = FindPlace(region, *image, image->image_->Width(), image->image_->Height());
  if (!place) return;
  PasteBlock(Page(), *place, CopyBlock(*image->GetTexture2D(), {0, 0, place->Width, place->Height}));
  region.place = *place;
  region.valid = true;
  image->Release();
}

std::optional<Rect> ImageAtlas::FindPlace(AtlasRegion& region, const Image& image, int width, int height) {
  const auto hint = hints_.find(HintKey(image.GetFullName(), width, height));
  region.hinted = hint != hints_.end();
  // A hint decides alone: with X -1 the image gets no place, even if the packer has room.
  if (region.hinted) return hint->second.place.X < 0 ? std::nullopt : std::optional(hint->second.place);
  change_ = true;
  return packer_.Place(width, height);
}

// Out

void ImageAtlas::RemoveAtlas(Image& image) {
  if (image.atlasRegion_ && image.atlasRegion_->atlas == this) Remove(image.atlasRegion_);
}

// Taken by value, because callers pass the image's own pointer, which is cleared below while
// `region` is still needed.
void ImageAtlas::Remove(std::shared_ptr<AtlasRegion> region) {
  // A hinted place waits for its image to come back, on a ready-made page with its pixels.
  if (region->valid && !region->hinted) packer_.Free(region->place);
  if (region->valid && !(region->hinted && type_ == Types::Load)) {
    PasteBlock(Page(), region->place, engine::Pixmap(region->place.Width, region->place.Height));
    Apply();
    change_ = true;
  }
  if (const Ref<Image> image = region->image.lock()) {
    image->atlasRegion_ = nullptr;
    image->imageAtlasId_ = -1;
  }
  std::erase(regions_, region);
  *region = {};
}

void ImageAtlas::AtlasToImage(Image& image) {
  // Pixels first, as Remove may wipe them from the page.
  if (image.atlasRegion_ && image.atlasRegion_->atlas == this) GiveTexture(*image.atlasRegion_);
  RemoveAtlas(image);
}

void ImageAtlas::GiveTexture(const AtlasRegion& region) {
  const Ref<Image> image = region.image.lock();
  if (!image || image->image_ || !region.valid) return;
  image->image_ = std::make_shared<engine::Texture2D>(CopyBlock(Page(), region.place));
}

void ImageAtlas::AtlasToImages() {
  // Goes through a copy, because Remove erases from regions_.
  for (const auto& region : std::vector(regions_)) {
    GiveTexture(*region);
    Remove(region);
  }
}

void ImageAtlas::Reset() {
  for (const auto& region : std::exchange(regions_, {})) {
    if (const Ref<Image> image = region->image.lock()) image->atlasRegion_ = nullptr;
    *region = {};
  }
  // Else old pixels would lie in the margins of new images.
  if (type_ == Types::Create && page_->GetImage()) std::ranges::fill(Page().ChangePixels(), 0);
  ResetPlaces();
  change_ = false;
}

void ImageAtlas::ResetPlaces() {
  packer_ = AtlasPacker(page_->GetWidth(), page_->GetHeight());
  // Hinted places are reserved before anything is packed, so that images without a hint can't take
  // them.
  for (const auto& [key, hint] : hints_) {
    if (hint.place.X >= 0) packer_.Occupy(hint.place);
  }
  packer_.SetSkyline(hintSkyline_);
}

// All of it

void ImageAtlas::Compaction() {
  if (!change_) return;
  try {
    PackAnew();
    change_ = false;
  } catch (const std::bad_alloc&) {
    // change_ is still true here, so the next call tries again.
    Log::Info("ImageAtlas.Compaction : OutOfMemory");
  }
  Apply();
}

void ImageAtlas::PackAnew() {
  // Pictures have to leave the page before it is cleared below.
  for (const auto& region : regions_) GiveTexture(*region);
  std::vector<std::shared_ptr<AtlasRegion>> sorted = regions_;
  // The key is height * 100 + width: 20 wide and 30 high gives 3020 and goes before 50 wide and 29
  // high with 2950. Equal keys keep their order.
  std::ranges::stable_sort(sorted, std::greater(), [](const auto& region) { return PackingKey(region->image.lock()); });
  for (const auto& region : regions_) region->valid = false;
  ResetPlaces();
  page_->Clear(0);
  for (const auto& region : sorted) Pack(*region);
  if (std::ranges::all_of(regions_, &AtlasRegion::valid)) return;
  RaiseHeightMap();
  for (const auto& region : sorted) Pack(*region);  // only the leftovers still have a texture
}

ImageAtlas::Info ImageAtlas::GetAtlasInfo() const {
  Info info;
  info.totalPixels = page_->GetWidth() * page_->GetHeight();
  info.totalImages = static_cast<int>(regions_.size());
  for (const auto& region : regions_) {
    info.atlasImages += region->valid;
    info.usedPixels += region->valid ? region->place.Width * region->place.Height : 0;
  }
  for (const Rect& hole : packer_.Holes()) info.fragmentPixels += hole.Width * hole.Height;
  return info;
}

Bytes ImageAtlas::GetPng(bool trim) const {
  // Starting at 1 gives a trimmed page without images a picture of 1 x 1.
  int width = trim ? 1 : page_->GetWidth(), height = trim ? 1 : page_->GetHeight();
  for (const auto& region : regions_) {
    if (!region->valid) continue;
    width = std::max(width, region->place.Right());
    height = std::max(height, region->place.Bottom());
  }
  return engine::EncodePng(CopyBlock(Page(), {0, 0, width, height}));
}

void ImageAtlas::SortForAtlas(std::vector<Ref<Image>>& images) {
  // Key 0 sends null and unnumbered images to the end, in the order they had.
  std::ranges::stable_sort(images, std::greater(), [](const Ref<Image>& image) {
    return image && image->ImageAtlasId() >= 0 ? PackingKey(image) : 0;
  });
}
