/*
 * Reads packs of many files: a header, an index of names and places, then the data. Load builds a
 * map by lower-case name from the index and keeps a reader for the rest, so a file's bytes are
 * fetched when it is asked for. A lookup tries loose files of an opened folder first, then the
 * index, and for an indexed file a custom replacement before the packed bytes. The Open methods
 * differ in where the pack comes from and which of these sources are active. Close ends all
 * lookups.
 */
#include "framework/resources/JarInflater.h"

#include <algorithm>

#include "engine/system/PackagedData.h"
#include "framework/io/storage/AssetReader.h"
#include "framework/io/storage/RecordStore.h"
#include "framework/io/storage/Storage.h"
#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/JString.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"

std::atomic<Bytes (*)(const std::string& name, Bytes data)> JarInflater::convertLanguagePack_ = nullptr;

namespace {

std::string ReadName(InputStream& stream) {
  const int length = StreamUtil::ReadInt(stream);
  // Tested before the length is used to read.
  if (length < 0) throw JarFormatException("name of " + std::to_string(length) + " bytes");
  return JString::New(*StreamUtil::Read(stream, length));
}

// Without a slash rfind gives npos, and npos + 1 wraps to 0: the whole name remains.
std::string WithoutFolder(const std::string& name) { return name.substr(name.rfind('/') + 1); }

/// The name under which the file is packaged: its own, or that with ".bytes".
std::optional<std::string> FindPackaged(const std::string& path) {
  if (AssetReader::Exist(path)) return path;
  if (AssetReader::Exist(path + ".bytes")) return path + ".bytes";
  return std::nullopt;
}

}  // namespace

JarInflater::JarInflater(SharedBytes pack) { Load(pack); }

JarInflater::JarInflater(InputStream& stream) : JarInflater(StreamUtil::Read(stream)) {}

JarInflater JarInflater::OpenBuiltIn(const std::string& name) {
  if (const auto pack = engine::PackagedData::BuiltIn("NuvraLibrary.resource." + name + ".bytes")) {
    JarInflater jar(Bytes(pack->begin(), pack->end()));
    // Only packs inside the program get a folder for replacements: "ui.dat" looks in "lib/ui".
    jar.customFolder_ = "lib/" + name.substr(0, name.rfind('.'));
    return jar;
  }
  std::optional<Bytes> pack = Storage::Read(Storage::MEDIA_RESOURCE, false, name);
  if (!pack) throw FileNotFoundException("No resource assmbly. \"" + name + "\"");
  return JarInflater(*std::move(pack));
}

JarInflater JarInflater::OpenRecord(int rsId, int rcId) {
  const RecordStore store = RecordStore::OpenRecordStore(rsId);
  const auto file = store.IsResource()
                        ? AssetReader::Open(Config::ConvertExtension(RecordStore::GetFileName(rsId, rcId)))
                        : std::nullopt;
  // Without a file of its own the record is read whole; otherwise parts are read on demand.
  if (!file) return JarInflater(store.ReadRecord(rcId));
  JarInflater jar;
  // The reader holds its own copy of `file`, since it is used long after this method returns.
  jar.Load(file->size, [file](std::size_t offset, std::size_t size) { return file->Read(offset, size); });
  return jar;
}

JarInflater JarInflater::OpenFolder(std::string directory) {
  JarInflater jar;
  if (!directory.ends_with('/')) directory += '/';
  const std::string name = directory.substr(0, directory.size() - 1) + ".dat";
  std::optional<Bytes> pack;
  // The first pack found wins. "data/ui" tries "data/ui.dat" and "data/ui.dat.bytes", then the
  // same two paths below "data/ui/". Finding none is no error: the folder then serves just its
  // loose files.
  for (const std::string& path : {name, name + ".bytes", directory + name, directory + name + ".bytes"}) {
    if (!pack) pack = AssetReader::GetData(path);
  }
  if (pack) jar.Load(*std::move(pack));
  jar.directory_ = std::move(directory);
  return jar;
}

