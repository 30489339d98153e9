/*
 * Gives images their textures on use and takes them away when they idle or exceed the limits.
 * Loading has three steps: ReadFiles collects the bytes on the UI thread, decoding runs outside
 * it, and Finish puts the texture in place on the UI thread. Finish also enters the image in
 * `residents`, the list that expiry, the limits and the search for memory go through. An image
 * with a source is only unloaded and can be loaded again; one without a source is disposed when it
 * expires.
 */
#include <algorithm>
#include <atomic>
#include <new>
#include <thread>

#include "framework/graphics/images/Image.h"
#include "framework/graphics/images/ImageAtlasManager.h"
#include "framework/graphics/meshes/MaterialManager.h"
#include "framework/io/storage/Storage.h"
#include "framework/resources/ResourceManager.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Log.h"

// Loads textures on demand and evicts unused ones.

namespace {

// Only the UI thread looks at it.
std::vector<std::weak_ptr<Image>> residents;

std::int64_t Area(const Image& image) { return std::int64_t(image.GetWidth()) * image.GetHeight(); }

/// Eviction order, highest first: the longest idle, but small ones, which load quickly again, before larger ones.
std::int64_t EvictionScore(const Image& image) {
  // One check of idleness weighs as much as 100000 pixels. Idle for 3 checks, an image of 100 x
  // 100 scores 3000 - 100 = 2900, but one of 1000 x 1000 scores 3000 - 10000 = -7000 and stays
  // longer.
  return std::int64_t(Config::checkCount_ - image.checkCount_) * 1000 - Area(image) / 100;
}

/// What can't be loaded is logged and stays without texture.
template <class Load>
void Try(Load load) {
  try {
    load();
  } catch (const std::exception& failure) {
    Log::Info("imageCheckUse", failure);
  }
}

}  // namespace

// The atomic counter hands out each index once, and the calling thread works too, so a count of 1
// starts no helper. The jthreads join when `helpers` is destroyed, so all visits are over on
// return. `visit` must not throw on a helper: an exception that leaves a thread's function ends
// the program.
void Image::ForEachOnAllCores(std::size_t count, const std::function<void(std::size_t)>& visit) {
  std::atomic<std::size_t> next = 0;
  const auto work = [&] {
    for (std::size_t index = next++; index < count; index = next++) visit(index);
  };
  std::vector<std::jthread> helpers;
  while (helpers.size() + 1 < std::min<std::size_t>(count, std::thread::hardware_concurrency())) {
    helpers.emplace_back(work);
  }
  work();
}

// Coming

void Image::Use() {
  const auto loading = OnUiThread(*this, [](const Image& image) { return image.ReadFiles(); });
  if (!loading) return;
  // Decoded on the calling thread, between the two visits to the UI thread. The image may change
  // meanwhile, so Finish checks its state again.
  loading->picture = Decode(loading->file);
  OnUiThread(*this, [=](Image& image) { image.Finish(*loading); });
}

void Image::CheckUse() {
  if (image_ || GetAtlasRegion()) return;
  Try([this] { Use(); });
}

void Image::UseAll(std::vector<Ref<Image>> images) {
  // Removed before the files are read, so that `images` and `loadings` have matching indices.
  std::erase(images, nullptr);
  const auto loadings = Host::Get().AskOnUiThread([=] {
    std::vector<std::shared_ptr<Loading>> found;
    for (const Ref<Image>& image : images) found.push_back(image->ReadFiles());
    return found;
  });
  ForEachOnAllCores(loadings.size(), [&](std::size_t index) {
    if (!loadings[index]) return;
    try {
      loadings[index]->picture = engine::DecodePicture(loadings[index]->file);
    } catch (const std::bad_alloc&) {
      // Use looks for memory.
    }
  });
  Host::Get().RunOnUiThread(
      [=] {
        for (std::size_t i = 0; i < images.size(); ++i) {
          const bool isDecoded = loadings[i] && loadings[i]->picture.width > 0;
          // Use takes over whatever has no decoded picture. It returns at once for images that
          // need no loading, and otherwise reads again and decodes with retries. Each image has
          // its own Try, so one failure doesn't stop the rest.
          Try([&] { isDecoded ? images[i]->Finish(*loadings[i]) : images[i]->Use(); });
        }
      },
      true);
}

