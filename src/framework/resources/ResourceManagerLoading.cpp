/*
 * Turns a pack into images, animations and sounds. LoadReady reads a list of entries for each
 * type, then LoadStart makes a resource from each entry that this pack can supply. Once loaded_ is
 * set, a further Load keeps the lists and slots and handles only the entries that point to another
 * pack. loadNum_ is the number of lines to expect and loadCnt_ the number dealt with. A resource
 * that fails is logged and the load goes on, but a missing list throws out of Load.
 */
#include <algorithm>
#include <utility>

#include "framework/graphics/images/Image.h"
#include "framework/graphics/images/ImageAtlasManager.h"
#include "framework/language/ResourceLanguage.h"
#include "framework/resources/ResourceList.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sound/SoundOGG.h"
#include "framework/resources/sprites/Seb.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

/// An entry that is completed by a later load, from another pack.
bool IsFromOtherPack(const std::string& entry) { return entry.starts_with("../") || entry.starts_with("..\\"); }

// An empty name means that the type has no list, which is no error.
ResourceManager::Lines ReadLines(const JarInflater& jar, const std::string& name) {
  if (name.empty()) return {};
  std::optional<ResourceManager::Lines> lines = StringUtil::LoadStringArray(jar, name);
  if (!lines) throw FileNotFoundException("no list " + name);
  return *std::move(lines);
}

int CountEntries(const ResourceManager::Lines& entries) {
  return static_cast<int>(std::ranges::count_if(entries, [](const std::string& entry) { return !entry.empty(); }));
}

// LoadImage and LoadSeb catch the exception for a missing file, so it costs just that one
// resource.
SharedBytes ReadFile(const JarInflater& jar, const std::string& file) {
  std::optional<SharedBytes> data = jar.GetData(file);
  if (!data) throw FileNotFoundException("no " + file + " in the pack");
  return *std::move(data);
}

/// The image in a ready-made atlas page, by folder and name or by name alone; null when there is none.
Ref<Image> FindInAtlases(const std::string& folder, const std::string& file, std::span<const std::uint8_t> picture) {
  ImageAtlasManager& manager = ImageAtlasManager::GetInstance();
  if (!manager.IsAtlasLoaded()) return nullptr;
  Ref<Image> image;
  // With folder "a" and file "b.png" the search is for "a/b.png" first and then for "b.png", so a
  // match within the folder wins over one by name alone.
  if (!folder.empty()) image = manager.LoadImageFromAtlas(folder + "/" + file, picture);
  return image ? image : manager.LoadImageFromAtlas(file, picture);
}

/// All images of an atlas at once: the largest first they take less room.
void FillAtlases(const Array<Ref<Image>>& images, const ResourceManager::Lines& entries) {
  ImageAtlasManager& manager = ImageAtlasManager::GetInstance();
  if (!manager.IsEnabled()) return;
  std::map<int, std::vector<Ref<Image>>> atlases;
  for (int number = 0; number < images.Length(); ++number) {
    // Empty slots, images that already lie in an atlas and entries without '@' are passed over
    // before the entry is parsed again.
    if (!images[number] || images[number]->GetAtlasRegion() || entries[number].find('@') == std::string::npos) continue;
    const int atlas = ImageEntry(entries[number]).atlas;
    if (atlas >= 0) atlases[atlas].push_back(images[number]);
  }
  for (const auto& [atlas, members] : atlases) manager.ImageToAtlas(atlas, -1, members);
}

}  // namespace

// The first load takes "a.png" and leaves "../b/a.png"; after it, just the reverse holds. An empty
// entry is never taken.
bool ResourceManager::CheckFileEffective(const std::string& entry) const {
  return !entry.empty() && IsFromOtherPack(entry) == loaded_;
}

// "../b/a.png" gives "a.png", while an entry of this pack keeps its folders: "b/a.png" stays
// whole.
std::string ResourceManager::GetFileName(const std::string& entry) {
  const std::size_t start = IsFromOtherPack(entry) ? entry.find_last_of("/\\") + 1 : 0;
  return std::string(StringUtil::Trim(std::string_view(entry).substr(start)));
}

void ResourceManager::Load(Bytes pack) { Load(JarInflater(std::move(pack))); }

void ResourceManager::Load(const std::string& directory) {
  // "data/pack.jar" opens the folder "data/pack". Without a dot, rfind gives npos and the whole
  // string is used.
  Load(JarInflater::OpenFolder(directory.substr(0, directory.rfind('.'))));
}

