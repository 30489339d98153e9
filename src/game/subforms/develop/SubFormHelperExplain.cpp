/*
 * Shows what one helper can do in a centred panel and closes once the soft label check reports a
 * press; the helper is only read.
 */
#include "game/subforms/Screen.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/develop/HelperWindow.h"
#include "resources/ResCom.h"

/// What a helper who waits in the office can do.
class SubFormHelperExplain final : public SubForm {
 public:
  explicit SubFormHelperExplain(const HelperData* helper) : SubForm(TYPE_HELPER_EXPLAIN), helper_(helper) {}

 private:
  void UpdateMode() override { UpdateHelperExplain(); }
  void DrawMode(Graphics& g) override { DrawHelperExplain(g); }

  void UpdateHelperExplain() {
    CommonSeb(RESCOM_SEB_FINGER_L).Frame();
    if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU, Canvas::KEY_SELECT)) Pop();
  }

  void DrawHelperExplain(Graphics& g) {
    // Places the origin at the corner of a centred 216 by 168 panel, so x 108 below is its middle.
    AppData::SetOffsetPosCenter(g, 216, 168);
    DrawHelperExplainWindow(g, *helper_, frame_, false);
    AppData::DrawInfoBar(g, 0, 114, 216, 23);
    g.DrawString(LT("開発中に呼び出せます"), 108, 125, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE,
                 AppData::DEF_COLOR_WHITE);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    Lib::DrawButton(g, LT("閉じる"), 56, 141, 105);
  }

  // Not owned: it must be non-null and outlive this form, since DrawHelperExplain dereferences it.
  const HelperData* const helper_;
};

Ref<SubForm> SubFormFactories::CreateHelperExplain(HelperData* helper) { return New<SubFormHelperExplain>(helper); }
