/*
 * Saves the game behind a warning banner. The save blocks the update it runs in, so isAnnounced_
 * spreads the work over two updates: the first just logs, which lets the banner be drawn, and the
 * second saves and closes.
 */
#include "game/subforms/Screen.h"
#include "resources/ResCom.h"

/// Shows a banner for one frame, saves the game and closes.
class SubFormAutoSave final : public SubForm {
 public:
  SubFormAutoSave() : SubForm(TYPE_AUTO_SAVE) {}

 private:
  // Half of the 165 wide box, rounded down. Shifting the origin left by it centres the banner on
  // the screen.
  static constexpr int CENTER_X = 82;

  void UpdateMode() override { UpdateAutoSave(); }
  void DrawMode(Graphics& g) override { DrawAutoSave(g); }

  void UpdateAutoSave() {
    if (!std::exchange(isAnnounced_, true)) return Lib::Log("オートセーブ開始");
    apdat_->SaveOrTell();
    Lib::Log("オートセーブ完了");
    Pop();
  }

  void DrawAutoSave(Graphics& g) const {
    g.SetOrigin(VIEW_W / 2 - CENTER_X, VIEW_H - 94);
    apdat_->resCom_->DrawSebAnchor(g, CENTER_X, 0, RESCOM_SEB_AUTO_SAVE, Graphics::ANCHOR_CENTER);
    Lib::FillGradationRect2(g, 0, 15, 165, 40, AppData::Rgb(44, 174, 255), AppData::Rgb(0, 103, 173),
                            AppData::Rgb(0, 70, 114));
    const FontGuard small(g, 9);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawString(LT("※ｹﾞｰﾑを終了しないで下さい。"), CENTER_X, 26, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    g.DrawString(LT("ﾃﾞｰﾀが破損する場合があります。"), CENTER_X, 43, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
  }

  bool isAnnounced_ = false;
};

Ref<SubForm> NewSubFormAutoSave() { return New<SubFormAutoSave>(); }
