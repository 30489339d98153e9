#pragma once

#include <cstdint>

/// Where the game reports the timers that could be announced by a notification. This edition schedules none.
class Notifier {
 public:
  static constexpr int TYPE_STANIMA = 0, TYPE_PLANNING = 1, TYPE_PLATFORM_DEV = 2, TYPE_SCHEDULE = 3;

  static Notifier* GetInstance() {
    static Notifier instance;
    return &instance;
  }

  /// `delay` in ms. Answers the id of the reservation.
  static int ReserveNotification(int /*type*/, std::int64_t /*delay*/) { return 0; }
  static void SetNotificationTime(int /*id*/, std::int64_t /*delay*/) {}
  static void SetNotificationEnable(int /*type*/, bool /*enable*/) {}
  static void CancelNotification(int /*type*/, int /*id*/) {}
};
