#include "framework/resources/JarInflater.h"

#include <algorithm>

#include "engine/system/PackagedData.h"
#include "framework/io/storage/AssetReader.h"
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
  if (length < 0) throw JarFormatException("name of " + std::to_string(length) + " bytes");
  return JString::New(*StreamUtil::Read(stream, length));
}

std::string WithoutFolder(const std::string& name) { return name.substr(name.rfind('/') + 1); }

}  // namespace

JarInflater::JarInflater(SharedBytes pack) { Load(pack); }

JarInflater::JarInflater(InputStream& stream) : JarInflater(StreamUtil::Read(stream)) {}

JarInflater JarInflater::OpenBuiltIn(const std::string& name) {
  if (const auto pack = engine::PackagedData::BuiltIn("NuvraLibrary.resource." + name + ".bytes")) {
    JarInflater jar(Bytes(pack->begin(), pack->end()));
    jar.customFolder_ = "lib/" + name.substr(0, name.rfind('.'));
    return jar;
  }
  std::optional<Bytes> pack = Storage::Read(Storage::MEDIA_RESOURCE, false, name);
  if (!pack) throw FileNotFoundException("No resource assmbly. \"" + name + "\"");
  return JarInflater(*std::move(pack));
}

JarInflater JarInflater::OpenFolder(std::string directory) {
  JarInflater jar;
  if (!directory.ends_with('/')) directory += '/';
  const std::string name = directory.substr(0, directory.size() - 1) + ".dat";
  std::optional<Bytes> pack;
  for (const std::string& path : {name, name + ".bytes", directory + name, directory + name + ".bytes"}) {
    if (!pack) pack = AssetReader::GetData(path);
  }
  if (pack) jar.Load(*std::move(pack));
  jar.directory_ = std::move(directory);
  return jar;
}

void JarInflater::Load(const SharedBytes& pack) {
  ByteArrayInputStream stream(pack);
  StreamUtil::ReadInt(stream);  // means nothing
  const int dataSize = StreamUtil::ReadInt(stream), count = StreamUtil::ReadInt(stream);
  if (count < 0) throw JarFormatException("Jarファイルが破損しています");

  Array<std::string> names;
  for (int i = 0; i < count; ++i) names.push_back(ReadName(stream));
  Array<FileInfo> files(count);
  for (FileInfo& file : files) file.offset = StreamUtil::ReadInt(stream);
  for (FileInfo& file : files) file.size = StreamUtil::ReadInt(stream);
  for (FileInfo& file : files) file.isCompressed = (StreamUtil::ReadUnsignedByte(stream) & 1) != 0;
  for (int i = 0; i < count; ++i) files_[StringEx::ToLowerCase(names[i])] = files[i];
  for (const auto& [name, file] : files_) ++variants_[WithoutFolder(name)];

  if (dataSize < 0) throw JarFormatException("data of " + std::to_string(dataSize) + " bytes");
  if (dataSize > stream.Available()) throw EOFException("data of " + std::to_string(dataSize) + " bytes");
  data_ = pack.Part(static_cast<std::size_t>(stream.Position()), static_cast<std::size_t>(dataSize));
}

std::string JarInflater::ConvertExtension(const std::string& name) const {
  std::string converted = Config::ConvertExtension(name);
  const std::string extension =
      StringEx::ToLowerCase(converted.substr(converted.size() - std::min<std::size_t>(4, converted.size())));
  // Among loose files lists are plain texts.
  if (directory_ && (extension == ".inf" || extension == ".ini")) converted.replace(converted.size() - 4, 4, ".txt");
  return converted;
}

const JarInflater::FileInfo* JarInflater::Search(const std::string& name) const {
  const std::string lowerName = StringEx::ToLowerCase(ConvertExtension(std::string(StringUtil::Trim(name))));
  const auto variants = variants_.find(WithoutFolder(lowerName));
  if (variants == variants_.end()) return nullptr;
  if (variants->second == 1 && files_.contains(lowerName)) return &files_.at(lowerName);
  for (const std::string& path : AssetReader::GetAccessFilesList(lowerName)) {
    const auto found = files_.find(StringEx::ToLowerCase(path));
    if (found != files_.end()) return &found->second;
  }
  return nullptr;
}

std::optional<Bytes> JarInflater::GetLooseFile(const std::string& name) const {
  return directory_ ? Storage::Read(Storage::MEDIA_RESOURCE, false, *directory_ + ConvertExtension(name))
                    : std::nullopt;
}

std::optional<Bytes> JarInflater::GetOverride(const std::string& name) const {
  return customFolder_ ? AssetReader::GetCustomResource(*customFolder_, ConvertExtension(name)) : std::nullopt;
}

bool JarInflater::Exist(const std::string& name) const {
  return directory_ ? AssetReader::Exist(*directory_ + ConvertExtension(name)) : Search(name) != nullptr;
}

std::int64_t JarInflater::GetSize(const std::string& name) const {
  if (const auto loose = GetLooseFile(name)) return loose->Length();
  const FileInfo* file = Search(name);
  if (!file) return -1;
  const auto replaced = GetOverride(name);
  return replaced ? replaced->Length() : file->size;
}

std::optional<SharedBytes> JarInflater::GetData(const std::string& name) const {
  if (auto loose = GetLooseFile(name)) return loose;
  const FileInfo* file = Search(name);
  if (!file) {
    Log::Println("JarInflater.getData: [" + name + "]が見つかりません");
    return std::nullopt;
  }
  if (auto replaced = GetOverride(name)) return replaced;
  SharedBytes data = Extract(*file);
  const auto convert = useLanguagePack_ ? convertLanguagePack_.load() : nullptr;
  if (convert) data = convert(ConvertExtension(name), data.Copy());
  return data;
}

std::unique_ptr<InputStream> JarInflater::GetInputStream(const std::string& name) const {
  const std::optional<SharedBytes> data = GetData(name);
  return data ? std::make_unique<ByteArrayInputStream>(data->Copy()) : nullptr;
}

SharedBytes JarInflater::Extract(const FileInfo& file) const {
  if (file.isCompressed && file.size > 0) {
    throw JarFormatException("JarInflater.getInputStream() 圧縮には対応していません");
  }
  const int size = static_cast<int>(data_.size());
  if (file.offset < 0 || file.offset > size) {
    throw JarFormatException("file at " + std::to_string(file.offset) + " of " + std::to_string(size));
  }
  ByteArrayInputStream stream(data_.subspan(static_cast<std::size_t>(file.offset)));
  const std::uint32_t length = StreamUtil::ReadUnsignedInt(stream);
  if (length > static_cast<std::uint32_t>(stream.Available())) {
    throw JarFormatException("file of " + std::to_string(length) + " bytes at " + std::to_string(file.offset));
  }
  return data_.Part(static_cast<std::size_t>(file.offset + stream.Position()), length);
}

Array<std::string> JarInflater::GetFiles() const {
  Array<std::string> names;
  if (directory_) return names;
  for (const auto& [name, file] : files_) names.push_back(name);
  return names;
}

void JarInflater::Close() {
  files_.clear();
  variants_.clear();
  data_ = {};
  directory_.reset();
}
