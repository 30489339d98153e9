#pragma once

#include <string>

namespace engine {

/// Small settings by key, from any thread, in one file. A damaged file is kept aside and defaults hold.
/// They also hold while the file can't be read at all; then nothing is saved.
class Preferences {
 public:
  static int GetInt(const std::string& key, int otherwise = 0);
  static float GetFloat(const std::string& key, float otherwise = 0);
  static std::string GetString(const std::string& key, const std::string& otherwise = {});
  static void SetInt(const std::string& key, int value);
  static void SetFloat(const std::string& key, float value);
  static void SetString(const std::string& key, const std::string& value);

  static bool Has(const std::string& key);
  static void Remove(const std::string& key);
  static void Clear();
  /// On disk afterwards; throws when the disk refuses. The player also saves at pause and quit.
  static void Save();
  /// Forgets what is in memory and reads the file of the current data folder at the next use.
  static void Reload();
};

}  // namespace engine
