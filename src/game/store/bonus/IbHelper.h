#pragma once

#include <string>

#include "base/Ref.h"
#include "framework/io/masked/SecureString.h"
#include "game/store/bonus/BonusItem.h"

/// How an exchange with our companion app has ended.
struct IbResult {
  bool IsSuccess() const { return response_ == 0; }

  int response_;  // an IbHelper code
  std::string message_;
};

/// Asks our companion app for the daily bonus, through the device.
class IbHelper {
 public:
  // The companion's answers, and those of the device
  static constexpr int RESPONSE_RESULT_OK = 0, RESPONSE_RESULT_USER_CANCELED = 1, RESPONSE_RESULT_ERROR = 2,
                       RESPONSE_RESULT_BONUS_ALREADY_RECEIVED = 3;
  static constexpr int IBHELPER_BAD_RESPONSE = -1, IBHELPER_ACTIVITY_NOT_FOUND_EXCEPTION = -2,
                       IBHELPER_USER_CANCELLED = -3, IBHELPER_UNKNOWN_INSTALL_BONUS_RESPONSE = -4,
                       IBHELPER_UNKNOWN_ERROR = -5;
  // The intent by which a device reaches the companion, and its extras
  static constexpr const char *ACTION = "net.nuvrawerk.android.INSTALL_BONUS",
                              *EXTRA_RESPONSE = "net.nuvrawerk.android.Response",
                              *EXTRA_DATA_VERSION = "net.nuvrawerk.android.InstallBonusDataVersion",
                              *EXTRA_DATA = "net.nuvrawerk.android.InstallBonusData";

  struct Outcome {
    IbResult result;
    Ref<BonusItem> bonus;  // null when none was granted
  };

  /// On a worker: waits for the answer. Throws when its code is no number.
  static Outcome LaunchBonusFlow(const SecureString& data, int requestCode);
};
