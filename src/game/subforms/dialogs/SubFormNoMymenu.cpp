/*
 * Asks a yes-or-no question and opens the website on Yes; the answer goes back to the opener as
 * the result of Pop.
 */
#include "framework/runtime/Config.h"
#include "game/subforms/Screen.h"
#include "game/subforms/bonus/AppLinks.h"
#include "game/subforms/widgets/DialogBase.h"
#include "game/subforms/widgets/PlainMessage.h"

/// A message whose Yes opens our site. The opener sets the soft labels.
class SubFormNoMymenu final : public SubForm {
 public:
  explicit SubFormNoMymenu(std::string_view text) : SubForm(TYPE_NO_MYMENU), text_(text) {}

 private:
  void UpdateMode() override { UpdateNoMymenu(); }
  void DrawMode(Graphics& g) override { DrawPlainMessage(g, text_, {LT("はい"), LT("いいえ")}, select_); }

  void UpdateNoMymenu() {
    StepDialogButtons(select_, 2);
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      // Without an app page Yes opens nothing, but the form still closes with YES as its result.
      // The soft key below gives NO whichever button is selected.
      if (select_ == AppData::YES && HasAppPage()) canvas_->OpenBrowser(Config::URL_SITE);
      Pop(select_);
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop(AppData::NO);
    }
  }

  const std::string text_;
};

Ref<SubForm> SubFormFactories::CreateNoMymenu(std::string_view text) { return New<SubFormNoMymenu>(text); }
