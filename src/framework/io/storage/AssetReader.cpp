/*
 * Finds packaged files by trying the places where a variant may lie, best first, and unscrambles
 * archives on the way out. GetAccessFilesList builds the candidates from density and language
 * folders; Open, GetData and GetCustomResource take the first one that the package has. Whether a
 * file is scrambled follows from the name that was asked for and from one flag, which SetSecurity
 * has to set before the first archive is read.
 */
#include "framework/io/storage/AssetReader.h"

#include <array>
#include <atomic>

#include "base/Numbers.h"
#include "engine/system/Files.h"
#include "engine/system/PackagedData.h"
#include "framework/io/codecs/Encrypter.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

constexpr std::array<std::string_view, 4> DPI_FOLDERS = {"drawable-ldpi", "drawable-mdpi", "drawable-hdpi",
                                                         "drawable-xhdpi"};

std::atomic<bool> encrypt = false;

/// The index of the device's own density folder.
int DensityClass() {
  // The density is a factor of 160 dpi, rounded to the nearest whole: 1.5 gives 240, which is
  // below 250 and so DPI_HDPI.
  const int dpi = ToInt(Host::Get().DisplayDensity() * 160 + 0.5f);
  return dpi < 140   ? AssetReader::DPI_LDPI
         : dpi < 190 ? AssetReader::DPI_MDPI
         : dpi < 250 ? AssetReader::DPI_HDPI
                     : AssetReader::DPI_XHDPI;
}

/// With a "/" each; the last one is none.
Array<std::string> LanguageFolders() {
  Array<std::string> folders = Host::Get().LanguagePackFolders();
  folders.push_back(Host::Get().LanguageFolder());
  for (std::string& folder : folders) folder += "/";
  folders.emplace_back();
  return folders;
}

/// The device's own density and the finer ones, then the coarser ones from fine to coarse; last the file without one.
Array<std::string> DensityFolders() {
  // For DPI_HDPI the order is hdpi, xhdpi, mdpi, ldpi, then no folder: a finer picture is
  // preferred to a coarser one.
  const int own = DensityClass(), count = static_cast<int>(DPI_FOLDERS.size());
  Array<std::string> folders;
  for (int i = own; i < count; ++i) folders.push_back(std::string(DPI_FOLDERS[i]) + "/");
  for (int i = own - 1; i >= 0; --i) folders.push_back(std::string(DPI_FOLDERS[i]) + "/");
  folders.emplace_back();
  return folders;
}

/// Names come from lists, where blanks may stand around them.
std::string PackagedName(const std::string& path) { return Config::ROOT_FOLDER + std::string(StringUtil::Trim(path)); }

std::optional<Bytes> LoadFirst(const Array<std::string>& paths) {
  for (const std::string& path : paths) {
    if (std::optional<Bytes> data = engine::PackagedData::Load(PackagedName(path))) return data;
  }
  return std::nullopt;
}

bool IsScrambled(const std::string& file) {
  // A name with a folder counts as plain, so callers must pass the name as requested and not a
  // variant's path, which may have density or language folders in it.
  if (!encrypt || file.find('/') != std::string::npos) return false;
  if (Config::DEBUG && file == "save.bytes") return false;
  return file.ends_with(".dat") || file.ends_with(".bytes");
}

}  // namespace

Bytes AssetReader::File::Read(std::size_t offset, std::size_t count) const {
  // Subtracting from the size, once the offset is known to lie within it, can't overflow as offset
  // + count could.
  const bool isInside = offset <= size && count <= size - offset;
  Bytes data = isInside ? engine::Files::ReadPart(path, offset, count) : Bytes();
  // Also catches a read that came back shorter than the size noted by Open promised.
  if (data.size() < count) throw EOFException(std::to_string(count) + " bytes at " + std::to_string(offset));
  // The part alone doesn't tell where in the file it begins, so the offset goes along.
  if (isScrambled) Encrypter::DecodePart(data, offset);
  return data;
}

std::optional<AssetReader::File> AssetReader::Open(const std::string& file) {
  for (const std::string& variant : GetAccessFilesList(file)) {
    const std::optional<std::string> path = engine::PackagedData::Path(PackagedName(variant));
    // A variant without a path or a readable size counts as missing, and the search goes on with
    // the next one.
    const std::int64_t size = path ? engine::Files::Size(*path) : -1;
    if (size >= 0) return File{*path, static_cast<std::size_t>(size), IsScrambled(file)};
  }
  return std::nullopt;
}

std::optional<Bytes> AssetReader::GetData(const std::string& file) {
  std::optional<Bytes> data = LoadFirst(GetAccessFilesList(file));
  if (data && IsScrambled(file)) Encrypter::Decode(*data);
  return data;
}

std::unique_ptr<InputStream> AssetReader::GetInputStream(const std::string& file) {
  // Exist looks at the plain file, GetData at the variants: the plain file must be there, but the
  // stream may hold the bytes of a better variant.
  std::optional<Bytes> data = Exist(file) ? GetData(file) : std::nullopt;
  return data ? std::make_unique<ByteArrayInputStream>(*std::move(data)) : nullptr;
}

bool AssetReader::Exist(const std::string& file) {
  return engine::PackagedData::Exists(PackagedName(Config::ConvertExtension(file)));
}

std::optional<Bytes> AssetReader::GetCustomResource(const std::string& customFolder, const std::string& file) {
  Array<std::string> paths = GetAccessFilesList(file);
  // The custom folder goes in front of the whole variant path, so density and language folders lie
  // below it.
  for (std::string& path : paths) path = StringUtil::Replace(customFolder + "/" + path, "\\", "/");
  return LoadFirst(paths);
}

Array<std::string> AssetReader::GetAccessFilesList(const std::string& file) {
  const std::string path = Config::ConvertExtension(file);
  // Without a "/" rfind gives npos, and adding 1 wraps to 0: the folder is empty and the name is
  // the whole path.
  const std::size_t nameStart = path.rfind('/') + 1;
  const std::string folder = path.substr(0, nameStart), name = path.substr(nameStart);
  const Array<std::string> languages = LanguageFolders();
  Array<std::string> paths;
  // Density is the outer loop and outranks language. With DPI_HDPI, no language packs and the
  // language folder "ja", "img/a.png" is sought as "img/drawable-hdpi/ja/a.png", then
  // "img/drawable-hdpi/a.png", then in drawable-xhdpi.
  for (const std::string& density : DensityFolders()) {
    for (const std::string& language : languages) paths.push_back(folder + density + language + name);
  }
  return paths;
}

void AssetReader::SetSecurity(std::span<const std::int64_t> /*crcTable*/, bool newEncrypt) { encrypt = newEncrypt; }
