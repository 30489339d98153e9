/*
 * Shows a help panel with a small two-pose animation on top of the current form. Start pushes it
 * at most once per run, and Update closes it when the screen cursor is switched off or the player
 * presses back or select. Draw fits the panel to narrow screens and leaves out the pictures when
 * the shared images are missing.
 */
#include "framework/forms/stock/ControllerForm.h"

#include <algorithm>
#include <utility>

#include "framework/app/IApplication.h"
#include "framework/app/screen/Canvas.h"
#include "framework/app/services/Nuvralib.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/forms/stock/StockWindow.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/text/TextLayout.h"

namespace {

constexpr const char* CONTROLLER_HELP =
    "<btn=10>ボタンを押すとカーソルモードになります。<br>"
    "<btn=16,1>/<btn=29,0>でカーソルを移動して<br>"
    "<btn=3>/<btn=0>ボタンでタッチしたのと同じ動きをするよ<br>"
    "もう一度、<btn=10>ボタンを押すと元に戻ります。";

}  // namespace

void ControllerForm::Start() {
  FormManagerBase* const manager = IApplication::GetCurrentApp().GetFormManager();
  // The manager is tested first: a call made before there is one leaves disp_ false, so a later
  // call can still open the panel.
  if (manager && !std::exchange(disp_, true)) manager->Push(New<ControllerForm>());
}

bool ControllerForm::Init() {
  LibraryFormBase::Init();
  frame_ = 0;
  SetSoftLabel("", SOFTLABEL_BACK);
  return true;
}

bool ControllerForm::Update() {
  LibraryFormBase::Update();
  frame_ = (frame_ + 1) % FRAME_MAX;
  if (!canvas_->IsScreenCursor() || IsPushSoftLabel(SOFTLABEL_BACK, Canvas::KEY_SELECT)) return Pop();
  return true;
}

void ControllerForm::Draw(Graphics& g) {
  LibraryFormBase::Draw(g);
  const AbsoluteOriginGuard origin(g, 0, 0);
  const Rect screen = stock::GetScreen();
  stock::Darken(g, screen, 128);
  AddTouch(ID_DLGCMD);

  constexpr float panelWidth = 310;
  // Only ever shrinks: a screen 248 wide gives 248 / 310 = 0.8, and one of 310 or more keeps the
  // scale at 1.
  const stock::ShrinkScope shrunk(g, screen, std::min(1.0f, screen.Width / panelWidth));
  const float x = (screen.Width - panelWidth) / 2, y = screen.Height * 0.5f - 85;
  if (Nuvralib::resource) Nuvralib::ScreenCursor()->Draw(g, x, y, 0, Nuvralib::SCREEN_CURSOR_WINDOW);
  TextLayout::Draw(g, LT(CONTROLLER_HELP), x + 24, y + 16, 263, 80, Graphics::GetColorOfRGB(30, 30, 30), 6,
                   Graphics::ANCHOR_DEFAULT);
  if (!Nuvralib::resource) return;

  // Frames 0 to 11 give pose 0 and frames 12 to 23 give pose 1, so both pictures switch together.
  const int pose = frame_ / (FRAME_MAX / 2);
  {
    const MatrixGuard half(g, Matrix::Scale(0.5f, 0.5f));
    Nuvralib::ScreenCursor()->Draw(g, x + 100, y + 120, pose, Nuvralib::SCREEN_CURSOR_FINGER);
  }
  Nuvralib::ScreenCursor()->Draw(g, x + 171, y + 102, pose, Nuvralib::SCREEN_CURSOR_NUVRAKUN_PS4);
}

bool ControllerForm::OnTouchEvent(const TouchEvent& e) {
  if (e.component->id == ID_DLGCMD) OnTouchDlgCmd(e.type, e.component->value, e);
  return false;
}
