#pragma once

#include <cstdint>

/// Where the game reports the timers that could be announced by a notification. This edition schedules none.
class Notifier {
 public:
  static constexpr int TYPE_STANIMA = 0, TYPE_PLANNING = 1, TYPE_PLATFORM_DEV = 2, TYPE_SCHEDULE = 3;
  /// By type: the name of the notification, its title and its text.
  static constexpr const char* NOTIFICATION_STRS[][3] = {
      {"スタミナ全快", "スタミナが満杯になりました", "ゲームをつくろう"},
      {"企画書到着", "企画が出来ました", "名作の予感も…"},
      {"ﾌﾟﾗｯﾄﾌｫｰﾑ開発完了", "プラットフォームができました", "ついに完了!"},
      {"ｽｹｼﾞｭｰﾙ完了", "スケジュール完了!", "社長から話があるようです。"},
  };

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
