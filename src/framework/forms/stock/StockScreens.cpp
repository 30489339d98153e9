/*
 * Fills the callable slots of StockScreens and GraphicsFont with code that builds or starts stock
 * forms, so a caller needs the slot but not the form's header. Each StockScreens slot makes a new
 * form per call and returns it to the caller. The slots get their values during static
 * initialization, whose order across source files isn't fixed, so a static initializer elsewhere
 * must not count on them.
 */
#include "framework/app/dialogs/StockScreens.h"

#include <utility>

#include "framework/forms/stock/DialogForm.h"
#include "framework/forms/stock/GameoverForm.h"
#include "framework/forms/stock/GraphicsFontForm.h"
#include "framework/forms/stock/LanguageSelectForm.h"
#include "framework/forms/stock/ReviewForm.h"
#include "framework/forms/stock/TrophyManagementForm.h"

// How the layers below the forms open these screens.

StockScreens::Dialog StockScreens::dialog = [](int kind, const std::string& title, const std::string& text,
                                               const std::optional<std::string>& buttons,
                                               std::function<void(int)> onFinish) {
  const Ref<DialogForm> form = New<DialogForm>(kind, title, text, buttons);
  // Set before the form is handed out, so no caller gets a dialog that still lacks its callback.
  form->onFinish_ = std::move(onFinish);
  return form;
};

std::function<Ref<FormBase>()> StockScreens::gameover = [] { return New<GameoverForm>(); };

std::function<Ref<FormBase>()> StockScreens::trophyManagement = [] { return New<TrophyManagementForm>(); };

StockScreens::Review StockScreens::review = [](int width, int height, bool fadeIn) {
  const Ref<ReviewForm> form = New<ReviewForm>(width, height);
  if (fadeIn) form->FadeIn();
  return form;
};

StockScreens::LanguageSelect StockScreens::languageSelect = [](const std::vector<std::string>& languages, int index,
                                                               const std::string& customPackLocation,
                                                               Ref<LanguageSelectForm::Results> results) {
  return New<LanguageSelectForm>(languages, index, customPackLocation, std::move(results));
};

std::function<void()> GraphicsFont::showGenerator_ = GraphicsFontForm::Start;
