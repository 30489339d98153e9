#include <algorithm>

#include "engine/Files.h"
#include "framework/platform/EscapedTexts.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/platform/PluginCall.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/JCalendar.h"
#include "framework/runtime/StringUtil.h"

using engine::Device;
using engine::Files;

namespace {

std::string FullKey(const std::string& key) { return Config::ROOT_FOLDER + key; }

/// Games that share the store tell their keys apart by a folder; those of the root game have none.
bool IsOwnKey(const std::string& key) {
  return Config::ROOT_FOLDER.empty() ? key.find('/') == key.npos : key.starts_with(Config::ROOT_FOLDER);
}

std::string NameWithDate(const std::string& file) {
  const std::string date = JCalendar().GetString("[YYYY][MM][DD]-[HH][mm][ss]");
  return StringUtil::Replace(file.find('.') == file.npos ? date + "." + file : file, "{date}", date);
}

/// With a "/" at the end, so that one folder's path begins another's only when it lies within.
std::string FolderPath(const std::string& folder) { return folder.ends_with('/') ? folder : folder + "/"; }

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

std::vector<std::string> NuvraPlugin::GetPreferenceKeys() {
  std::vector<std::string> keys;
  for (const auto& key : EscapedTexts::Read(plugin::Ask([](Device& device) { return device.PreferenceKeys(); }))) {
    if (key && IsOwnKey(*key)) keys.push_back(*key);
  }
  return keys;
}

bool NuvraPlugin::FileExists(const std::string& path) {
  return plugin::Ask([=](Device& device) { return device.FileExists(path); });
}

std::optional<Bytes> NuvraPlugin::ReadFile(const std::string& path) {
  return plugin::Ask([=](Device& device) { return device.ReadFile(path); });
}

std::optional<std::string> NuvraPlugin::SaveToSd(const std::string& file, const Bytes& data) {
  const std::string name = NameWithDate(file);
  const bool saved = plugin::Ask([=](Device& device) { return device.SavePicture(name, data); });
  return saved ? std::optional(name) : std::nullopt;
}

bool NuvraPlugin::ExistsSaveDirectory(const std::string& name) {
  return Files::Exists(FolderPath(Files::DataFolder() + "/" + name));
}

void NuvraPlugin::CopyDirectory(const std::string& source, const std::string& target) {
  const std::string from = FolderPath(source), to = FolderPath(target);
  if (from.starts_with(to) || to.starts_with(from)) {
    throw ArgumentException("can't copy " + source + " to " + target + ": one lies within the other");
  }
  if (!Files::Exists(source)) return;
  const std::string copy = to.substr(0, to.size() - 1) + ".copy";
  Files::RemoveTree(copy);
  for (const std::string& file : Files::List(source)) {
    if (const auto content = Files::Read(from + file)) Files::Replace(copy + "/" + file, *content);
  }
  Files::Rename(copy, target);
}