engine::Pixmap Image::Decode(std::span<const std::uint8_t> file) {
  // Makes up to four attempts, with retries at 3, 2, 1 and 0, and throws after the last. Only lack
  // of memory is retried.
  for (int retries = 3;; --retries) {
    try {
      return engine::DecodePicture(file);
    } catch (const std::bad_alloc&) {
      if (retries == 0) throw OutOfMemoryException("no memory for a picture");
    }
    if (copeOutOfMemoryEnable_) CopeOutOfMemory();
  }
}

std::shared_ptr<Image::Loading> Image::ReadFiles() const {
  if (image_ || GetAtlasRegion() || isDamaged_ || !HasSource()) return nullptr;
  const auto loading = std::make_shared<Loading>();
  // Bytes held in memory take precedence over files, and no palette is applied to them.
  if (!src_.empty()) {
    loading->file = src_;
    if (!optSrc_.empty()) loading->optionFile = optSrc_;
    return loading;
  }
  const auto pack = rsId_ >= 0 ? ResourceManager::OpenJarCache(rsId_, rcId_) : nullptr;
  const auto read = [&](const std::string& file) -> std::optional<SharedBytes> {
    return pack ? pack->GetData(file) : Storage::Read(Storage::MEDIA_RESOURCE, false, file);
  };
  loading->file = read(file_).value_or(SharedBytes());
  if (!paletteFile_.empty()) {
    loading->file = WithPalette(loading->file, read(paletteFile_).value_or(SharedBytes()));
  }
  // Read only while the image has no options yet. Without an option file this stays empty, and
  // Finish skips the parsing.
  if (!HasOptimize()) loading->optionFile = read(GetOptionFile(file_));
  return loading;
}

void Image::Finish(Loading& loading) {
  if (image_ || GetAtlasRegion() || isDisposed_) return;  // another thread was quicker
  if (loading.picture.width == 0) {
    // A damaged image gets nothing more from ReadFiles, so the same bytes aren't decoded on each
    // use.
    isDamaged_ = !loading.file.empty();  // a missing file may still come
    const std::string file = file_.empty() ? "" : " file=" + file_;
    Log::Info("Image.use() 失敗 [" + name_ + "]" + file);
    return;
  }
  if (loading.optionFile && !HasOptimize()) {
    LoadOptimize(*loading.optionFile,
                 resource_ ? std::span<const Ref<Image>>(resource_->img) : std::span<const Ref<Image>>());
  }
  const auto texture = std::make_shared<engine::Texture2D>(std::move(loading.picture), ToEngine(requestFormat_));
  texture->KeepEncoded(loading.file);
  SetTexture(texture);
  image_->SetFilter(ToEngine(requestFilter_));
  if (alphaType_ == ALPHATYPE_UNKNOWN) alphaType_ = GetAlphaType(loading.file);
  // Must come before KeepLimits, which takes the last resident for the one just loaded and spares
  // it.
  AddResident();
  KeepLimits();
  ImageAtlasManager& atlases = ImageAtlasManager::GetInstance();
  if (imageAtlasId_ >= 0 && atlases.IsEnabled()) atlases.ImageToAtlas(imageAtlasId_, shared_from_this());
}

// Going

void Image::Unuse() {
  OnUiThread(*this, [](Image& image) {
    // An image that was neither created nor has a source keeps its texture.
    if (!image.image_ || !(image.isCreateImage_ || image.HasSource())) return;
    image.image_ = nullptr;
    image.RemoveResident();
    ImageAtlasManager::GetInstance().RemoveAtlas(image);
  });
}

void Image::Release() {
  OnUiThread(*this, [](Image& image) { image.image_ = nullptr; });
}

void Image::Dispose() {
  OnUiThread(*this, [](Image& image) {
    image.RemoveResident();
    ImageAtlasManager::GetInstance().RemoveAtlas(image);
    const std::string name = std::move(image.name_);
    // Resets the whole content at once. The name is moved out before and put back after, so it
    // outlives the image's content.
    static_cast<ImageContent&>(image) = {};
    image.name_ = name;
    image.tasks_.Clear();
    image.isDisposed_ = true;
  });
}

