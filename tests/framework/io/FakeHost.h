/*
 * Stands in for the platform while a test runs: constructing it points the global settings at a
 * fresh folder and registers it as the host, and destroying it unregisters it. Since that
 * registration is global, two of them must not overlap.
 */
#pragma once

#include <functional>
#include <map>

#include "engine/system/Files.h"
#include "engine/system/Preferences.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"
#include "support/TestFolder.h"

/// An application for tests: a data folder of its own and a device store in memory.
class FakeHost : public Host {
 public:
  FakeHost() {
    engine::Files::SetDataFolder(folder.Path());
    engine::Preferences::Reload();
    Config::FENRO_EDITOR = Config::DEBUG = Config::PRINT = false;
    Host::Set(this);
  }
  ~FakeHost() override { Host::Set(nullptr); }

  std::vector<std::string> PreferenceKeys() override {
    std::vector<std::string> keys;
    for (const auto& [key, value] : preferences) keys.push_back(key);
    return keys;
  }
  std::optional<Bytes> GetPreference(const std::string& key) override {
    // The root is added at the time of the call, so changing it switches to other entries: with
    // "guest/", key "a" is looked up as "guest/a". PreferenceKeys returns the full keys, root
    // included.
    const auto entry = preferences.find(Config::ROOT_FOLDER + key);
    return entry == preferences.end() ? std::nullopt : std::optional(entry->second);
  }
  void PutPreference(const std::string& key, const Bytes& value) override {
    preferences[Config::ROOT_FOLDER + key] = value;
  }
  void RemovePreference(const std::string& key) override { preferences.erase(Config::ROOT_FOLDER + key); }

  bool AskYesNo(const std::string&, const std::string&) override {
    // Lets a test check how often the user would have been asked.
    ++questions;
    return true;
  }

  TestFolder folder;
  int questions = 0;
  std::map<std::string, Bytes> preferences;
};
