#pragma once

#include <functional>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

/// Requests for what the device guards. The answer comes some frames later.
class Permissions {
 public:
  enum Kind { WRITE_EXTERNAL_STORAGE = 0 };
  /// Gets whether it was granted. After a refusal true asks for a dialog that tells the player what to change.
  using OnResult = std::function<bool(bool permitted)>;

  static std::string NameOf(Kind kind);
  /// `message` is shown before the device asks; with `reboot` the player is asked to start again after a grant. From
  /// any thread.
  void Request(const std::string& name, const std::optional<std::string>& message, bool reboot, OnResult method);
  void OnPermit(const std::string& name);
  void OnNotPermit(const std::string& name);
  /// With a message of the caller the settings of the system open afterwards.
  static void ShowError(const std::optional<std::string>& message);

  const std::string& GetLastPermitted() const { return lastPermitted_; }
  const std::string& GetLastNotPermitted() const { return lastNotPermitted_; }

 private:
  struct Record {
    std::string name;
    bool reboot = false;
    OnResult method;
  };
  /// The oldest request of that name, which is then no longer waiting.
  std::optional<Record> Take(const std::string& name);

  std::mutex lock_;
  std::vector<Record> requests_;
  std::string lastPermitted_, lastNotPermitted_;
};