void JarInflater::Load(const SharedBytes& pack) {
  // The captured pack keeps the bytes alive for as long as the reader exists.
  Load(pack.size(), [pack](std::size_t offset, std::size_t size) { return pack.Part(offset, size); });
}

void JarInflater::Load(std::size_t packSize, ReadPart read) {
  constexpr std::size_t HEADER = 12;
  read_ = std::move(read);
  const SharedBytes header = read_(0, std::min(HEADER, packSize));
  ByteArrayInputStream numbers(header);
  StreamUtil::ReadInt(numbers);  // means nothing
  dataSize_ = StreamUtil::ReadInt(numbers);
  const int count = StreamUtil::ReadInt(numbers);
  if (count < 0) throw JarFormatException("Jarファイルが破損しています");
  if (dataSize_ < 0) throw JarFormatException("data of " + std::to_string(dataSize_) + " bytes");
  const auto dataSize = static_cast<std::size_t>(dataSize_);
  // Must precede the next subtraction, which is unsigned and would wrap to a huge size if the data
  // were larger than the pack.
  if (dataSize > packSize - HEADER) throw EOFException("data of " + std::to_string(dataSize) + " bytes");

  // The data fills the end of the pack and the index what lies between: of 1000 bytes with 800 of
  // data, the index has 188, from byte 12 on.
  const SharedBytes index = read_(HEADER, packSize - HEADER - dataSize);
  ByteArrayInputStream stream(index);
  Array<std::string> names;
  for (int i = 0; i < count; ++i) names.push_back(ReadName(stream));
  Array<FileInfo> files(count);
  // The index is stored by columns: for three files it has three names, three offsets, three sizes
  // and three flag bytes. The loops can't be merged or reordered.
  for (FileInfo& file : files) file.offset = StreamUtil::ReadInt(stream);
  for (FileInfo& file : files) file.size = StreamUtil::ReadInt(stream);
  // Only the lowest bit matters.
  for (FileInfo& file : files) file.isCompressed = (StreamUtil::ReadUnsignedByte(stream) & 1) != 0;
  // Names that differ just in case share one entry, and the later one wins.
  for (int i = 0; i < count; ++i) files_[StringEx::ToLowerCase(names[i])] = files[i];
  // Counted from the finished map, so a repeated name counts once. "en/a.png" and "ja/a.png" give
  // "a.png" a count of 2.
  for (const auto& [name, file] : files_) ++variants_[WithoutFolder(name)];
  // The data starts where reading the index stopped, and file offsets count from here.
  dataStart_ = HEADER + static_cast<std::size_t>(stream.Position());
}

std::string JarInflater::ConvertExtension(const std::string& name) const {
  std::string converted = Config::ConvertExtension(name);
  // The last four characters, or the whole name if it is shorter; the minimum keeps the start from
  // wrapping below 0.
  const std::string extension =
      StringEx::ToLowerCase(converted.substr(converted.size() - std::min<std::size_t>(4, converted.size())));
  // Among loose files lists are plain texts.
  if (directory_ && (extension == ".inf" || extension == ".ini")) converted.replace(converted.size() - 4, 4, ".txt");
  return converted;
}

const JarInflater::FileInfo* JarInflater::Search(const std::string& name) const {
  const std::string lowerName = StringEx::ToLowerCase(ConvertExtension(std::string(StringUtil::Trim(name))));
  const auto variants = variants_.find(WithoutFolder(lowerName));
  // No folder has a file of this name, so the list of paths needn't be built.
  if (variants == variants_.end()) return nullptr;
  // A single variant under the exact path needs no choice. With several, even an exact match goes
  // through the list below, whose order decides.
  if (variants->second == 1 && files_.contains(lowerName)) return &files_.at(lowerName);
  for (const std::string& path : AssetReader::GetAccessFilesList(lowerName)) {
    const auto found = files_.find(StringEx::ToLowerCase(path));
    if (found != files_.end()) return &found->second;
  }
  return nullptr;
}

