#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>

#include "base/Array.h"
#include "base/SharedBytes.h"
#include "framework/io/streams/InputStream.h"
#include "framework/resources/JarFormatException.h"

/// Reads a pack, one file that holds many named ones, or a folder of loose files. Names are found in any case, and the
/// best variant for language and screen is taken. tools/pack/PackFile.h describes the format. One thread at a time.
class JarInflater {
 public:
  /// Throws EOFException or JarFormatException when the pack is damaged.
  explicit JarInflater(SharedBytes pack);
  /// Reads the stream to its end.
  explicit JarInflater(InputStream& stream);
  JarInflater(JarInflater&&) = default;
  JarInflater& operator=(JarInflater&&) = default;
  /// The pack that is built into the program under this name, else the packaged file.
  static JarInflater OpenBuiltIn(const std::string& name);
  /// The pack in a record. Of a packaged one only the index is read now, and each file when it is asked for.
  static JarInflater OpenRecord(int rsId, int rcId);
  /// Loose files of a packaged folder, and behind them the pack of the same name beside or inside it.
  static JarInflater OpenFolder(std::string directory);

  bool Exist(const std::string& name) const;
  /// -1 when there is no such file.
  std::int64_t GetSize(const std::string& name) const;
  /// What comes from a pack in memory shares that memory.
  std::optional<SharedBytes> GetData(const std::string& name) const;
  /// Null when there is no such file.
  std::unique_ptr<InputStream> GetInputStream(const std::string& name) const;
  /// The pack's file names, in lower case.
  Array<std::string> GetFiles() const;
  /// With a "/" at its end; none when this isn't a folder.
  const std::optional<std::string>& GetDirectory() const { return directory_; }
  void Close();

  /// Whether texts pass through the language pack that is loaded.
  bool useLanguagePack_ = true;
  /// Set while a language pack is loaded: translates a text file of a pack.
  static std::atomic<Bytes (*)(const std::string& name, Bytes data)> convertLanguagePack_;

 private:
  struct FileInfo {
    int offset = 0, size = 0;
    bool isCompressed = false;
  };

  using ReadPart = std::function<SharedBytes(std::size_t offset, std::size_t size)>;

  JarInflater() = default;
  void Load(const SharedBytes& pack);
  void Load(std::size_t packSize, ReadPart read);
  std::string ConvertExtension(const std::string& name) const;
  const FileInfo* Search(const std::string& name) const;
  std::optional<Bytes> GetLooseFile(const std::string& name) const;
  std::optional<Bytes> GetOverride(const std::string& name) const;
  SharedBytes Extract(const FileInfo& file) const;

  std::map<std::string, FileInfo> files_;
  std::map<std::string, int> variants_;  // how many files have this name, whatever their folder
  ReadPart read_;
  std::size_t dataStart_ = 0;  // of the block of the pack that holds the files
  int dataSize_ = 0;
  std::optional<std::string> directory_;
  std::optional<std::string> customFolder_;  // files in it replace those of a built-in pack
};
