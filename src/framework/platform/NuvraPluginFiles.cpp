/*
 * Reaches preferences, files and saved pictures for NuvraPlugin. Preference keys get
 * Config::ROOT_FOLDER in front before the device sees them, which keeps games with a common store
 * apart. Pictures go to the device, or into plain folders when Config::FENRO_EDITOR is set. Calls
 * to the device run on the UI thread, while ExistsSaveDirectory and CopyDirectory use the file
 * system in the calling thread.
 */
#include <filesystem>

#include "base/Finally.h"
#include "engine/system/Files.h"
#include "framework/language/Language.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/platform/PluginCall.h"
#include "framework/platform/StringUtil.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/runtime/time/JCalendar.h"

using engine::Device;
using engine::Files;
namespace fs = std::filesystem;

namespace {

// Nothing is put between the two, so ROOT_FOLDER has to end with its own "/": "b/" and "score"
// give "b/score".
std::string FullKey(const std::string& key) { return Config::ROOT_FOLDER + key; }

/// Games that share the store tell their keys apart by a folder; those of the root game have none.
bool IsOwnKey(const std::string& key) {
  // With the root folder "b/" the key "b/score" is the game's own and "score" isn't. For the root
  // game any "/" marks a key as foreign, so its own keys must do without one.
  return Config::ROOT_FOLDER.empty() ? key.find('/') == key.npos : key.starts_with(Config::ROOT_FOLDER);
}

std::string NameWithDate(const std::string& file) {
  const std::string date = JCalendar().GetString("[YYYY][MM][DD]-[HH][mm][ss]");
  // A name without a dot is treated like a bare extension: "png" becomes the date, a dot and
  // "png". A name with a dot changes only where it holds "{date}".
  return StringUtil::Replace(file.find('.') == file.npos ? date + "." + file : file, "{date}", date);
}

std::string CaptureFolder() { return Host::Get().DataPath() + "/tmp/capture"; }

void SaveInEditor(const std::string& folder, const std::string& file, const Bytes& data) {
  const std::string path = folder + "/" + NameWithDate(file);
  Files::Replace(path, data);
  Log::Info(path);
}

/// Without links and dots, and with a "/" at the end: one folder's path begins another's only when that lies within.
std::string TruePath(const std::string& folder) { return fs::weakly_canonical(fs::absolute(folder)) / ""; }

/// The old target stays until the copy is complete.
void ReplaceByCopy(const std::string& from, const std::string& to) {
  // `to` ends with "/", so this drops just the slash: "/a/b/" gives "/a/b". The copy thus grows
  // beside the target and not inside it.
  const std::string target = fs::path(to).parent_path();
  std::string copy = target + ".copy";
  while (Files::Exists(copy)) copy += "~";
  // Clears away a half-made copy when a step below throws. The error code keeps a failed removal
  // from throwing in its turn.
  const Finally tidy([&] {
    std::error_code ignored;
    fs::remove_all(copy, ignored);
  });
  fs::create_directories(copy);
  for (const fs::directory_entry& entry : fs::recursive_directory_iterator(from)) {
    // An entry "/a/x/y" of the source "/a/" lands at "x/y" within the copy. The iterator names a
    // folder before its contents, so the parent is there by then.
    const fs::path place = copy / entry.path().lexically_relative(from);
    if (entry.is_directory()) fs::create_directory(place);
    if (entry.is_regular_file()) Files::Replace(place, Files::Read(entry.path()).value_or(Bytes()));
  }
  Files::Rename(copy, target);
}

}  // namespace

void NuvraPlugin::PutPreference(const std::string& key, const Bytes& data) {
  plugin::Tell([key = FullKey(key), data](Device& device) { device.PutPreference(key, data); });
}

std::optional<Bytes> NuvraPlugin::GetPreference(const std::string& key) {
  return plugin::Ask([key = FullKey(key)](Device& device) { return device.GetPreference(key); });
}

void NuvraPlugin::RemovePreference(const std::string& key) {
  plugin::Tell([key = FullKey(key)](Device& device) { device.RemovePreference(key); });
}

bool NuvraPlugin::SetAsidePreference(const std::string& key, const std::string& folder) {
  // Inside the question `key` is the full key, while `folder` goes to the device as it was given.
  return plugin::Ask([=, key = FullKey(key)](Device& device) { return device.SetAsidePreference(key, folder); });
}

std::vector<std::string> NuvraPlugin::GetPreferenceKeys() {
  std::vector<std::string> keys;
  const auto list = plugin::Ask([](Device& device) { return device.PreferenceKeys(); });
  for (const auto& key : native::StringUtil::GetStrArray(list)) {
    // Entries without a text are passed over, and the device's order is kept.
    if (key && IsOwnKey(*key)) keys.push_back(*key);
  }
  return keys;
}

bool NuvraPlugin::FileExists(const std::string& path) {
  return plugin::Ask([=](Device& device) { return device.FileExists(path); });
}

std::optional<Bytes> NuvraPlugin::ReadFile(const std::string& path) {
  // Check and read share one task, so a worker waits once, and a missing file gives nullopt
  // without a try at reading.
  return plugin::Ask([=](Device& device) { return device.FileExists(path) ? device.ReadFile(path) : std::nullopt; });
}

bool NuvraPlugin::SaveToSd(const std::string& file, const Bytes& data, std::string& save) {
  save = plugin::Ask([=](Device& device) {
    if (Config::FENRO_EDITOR) {
      const std::string language = Language::Japanese() ? "" : "/" + Language::GetLanguageCode();
      SaveInEditor(Host::Get().DataPath() + "/sd" + language, file, data);
      // The editor hands back no name, so the caller gets false there: true means that the device
      // took the picture.
      return std::string();
    }
    const std::string name = NameWithDate(file);
    return device.SavePicture(name, data) ? name : "";
  });
  return !save.empty();
}

bool NuvraPlugin::SaveToSd(const std::string& file, const Bytes& data) {
  std::string save;
  return SaveToSd(file, data, save);
}

std::string NuvraPlugin::GetSdPath(const std::string& save) {
  return plugin::Ask([=](Device& device) { return device.PicturePath(save); });
}

bool NuvraPlugin::SaveToTmpCaptureDirectory(const std::string& file, const Bytes& data, std::string& save) {
  if (Config::FENRO_EDITOR) plugin::Tell([=](Device&) { SaveInEditor(CaptureFolder(), file, data); });
  save.clear();
  return false;
}

void NuvraPlugin::DeleteTmpCaptureDirectory() {
  if (Config::FENRO_EDITOR) plugin::Tell([](Device&) { Files::RemoveTree(CaptureFolder()); });
}

bool NuvraPlugin::ExistsSaveDirectory(const std::string& name) {
  return Files::Exists(Files::DataFolder() + "/" + name + "/");
}

void NuvraPlugin::CopyDirectory(const std::string& source, const std::string& target) {
  try {
    // A source that is no folder is no error: the target stays as it is.
    if (!fs::is_directory(source)) return;
    const std::string from = TruePath(source), to = TruePath(target);
    // Equal folders are refused as well. The slash at the end matters: "/a/b/" begins with "/a/"
    // and is refused, "/ab/" doesn't and may be copied.
    if (from.starts_with(to) || to.starts_with(from)) {
      throw ArgumentException("can't copy " + source + " to " + target + ": one lies within the other");
    }
    ReplaceByCopy(from, to);
  } catch (const fs::filesystem_error& failure) {
    // Callers meet failures of the file system library as IOException; the ArgumentException above
    // passes through unchanged.
    throw IOException(failure.what());
  }
}
