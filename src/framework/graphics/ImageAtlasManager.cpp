/*
 * Keeps the atlases in a list indexed by id, where a slot may be empty, and spreads images over
 * them. Pages are made on demand by CheckAtlas, or set up from a finished picture and its hint by
 * LoadImageAtlas; the placing itself is left to ImageAtlas. A list of images is tried on one page
 * after another until none are left or the limit is reached. The SavePng methods write pages and
 * their layout out as files.
 */
#include "framework/graphics/ImageAtlasManager.h"

#include <algorithm>
#include <map>

#include "framework/io/Storage.h"
#include "framework/runtime/Log.h"

namespace {

/// Side of a page of which nothing is said.
constexpr int DEFAULT_SIZE = 512;

const std::string FOLDER = "atlas/";

void Write(const std::string& file, std::string_view text) {
  Storage::Write(Storage::MEDIA_DATAFOLDER, file, {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()});
}

/// A page with what lies on it, what found no place, and what is in it twice.
void SaveAtlas(const ImageAtlas& atlas) {
  const std::string base = FOLDER + atlas.GetImage()->GetName();
  Storage::Write(Storage::MEDIA_DATAFOLDER, base + ".png", atlas.GetPng(true));
  // The whole page, free parts included, to look at beside the trimmed picture.
  Storage::Write(Storage::MEDIA_DATAFOLDER, base + "_check.png", atlas.GetPng(false));
  Write(base + ".txt", atlas.GetHint());

  std::string over, twice;
  std::map<std::string, int> counts;
  for (const auto& region : atlas.Regions()) {
    const Ref<Image> image = region->image.lock();
    if (!image) continue;
    if (!region->valid) over += (over.empty() ? "" : "\n") + image->GetFullName();
    const std::string size = std::to_string(image->GetWidth()) + "x" + std::to_string(image->GetHeight());
    const std::string line = image->GetFullName() + " (" + size + ")\n";
    // Equal to 2, not above 1, so that a line is listed once however often it comes up. Name and
    // size together make the key.
    if (++counts[line] == 2) twice += line;
  }
  if (!over.empty()) Write(base + "_over.txt", over);
  if (!twice.empty()) Write(base + "_重複.txt", twice);
}

}  // namespace

ImageAtlasManager& ImageAtlasManager::GetInstance() {
  // Never destroyed: images that live to the very end still ask for it.
  static ImageAtlasManager& manager = *new ImageAtlasManager;
  return manager;
}

ImageAtlas* ImageAtlasManager::GetAtlas(int id) const {
  return id >= 0 && id < GetAtlasCount() ? atlases_[static_cast<std::size_t>(id)].get() : nullptr;
}

// Grows the list up to id. The reference holds only until the list grows again, so don't keep it
// across a call with a higher id.
std::unique_ptr<ImageAtlas>& ImageAtlasManager::Slot(int id) {
  if (id < 0) throw ArgumentOutOfRangeException("atlas " + std::to_string(id));
  if (id >= GetAtlasCount()) atlases_.resize(static_cast<std::size_t>(id) + 1);
  return atlases_[static_cast<std::size_t>(id)];
}

// Atlases

void ImageAtlasManager::CreateImageAtlas(int id, int width, int height, Image::Filter filter) {
  if (!enable_) return;
  std::unique_ptr<ImageAtlas>& slot = Slot(id);
  slot = nullptr;  // its images get their textures back first
  const auto page =
      std::make_shared<engine::Texture2D>(Image::GetPowerOf2Value(width), Image::GetPowerOf2Value(height));
  page->SetFilter(Image::ToEngine(filter));
  slot = std::make_unique<ImageAtlas>(id, New<Image>(page), ImageAtlas::Types::Create);
}

void ImageAtlasManager::CheckAtlas(int id, int size) {
  const ImageAtlas* const atlas = GetAtlas(id);
  // A size below 1 accepts whatever page there is; a missing one then gets DEFAULT_SIZE. With a
  // size, a page that differs in width or height is replaced, which sends its images back to
  // textures of their own.
  if (atlas && (size < 1 || (atlas->GetImage()->GetWidth() == size && atlas->GetImage()->GetHeight() == size))) return;
  const int side = size < 1 ? DEFAULT_SIZE : size;
  CreateImageAtlas(id, side, side);
}