void ResourceManager::Load(int rsId, int rcId) {
  // The ids must be set before the load, because MakeImage decides by rsId_ where an image comes
  // from.
  rsId_ = rsId;
  rcId_ = rcId;
  Load(JarInflater::OpenRecord(rsId, rcId));
}

void ResourceManager::LoadBuiltIn(const std::string& name) { Load(JarInflater::OpenBuiltIn(name)); }

void ResourceManager::Load(const JarInflater& jar) {
  LoadReady(jar);
  LoadStart(jar);
}

void ResourceManager::LoadReady(const JarInflater& jar) {
  // A later pack completes the entries of the first, so the lists and the directory have to stay.
  if (loaded_) return;
  Dispose();
  // A pack with a directory also settles where LoadSound looks and, unless a folder name is
  // already set, which folder FindInAtlases tries first.
  if (jar.GetDirectory()) {
    directory_ = Config::ROOT_FOLDER + *jar.GetDirectory();
    if (folderName_.empty()) SetFolderName(*jar.GetDirectory());
  }
  for (int type = 0; type < RES_END; ++type) ReadList(jar, type);
}

/// With a language pack its own list comes first; it replaces only the resources that it names.
void ResourceManager::ReadList(const JarInflater& jar, int type) {
  const std::string& name = listFile_[type];
  const Lines lines = ReadLines(jar, name);
  // Stored before the merge is tried, so a failure below still leaves a usable list.
  SetLoadFileList(type, lines);
  if (name.empty() || Host::Get().LanguagePackFolders().empty()) return;
  try {
    // This must live until the neutral list is read, or the same name would give the language
    // pack's list again.
    const ResourceLanguage::Off off;
    const std::optional<Lines> neutral = StringUtil::LoadStringArray(jar, name);
    if (!neutral || *neutral == lines) return;  // only one list: nothing to merge
    Lines entries = ResourceList::ByNumber(*neutral);
    ResourceList::Replace(entries, lines);
    // Two lists' lines no longer tell how many resources there are, so the filled entries are
    // counted instead.
    SetEntries(type, entries, CountEntries(entries));
  } catch (const std::exception& failure) {
    Log::Info(failure);
  }
}

void ResourceManager::SetEntries(int type, Lines entries, int lineCount) {
  list_.at(static_cast<std::size_t>(type)) = std::move(entries);
  // Only the difference is added, so a type can be set twice: 12 lines and then 15 add 12 and 3.
  loadNum_ += lineCount - std::exchange(lineCount_[type], lineCount);
}

void ResourceManager::SetLoadFileList(int type, const Lines& lines) {
  SetEntries(type, ResourceList::ByNumber(lines), lines.Length());
}

void ResourceManager::LoadStart(const JarInflater& jar) {
  Register();
  loadCnt_ = 0;
  // The slots are made once. A later load fills gaps in them and keeps what is already there.
  if (!loaded_) {
    img.resize(list_[RES_IMAGE].size());
    seb.resize(list_[RES_SEB].size());
    sound.resize(list_[RES_SOUND].size());
  }
  for (const List type : {RES_IMAGE, RES_SEB, RES_SOUND}) {
    // The step returns false only past the end of the list; an empty entry must return true or the
    // rest would be lost. It holds type and jar by reference, so it has to be finished before they
    // go.
    StartAsyncTask(YieldTime, [&](int number) {
      if (number >= list_[type].Length()) return false;
      const std::string& entry = list_[type][number];
      if (entry.empty()) return true;
      if (CheckFileEffective(entry)) LoadEntry(jar, type, number, GetFileName(entry));
      // Entries that were skipped or failed count too, otherwise the progress would stop short of
      // the total.
      ++loadCnt_;
      return true;
    });
    // With 10 lines and 8 filled entries the task counts 8 and this adds 2, so the type
    // contributes its full line count.
    loadCnt_ += lineCount_[type] - CountEntries(list_[type]);  // lines that are empty or were overruled
  }
  // The file cache serves a single load.
  sebFiles_.clear();
  // The options come after all images, because LoadOptimize is given the whole array.
  LoadImageOptions(jar);
  Host::Get().RunOnUiThread([this] { FillAtlases(img, list_[RES_IMAGE]); }, true);
  // Set last, since CheckFileEffective reads it for every filled entry during the run.
  loaded_ = true;
}

