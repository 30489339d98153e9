/*
 * Builds the addresses of the server's scripts and data files, fetches from them, and runs the
 * button that deletes an account. Drawing that button and handling its events both depend on
 * IsAccountDeleteEnable, and they recognise it by the same pair of touch id and value.
 */
#include "framework/app/services/Nuvralib.h"
#include "framework/forms/stock/AccountDeleteForm.h"
#include "framework/forms/touch/TouchEvent.h"
#include "framework/graphics/Graphics.h"
#include "framework/language/Language.h"
#include "framework/runtime/Config.h"
#include "framework/service/Http.h"
#include "framework/service/LocalTransport.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/IconButton.h"
#include "game/store/bonus/InstallForm.h"

namespace {

// The id is GameView's ID_DLGSEL and not the button's own, so only id and value together identify
// the button.
struct AccountButton {
  static constexpr int TOUCH_ID = GameView::ID_DLGSEL, TOUCH_VALUE = 20220808;
  static constexpr int SIZE = 24, TOUCH_SIZE = 30;
};

// Begins with an ampersand, so the script's address must already contain the start of a query.
// Version 212 adds "&ver=212".
std::string WithVersion(const std::string& script) { return script + "&ver=" + std::to_string(AppData::APPLI_VERSION); }

}  // namespace

// An empty value isn't a missing one: "&m=" with an empty value stays "&m=", while without a value
// the whole field disappears. The value is appended as it stands, so it must already be fit for an
// address.
std::string AppData::MakeQuery(std::string_view query, QueryValue param) {
  return param ? std::string(query).append(*param) : "";
}

std::string AppData::CgiRegistScoreURL(QueryValue m, QueryValue s, QueryValue r) {
  return WithVersion(Config::URL_REGIST_SCORE) + MakeQuery("&m=", m) + MakeQuery("&s=", s) + MakeQuery("&r=", r);
}

std::string AppData::CgiRankingURL(QueryValue m, QueryValue r, QueryValue p) {
  return WithVersion(Config::URL_RANKING) + MakeQuery("&m=", m) + MakeQuery("&r=", r) + MakeQuery("&p=", p);
}

std::string AppData::CgiRegistURL(QueryValue cm, QueryValue r) {
  return WithVersion(Config::URL_REGIST) + MakeQuery("&cm=", cm) + MakeQuery("&r=", r);
}

Bytes AppData::CgiRegist(QueryValue cm, QueryValue r) { return Http::Connect(CgiRegistURL(cm, r), std::nullopt, true); }

// The directory "a" and the file "b" give "a/b.dat" below URL_DATA; without a directory it is
// "b.dat".
std::string AppData::PhpDlFileURL(QueryValue dir, std::string_view file) {
  return Config::URL_DATA + (dir ? std::string(*dir) + "/" : "") + std::string(file) + ".dat";
}

std::vector<Bytes> AppData::PhpDlFile(QueryValue dir, std::string_view file) {
  return Http::Connect(PhpDlFileURL(dir, file), std::nullopt, false, true);
}

std::string AppData::GetHttpErrorText() {
  std::string text = Http::GetErrorText();
  // The general advice to check the connection stands in when there is no text for the error.
  return text.empty() ? Language::LT("通信を許可し電波状況\nを確認して下さい") : text;
}

// The resources themselves are packaged with the program: there is nothing to remove.
void AppData::ResourceReDownload() {
  if (Config::APPLI_TYPE == Config::APPLITYPE_SOFTBANK) return;
  // Clears this one bit and leaves the other flags in the same number as they are.
  sysSave_->ints[SYSSAVEI_FLAG] &= ~SYSSAVE_FLAG_RES_DOWNLOADED;
  sysSave_->ints[SYSSAVEI_DLCNT] = 0;
}

bool AppData::OpenBonus() { return formMan_->Push(New<InstallForm>(InstallForm::TYPE_INSTALL_BONUS)); }

bool AppData::HasServer() {
  // Tests the host that this build uses, which is the test host in debug mode.
  return !LocalTransport::IsLocal(Config::DEBUG ? Config::HOST_SERVICE_TEST : Config::HOST_SERVICE);
}

// The service that comes with the game keeps no account anywhere else.
bool AppData::IsAccountDeleteEnable() {
  const bool hasAccounts =
      Config::Platform() == Config::Platforms::Android || Config::Platform() == Config::Platforms::iOS;
  return hasAccounts && HasServer();
}

void AppData::AccountDeleteButton(Graphics& g, int x, int y, int anchor) {
  if (!IsAccountDeleteEnable()) return;
  constexpr int size = AccountButton::SIZE, touchSize = AccountButton::TOUCH_SIZE;
  // At x 100, the centre anchor gives 88, the right one 76, and neither leaves 100. The line below
  // does the same for y.
  x -= anchor & Graphics::ANCHOR_CENTER ? size / 2 : anchor & Graphics::ANCHOR_RIGHT ? size : 0;
  y -= anchor & Graphics::ANCHOR_MIDDLE ? size / 2 : anchor & Graphics::ANCHOR_BOTTOM ? size : 0;

  // Asks for the same id and value that AddTouch registers below; if they differed, the button
  // would never look pressed.
  const bool pressed = GameView::GetInstance()->CheckTouch(AccountButton::TOUCH_ID, AccountButton::TOUCH_VALUE);
  if (Nuvralib::resource) IconButton::DrawPicture(g, *Nuvralib::ButtonStorageDelete(), x, y, pressed);
  GameView::AddTouch(g, AccountButton::TOUCH_ID, x - touchSize / 2, y - touchSize / 2, touchSize, touchSize,
                     AccountButton::TOUCH_VALUE);
}

bool AppData::AccountDeleteEvent(const TouchEvent& e) {
  // Without this test an event could be claimed for a button that isn't drawn.
  if (!IsAccountDeleteEnable()) return false;
  if (e.component->id != AccountButton::TOUCH_ID || e.component->value != AccountButton::TOUCH_VALUE) return false;
  // The form opens on release only, but the button's other events are claimed too.
  if (e.type == TouchEvent::TYPE_UP) {
    formMan_->Push(New<AccountDeleteForm>(AccountDeleteForm::TYPE_GAME_ACCOUNT, "2", std::nullopt, GameView::ID_DLGCMD,
                                          GameView::ID_BUTTON));
  }
  return true;
}
