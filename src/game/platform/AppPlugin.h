#pragma once

#include <string>

/// What only this game asks of the device. From any thread: other threads wait for the UI thread.
class AppPlugin {
 public:
  /// What ShowPurchaseLog answers when the player wants the log cleared.
  static constexpr int PURCHASE_LOG_CLEAR = 1;

  /// On the UI thread, when the application is created.
  static void Init(int language, bool log);
  static void Finish();

  /// Returns when the view has closed. `num` is the number of entries in `text`.
  static int ShowPurchaseLog(const std::string& title, int num, const std::string& text, bool log);
  static void LaunchMailer(const std::string& subject, const std::string& text);
};
