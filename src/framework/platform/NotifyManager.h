#pragma once

#include <atomic>
#include <cstdint>
#include <optional>
#include <string>

#include "base/Array.h"

/// Tells of the game by notifications of the system while it isn't played, and keeps the values that tapped
/// notifications bring back. A game derives its own; as long as it has none, nothing is announced.
class NotifyManager {
 public:
  enum class FilterLevel { None, Important, Middle, All };
  static constexpr const char* NOTIFY_DATA_PREFS = "_notification_data";

  NotifyManager();
  virtual ~NotifyManager() = default;
  /// Null when there is none.
  static NotifyManager* GetInstance() { return instance_; }

  // On this device, after `delay` ms. `customField` holds further tags, each "@name value". Texts may have several
  // lines.
  void SendString(std::int64_t delay, const std::string& text, const std::string& customField);
  void SendString(int id, std::int64_t delay, const std::string& text, const std::string& customField);
  void SendText(std::int64_t delay, const std::string& text, const std::string& customField);
  void SendText(int id, std::int64_t delay, const std::string& text, const std::string& customField);

  // On a friend's device, through the game service. On a worker.
  void SendPushString(const std::string& friendId, const std::string& text, const std::string& customField);
  void SendPushString(int id, const std::string& friendId, const std::string& text, const std::string& customField);
  void SendPushText(const std::string& friendId, const std::string& text, const std::string& customField);
  void SendPushText(int id, const std::string& friendId, const std::string& text, const std::string& customField);

  /// The game is left: what it has to tell is planned anew.
  void DoNotify();
  /// The game is back.
  void DoCancel();
  // The application leaves the screen and comes back.
  static void EnterBackground();
  static void EnterForeground();

  // Received values, the oldest first. They are kept among the preferences. UI thread only.
  /// Once a frame: takes new ones from the device.
  void UpdateValues();
  int GetValuesNum() const { return values_.Length(); }
  /// None outside of the list.
  std::optional<std::string> GetValue(int index) const;
  /// Indices outside of the list are ignored.
  void RemoveValues(const Array<int>& indices);
  void ClearValues();
  void SaveValues() const;

  FilterLevel GetFilterLevel() const { return filterLevel_; }
  void SetFilterLevel(FilterLevel level);
  /// Messages of friends may come through a push service.
  bool IsPushEnable() const { return pushEnable_; }
  void SetPushEnable(bool enable) { pushEnable_ = enable; }
  /// Tells the notification service the device's push token, when it has one, on a thread of its own.
  static void RegistFcmToken();

 protected:
  /// Plans the next notifications.
  virtual void OnNotify() {}
  virtual void OnReceiveValue() {}

  static inline NotifyManager* instance_ = nullptr;
  std::atomic<bool> pushEnable_ = false;

 private:
  Array<std::string> values_;
  FilterLevel filterLevel_;
};
