/*
 * Keeps the atlases in slots by number and takes work on them to the UI thread. A single image
 * goes through CheckAtlas, which makes a missing atlas, to ImageAtlas::ImageToAtlas; many go
 * through PackAll, which spreads them over several pages while lockApply_ holds back the display.
 * Ready-made pages come in by LoadImageAtlas, and LoadImageFromAtlas then searches the slots for
 * an image. SavePng writes pages and layouts to files.
 */
#include "framework/graphics/images/ImageAtlasManager.h"

#include <algorithm>
#include <map>

#include "base/Finally.h"
#include "base/Text.h"
#include "framework/io/storage/Storage.h"
#include "framework/runtime/Log.h"

namespace {

/// Side of a page of which nothing is said.
constexpr int DEFAULT_SIZE = 512;

const std::string FOLDER = "atlas/";

void Write(const std::string& file, std::string_view text) {
  Storage::Write(Storage::MEDIA_DATAFOLDER, false, file, BytesOf(text));
}

// A task given on the UI thread has to be done when this returns: PackAll runs there, calls
// CheckAtlas and uses the atlas at once.
void RunOnUiThread(std::function<void()> task) { Host::Get().RunOnUiThread(std::move(task), true); }

}  // namespace

ImageAtlasManager& ImageAtlasManager::GetInstance() {
  // Never destroyed: static images use it during exit.
  static ImageAtlasManager& manager = *new ImageAtlasManager;
  return manager;
}

// Ends the atlas in the slot, whose destructor gives images packed at run time their textures
// back. The reference holds until the list grows again.
std::unique_ptr<ImageAtlas>& ImageAtlasManager::EmptySlot(int id) {
  if (id >= GetAtlasCount()) atlases_.resize(static_cast<std::size_t>(id) + 1);
  return atlases_[id] = nullptr;
}

void ImageAtlasManager::ForEachAtlas(int id, std::function<void(ImageAtlas&)> action) {
  RunOnUiThread([this, id, action = std::move(action)] {
    for (const auto& atlas : atlases_) {
      if (atlas && (id == -1 || atlas->Id() == id)) action(*atlas);
    }
  });
}

// Atlases

void ImageAtlasManager::CreateImageAtlas(int id, int width, int height, Image::Format format, Image::Filter filter) {
  if (!enable_) return;
  // The right side is evaluated first, so the new atlas exists before EmptySlot ends the old one;
  // if making it throws, the old one stays.
  RunOnUiThread([=, this] { EmptySlot(id) = ImageAtlas::CreateImageAtlas(id, width, height, format, filter); });
}

void ImageAtlasManager::CheckAtlas(int id, int size) {
  RunOnUiThread([=, this] {
    // An atlas without a page counts as missing.
    const Ref<Image> page = Find(id) ? Find(id)->GetImage() : nullptr;
    if (page && (size < 1 || (page->GetWidth() == size && page->GetHeight() == size))) return;
    const int side = size < 1 ? DEFAULT_SIZE : size;
    CreateImageAtlas(id, side, side);
  });
}

void ImageAtlasManager::Compaction(int id) {
  if (enable_) ForEachAtlas(id, &ImageAtlas::Compaction);
}

void ImageAtlasManager::SetLockApply(bool lock) {
  lockApply_ = lock;
  if (!lock) ForEachAtlas(-1, &ImageAtlas::Apply);
}

void ImageAtlasManager::Dispose() {
  for (int id = GetAtlasCount() - 1; id >= 0; --id) Dispose(id);
}

void ImageAtlasManager::Dispose(int id) {
  RunOnUiThread([this, id] {
    // The slot itself stays, so the other atlases keep their numbers.
    if (Find(id)) EmptySlot(id);
  });
}

// Images

Image::Result ImageAtlasManager::ImageToAtlas(int id, const Ref<Image>& image) {
  return Host::Get().AskOnUiThread([=, this] {
    try {
      CheckAtlas(id, -1);
      // Still missing when the manager is disabled, as CreateImageAtlas then does nothing.
      if (!Find(id)) return Image::Result::Failure;
      const AtlasRegion& region = Find(id)->ImageToAtlas(image);
      // A hinted image counts as a success even without a place, since its layout has settled
      // that. Over is the one result for which PackAll keeps an image for another try.
      return region.valid || region.hinted ? Image::Result::Success : Image::Result::Over;
    } catch (const std::exception& failure) {
      Log::Info("ImageAtlasManager.ImageToAtlas", failure);
      return Image::Result::Failure;
    }
  });
}

