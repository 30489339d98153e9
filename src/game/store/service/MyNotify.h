#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "base/Array.h"
#include "framework/platform/NotifyManager.h"

/// The game's notification manager. It keeps a list of reservations in the system save and schedules none of them.
/// UI thread only.
class MyNotify : public NotifyManager {
 public:
  /// In the order of the game save's four settings.
  static constexpr int TYPE_STAMINA = 0, TYPE_PLANNING = 1, TYPE_PLATFORM_DEV = 2, TYPE_SCHEDULE = 3;

  /// Makes it on first use; from then on it is NotifyManager's instance too.
  static MyNotify* GetInstance();

  /// `delay` in ms. Answers the reservation's id.
  int ReserveNotification(int type, std::int64_t delay, std::string_view text);
  void ChangeNotificationDelay(int id, std::int64_t delay);
  void SetNotificationEnabled(int type, bool enabled);
  /// An `id` of -1 cancels all of the type.
  void CancelNotification(int type, int id);

  Bytes Write() const;
  /// Empty `data` leaves the list as it is.
  void Load(const Bytes& data);

 private:
  /// Stored in this order, behind an int32 count.
  struct Notification {
    int id, type;
    std::int64_t delay;
    std::optional<std::string> text;
    std::int64_t lastUpdateTime;
    bool enabled, received;
  };

  MyNotify();

  Array<Notification> notifications_;
};
