#include "framework/runtime/Config.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/PlainMessage.h"

/// A message whose Yes opens our site. It is answered with keys; the opener sets the soft labels.
class SubFormNoMymenu final : public SubForm {
 public:
  explicit SubFormNoMymenu(std::string_view text) : SubForm(TYPE_NO_MYMENU), text_(text) {}

 private:
  void UpdateMode() override { UpdateNoMymenu(); }
  void DrawMode(Graphics& g) override { DrawNoMymenu(g); }

  void UpdateNoMymenu() {
    if (canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT) || canvas_->CheckKeyRepeat(Canvas::KEY_LEFT)) {
      select_ = select_ == AppData::YES ? AppData::NO : AppData::YES;
    }
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      if (select_ == AppData::YES && !Config::URL_SITE.empty()) canvas_->OpenBrowser(Config::URL_SITE);
      Pop(select_);
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop(AppData::NO);
    }
  }

  void DrawNoMymenu(Graphics& g) const {
    DrawPlainMessage(g, text_);
    DrawCaptionRow(g, {LT("はい"), LT("いいえ")}, select_);
  }

  const std::string text_;
};

Ref<SubForm> SubFormFactories::CreateNoMymenu(std::string_view text) { return New<SubFormNoMymenu>(text); }
Ref<SubForm> NewSubFormNoMymenu() { return SubForm::CreateNoMymenu(""); }
