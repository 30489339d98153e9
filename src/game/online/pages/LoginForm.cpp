/*
 * Links this device to an account by way of pages in the browser. The device's key goes into the
 * addresses, and GetUsrObjIdFromSrv later asks the service which account id belongs to that key.
 * The id is stored in the preferences, and a stored id is all that being linked means here.
 * flgLogin goes up before the login page or the player's own page opens, and down once the service
 * has been asked. A tap asks first and then picks a page; a long press clears the id and opens the
 * login page.
 */
#include "game/online/pages/LoginForm.h"

#include "engine/Player.h"
#include "engine/system/Preferences.h"
#include "framework/app/IApplication.h"
#include "framework/app/services/Nuvralib.h"
#include "framework/forms/touch/TouchEvent.h"
#include "framework/io/storage/PlayerPrefs.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/URLEncoder.h"
#include "framework/service/NuvraAccount.h"
#include "game/online/pages/AccountPages.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/IconButton.h"
#include "game/store/service/NuvraService.h"

namespace {

constexpr std::int64_t UNLINK_PRESS_MILLIS = 5000;

/// On disk at once: the program may end while the player is in the browser.
void StoreAccountValue(const char* key, const std::string& value) {
  engine::Preferences::SetString(key, value);
  PlayerPrefs::Save();
}

// Not a coroutine itself: it hands on the routine of Encrypt, which the caller awaits.
engine::Routine EncryptOwnFriendId(std::string& token, const char* errorCode) {
  return AccountPages::Encrypt(token, NuvraService::GetInstance()->GetFriendId(), NuvraAccount::ENC_KEY_4, errorCode);
}

/// The query that names the linked account, the game and the device; empty after a failure.
engine::Routine MakeAccountQuery(std::string& query) {
  // `query` is written only after both tokens have arrived, so a string that the caller passes in
  // empty is still empty after a failure. Encrypt has told the player by then.
  std::string user, product;
  co_await AccountPages::Encrypt(user, LoginForm::GetUsrObjId(), NuvraAccount::ENC_KEY_3,
                                 NuvraAccount::ENC_USRID_ERR_01);
  if (user.empty()) co_return;
  co_await AccountPages::Encrypt(product, std::to_string(Config::PID), NuvraAccount::ENC_KEY_0,
                                 NuvraAccount::ENC_PID_ERR_02);
  if (product.empty()) co_return;
  query = "?keyword=" + URLEncoder::Encode(user) + "&keyword1=" + URLEncoder::Encode(product) +
          "&keyword2=" + LoginForm::GetKey();
}

}  // namespace

// The link

std::string LoginForm::GetUsrObjId() {
  // Taking the detour over the UI thread lets workers ask as well. GetKey reads the preferences
  // directly and lacks this.
  return Host::Get().AskOnUiThread([] { return engine::Preferences::GetString(NuvraAccount::PREF_USROBJID, ""); });
}

void LoginForm::ResetUsrObjId() {
  // Only the id on the device is cleared. The key stays, and a later answer from the service can
  // set the id again.
  StoreAccountValue(NuvraAccount::PREF_USROBJID, "");
  Log::Info("アカウント連携をリセットしました");
}

std::string LoginForm::GetKey() {
  if (engine::Preferences::GetString(NuvraAccount::PREF_KEY, "").empty()) SetKey();
  return engine::Preferences::GetString(NuvraAccount::PREF_KEY, "");
}

// The service looks up the account by this key, so a new key cuts the device off from what was
// stored under the old one.
void LoginForm::SetKey() { StoreAccountValue(NuvraAccount::PREF_KEY, NuvraAccount::MakeKey()); }

// The button

void LoginForm::DrawButton(Graphics& g, int x, int y) {
  if (!Nuvralib::resource) return;
  IconButton::Draw(g, IsLogined() ? *Nuvralib::Linked() : *Nuvralib::Unlinked(), x, y, BUTTON_VALUE);
}

bool LoginForm::OnTouchEvent(const TouchEvent& e) {
  if (e.component->id != GameView::ID_DLGSEL || e.component->value != BUTTON_VALUE) return true;
  const std::int64_t now = JSystem::CurrentTimeMillis();
  if (e.type == TouchEvent::TYPE_DOWN) touchBegin_ = now;
  // TYPE_ON repeats while the finger rests, so the start time is cleared to let the long press
  // fire once. Pressed at 10000, it doesn't fire at 15000 but does at 15001.
  if (e.type == TouchEvent::TYPE_ON && touchBegin_ > 0 && now - touchBegin_ > UNLINK_PRESS_MILLIS) {
    touchBegin_ = 0;
    ResetUsrObjId();
    engine::Player::Get().StartRoutine(OpenLoginPage());
  }
  // A finger that slides onto the button later has not been holding it.
  if (e.type == TouchEvent::TYPE_UP || e.type == TouchEvent::TYPE_LEAVE) touchBegin_ = 0;
  if (e.type == TouchEvent::TYPE_UP) engine::Player::Get().StartRoutine(CheckOpenPage());
  return false;
}

// The pages

engine::Routine LoginForm::GetUsrObjIdFromSrv(std::string key) {
  const std::vector<std::string> fields = {key};
  co_await IApplication::DoProcOnSrv(Config::NUMB_SERVER + "getUsrObjId.php", fields);
  const std::string id = IApplication::GetRetOfSrvProc();
  // An answer without an id leaves the stored one alone, so a failed request doesn't undo a link.
  if (!id.empty()) StoreAccountValue(NuvraAccount::PREF_USROBJID, id);
  flgLogin = false;
}

engine::Routine LoginForm::CheckOpenPage() {
  // Asked before the choice, so that a link made in the browser since the last time already
  // counts.
  co_await GetUsrObjIdFromSrv(GetKey());
  engine::Player::Get().StartRoutine(IsLogined() ? OpenMyPage() : OpenLoginPage());
}

engine::Routine LoginForm::OpenLoginPage() {
  std::string product, friendId;
  co_await AccountPages::Encrypt(product, std::to_string(Config::PID), NuvraAccount::ENC_KEY_0,
                                 NuvraAccount::ENC_PID_ERR_01);
  if (product.empty()) co_return;
  co_await EncryptOwnFriendId(friendId, NuvraAccount::ENC_FRIID_ERR_01);
  if (friendId.empty()) co_return;
  // Raised only when both tokens are there and the browser is about to open; an earlier failure
  // leaves the flag as it was.
  flgLogin = true;
  AccountPages::Open(Config::NUMB_SERVER + "html/login.html?keyword1=" + URLEncoder::Encode(product) +
                     "&keyword2=" + GetKey() + "&keyword3=" + URLEncoder::Encode(friendId));
}

engine::Routine LoginForm::OpenMyPage() {
  std::string query, friendId;
  co_await MakeAccountQuery(query);
  if (query.empty()) co_return;
  // The same token as for the login page, but under another error code, so the message tells which
  // page failed.
  co_await EncryptOwnFriendId(friendId, NuvraAccount::ENC_FRIID_ERR_02);
  if (friendId.empty()) co_return;
  flgLogin = true;
  AccountPages::Open(Config::NUVRA_ACOUNT_SERVER + "mypage.php" + query + "&keyword3=" + URLEncoder::Encode(friendId));
}

// Leaves flgLogin alone, so a visit to this page doesn't show in isOpenLoginPage.
engine::Routine LoginForm::OpenFriendSearch() {
  std::string query;
  co_await MakeAccountQuery(query);
  if (!query.empty()) AccountPages::Open(Config::NUVRA_ACOUNT_SERVER + "friend_find.php" + query);
}
