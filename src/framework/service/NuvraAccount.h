#pragma once

#include <atomic>
#include <exception>
#include <optional>
#include <string>

#include "engine/Routine.h"

/// Links the device to an account of our account service. The player logs in in the browser; the service knows
/// the device by a random key.
class NuvraAccount {
 public:
  static constexpr const char *PREF_KEY = "KEY", *PREF_USROBJID = "USR_OBJ_ID";
  /// Tell "getEncKeyOpenSSL.php" what kind of value it is to encode.
  static constexpr const char *ENC_KEY_0 = "0", *ENC_KEY_1 = "1", *ENC_KEY_2 = "2", *ENC_KEY_3 = "3", *ENC_KEY_4 = "4";
  // Shown to the player when a value could not be encoded
  static constexpr const char *ENC_PID_ERR_01 = "E101", *ENC_PID_ERR_02 = "E102", *ENC_USRID_ERR_01 = "E111",
                              *ENC_FRIID_ERR_01 = "E121", *ENC_FRIID_ERR_02 = "E122";

  /// Twelve hexadecimal digits, made and saved on first use. On the UI thread.
  static std::string Key();
  static std::string MakeKey();
  /// The account's id; empty when the device isn't linked. From any thread.
  static std::string UserObjectId();
  static bool IsLogined() { return !UserObjectId().empty(); }

  /// On a worker: opens the login page and waits until the player is back. True when the device is linked then.
  static bool OpenLoginPage();
  static engine::Routine OpenLoginPageCoroutine();
  static inline std::atomic<bool> IsOpendLoginPage = false;

  /// The player is back from the login page.
  static void Resume() { UpdateUserObjectId(); }
  /// Starts UpdUsrObjIdFromSrv, which asks the service whose the key is. On the UI thread.
  static void UpdateUserObjectId();
  static engine::Routine UpdUsrObjIdFromSrv();

 private:
  static inline std::optional<std::string> userObjectId_;  // the UI thread's
  static inline std::exception_ptr error_;                 // written before IsOpendLoginPage is cleared
};
