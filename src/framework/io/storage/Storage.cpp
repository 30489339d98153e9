/*
 * Gives files one interface over three kinds of places: folders on disk, memory and the packaged
 * data. Storage::Open picks the place, and the public methods convert the name's extension, call
 * the place's own hook and turn a refused access into NotPermitException. The static forms open
 * the medium and pass the call on. In folders, a name that ends in "/" means a folder, and names
 * are checked before they become paths.
 */
#include "framework/io/storage/Storage.h"

#include <algorithm>
#include <map>
#include <mutex>

#include "engine/system/Files.h"
#include "framework/io/storage/AssetReader.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/FrameworkExceptions.h"
#include "framework/runtime/Host.h"

namespace {

/// Names may come from a server: one that leads out of its folder, or to the folder itself, names no file in it.
bool IsInside(const std::string& name) {
  // System calls take a path as ending at the first NUL, so the file opened could differ from the
  // name checked here.
  if (name.find('\0') != std::string::npos) return false;
  bool hasFile = false;
  // Walks the segments between slashes of either kind. "a/../b" fails at its second segment; "./"
  // has just "." and an empty one, so it names no file. The loop runs up to the size itself so
  // that an empty name or a trailing slash yields one last empty segment.
  for (std::size_t start = 0; start <= name.size();) {
    const std::size_t end = std::min(name.find_first_of("/\\", start), name.size());
    const std::string_view segment = std::string_view(name).substr(start, end - start);
    if (segment == "..") return false;
    hasFile |= !segment.empty() && segment != ".";
    start = end + 1;
  }
  return hasFile;
}

// For writing and deleting, where a bad name has to be an error. Reading and asking treat such a
// name as a missing file.
void RequireInside(const std::string& name) {
  if (!IsInside(name)) throw ArgumentException("\"" + name + "\" is no file of this folder");
}

/// Runs an operation; a refused access becomes the failure that the player is told about.
template <class Operation>
auto WithPermission(const std::string& place, Operation operation) {
  try {
    return operation();
  } catch (const UnauthorizedAccessException& e) {
    // The place, such as "/Read:a.dat", is added to the message, and the first exception is kept
    // as the cause.
    throw NotPermitException(NotPermitException::PermissionType::Storage, e.Message() + place,
                             std::current_exception());
  }
}

class FolderStorage : public Storage {
 public:
  explicit FolderStorage(std::string folder) : folder_(std::move(folder)) {}

  Array<std::string> GetFiles() override {
    // Wrapped here because GetFiles is overridden directly and has no public method around it that
    // would do so.
    return WithPermission("/GetFiles", [&] { return Array<std::string>(engine::Files::List(folder_)); });
  }

  void DeleteAll() override {
    // Deletes what GetFiles lists; unfinished files in the folder take a call of their own.
    Storage::DeleteAll();
    engine::Files::RemoveUnfinished(folder_);
  }

 protected:
  std::optional<Bytes> ReadFile(const std::string& name) override {
    // Asking for the size first turns bad names and missing files into none before anything is
    // read.
    return FileSize(name) >= 0 ? engine::Files::Read(Path(name)) : std::nullopt;
  }
  void WriteFile(const std::string& name, std::span<const std::uint8_t> data) override {
    RequireInside(name);
    // The name is checked before this, so a bad one throws in a replay as well. Otherwise the
    // write is dropped without a word.
    if (Host::Get().IsReplaying()) return;
    name.ends_with('/') ? engine::Files::MakeFolder(Path(name)) : engine::Files::Replace(Path(name), data);
  }
  bool FileExists(const std::string& name) override {
    if (!IsInside(name)) return false;
    // Without the trailing "/" it must be something with a size, so existence alone isn't enough.
    return name.ends_with('/') ? engine::Files::Exists(Path(name)) : engine::Files::Size(Path(name)) >= 0;
  }
  void DeleteFile(const std::string& name) override {
    RequireInside(name);
    // Deleting what isn't there is no error.
    if (!FileExists(name)) return;
    name.ends_with('/') ? engine::Files::RemoveTree(Path(name)) : engine::Files::Remove(Path(name));
  }
  std::int64_t FileSize(const std::string& name) override {
    return IsInside(name) ? engine::Files::Size(Path(name)) : -1;
  }

 private:
  std::string Path(const std::string& name) const { return folder_ + "/" + name; }

  std::string folder_;
};

/// Files that live as long as the program, in the order in which they were written first.
class HeapStorage : public Storage {
 public:
  Array<std::string> GetFiles() override {
    std::lock_guard lock(mutex_);
    Array<std::string> names;
    for (const File& file : files_) names.push_back(file.name);
    // The names are copies, so callers such as DeleteAll can change the files while they go
    // through them.
    return names;
  }

 protected:
  std::optional<Bytes> ReadFile(const std::string& name) override {
    std::lock_guard lock(mutex_);
    const auto file = Find(name);
    return file == files_.end() ? std::nullopt : std::optional(file->data);
  }
  void WriteFile(const std::string& name, std::span<const std::uint8_t> data) override {
    std::lock_guard lock(mutex_);
    auto file = Find(name);
    // Inserting at end() appends, which keeps the order of first writing, and gives back the
    // iterator to the new file. Writing again replaces the data but not the place in the order.
    if (file == files_.end()) file = files_.insert(file, {name, {}});
    file->data.assign(data.begin(), data.end());
  }
  // Takes no lock of its own: ReadFile, reached through FileSize, does so, and std::mutex must not
  // be locked twice by one thread.
  bool FileExists(const std::string& name) override { return FileSize(name) >= 0; }
  void DeleteFile(const std::string& name) override {
    std::lock_guard lock(mutex_);
    std::erase_if(files_, [&](const File& file) { return file.name == name; });
  }
  std::int64_t FileSize(const std::string& name) override {
    const std::optional<Bytes> data = ReadFile(name);
    return data ? data->Length() : -1;
  }

