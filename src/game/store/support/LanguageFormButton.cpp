/*
 * Draws the language button on other screens and handles its touches. Drawing also stores the
 * callback that LanguageForm runs after a switch, so the screen that drew last is the one
 * informed. The touch handler recognizes the button by its value and opens the form.
 */
#include <utility>

#include "framework/app/services/Nuvralib.h"
#include "framework/forms/touch/TouchEvent.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/language/Language.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/runtime/Config.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/IconButton.h"
#include "game/store/support/LanguageForm.h"

// The button that opens the screen. Other screens draw it.

namespace {

constexpr int LANGUAGE_BUTTON_VALUE = 20160614, LANGUAGE_BUTTON_INSET = 20;

/// For developers, once.
void WarnOfPlainTextLayout() {
  static bool warned = false;
  // The exchange comes last, so the one warning isn't used up while the layout is still in order.
  if (!Config::DEBUG || Graphics::IsAutoTextLayout() || std::exchange(warned, true)) return;
  NuvraPlugin::ShowToast(
      "自動テキストレイアウトが無効になっています。\nGraphics.SetAutoTextLayout() を使って有効にする事を推奨します。");
}

}  // namespace

void LanguageForm::DrawButton(Graphics& g, std::function<void()> callback, int anchor) {
  const auto place = [anchor](int length, int middle, int end) {
    // The middle is tested before the far edge. For a length of 240 the result is 120 in the
    // middle, 220 at the far edge and 20 otherwise.
    return anchor & middle ? length / 2 : anchor & end ? length - LANGUAGE_BUTTON_INSET : LANGUAGE_BUTTON_INSET;
  };
  const GameView& view = *GameView::GetInstance();
  DrawButton(g, place(view.GetGameWidth(), Graphics::ANCHOR_CENTER, Graphics::ANCHOR_RIGHT),
             place(view.GetGameHeight(), Graphics::ANCHOR_MIDDLE, Graphics::ANCHOR_BOTTOM), std::move(callback));
}

void LanguageForm::DrawButton(Graphics& g, int x, int y, std::function<void()> callback) {
  if (!Language::IsLanguageSwitch() || !Nuvralib::resource) return;
  callback_ = std::move(callback);

  const AbsoluteOriginGuard origin(g, 0, 0);
  IconButton::Draw(g, *Nuvralib::ButtonLanguage(), x, y, LANGUAGE_BUTTON_VALUE);
  Language::DrawNewLanguage(g, x, y, -1, 8);
  WarnOfPlainTextLayout();
}

bool LanguageForm::OnButtonTouchEvent(const TouchEvent& e) {
  if (e.component->id != GameView::ID_DLGSEL || e.component->value != LANGUAGE_BUTTON_VALUE) return true;
  // Only the release opens the form, but the button's other events are consumed as well.
  if (e.type == TouchEvent::TYPE_UP) FormManager::GetInstance()->Push(New<LanguageForm>());
  return false;
}
