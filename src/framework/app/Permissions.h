#pragma once

#include <functional>
#include <mutex>
#include <string>
#include <vector>

/// Requests for what the device guards, answered some frames later.
class Permissions {
 public:
  static constexpr const char* WRITE_EXTERNAL_STORAGE = "android.permission.WRITE_EXTERNAL_STORAGE";
  /// Gets whether it was granted; returns whether the answer is dealt with.
  using OnResult = std::function<bool(bool permitted)>;

  /// `message` explains why it is needed; `reboot` asks for a restart after a grant.
  void Request(const std::string& name, const std::string& message, bool reboot, OnResult method);
  void OnPermit(const std::string& name);
  void OnNotPermit(const std::string& name);
  static void ShowError(const std::string& message);

  const std::string& LastPermitted() const { return lastPermitted_; }
  const std::string& LastNotPermitted() const { return lastNotPermitted_; }

 private:
  struct Record {
    std::string name;
    bool reboot = false, alwaysReboot = false;
    OnResult method;
  };
  std::mutex lock_;
  std::vector<Record> requests_;
  std::string lastPermitted_, lastNotPermitted_;
};
