#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>

#include "base/Array.h"
#include "base/Ref.h"

/// Places for whole files. Names have "/" and stay below the place's folder: one with a ".." in it is never found and
/// can't be written; one that ends in "/" is a folder's. Pictures and sounds are looked up in the format in which they
/// are packaged. A refused access throws NotPermitException.
class Storage {
 public:
  static constexpr int MEDIA_MEMORY = 0, MEDIA_DATAFOLDER = 1, MEDIA_HEAP = 2, MEDIA_RESOURCE = 3,
                       MEDIA_RECORDSTORE = 4;
  static constexpr int ACCESS_UIM = 1, ACCESS_PLATFORM = 2, ACCESS_SERIES = 4;
  static constexpr int SHARE_APPLICATION = 8, SHARE_CONTENTS_PROVIDER = 16;
  static constexpr int FILENAME_MAX_LENGTH = 8, FILEEXT_MAX = 3;  // FILENAME_MAX is a macro of the C library

  // One file at a time. `security` has no effect on this platform.
  static std::optional<Bytes> Read(int media, bool security, const std::string& filename);
  static void Write(int media, bool security, const std::string& filename, std::span<const std::uint8_t> data);
  static bool Exists(int media, const std::string& filename);
  static void Delete(int media, const std::string& filename);

  static void Setup(int /*access*/, int /*share*/, const std::string& /*root*/) {}
  /// Of the module that is named; without a name, of the running one. Empty for a medium that doesn't exist.
  static Ref<Storage> Open(int media, bool security, const std::string& assemblyName);
  /// The folder of medium 1 or 4 without a module's part; none for the others.
  static std::optional<std::string> GetFolder(int media);
  /// Whether the name fits into 8.3 characters.
  static bool _filenameCheck(const std::string& filename);

  virtual ~Storage() = default;

  /// None when there is no such file.
  std::optional<Bytes> Read(const std::string& filename);
  /// Replaces the whole file atomically. A folder is only made.
  void Write(const std::string& filename, std::span<const std::uint8_t> data);
  bool Exists(const std::string& filename);
  /// A folder goes with everything in it.
  void Delete(const std::string& filename);
  virtual void DeleteAll();
  /// -1 when there is no such file.
  std::int64_t GetSize(const std::string& filename);
  /// Names of all files, those in folders included.
  virtual Array<std::string> GetFiles() = 0;
  void Close() {}

 protected:
  // The same for the name that the file really has.
  virtual std::optional<Bytes> ReadFile(const std::string& name) = 0;
  virtual void WriteFile(const std::string& name, std::span<const std::uint8_t> data) = 0;
  virtual bool FileExists(const std::string& name) = 0;
  virtual void DeleteFile(const std::string& name) = 0;
  virtual std::int64_t FileSize(const std::string& name) = 0;
};
