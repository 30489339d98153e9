#pragma once

#include <mutex>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "framework/app/input/InputDevices.h"

/// The texts that were translated in the last frames: screens ask for the same ones again and again. From any thread.
/// The wording may depend on the input device, so a result counts only for the device that was in use.
class TranslateCache {
 public:
  /// None: the places of the text are not filled.
  using Arguments = std::optional<std::string>;

  std::optional<std::string> Get(const std::string& source, const Arguments& arguments);
  void Set(const std::string& source, const Arguments& arguments, const std::string& result);
  /// Forgets what nobody has asked for in 20 frames.
  void RemoveExpired();
  void Clear();

 private:
  struct Entry {
    Arguments arguments;
    InputDevices device;
    std::string result;
    int frame;  // in which it was last asked for
  };

  std::mutex lock_;
  std::unordered_map<std::string, std::vector<Entry>> entries_;  // by source
};
