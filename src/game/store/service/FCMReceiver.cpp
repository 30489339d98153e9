/*
 * Leads push tokens from the kit to the platform and the offer wall. Start asks the kit for its
 * status, and only a usable one gets the token listener through Init; DesktopPush answers that it
 * is missing, so there the path ends in the log. Quit takes the listener away.
 */
#include "game/store/service/FCMReceiver.h"

#include "framework/platform/NuvraPlugin.h"
#include "framework/runtime/Host.h"
#include "framework/service/client/Attempt.h"
#include "game/store/bonus/MyOfferWall.h"

namespace {

struct DesktopPush : IPush {
  std::string PushKey() const override { return ""; }
  void AutoRegister(bool /*enable*/) override {}
  void Check(std::function<void(int)> done) override { done(STATUS_MISSING); }
  void SetOnToken(OnToken /*onToken*/) override {}
};

void LogPush(const std::string& text) { Log::Info("[FCMReceiver (Fenro)] " + text); }

}  // namespace

FCMReceiver* FCMReceiver::GetInstance() {
  static FCMReceiver* const instance = new FCMReceiver;  // the kit's threads may outlive the program's statics
  return instance;
}

FCMReceiver::FCMReceiver() : kit_(New<DesktopPush>()) {}

void FCMReceiver::Start() {
  kit_->AutoRegister(true);
  kit_->Check([this](int status) {
    LogPush("status " + std::to_string(status));
    status == IPush::STATUS_USABLE ? Init() : LogPush("there is no push messaging");
  });
}

void FCMReceiver::Init() {
  // The atomic exchange lets one caller through, even when several threads arrive together; Quit
  // uses the same flag the other way round.
  if (initialized_.exchange(true)) return;
  LogPush("Init");
  kit_->SetOnToken(OnTokenReceived);
}

void FCMReceiver::Quit() {
  if (!initialized_.exchange(false)) return;
  LogPush("Quit");
  kit_->SetOnToken(nullptr);
}

void FCMReceiver::OnTokenReceived(const std::string& token) {
  // The token lets anybody send messages to this device, so it stays out of the log.
  LogPush("登録 ID を受信 (" + std::to_string(token.size()) + " characters)");
  // The token is copied, because the caller's reference may be gone when the UI thread runs this.
  const auto pass = [token] {
    // A failure here must not keep the token from the offer wall.
    service::Attempt("push token", [&] { NuvraPlugin::SetGCMRegistrationId(token); });
    MyOfferWall::GetInstance()->GetKit().SetDeviceToken(token);
  };
  Host::Get().RunOnUiThread(pass, false);
}
