/*
 * Keeps each preference in a file of its own below the data folder, and saves pictures in a
 * separate folder. FileOf turns a key into its path and PreferenceKeys turns file names back into
 * keys, so the naming has to change in both, or existing saves drop out of sight.
 */
#include <cstdlib>

#include "engine/Player.h"
#include "engine/device/DesktopDevice.h"
#include "engine/device/EscapedList.h"
#include "engine/system/Console.h"
#include "engine/system/Files.h"
#include "engine/system/Percent.h"

namespace engine {

namespace {

std::string StoreFolder() { return Files::DataFolder() + "/prefs"; }

/// One file a key. The leading letter makes "..", the empty key and a leading dot safe as file names.
std::string NameOf(const std::string& key) { return "/k" + PercentEncode(key); }

std::string FileOf(const std::string& key) { return StoreFolder() + NameOf(key); }

std::string PicturesFolder() {
  const char* const home = std::getenv("HOME");
  // The home folder is used only with a Player that has a window; other runs keep their pictures
  // among their own data.
  const bool ownFolder = !home || !Player::Exists() || Player::Get().Headless();
  return (ownFolder ? Files::DataFolder() : std::string(home)) + "/Pictures";
}

}  // namespace

void DesktopDevice::PutPreference(const std::string& key, const Bytes& value) { Files::Replace(FileOf(key), value); }

std::optional<Bytes> DesktopDevice::GetPreference(const std::string& key) { return Files::Read(FileOf(key)); }

void DesktopDevice::RemovePreference(const std::string& key) {
  Files::Remove(FileOf(key));
  Files::RemoveUnfinished(StoreFolder());  // a killed write may have left a whole save
}

bool DesktopDevice::SetAsidePreference(const std::string& key, const std::string& folder) {
  // Covers a missing file as well as an empty one.
  if (Files::Size(FileOf(key)) <= 0) return false;
  const std::string target = Files::DataFolder() + "/" + folder;
  // The folder has to be there before the file can be moved into it.
  Files::MakeFolder(target);
  Files::Rename(FileOf(key), target + NameOf(key));
  return true;
}

std::optional<std::string> DesktopDevice::PreferenceKeys() {
  std::vector<std::optional<std::string>> keys;
  for (const std::string& file : Files::List(StoreFolder())) {
    // Files without the leading letter, or whose names don't decode, are passed over.
    if (const auto key = PercentDecode(file.substr(1)); file.starts_with('k') && key) keys.push_back(key);
  }
  return keys.empty() ? std::nullopt : std::optional(EscapedList(keys));
}

bool DesktopDevice::FileExists(const std::string& path) { return Files::Size(path) >= 0; }

std::optional<Bytes> DesktopDevice::ReadFile(const std::string& path) { return Files::Read(path); }

bool DesktopDevice::SavePicture(const std::string& fileName, const Bytes& content) {
  // Keeps the picture inside its folder: without '/' and a leading dot, neither another path nor
  // ".." gets through.
  if (fileName.empty() || fileName.starts_with('.') || fileName.find('/') != fileName.npos) return false;
  try {
    Files::Replace(PicturePath(fileName), content);
    return true;
  } catch (const IOException& e) {
    Console::Error(e.Message());
    return false;
  }
}

std::string DesktopDevice::PicturePath(const std::string& fileName) { return PicturesFolder() + "/" + fileName; }

}  // namespace engine
