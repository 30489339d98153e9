#include "framework/service/NuvraAccount.h"

#include <random>

#include "base/Finally.h"
#include "engine/Player.h"
#include "framework/app/IApplication.h"
#include "framework/app/services/Links.h"
#include "framework/io/storage/PlayerPrefs.h"
#include "framework/language/Language.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/text/URLEncoder.h"
#include "framework/service/Http.h"

// Whoever knows the key is the device, so it comes from the system's secure source.
std::string NuvraAccount::MakeKey() {
  constexpr std::size_t digits = 12;
  std::random_device source("/dev/urandom");
  std::string key;
  while (key.size() < digits) key += "0123456789abcdef"[source() % 16];
  return key;
}

std::string NuvraAccount::Key() {
  if (PlayerPrefs::GetString(PREF_KEY).empty()) {
    PlayerPrefs::SetString(PREF_KEY, MakeKey());
    PlayerPrefs::Save();  // the program may end while the player links this key in the browser
  }
  return PlayerPrefs::GetString(PREF_KEY);
}

std::string NuvraAccount::UserObjectId() {
  return Host::Get().AskOnUiThread([] {
    if (!userObjectId_) userObjectId_ = PlayerPrefs::GetString(PREF_USROBJID);
    return *userObjectId_;
  });
}

bool NuvraAccount::OpenLoginPage() {
  constexpr int pollMillis = 100;
  if (Host::Get().CheckUiThread()) throw InvalidOperationException("UIスレッドからは開けません");
  error_ = nullptr;
  IsOpendLoginPage = true;
  Host::Get().RunOnUiThread([] { engine::Player::Get().StartRoutine(OpenLoginPageCoroutine()); }, true);
  while (IsOpendLoginPage) JThread::Sleep(pollMillis);
  if (error_) std::rethrow_exception(error_);
  return IsLogined();
}

engine::Routine NuvraAccount::OpenLoginPageCoroutine() {
  try {
    const std::string key = Key();
    const std::vector<std::string> fields = {std::to_string(Config::PID), ENC_KEY_0};
    co_await IApplication::DoProcOnSrv(Config::NUMB_SERVER + "getEncKeyOpenSSL.php", fields);
    const std::string product = IApplication::GetRetOfSrvProc();
    if (product.empty()) {
      throw Exception(Language::LT("サーバーエラーが発生しました。") + "\n(" + ENC_PID_ERR_01 + ")");
    }
    const std::string query = "keyword1=" + URLEncoder::Encode(product) + "&keyword2=" + key;
    Links::Open(Http::GetHttpsUrl(Config::NUMB_SERVER + "html/login.html?" + query));
  } catch (...) {
    error_ = std::current_exception();  // OpenLoginPage throws it
    IsOpendLoginPage = false;
  }
}

void NuvraAccount::UpdateUserObjectId() { engine::Player::Get().StartRoutine(UpdUsrObjIdFromSrv()); }

engine::Routine NuvraAccount::UpdUsrObjIdFromSrv() {
  const Finally<void (*)()> end([] { IsOpendLoginPage = false; });
  const std::vector<std::string> fields = {Key()};
  co_await IApplication::DoProcOnSrv(Config::NUMB_SERVER + "getUsrObjId.php", fields);
  const std::string id = IApplication::GetRetOfSrvProc();
  if (id.empty()) co_return;
  userObjectId_ = id;
  PlayerPrefs::SetString(PREF_USROBJID, id);
  PlayerPrefs::Save();
}
