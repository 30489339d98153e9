/*
 * Passes small settings to the engine's store, with GetKey turning each key into the game's own
 * one first. Values change in the store at once, while Save is the step that asks for them to be
 * kept.
 */
#include "framework/io/storage/PlayerPrefs.h"

#include <algorithm>

#include "base/Exceptions.h"
#include "engine/system/Preferences.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Log.h"

using engine::Preferences;

std::string PlayerPrefs::GetKey(const std::string& key) {
  std::string prefix = Config::ROOT_FOLDER;
  // The folder "a/b/" and the key "volume" give "a_b_volume". A game without a folder gets "root_"
  // when packages share the store, as its keys would otherwise carry no prefix. Changing this rule
  // loses sight of settings already stored.
  std::ranges::replace(prefix, '/', '_');
  if (prefix.empty() && Config::MULTIPLE_PACKAGE) prefix = "root_";
  return prefix + key;
}

int PlayerPrefs::GetInt(const std::string& key, int defaultValue) {
  return Preferences::GetInt(GetKey(key), defaultValue);
}

float PlayerPrefs::GetFloat(const std::string& key, float defaultValue) {
  return Preferences::GetFloat(GetKey(key), defaultValue);
}

std::string PlayerPrefs::GetString(const std::string& key, const std::string& defaultValue) {
  return Preferences::GetString(GetKey(key), defaultValue);
}

void PlayerPrefs::SetInt(const std::string& key, int value) { Preferences::SetInt(GetKey(key), value); }
void PlayerPrefs::SetFloat(const std::string& key, float value) { Preferences::SetFloat(GetKey(key), value); }
void PlayerPrefs::SetString(const std::string& key, const std::string& value) {
  Preferences::SetString(GetKey(key), value);
}

bool PlayerPrefs::HasKey(const std::string& key) { return Preferences::Has(GetKey(key)); }
void PlayerPrefs::DeleteKey(const std::string& key) { Preferences::Remove(GetKey(key)); }

void PlayerPrefs::DeleteAll() {
  // Clear knows no prefixes and would take the other games' settings too.
  if (Config::MULTIPLE_PACKAGE) throw InvalidOperationException("DeleteAll は使えません。");
  Preferences::Clear();
}

void PlayerPrefs::Save() {
  // A failure is logged and goes no further, so callers can't learn of it.
  try {
    Preferences::Save();
  } catch (const Exception& failure) {
    Log::Info("preferences", failure);
  }
}
