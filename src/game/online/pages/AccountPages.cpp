/*
 * Exchanges values for tokens at the service, shows errors with their code and opens addresses in
 * the browser.
 */
#include "game/online/pages/AccountPages.h"

#include "framework/app/IApplication.h"
#include "game/subforms/Screen.h"

// `token` is written after a suspension, so the caller's string has to live until the routine
// ends.
engine::Routine AccountPages::Encrypt(std::string& token, std::string value, const char* kind, const char* errorCode) {
  const std::vector<std::string> fields = {value, kind};
  co_await IApplication::DoProcOnSrv(Config::NUMB_SERVER + "getEncKeyOpenSSL.php", fields);
  token = IApplication::GetRetOfSrvProc();
  // Emptiness is the only sign of failure, and callers stop on it.
  if (token.empty()) ShowError(errorCode);
}

void AccountPages::ShowError(const char* errorCode) {
  const std::string message = MyFormBase::LT("サーバーエラーが発生しました。") + "\n(" + errorCode + ")";
  FormManager::GetInstance()->Push(SubForm::MakeDialog(message));
}

void AccountPages::Open(const std::string& address) { Canvas::GetInstance().OpenBrowser(address); }