 private:
  struct File {
    std::string name;
    Bytes data;
  };

  // The caller must hold mutex_ and keep it while using the iterator, since another thread's
  // insertion could invalidate it.
  std::vector<File>::iterator Find(const std::string& name) { return std::ranges::find(files_, name, &File::name); }

  std::mutex mutex_;
  std::vector<File> files_;
};

/// The packaged data. Writes are ignored.
class PackagedStorage : public Storage {
 public:
  // With nothing listed, DeleteAll has nothing to go through.
  Array<std::string> GetFiles() override { return {}; }

 protected:
  std::optional<Bytes> ReadFile(const std::string& name) override { return AssetReader::GetData(name); }
  void WriteFile(const std::string&, std::span<const std::uint8_t>) override {}
  // Looks at the plain file, while ReadFile also finds variants in density and language folders.
  bool FileExists(const std::string& name) override { return AssetReader::Exist(name); }
  void DeleteFile(const std::string&) override {}
  std::int64_t FileSize(const std::string& name) override {
    const std::optional<Bytes> data = ReadFile(name);
    return data ? data->Length() : -1;
  }
};

Ref<Storage> Required(int media) {
  Ref<Storage> storage = Storage::Open(media, false, {});
  // Open returns an empty reference for an unknown medium; the static forms would otherwise call
  // through it.
  if (!storage) throw ArgumentException("storage medium " + std::to_string(media));
  return storage;
}

}  // namespace

std::optional<std::string> Storage::GetFolder(int media) {
  if (media != MEDIA_DATAFOLDER && media != MEDIA_RECORDSTORE) return std::nullopt;
  return Host::Get().DataPath() + (media == MEDIA_RECORDSTORE ? "/rs" : "/files");
}

Ref<Storage> Storage::Open(int media, bool /*security*/, const std::string& assemblyName) {
  // Made once, at the first call, and shared: files written to the heap by one caller are there
  // for the next one that opens it.
  static const Ref<Storage> heap = New<HeapStorage>(), packaged = New<PackagedStorage>();
  if (media == MEDIA_RESOURCE) return packaged;
  if (media == MEDIA_HEAP) {
    if (!Config::USE_HEAP_STORAGE) throw IOException("media not found");
    return heap;
  }
  const std::optional<std::string> folder = GetFolder(media);
  if (!folder) return {};
  std::string module = assemblyName.empty() ? Config::ROOT_FOLDER : assemblyName;
  // Taking out the slashes makes the module one folder deep: "a/b/" keeps its records in "/rs/ab"
  // below the data path. Without a module the files lie directly in "/rs" or "/files".
  std::erase(module, '/');
  return New<FolderStorage>(module.empty() ? *folder : *folder + "/" + module);
}

std::optional<Bytes> Storage::Read(int media, bool /*security*/, const std::string& filename) {
  return Required(media)->Read(filename);
}

void Storage::Write(int media, bool /*security*/, const std::string& filename, std::span<const std::uint8_t> data) {
  Required(media)->Write(filename, data);
}

bool Storage::Exists(int media, const std::string& filename) { return Required(media)->Exists(filename); }

void Storage::Delete(int media, const std::string& filename) { Required(media)->Delete(filename); }

std::optional<Bytes> Storage::Read(const std::string& filename) {
  // The hook gets the converted name, but a failure reports the name that the caller used.
  return WithPermission("/Read:" + filename, [&] { return ReadFile(Config::ConvertExtension(filename)); });
}

void Storage::Write(const std::string& filename, std::span<const std::uint8_t> data) {
  WithPermission("/Write:" + filename, [&] { WriteFile(Config::ConvertExtension(filename), data); });
}

bool Storage::Exists(const std::string& filename) {
  return WithPermission("/Exists:" + filename, [&] { return FileExists(Config::ConvertExtension(filename)); });
}

void Storage::Delete(const std::string& filename) {
  WithPermission("/Delete:" + filename, [&] { DeleteFile(Config::ConvertExtension(filename)); });
}

void Storage::DeleteAll() {
  // Goes through Delete, so names are converted and refusals reported as for a single file.
  for (const std::string& name : GetFiles()) Delete(name);
}

std::int64_t Storage::GetSize(const std::string& filename) {
  return WithPermission("/GetSize:" + filename, [&] { return FileSize(Config::ConvertExtension(filename)); });
}

bool Storage::_filenameCheck(const std::string& filename) {
  const std::size_t dot = filename.rfind('.');
  // Without a dot, npos is cut down to the whole length and the extension counts as 0. "save.dat"
  // has a name of 4 and an extension of 3; ".dat" has a name of 0 and fails. With several dots the
  // last one divides, and folders count towards the name's length.
  const std::size_t name = std::min(dot, filename.size());
  const std::size_t extension = dot == std::string::npos ? 0 : filename.size() - dot - 1;
  return name >= 1 && name <= FILENAME_MAX_LENGTH && extension <= FILEEXT_MAX;
}
