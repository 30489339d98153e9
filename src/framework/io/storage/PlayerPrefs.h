#pragma once

#include <string>

/// The small settings of the running game. Games that share the engine's store don't see each other's: each key gets
/// the game's own prefix.
class PlayerPrefs {
 public:
  static int GetInt(const std::string& key, int defaultValue = 0);
  static float GetFloat(const std::string& key, float defaultValue = 0);
  static std::string GetString(const std::string& key, const std::string& defaultValue = {});
  static void SetInt(const std::string& key, int value);
  static void SetFloat(const std::string& key, float value);
  static void SetString(const std::string& key, const std::string& value);

  static bool HasKey(const std::string& key);
  static void DeleteKey(const std::string& key);
  /// Of every game. Throws when several share the store.
  static void DeleteAll();
  /// To disk. When that fails nothing is lost yet: the player saves them again at pause and quit.
  static void Save();
  static bool IsFileSystem() { return false; }

  /// The key under which the engine's store knows it.
  static std::string GetKey(const std::string& key);
};
