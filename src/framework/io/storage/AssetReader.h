#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>

#include "base/Array.h"
#include "framework/io/streams/InputStream.h"

/// Reads the packaged data of the running game. A file may lie there in variants, in folders for screen densities and
/// languages: the best one is taken. Archives are unscrambled with the current record key. From any thread.
class AssetReader {
 public:
  static constexpr int DPI_LDPI = 0, DPI_MDPI = 1, DPI_HDPI = 2, DPI_XHDPI = 3;

  /// A file that is read in parts.
  struct File {
    /// Throws EOFException when the file ends before.
    Bytes Read(std::size_t offset, std::size_t count) const;

    std::string path;
    std::size_t size = 0;
    bool isScrambled = false;
  };

  /// None when there is no variant of the file.
  static std::optional<File> Open(const std::string& file);
  static std::optional<Bytes> GetData(const std::string& file);
  /// None unless the file itself exists.
  static std::unique_ptr<InputStream> GetInputStream(const std::string& file);
  /// Looks at the file itself only, not at variants.
  static bool Exist(const std::string& file);
  /// The best variant below `customFolder`, as it is packaged.
  static std::optional<Bytes> GetCustomResource(const std::string& customFolder, const std::string& file);
  /// Where the variants of a file would lie, best first.
  static Array<std::string> GetAccessFilesList(const std::string& file);

  /// Whether archives are packaged scrambled. Set once at start. Nothing is checked against the table.
  static void SetSecurity(std::span<const std::int64_t> crcTable, bool encrypt);
};
