/*
 * Moves the pixels of images into one page texture and back out again. An offered image gets an
 * AtlasRegion, which the image and regions_ share; Pack asks FindPlace for room, copies the pixels
 * into the page and drops the image's own texture. On the way out GiveTexture copies them back
 * before RemoveAtlas frees and blanks the place. Compaction does both for the whole page.
 */
#include "framework/graphics/ImageAtlas.h"

#include <algorithm>
#include <cstring>

#include "framework/runtime/Host.h"

namespace {

/// Calls visit(texture pixel, block pixel) for the start of each row of a block that lies at x, y from the top left.
template <class Texture, class Visit>
void ForEachRow(Texture texture, int textureWidth, int textureHeight, const Rect& area, Visit visit) {
  // Places count from the top but texture rows from the bottom: on a page 512 high, an area with Y
  // 10 and height 20 starts at row 482. Blocks keep the texture's row order, so copying needs no
  // flip.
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
  texture.Apply();
}

}  // namespace

const Ref<Image>& AtlasRegion::Page() const { return atlas->GetImage(); }

ImageAtlas::ImageAtlas(int id, Ref<Image> page, Types type)
    : id_(id), type_(type), page_(std::move(page)), packer_(page_->GetWidth(), page_->GetHeight()) {
  page_->SetName("ImageAtlas" + std::to_string(id));
}

ImageAtlas::~ImageAtlas() {
  // While the host is terminating no textures are made. The regions are still reset, because
  // images share them and must not keep a pointer to this atlas.
  if (!Host::Get().Terminating()) AtlasToImages();
  for (const auto& region : regions_) *region = {};
  page_->Dispose();
}

// In

Image::Result ImageAtlas::ImageToAtlas(const Ref<Image>& image) {
  std::shared_ptr<AtlasRegion>& region = image->atlasRegion_;
  if (!region || region->atlas != this) {
    image->GetAlphaType();  // is found out while the image still has a texture
    region = std::make_shared<AtlasRegion>(AtlasRegion{this, image});
    regions_.push_back(region);
    Pack(*region, CopyBlock(*image->GetTexture2D(), {0, 0, image->GetWidth(), image->GetHeight()}));
  }
  // A hinted image counts as a success even without room. Over is left for images that the packer
  // itself had to refuse, which may be tried on another page.
  return region->valid || region->hinted ? Image::Result::Success : Image::Result::Over;
}

void ImageAtlas::Pack(AtlasRegion& region, const engine::Pixmap& pixels) {
  const Ref<Image> image = region.image.lock();
  const std::optional<Rect> place = FindPlace(region, *image, pixels.width, pixels.height);
  region.valid = place.has_value();
  if (!place) return;
  region.place = *place;
  PasteBlock(Page(), region.place, pixels);
  image->image_ = nullptr;
}

std::optional<Rect> ImageAtlas::FindPlace(AtlasRegion& region, const Image& image, int width, int height) {
  const auto hint = hints_.find(HintKey(image.GetFullName(), width, height));
  region.hinted = hint != hints_.end();
  // The hint decides alone, even when it says nowhere (X below 0). Only a question to the packer
  // sets change_, since a hinted place comes out the same in a Compaction.
  if (region.hinted) return hint->second.place.X < 0 ? std::nullopt : std::optional(hint->second.place);
  change_ = true;
  return packer_.Place(width, height);
}

// Out

void ImageAtlas::RemoveAtlas(std::shared_ptr<AtlasRegion> region) {
  if (region->valid) {
    packer_.Free(region->place);
    PasteBlock(Page(), region->place, engine::Pixmap(region->place.Width, region->place.Height));
    change_ = true;
  }
  if (const Ref<Image> image = region->image.lock()) {
    image->atlasRegion_ = nullptr;
    image->imageAtlasId_ = -1;
  }
  std::erase(regions_, region);
  *region = {};
}

void ImageAtlas::AtlasToImage(std::shared_ptr<AtlasRegion> region) {
  // First, since RemoveAtlas blanks the pixels and resets the region.
  GiveTexture(*region);
  RemoveAtlas(region);
}

void ImageAtlas::GiveTexture(const AtlasRegion& region) {
  const Ref<Image> image = region.image.lock();
  if (!image || image->image_ || !region.valid) return;
  image->image_ = std::make_shared<engine::Texture2D>(CopyBlock(Page(), region.place));
}

void ImageAtlas::AtlasToImages() {
  // Walks a copy, as each removal erases from regions_.
  for (const auto& region : std::vector(regions_)) AtlasToImage(region);
}

void ImageAtlas::ResetPlaces() {
  packer_ = AtlasPacker(page_->GetWidth(), page_->GetHeight());
  // Hinted places are taken at once, also for images that haven't been offered yet, so that the
  // packer puts nothing else there.
  for (const auto& [key, hint] : hints_) {
    if (hint.place.X >= 0) packer_.Occupy(hint.place);
  }
  packer_.SetSkyline(hintSkyline_);
}

// All of it

void ImageAtlas::Compaction() {
  if (!change_) return;
  for (const auto& region : regions_) {
    // The pixels must be out of the page before it is cleared below.
    GiveTexture(*region);
    region->valid = false;
  }
  // 20 high and 30 wide gives 2030 and goes before 18 high and 90 wide with 1890. Regions whose
  // image is gone count 0 and go last.
  std::ranges::stable_sort(regions_, std::greater(), [](const std::shared_ptr<AtlasRegion>& region) {
    const Ref<Image> image = region->image.lock();
    return image ? image->GetHeight() * 100 + image->GetWidth() : 0;
  });
  ResetPlaces();
  page_->Clear(0);
  const auto pack = [this] {
    for (const auto& region : regions_) {
      const Ref<Image> image = region->image.lock();
      if (!image || !image->GetTexture()) continue;
      Pack(*region, CopyBlock(*image->GetTexture2D(), {0, 0, image->GetWidth(), image->GetHeight()}));
    }
  };
  // Pack drops the texture of what it places, so the second round, with the skyline raised, is for
  // those left over.
  pack();
  RaiseHeightMap();
  pack();
  // Last, as FindPlace sets it during packing.
  change_ = false;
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
  // Starts at 1 when trimmed, so that a page without images still gives a picture. Regions of
  // 64x32 at 0,0 and 32x48 at 64,0 give 96x48.
  int width = trim ? 1 : page_->GetWidth(), height = trim ? 1 : page_->GetHeight();
  for (const auto& region : regions_) {
    if (!region->valid) continue;
    width = std::max(width, region->place.Right());
    height = std::max(height, region->place.Bottom());
  }
  return engine::EncodePng(CopyBlock(Page(), {0, 0, width, height}));
}

void ImageAtlas::SortForAtlas(std::vector<Ref<Image>>& images) {
  std::ranges::stable_sort(images, std::greater(),
                           [](const Ref<Image>& image) { return image->GetHeight() * 100 + image->GetWidth(); });
}