void ImageAtlasManager::ImageToAtlas(int id, int max, int size, std::vector<Ref<Image>> images,
                                     const std::string& hint) {
  if (!enable_) return;
  // The steps below use each image without a check for null.
  std::erase(images, nullptr);
  Image::UseAll(images);
  RunOnUiThread([=, this] {
    // Made before the lock is set, so that the lock ends and the pages are applied even when
    // packing throws.
    const Finally unlock([this] { SetLockApply(false); });
    SetLockApply(true);
    PackAll(id, max, size, images, hint);
  });
}

void ImageAtlasManager::PackAll(int id, int max, int size, std::vector<Ref<Image>> images, const std::string& hint) {
  CheckAtlas(id, size);
  // The layout goes to the first atlas alone, not to those that take the rest.
  if (!hint.empty()) GetAtlas(id)->SetHint(hint);
  for (const Ref<Image>& image : images) image->imageAtlasId_ = id;  // those without one would be packed last
  ImageAtlas::SortForAtlas(images);
  const auto pack = [&] {
    // Keeps what found no room; successes and failures are both done with.
    std::erase_if(images, [&](const Ref<Image>& image) { return image->SetImageAtlasId(id) != Image::Result::Over; });
  };
  // With id 3 and max 2, end is 5: page 3 is packed, raised and packed again, then the rest goes
  // to page 4 in the same way. At 5 it stops, and what is left stays unpacked.
  for (const int end = id + max;; CheckAtlas(id, size)) {
    pack();
    if (images.empty()) return;
    GetAtlas(id)->RaiseHeightMap();
    pack();
    if (images.empty() || ++id >= end) return;
  }
}

void ImageAtlasManager::AtlasToImage(Image& image) {
  Image::OnUiThread(image, [](Image& packed) {
    // Goes by the region and not by the atlas number, which an image keeps after Reset though it
    // lies nowhere.
    if (packed.atlasRegion_) packed.atlasRegion_->atlas->AtlasToImage(packed);
  });
}

void ImageAtlasManager::RemoveAtlas(Image& image) {
  Image::OnUiThread(image, [](Image& packed) {
    if (packed.atlasRegion_) packed.atlasRegion_->atlas->RemoveAtlas(packed);
  });
}

// Ready-made pages

void ImageAtlasManager::LoadImageAtlas(int id, const Ref<Image>& page, const std::string& hint,
                                       std::span<const std::string> excludeFiles) {
  if (!enable_) return;
  RunOnUiThread([=, this, excluded = std::vector(excludeFiles.begin(), excludeFiles.end())] {
    auto atlas = std::make_unique<ImageAtlas>(id);
    // Loaded before the slot is emptied, so a failure here leaves the old atlas in place.
    atlas->Load(page, hint, excluded);
    EmptySlot(id) = std::move(atlas);
    // Set last, so that it isn't seen before the atlas is in its slot.
    loadAtlas_ = true;
  });
}

Ref<Image> ImageAtlasManager::LoadImageFromAtlas(const std::string& file, std::span<const std::uint8_t> data) {
  return Host::Get().AskOnUiThread([this, file, bytes = Bytes(data.begin(), data.end())] {
    Ref<Image> image;
    for (const auto& atlas : atlases_) {
      // The lowest slot that has the file wins.
      if (atlas && !image) image = atlas->LoadImageFromAtlas(file, bytes);
    }
    return image;
  });
}

// Dumps

void ImageAtlasManager::SavePng(int id) {
  Storage::Delete(Storage::MEDIA_DATAFOLDER, FOLDER);
  ForEachAtlas(id, [](const ImageAtlas& atlas) {
    if (!atlas.Regions().empty()) SavePng(atlas);
  });
}

void ImageAtlasManager::SavePng(const ImageAtlas& atlas) {
  const std::string base = FOLDER + atlas.GetImage()->GetName();
  Storage::Write(Storage::MEDIA_DATAFOLDER, false, base + ".png", atlas.GetPng(true));
  Storage::Write(Storage::MEDIA_DATAFOLDER, false, base + "_check.png", atlas.GetPng(false));
  Write(base + ".txt", atlas.GetHint());

  std::string over, twice;
  std::map<std::string, int> counts;
  for (const auto& region : atlas.Regions()) {
    const Ref<Image> image = region->image.lock();
    if (!image) continue;
    if (!region->valid) over += (over.empty() ? "" : "\n") + image->GetFullName();
    const std::string size = std::to_string(image->GetWidth()) + "x" + std::to_string(image->GetHeight());
    const std::string line = image->GetFullName() + " (" + size + ")\n";
    // Name and size together are the key, so one name in two sizes is no duplicate. Testing for 2
    // lists an image once, however often it occurs.
    if (++counts[line] == 2) twice += line;
  }
  if (!over.empty()) Write(base + "_over.txt", over);
  if (!twice.empty()) Write(base + "_重複.txt", twice);
}
