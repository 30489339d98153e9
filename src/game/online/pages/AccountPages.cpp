#include "game/online/pages/AccountPages.h"

#include <optional>

#include "framework/app/IApplication.h"
#include "game/subforms/Screen.h"

engine::Routine AccountPages::Encrypt(std::string& token, std::string value, const char* kind, const char* errorCode) {
  const std::vector<std::string> fields = {value, kind};
  co_await IApplication::DoProcOnSrv(Config::NUMB_SERVER + "getEncKeyOpenSSL.php", fields);
  token = IApplication::GetRetOfSrvProc();
  if (token.empty()) ShowError(errorCode);
}

void AccountPages::ShowError(const char* errorCode) {
  const std::string message = MyFormBase::LT("サーバーエラーが発生しました。") + "\n(" + errorCode + ")";
  FormManager::GetInstance()->Push(SubForm::MakeDialog(message));
}

void AccountPages::Open(const std::string& address) { Canvas::GetInstance().OpenBrowser(address); }

void AccountPages::DrawButton(Graphics& g, Seb& picture, int x, int y, int touchValue) {
  const AbsoluteOriginGuard wholeView(g, 0, 0);
  {
    const bool isHeld = GameView::GetInstance()->CheckTouch(GameView::ID_DLGSEL, touchValue);
    std::optional<BlendModeGuard> light;
    if (isHeld) light.emplace(g, Graphics::BLEND_COLOR, Graphics::GetColorOfRGB(255, 255, 255, 128));
    const float scale = isHeld ? 0.55f : 0.5f;
    const MatrixGuard scaled(g, Matrix::Scale(scale, scale));
    picture.Draw(g, x, y);
  }
  const Rect bounds = picture.GetBRect();
  GameView::AddTouch(g, GameView::ID_DLGSEL, x + bounds.X / 2, y + bounds.Y / 2, bounds.Width / 2, bounds.Height / 2,
                     touchValue);
}
