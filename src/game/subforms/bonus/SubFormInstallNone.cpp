/*
 * Shown by the list screen when the sum of today's coins is below 1: it explains why there is
 * nothing to collect and offers the store page of the table's first app. Select opens that page
 * and leaves this screen in place, and the back key closes it.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/Install.h"
#include "game/subforms/Screen.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/bonus/AppLinks.h"
#include "game/subforms/bonus/InstallBonus.h"
#include "game/subforms/widgets/Boxes.h"

/// Says that none of the apps that bring coins is installed, and recommends the first.
class SubFormInstallNone final : public SubForm {
 public:
  SubFormInstallNone() : SubForm(TYPE_INSTALL_NONE) {}

 private:
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

  void UpdateMode() override { UpdateInstallNone(); }
  void DrawMode(Graphics& g) override { DrawInstallNone(g); }

  void UpdateInstallNone() {
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      // An empty lookup makes select do nothing.
      if (const Install* app = dataMan_->installData_.Find(0)) OpenStorePage(*app);
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    }
  }

  static void DrawInstallNone(Graphics& g) {
    constexpr int BUTTON_COLOR = AppData::Rgb(114, 90, 42);
    AppData::SetOffsetPosCenter(g, 150, 138);
    DrawCard(g, 23, 0, 105, 24);
    DrawInstallBonusDate(g);
    DrawCard(g, 0, 29, 150, 90);
    // The text area is 83 high and ends at 112, where the button begins, so the centred lines keep
    // clear of it.
    TextLayout::Draw(
        g, LT("指定のｹﾞｰﾑが\nｲﾝｽﾄｰﾙされていません。\nまずは無料ｹﾞｰﾑで\n<co=f0a000>コインをゲットしよう!</co>"), 0, 29,
        150, 83, AppData::DEF_COLOR_WHITE, 7, CENTERED);
    // The card reaches down to 119 and the button starts at 112, so the button has to be drawn
    // after the card to cover its lower edge.
    DrawBox(g, 19, 112, 112, 26, BUTTON_COLOR, AppData::Rgb(240, 223, 0));
    g.DrawString(LT("ｵｽｽﾒｹﾞｰﾑを見る"), 75, 125, CENTERED, BUTTON_COLOR);
    // Same rectangle as the button's box; the two have to be moved together.
    GameView::AddTouch(g, GameView::ID_DLGCMD, 19, 112, 112, 26);
  }

  static void DrawCard(Graphics& g, int x, int y, int w, int h) {
    DrawInstallBonusBox(g, x, y, w, h, AppData::Rgb(222, 231, 255), AppData::Rgb(181, 199, 255),
                        AppData::Rgb(41, 89, 173), AppData::Rgb(24, 69, 156));
  }
};

Ref<SubForm> NewSubFormInstallNone() { return New<SubFormInstallNone>(); }