void ResourceManager::LoadEntry(const JarInflater& jar, List type, int number, const std::string& entry) {
  if (type == RES_IMAGE) {
    LoadImage(jar, number, ImageEntry(entry));
  } else if (type == RES_SEB) {
    LoadSeb(jar, number, SebEntry(entry));
  } else {
    LoadSound(number, entry);
  }
}

SharedBytes ResourceManager::ReadPicture(const JarInflater& jar, const std::string& file,
                                         const std::string& paletteFile) {
  SharedBytes picture = ReadFile(jar, file);
  return paletteFile.empty() ? picture : WithPalette(picture, ReadFile(jar, paletteFile));
}

// The sources are tried in a fixed order. With record ids or a loose file the image gets just the
// place of its data, and nothing is read here. An entry that keeps its bytes comes before the
// atlas search, which would give an image from a page instead.
Ref<Image> ResourceManager::MakeImage(const JarInflater& jar, const ImageEntry& entry) const {
  if (rsId_ >= 0) return New<Image>(rsId_, rcId_, entry.file, entry.paletteFile, entry.format, entry.filter);
  if (entry.isLoose) {
    const std::string path = jar.GetDirectory().value_or("") + entry.file;
    return New<Image>(path, entry.paletteFile, entry.format, entry.filter);
  }
  SharedBytes picture = ReadPicture(jar, entry.file, entry.paletteFile);
  if (entry.keepsBytes) return New<Image>(std::move(picture), entry.format, entry.filter);
  if (const Ref<Image> ready = FindInAtlases(folderName_, entry.file, picture)) return ready;
  return Image::Load(picture, entry.format, entry.filter);
}

void ResourceManager::LoadImage(const JarInflater& jar, int number, const ImageEntry& entry) {
  try {
    const Ref<Image> image = MakeImage(jar, entry);
    image->SetResource(this);
    image->useBin_ = entry.keepsBytes;
    image->SetStandardResolution(entry.width, entry.height);
    image->SetRenderQueue(entry.renderQueue);
    if (KeepsName(RES_IMAGE)) image->SetName(entry.file);
    // Stored when it is fully set up, so a failure before this leaves the slot as it was.
    img[number] = image;
  } catch (const std::exception& failure) {
    Log::Error("loadImageに失敗:" + entry.file, failure);
  }
}

void ResourceManager::LoadSeb(const JarInflater& jar, int number, const SebEntry& entry) {
  try {
    // Entries that name the same file share its data, but each gets its own Seb with its own
    // reversal. After a failed read the cached pointer is still null, so the next such entry tries
    // again.
    std::shared_ptr<const SebData>& data = sebFiles_[entry.file];
    if (!data) data = SebData::Read(ReadFile(jar, entry.file));
    const Ref<Seb> animation = New<Seb>(data);
    if (KeepsName(RES_SEB)) animation->SetName(entry.file);
    animation->SetManager(this);
    animation->Reverse(entry.reverseU, entry.reverseV);
    animation->SetCacheSize(entry.cacheSize);
    seb[number] = animation;
  } catch (const std::exception& failure) {
    Log::Error("loadSebに失敗:" + entry.file, failure);
  }
}

/// Sounds aren't in the pack: the entry names a packaged file beside it.
void ResourceManager::LoadSound(int number, const std::string& entry) {
  const std::string name = Config::ConvertExtension(StringEx::ToLowerCase(entry));
  // A name that doesn't end in .ogg after the conversion leaves its slot empty without a log
  // entry.
  if (!name.ends_with(".ogg")) return;
  try {
    sound[number] = SoundOGG::Load(directory_ + name);
    if (KeepsName(RES_SOUND)) sound[number]->SetName(name);
  } catch (const std::exception& failure) {
    Log::Error("loadSoundに失敗:" + name, failure);
  }
}

void ResourceManager::LoadImageOptions(const JarInflater& jar) {
  // This runs over images of earlier loads as well; one without an option file in this pack is
  // left alone.
  for (int number = 0; number < img.Length(); ++number) {
    if (!img[number]) continue;
    const std::string file = Image::GetOptionFile(GetFileName(list_[RES_IMAGE][number]));
    if (jar.Exist(file)) img[number]->LoadOptimize(ReadFile(jar, file), img);
  }
}
