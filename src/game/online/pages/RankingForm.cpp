/*
 * Opens ranking pages in which the player and the product are named by encrypted keywords, and
 * registers scores with the server. DoProcRanking starts one routine for each request, and the
 * button reaches it through OnTouchEvent with the values of its last drawing. The routines wait
 * for each encryption in turn and give up when a result stays empty. SetRankData leaves the
 * server's answer in ret_, from which SetAndViewRankData builds the address of the result page.
 */
#include "game/online/pages/RankingForm.h"

#include "engine/Player.h"
#include "framework/app/IApplication.h"
#include "framework/app/services/Nuvralib.h"
#include "framework/forms/touch/TouchEvent.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/URLEncoder.h"
#include "framework/service/NuvraAccount.h"
#include "game/online/pages/AccountPages.h"
#include "game/online/pages/LoginForm.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/IconButton.h"

namespace {

// Judges the text as it comes, before SetRankData takes out the commas.
bool IsScoreToRegister(const std::string& value) { return !value.empty() && value != "0"; }

engine::Routine EncryptLinkedAccount(std::string& token, const char* errorCode) {
  return AccountPages::Encrypt(token, LoginForm::GetUsrObjId(), NuvraAccount::ENC_KEY_3, errorCode);
}

}  // namespace

void RankingForm::DoProcRanking(int proc, const std::string& type, const std::string& value) {
  engine::Player& player = engine::Player::Get();
  const std::string pid = std::to_string(Config::PID);
  switch (proc) {
    case PROC_TYPE_OPEN:
      // The routines take their strings by value, since they go on after this call has returned
      // and its references may be gone.
      return player.StartRoutine(OpenRankPage(type, pid));
    case PROC_TYPE_SET:
      return player.StartRoutine(SetRankData(value, type, pid));
    case PROC_TYPE_SET_VIEW:
      return player.StartRoutine(SetAndViewRankData(value, type, pid));
    case PROC_TYPE_SET_OPEN:
      return player.StartRoutine(SetAndOpenRankData(value, type, pid));
  }
}

// The button

void RankingForm::DrawButton(Graphics& g, int x, int y, int type, const std::string& value, int proc) {
  // A touch event brings only the button's id and value, so the data of the latest DrawButton is
  // kept for it.
  value_ = value;
  type_ = std::to_string(type);
  proc_ = proc;
  if (Nuvralib::resource) IconButton::Draw(g, *Nuvralib::Ranking(), x, y, BUTTON_VALUE);
}

bool RankingForm::OnTouchEvent(const TouchEvent& e) {
  if (e.component->id != GameView::ID_DLGSEL || e.component->value != BUTTON_VALUE) return true;
  if (e.type == TouchEvent::TYPE_UP) DoProcRanking(proc_, type_, value_);
  // False for every event on the button, though only the release starts anything.
  return false;
}

// The pages

engine::Routine RankingForm::OpenRankPage(std::string type, std::string pid) {
  std::string product, user;
  co_await AccountPages::Encrypt(product, pid, NuvraAccount::ENC_KEY_1, ENC_PID_ERR_02);
  if (product.empty()) co_return;
  // A login is optional here: without one the page opens with an empty keyword2.
  if (LoginForm::IsLogined()) {
    co_await EncryptLinkedAccount(user, ENC_USRID_ERR_02);
    if (user.empty()) co_return;
  }
  AccountPages::Open(Config::NUVRA_ACOUNT_SERVER + "ranking.php?keyword1=" + URLEncoder::Encode(product) +
                     "&keyword2=" + URLEncoder::Encode(user) + "&keyword3=" + type);
}

engine::Routine RankingForm::OpenAllRankPage() {
  std::string user;
  if (LoginForm::IsLogined()) {
    co_await EncryptLinkedAccount(user, ENC_USRID_ERR_03);
    if (user.empty()) co_return;
  }
  AccountPages::Open(Config::NUVRA_ACOUNT_SERVER + "scoreRanking.php?keyword=" + URLEncoder::Encode(user));
}

engine::Routine RankingForm::SetRankData(std::string value, std::string type, std::string pid) {
  if (const bool isLinked = LoginForm::IsLogined(); !isLinked || !IsScoreToRegister(value)) {
    Log::Info(isLinked ? "登録するランキングデータがありません。"
                       : "ランキング登録にはヌブラアカウント連携が必要です。");
    co_return;
  }
  std::string product, user;
  co_await AccountPages::Encrypt(product, pid, NuvraAccount::ENC_KEY_2, ENC_PID_ERR_01);
  if (product.empty()) co_return;
  co_await EncryptLinkedAccount(user, ENC_USRID_ERR_01);
  if (user.empty()) co_return;

  // A score shown as "1,234" is sent as "1234".
  std::erase(value, ',');
  const std::vector<std::string> fields = {product, user, type, value};
  co_await IApplication::DoProcOnSrv(Config::NUMB_SERVER + "ranking/accessRankData.php", fields);
  // Kept beyond this routine, because SetAndViewRankData reads it once its wait is over.
  ret_ = IApplication::GetRetOfSrvProc();
  if (ret_.empty()) AccountPages::ShowError(ENC_RET_ERR_01);
}

engine::Routine RankingForm::SetAndViewRankData(std::string value, std::string type, std::string pid) {
  if (!LoginForm::IsLogined()) co_return;
  if (IsScoreToRegister(value)) co_await SetRankData(value, type, pid);
  // Without an answer from a registration there is no result to show.
  if (ret_.empty()) co_return;
  // Answer and score are encrypted as one text: "abc" and "1200" give "abc#1200".
  ret_ += "#" + value;
  std::string registration;
  co_await AccountPages::Encrypt(registration, ret_, NuvraAccount::ENC_KEY_4, ENC_RET_ERR_02);
  if (registration.empty()) co_return;
  AccountPages::Open(Config::NUVRA_ACOUNT_SERVER + "retSetRanking.php?keyword=" + URLEncoder::Encode(registration));
  // Once shown, the answer must go, or a later call that registers nothing would show it again.
  ret_.clear();
}

engine::Routine RankingForm::SetAndOpenRankData(std::string value, std::string type, std::string pid) {
  if (LoginForm::IsLogined() && IsScoreToRegister(value)) {
    // Started as a routine of its own and not awaited, so the page opens without waiting for the
    // server's answer. It opens even when there is nothing to register.
    engine::Player::Get().StartRoutine(SetRankData(value, type, pid));
  }
  co_await OpenRankPage(type, pid);
}
