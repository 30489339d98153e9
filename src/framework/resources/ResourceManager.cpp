/*
 * Handles the life of a resource set: its registration, its disposal, passes over its images, and
 * a cache of open packs shared by all sets. Disposal and the passes built on ForEachImage go
 * through StartAsyncTask, which hands the work to the UI thread in timed slices. allLock guards
 * the list of sets and jarCacheLock the cached packs.
 */
#include "framework/resources/ResourceManager.h"

#include <algorithm>
#include <mutex>

#include "base/Numbers.h"
#include "framework/graphics/images/Image.h"
#include "framework/resources/ResourceList.h"
#include "framework/resources/sound/SoundBase.h"
#include "framework/resources/sprites/Seb.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/JSystem.h"

std::atomic<int> ResourceManager::YieldTime = 150;

namespace {

constexpr std::array<const char*, ResourceManager::RES_END> LIST_FILE = {"img.inf", "seb.inf", "snd.inf", "fig.inf",
                                                                         "act.inf", "tex.inf", "grp.inf"};
constexpr int MAINTENANCE_MILLIS = 200;

std::mutex allLock;

/// Never destroyed: static sets unregister during exit.
std::vector<ResourceManager*>& AllSets() {
  static auto* const sets = new std::vector<ResourceManager*>;
  return *sets;
}

struct CachedJar {
  int rsId, rcId;
  std::shared_ptr<const JarInflater> jar;
};
std::mutex jarCacheLock;
std::vector<CachedJar> jarCache;

// No name gives the usual file of that type, "extra" becomes "extra.inf", and a name that is empty
// or has a dot stays as it is.
std::string ListFileName(const std::optional<std::string>& name, int type) {
  if (!name) return LIST_FILE[type];
  return name->empty() || name->find('.') != std::string::npos ? *name : *name + ".inf";
}

}  // namespace

ResourceManager::ResourceManager(ListFiles listFiles) {
  for (int type = 0; type < RES_END; ++type) listFile_[type] = ListFileName(listFiles[type], type);
}

ResourceManager::~ResourceManager() { Detach(); }

/// Clears the back pointers of pictures and animations that outlive the set.
void ResourceManager::Detach() {
  {
    const std::lock_guard lock(allLock);
    std::erase(AllSets(), this);
  }
  for (const Ref<Image>& image : img) {
    if (image) image->SetResource(nullptr);
  }
  for (const Ref<Seb>& animation : seb) {
    if (animation) animation->SetManager(nullptr);
  }
}

std::vector<ResourceManager*> ResourceManager::All() {
  // The caller gets a copy made under the lock, so sets that register meanwhile don't disturb its
  // loop.
  const std::lock_guard lock(allLock);
  return AllSets();
}

void ResourceManager::Register() {
  const std::lock_guard lock(allLock);
  // Registering again has no effect, so a set is listed once.
  if (std::ranges::find(AllSets(), this) == AllSets().end()) AllSets().push_back(this);
}

void ResourceManager::Dispose(bool keepFileList) {
  StartAsyncTask(MAINTENANCE_MILLIS, [this](int index) {
    if (index >= sound.Length()) return false;
    if (sound[index]) sound[index]->Dispose();
    return true;
  });
  ForEachImage([](Image& image) { image.Dispose(); });
  // Must come before the clears, because it walks img and seb to reset their back pointers.
  Detach();

  img.clear();
  seb.clear();
  sound.clear();
  CustomImages.clear();
  if (!keepFileList) {
    list_ = {};
    lineCount_ = {};
  }
  loaded_ = false;
  loadNum_ = loadCnt_ = 0;
}

Ref<Image> ResourceManager::GetImage(int texId) const {
  const auto custom = CustomImages.find(texId);
  if (custom != CustomImages.end() && custom->second && !custom->second->IsDisposed()) return custom->second;
  return img[texId];
}

int ResourceManager::GetProgLevel() const { return Div(loadCnt_ * 100, loadNum_); }

ResourceManager& ResourceManager::SetRecordNameBits(int bits) {
  recordNameBits_ = bits;
  return *this;
}

void ResourceManager::SetFolderName(const std::string& name) {
  const std::size_t dot = name.rfind('.');
  // "packs/menu.bin" gives "packs/menu". Without a dot the cut is at the last slash, and with
  // neither the whole name stays.
  folderName_ = name.substr(0, dot != std::string::npos ? dot : name.rfind('/'));
}

void ResourceManager::StartAsyncTask(int sliceMillis, const AsyncProcessMethod& step) {
  // Lives outside the slice, so the next slice goes on where the last one stopped.
  int index = 0;
  const auto runSlice = [&] {
    const std::int64_t end = JSystem::CurrentTimeMillis() + sliceMillis;
    // The clock is read after a step, so each slice tries at least one index and a long step can
    // overrun. With 200 ms and steps of 150 ms, a slice does two.
    while (step(index++)) {
      if (JSystem::CurrentTimeMillis() >= end) return true;
    }
    return false;
  };
  while (Host::Get().AskOnUiThread(runSlice)) {
  }
}

void ResourceManager::ForEachImage(const std::function<void(Image&)>& action) {
  StartAsyncTask(MAINTENANCE_MILLIS, [&](int index) {
    if (index >= img.Length()) return false;
    if (img[index]) action(*img[index]);
    return true;
  });
}

void ResourceManager::UseAllImages() { Image::UseAll(img); }

void ResourceManager::UnuseAllImages() {
  ForEachImage([](Image& image) { image.Unuse(); });
}

void ResourceManager::LoadJarImages() {
  ForEachImage([this](Image& image) {
    // Images that don't use kept bytes, or whose set has no record, are loaded and locked against
    // expiring instead of getting a new source.
    if (!image.useBin_ || rsId_ < 0) {
      image.Use();
      image.lockExpiration_ = true;
      return;
    }
    // Cached, so a pass over many images opens the record once as long as CloseJarCache doesn't
    // come between.
    const std::shared_ptr<const JarInflater> jar = OpenJarCache(rsId_, rcId_);
    image.SetSource(ReadPicture(*jar, image.file_, image.paletteFile_),
                    jar->GetData(Image::GetOptionFile(image.file_)).value_or(SharedBytes()));
  });
}

void ResourceManager::DisposeJarImages() {
  ForEachImage([this](Image& image) {
    image.Unuse();
    // A set without a record keeps its sources, since LoadJarImages could not read them again.
    if (rsId_ >= 0) image.SetSource({}, {});
    image.lockExpiration_ = true;
  });
}

std::shared_ptr<const JarInflater> ResourceManager::OpenJarCache(int rsId, int rcId) {
  // Held while the pack is opened too, so two threads that ask for the same record don't both open
  // it.
  const std::lock_guard lock(jarCacheLock);
  for (const CachedJar& cached : jarCache) {
    if (cached.rsId == rsId && cached.rcId == rcId) return cached.jar;
  }
  jarCache.push_back({rsId, rcId, std::make_shared<JarInflater>(JarInflater::OpenRecord(rsId, rcId))});
  return jarCache.back().jar;
}

void ResourceManager::CloseJarCache() {
  const std::lock_guard lock(jarCacheLock);
  // A jar that a caller still holds lives on through its shared pointer.
  jarCache.clear();
}
