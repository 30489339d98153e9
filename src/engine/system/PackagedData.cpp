/*
 * Finds packaged files by name, with or without extension, and keeps a second table of bytes built
 * into the program. The first search lists the folder into an index that serves later ones until
 * SetFolder() drops it, so files added meanwhile aren't found. One mutex guards the folder, the
 * index and the table, but isn't held while a file is read.
 */
#include "engine/system/PackagedData.h"

#include <filesystem>
#include <functional>
#include <map>
#include <mutex>

#include "engine/system/Files.h"

namespace engine {

namespace {

using Names = std::map<std::string, std::string, std::less<>>;

std::mutex mutex;
std::string folder;
std::optional<Names> names;  // as callers may write them -> as the files are called

std::string WithoutExtension(const std::string& name) {
  const std::size_t dot = name.rfind('.');
  // "maps/one.txt" gives "maps/one", but in "v1.2/one" the dot belongs to the folder and stays.
  const std::size_t slash = name.rfind('/');
  const bool hasExtension = dot != std::string::npos && (slash == std::string::npos || dot > slash);
  return hasExtension ? name.substr(0, dot) : name;
}

// The caller must hold `mutex`: it can't be locked twice, so code that has it comes here and not
// to Folder().
const std::string& LockedFolder() {
  if (folder.empty()) {
    std::error_code error;
    folder = (std::filesystem::read_symlink("/proc/self/exe", error).parent_path() / "Data").string();
  }
  return folder;
}

/// The full path of a packaged file. Only what lies in the folder can be found, whatever the name says.
std::optional<std::string> Find(const std::string& name) {
  const std::lock_guard lock(mutex);
  if (!names) {
    names.emplace();
    for (const std::string& file : Files::List(LockedFolder())) names->emplace(WithoutExtension(file), file);
    // A full name beats a shortened one: with "a.b" and "a.b.c", the first loop gives "a.b" to
    // "a.b.c", and this one gives it back. Among equal short names the first in sorted order
    // stays.
    for (const std::string& file : Files::List(LockedFolder())) names->insert_or_assign(file, file);
  }
  const auto found = names->find(name);
  if (found == names->end()) return std::nullopt;
  return LockedFolder() + "/" + found->second;
}

auto& BuiltInContents() {
  // Made at the first use, so that AddBuiltIn() also works before main() begins.
  static std::map<std::string, std::span<const std::uint8_t>, std::less<>> contents;
  return contents;
}

}  // namespace

std::optional<Bytes> PackagedData::Load(const std::string& name) {
  const std::optional<std::string> path = Find(name);
  return path ? Files::Read(*path) : std::nullopt;
}

bool PackagedData::Exists(const std::string& name) { return Find(name).has_value(); }

std::optional<std::string> PackagedData::Path(const std::string& name) { return Find(name); }

std::string PackagedData::Folder() {
  const std::lock_guard lock(mutex);
  return LockedFolder();
}

void PackagedData::SetFolder(const std::string& newFolder) {
  const std::lock_guard lock(mutex);
  folder = newFolder;
  names.reset();
}

std::optional<std::span<const std::uint8_t>> PackagedData::BuiltIn(std::string_view name) {
  const std::lock_guard lock(mutex);
  const auto found = BuiltInContents().find(name);
  return found == BuiltInContents().end() ? std::nullopt : std::optional(found->second);
}

void PackagedData::AddBuiltIn(std::string_view name, std::span<const std::uint8_t> content) {
  const std::lock_guard lock(mutex);
  BuiltInContents().insert_or_assign(std::string(name), content);
}

}  // namespace engine
