#pragma once

#include <cstdint>
#include <optional>
#include <set>
#include <span>
#include <string>
#include <vector>

#include "base/Array.h"
#include "engine/system/PackagedData.h"

namespace engine {

/// Files by full path, from any thread. "Access denied" is UnauthorizedAccessException, a full disk DiskFullException,
/// all else IOException.
class Files {
 public:
  static bool Exists(const std::string& path);
  /// -1 when there is no such file.
  static std::int64_t Size(const std::string& path);
  /// None when there is no such file. Throws for a folder, a pipe or a device.
  static std::optional<Bytes> Read(const std::string& path);
  /// Fewer bytes where the file ends before.
  static Bytes ReadPart(const std::string& path, std::size_t offset, std::size_t size);
  /// Makes missing folders. Atomic: after a crash the file has its old or its new content.
  static void Replace(const std::string& path, std::span<const std::uint8_t> content);
  /// While one lives, the Replaces of its thread flush each folder only once, at its end. A power loss before that may
  /// leave any of the files old, but each whole.
  class Batch {
   public:
    Batch();
    ~Batch();
    Batch(const Batch&) = delete;
    Batch& operator=(const Batch&) = delete;

   private:
    friend class Files;
    Batch* outer_;
    std::set<std::string> folders_;
  };
  /// Creates missing parents too.
  static void MakeFolder(const std::string& folder);
  static void Remove(const std::string& path);
  static void RemoveTree(const std::string& folder);
  /// Moves a file or folder over what is there.
  static void Rename(const std::string& from, const std::string& to);
  /// Relative names of all files below a folder, sorted; unfinished ones of Replace are left out.
  static std::vector<std::string> List(const std::string& folder);
  /// Removes what a Replace that was killed has left below a folder.
  static void RemoveUnfinished(const std::string& folder);
  /// Milliseconds since 1970 of the last change, 0 when there is no such file.
  static std::int64_t ModifiedMillis(const std::string& path);

  /// Where the program keeps what it writes: no "/" at the end. XDG_DATA_HOME or ~/.local/share, or what --data says.
  static std::string DataFolder();
  static void SetDataFolder(const std::string& folder);
  /// Keeps other processes out until this one ends. False when another has the folder; throws when it can't be written
  /// to.
  static bool LockDataFolder();
};

}  // namespace engine