std::optional<Bytes> JarInflater::GetLooseFile(const std::string& name) const {
  // Packs that weren't opened as a folder have no loose files.
  const auto path = directory_ ? FindPackaged(*directory_ + ConvertExtension(name)) : std::nullopt;
  return path ? Storage::Read(Storage::MEDIA_RESOURCE, false, *path) : std::nullopt;
}

std::optional<Bytes> JarInflater::GetOverride(const std::string& name) const {
  return customFolder_ ? AssetReader::GetCustomResource(*customFolder_, ConvertExtension(name)) : std::nullopt;
}

bool JarInflater::Exist(const std::string& name) const {
  return directory_ ? FindPackaged(*directory_ + ConvertExtension(name)).has_value() : Search(name) != nullptr;
}

std::int64_t JarInflater::GetSize(const std::string& name) const {
  // A loose file is read whole for its length, while a packed one answers from the index without
  // touching the data.
  if (const auto loose = GetLooseFile(name)) return loose->Length();
  const FileInfo* file = Search(name);
  if (!file) return -1;
  const auto replaced = GetOverride(name);
  return replaced ? replaced->Length() : file->size;
}

std::optional<SharedBytes> JarInflater::GetData(const std::string& name) const {
  if (auto loose = GetLooseFile(name)) return loose;
  const FileInfo* file = Search(name);
  // Stops before the replacement is tried: a custom file can replace an indexed one but not add a
  // new one.
  if (!file) {
    Log::Println("JarInflater.getData: [" + name + "]が見つかりません");
    return std::nullopt;
  }
  if (auto replaced = GetOverride(name)) return replaced;
  SharedBytes data = Extract(*file);
  // Loaded once into a local, so the test and the call use the same function even if another
  // thread changes it between them. Loose files and replacements have returned by now and are not
  // converted.
  const auto convert = useLanguagePack_ ? convertLanguagePack_.load() : nullptr;
  if (convert) data = convert(ConvertExtension(name), data.Copy());
  return data;
}

std::unique_ptr<InputStream> JarInflater::GetInputStream(const std::string& name) const {
  const std::optional<SharedBytes> data = GetData(name);
  return data ? std::make_unique<ByteArrayInputStream>(data->Copy()) : nullptr;
}

SharedBytes JarInflater::Extract(const FileInfo& file) const {
  // An empty file passes even when it is marked as compressed.
  if (file.isCompressed && file.size > 0) {
    throw JarFormatException("JarInflater.getInputStream() 圧縮には対応していません");
  }
  if (file.offset < 0 || file.offset > dataSize_) {
    throw JarFormatException("file at " + std::to_string(file.offset) + " of " + std::to_string(dataSize_));
  }
  const std::size_t start = dataStart_ + static_cast<std::size_t>(file.offset);
  // What the data holds from this file on, the upper bound for all that follows.
  const auto rest = static_cast<std::size_t>(dataSize_ - file.offset);
  const SharedBytes prefix = read_(start, std::min(sizeof(std::uint32_t), rest));
  ByteArrayInputStream stream(prefix);
  const std::uint32_t length = StreamUtil::ReadUnsignedInt(stream);
  // Each file starts with its own length in four bytes. With 800 bytes of data and an offset of
  // 700, 100 remain and the length may be 96 at most. Subtracting on the right avoids a sum that
  // could overflow.
  if (length > rest - prefix.size()) {
    throw JarFormatException("file of " + std::to_string(length) + " bytes at " + std::to_string(file.offset));
  }
  // The size comes from that prefix, not from the index.
  return read_(start + prefix.size(), length);
}

Array<std::string> JarInflater::GetFiles() const {
  Array<std::string> names;
  // Names from a pack beside the folder are not listed either.
  if (directory_) return names;
  for (const auto& [name, file] : files_) names.push_back(name);
  return names;
}

void JarInflater::Close() {
  files_.clear();
  variants_.clear();
  // Nothing calls the empty reader afterwards: with the maps cleared Search finds no file, so
  // GetData returns before Extract.
  read_ = nullptr;
  directory_.reset();
}