void Image::SetExpiration(bool yes, int frames) {
  OnUiThread(*this, [=](Image& image) {
    // Images with a source enter the list when they are loaded. The others, unless created, enter
    // and leave it here.
    if (!image.HasSource() && !image.isCreateImage_) {
      if (!yes) {
        image.RemoveResident();
      } else if (image.image_) {
        image.AddResident();
      }
    }
    image.lockExpiration_ = !yes;
    image.localSourceImageValidateFrames_ = frames;
  });
}

void Image::AddResident() {
  // Keeps an image from being listed twice and moves it to the end as the newest, with its idle
  // time starting at 0.
  RemoveResident();
  checkCount_ = Config::checkCount_;
  residents.push_back(weak_from_this());
}

void Image::RemoveResident() {
  std::erase_if(residents, [this](const std::weak_ptr<Image>& resident) {
    const std::shared_ptr<Image> image = resident.lock();
    // Entries of images that no longer exist go along with this one.
    return !image || image.get() == this;
  });
}

/// An image without a source is disposed.
void Image::Expire() {
  if (HasSource()) {
    Unuse();
  } else {
    Dispose();
  }
}

void Image::UnuseExpirationImages() {
  // From the end: what expires leaves the list.
  for (std::size_t i = residents.size(); i-- > 0;) {
    // One expiry can remove several entries, dead ones included, so the index may lie past the end
    // by now.
    const Ref<Image> image = i < residents.size() ? residents[i].lock() : nullptr;
    if (!image || image->lockExpiration_) continue;
    const int own = image->localSourceImageValidateFrames_, limit = own == -1 ? sourceImageValidateFrames_.load() : own;
    // A limit of 0 or less means no expiry. With limit 60, an image idle for 60 checks stays and
    // one idle for 61 goes.
    if (limit > 0 && Config::checkCount_ - image->checkCount_ > limit) image->Expire();
  }
  MaterialManager::GetInstance().RemoveInvalidMaterials();
  if (Config::COUNT_ENABLE) Config::createImageArea_ = static_cast<int>(engine::TextureMemory() / 4);
}

void Image::CopeOutOfMemory() {
  const auto unuseIdle = [] {
    // Walks over a copy, because Unuse erases from `residents`. Images used in the current check
    // keep their textures.
    for (const std::weak_ptr<Image>& resident : std::vector(residents)) {
      const Ref<Image> image = resident.lock();
      if (image && image->HasSource() && image->checkCount_ != Config::checkCount_) image->Unuse();
    }
  };
  Host::Get().RunOnUiThread(unuseIdle, true);
}

void Image::KeepLimits() {
  const int maxCount = sourceImageMaxCount_, maxPixels = sourceImageMaxPixels_;
  if (maxCount < 1 && maxPixels < 1) return;
  // Each round counts anew and evicts one image, which loses its texture, so the loop ends at the
  // latest when one is left. With a maximum of 3 and 4 loaded, one of the first three goes.
  for (;;) {
    std::vector<Ref<Image>> loaded;
    std::int64_t pixels = 0;
    for (const std::weak_ptr<Image>& resident : residents) {
      const Ref<Image> image = resident.lock();
      if (!image || !image->image_) continue;  // packed ones take no texture
      loaded.push_back(image);
      pixels += Area(*image);
    }
    const bool tooMany = (maxCount >= 1 && std::ssize(loaded) > maxCount) || (maxPixels >= 1 && pixels > maxPixels);
    if (loaded.size() < 2 || !tooMany) return;
    loaded.pop_back();  // just loaded
    Image& chosen =
        **std::ranges::max_element(loaded, {}, [](const Ref<Image>& image) { return EvictionScore(*image); });
    if (Config::USE_UNUSE_CHECK && Config::checkCount_ - chosen.checkCount_ == 1) {
      Log::Info("[" + chosen.name_ + "] use-unuse");
    }
    chosen.Expire();
  }
}
