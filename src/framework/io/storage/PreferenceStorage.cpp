/*
 * Maps the file operations of Storage onto the host's preference entries, one entry per file.
 * Names go to the host without the module's folder, so GetFiles has to cut it off for its names to
 * work in the other calls.
 */
#include "framework/io/storage/PreferenceStorage.h"

#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"

Array<std::string> PreferenceStorage::GetFiles() {
  // The host lists whole keys but puts the module's folder in front of those that it is given.
  Array<std::string> names = Host::Get().PreferenceKeys();
  for (std::string& name : names) {
    // With the folder "a/", the key "a/0005" becomes "0005".
    if (name.starts_with(Config::ROOT_FOLDER)) name.erase(0, Config::ROOT_FOLDER.size());
  }
  return names;
}

std::optional<Bytes> PreferenceStorage::ReadFile(const std::string& name) { return Host::Get().GetPreference(name); }

void PreferenceStorage::WriteFile(const std::string& name, std::span<const std::uint8_t> data) {
  Host::Get().PutPreference(name, Bytes(data.begin(), data.end()));
}

bool PreferenceStorage::FileExists(const std::string& name) { return ReadFile(name).has_value(); }

void PreferenceStorage::DeleteFile(const std::string& name) { Host::Get().RemovePreference(name); }

std::int64_t PreferenceStorage::FileSize(const std::string& name) {
  const std::optional<Bytes> data = ReadFile(name);
  // An entry without bytes has size 0, a missing one -1.
  return data ? data->Length() : -1;
}
