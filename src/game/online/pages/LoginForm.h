#pragma once

#include <cstdint>
#include <string>

#include "engine/Routine.h"

class Graphics;
struct TouchEvent;

/// The link to an account of our account service. Its pages open in the browser, so there is no screen to push.
class LoginForm {
 public:
  /// The touch value of the button, whose id is ID_DLGSEL.
  static constexpr int BUTTON_VALUE = 1;

  LoginForm() = delete;

  // The link. The first two from any thread.
  /// Empty when the device isn't linked.
  static std::string GetUsrObjId();
  static bool IsLogined() { return !GetUsrObjId().empty(); }
  static void ResetUsrObjId();
  /// By which the service knows this device; made on first use.
  static std::string GetKey();
  static void SetKey();
  /// The player was sent to a page that may change the link, and the service hasn't been asked since.
  static bool isOpenLoginPage() { return flgLogin; }

  // A tap opens the fitting page; a long press gives up the link.
  static void DrawButton(Graphics& g, int x, int y);
  /// False when the event was the button's.
  static bool OnTouchEvent(const TouchEvent& e);

  // For Player::StartRoutine. One that fails ends with a message.
  /// The player's own page when the service knows the device, else the login page.
  static engine::Routine CheckOpenPage();
  static engine::Routine OpenLoginPage();
  static engine::Routine OpenMyPage();
  static engine::Routine OpenFriendSearch();
  static engine::Routine GetUsrObjIdFromSrv(std::string key);

 private:
  static inline std::int64_t touchBegin_ = 0;  // ms; 0: the button isn't held
  static inline bool flgLogin = false;
};
