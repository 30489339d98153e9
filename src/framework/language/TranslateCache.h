#pragma once

#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>

/// The texts that were translated in the last frames: screens ask for the same ones again and again. From any thread.
class TranslateCache {
 public:
  struct Request {
    bool operator==(const Request&) const = default;

    std::string_view source;
    std::optional<std::string_view> arguments;  // none: the places of the text are not filled
    int device = 0;                             // the wording may depend on the input device
  };

  /// Null when it isn't known. The result is shared, so that drawing copies nothing.
  std::shared_ptr<const std::string> Find(const Request& request);
  std::optional<std::string> Get(const Request& request);
  void Set(const Request& request, const std::string& result);
  /// Once a frame: forgets what nobody has asked for in LIFE_FRAMES frames.
  void RemoveExpired();
  void Clear();

 private:
  static constexpr int LIFE_FRAMES = 20;

  /// A request that owns its texts. It is found by a Request, so that a lookup copies nothing.
  struct Key {
    operator Request() const { return {source, arguments, device}; }

    std::string source;
    std::optional<std::string> arguments;
    int device;
  };
  struct Hash {
    using is_transparent = void;
    std::size_t operator()(const Request& request) const;
  };
  struct Equal {
    using is_transparent = void;
    bool operator()(const Request& a, const Request& b) const { return a == b; }
  };
  struct Entry {
    std::shared_ptr<const std::string> result;
    int idleFrames = 0;
  };

  std::mutex lock_;
  std::unordered_map<Key, Entry, Hash, Equal> entries_;
};