void ImageAtlasManager::Compaction(int id) {
  if (!enable_) return;
  for (const auto& atlas : atlases_) {
    if (atlas && (id == -1 || atlas->Id() == id)) atlas->Compaction();
  }
}

void ImageAtlasManager::Dispose() {
  for (int id = GetAtlasCount() - 1; id >= 0; --id) Dispose(id);
}

void ImageAtlasManager::Dispose(int id) {
  // Asks GetAtlas first, since Slot would throw for a negative id or grow the list. The empty slot
  // stays, so that other ids keep their index.
  if (GetAtlas(id)) Slot(id) = nullptr;
}

// Images

Image::Result ImageAtlasManager::ImageToAtlas(int id, const Ref<Image>& image) {
  try {
    CheckAtlas(id, -1);
    return GetAtlas(id)->ImageToAtlas(image);
  } catch (const std::exception& failure) {
    // The caller gets a result instead of the exception, and the reason goes to the log.
    Log::Info("ImageAtlasManager.ImageToAtlas", failure);
    return Image::Result::Failure;
  }
}

void ImageAtlasManager::ImageToAtlas(int id, int max, int size, std::vector<Ref<Image>> images,
                                     const std::string& hint) {
  std::erase(images, nullptr);
  Image::UseAll(images);
  ImageAtlas::SortForAtlas(images);
  const auto pack = [&] {
    // Everything but Over leaves the list, failures included, so only images without room go on to
    // the next page.
    std::erase_if(images, [&](const Ref<Image>& image) { return image->SetImageAtlasId(id) != Image::Result::Over; });
  };
  CheckAtlas(id, size);
  // For the first page alone; later pages are packed freely.
  if (!hint.empty()) GetAtlas(id)->SetHint(hint);
  // With id 3 and max 2 the pages are 3 and 4. CheckAtlas runs after ++id, so it prepares the page
  // that the next round packs.
  for (const int end = id + max;; CheckAtlas(id, size)) {
    pack();
    if (images.empty()) return;
    GetAtlas(id)->RaiseHeightMap();
    pack();
    if (images.empty() || ++id == end) return;
  }
}

void ImageAtlasManager::AtlasToImage(Image& image) {
  const std::shared_ptr<AtlasRegion> region = image.atlasRegion_;
  // A region that was taken out, or whose atlas is gone, has been reset and has a null atlas.
  if (region && region->atlas) region->atlas->AtlasToImage(region);
}

void ImageAtlasManager::RemoveAtlas(Image& image) {
  const std::shared_ptr<AtlasRegion> region = image.atlasRegion_;
  if (region && region->atlas) region->atlas->RemoveAtlas(region);
}

// Ready-made pages

void ImageAtlasManager::LoadImageAtlas(int id, const Ref<Image>& page, const std::string& hint,
                                       std::span<const std::string> excludeFiles) {
  if (!enable_) return;
  std::unique_ptr<ImageAtlas>& slot = Slot(id);
  slot = nullptr;
  slot = std::make_unique<ImageAtlas>(id, page, ImageAtlas::Types::Load);
  slot->SetHint(hint, excludeFiles);
  loadAtlas_ = true;
}

Ref<Image> ImageAtlasManager::LoadImageFromAtlas(const std::string& file, std::span<const std::uint8_t> data) {
  // The lowest id wins when several pages hold the file.
  for (const auto& atlas : atlases_) {
    const Ref<Image> image = atlas ? atlas->LoadImageFromAtlas(file, data) : nullptr;
    if (image) return image;
  }
  return nullptr;
}

// Dumps

void ImageAtlasManager::SavePng() {
  // Earlier dumps go first; otherwise an old _over list could pass for one of this dump, which
  // writes none when everything found room.
  Storage::Delete(Storage::MEDIA_DATAFOLDER, FOLDER);
  for (const auto& atlas : atlases_) {
    if (atlas && !atlas->Regions().empty()) SaveAtlas(*atlas);
  }
}

void ImageAtlasManager::SavePng(int id) {
  // Clears the dumps of other pages too.
  Storage::Delete(Storage::MEDIA_DATAFOLDER, FOLDER);
  if (GetAtlas(id) && !GetAtlas(id)->Regions().empty()) SaveAtlas(*GetAtlas(id));
}
