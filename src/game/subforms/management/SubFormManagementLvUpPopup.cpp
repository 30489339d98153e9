/*
 * Shows one line of text on an orange bar and closes at the next press, even while the bar is
 * still opening. Each update works out how much of the bar is open, and drawing clips the finished
 * bar to that height, so the text is uncovered rather than stretched.
 */
#include "game/subforms/Screen.h"

/// A bar with a result, which opens from its middle line and waits for a tap.
class SubFormManagementLvUpPopup final : public SubForm {
 public:
  SubFormManagementLvUpPopup(std::string_view text, int textColor)
      : SubForm(TYPE_MANAGEMENT_LVUP_POPUP), text_(text), textColor_(textColor) {}

 private:
  static constexpr int BAR_W = 230, BAR_H = 39, OPEN_FRAMES = 5;

  void InitMode() override { InitManagementLvUpPopup(); }
  void UpdateMode() override { UpdateManagementLvUpPopup(); }
  void DrawMode(Graphics& g) override { DrawManagementLvUpPopup(g); }

  void InitManagementLvUpPopup() {
    barHeight_ = 0;
    apdat_->PlayChime();
  }

  void UpdateManagementLvUpPopup() {
    barHeight_ = Graph::Easing(0, BAR_H, OPEN_FRAMES, openFrame_, 80);
    openFrame_ = std::min(openFrame_ + 1, OPEN_FRAMES);
    if (TakeNextPress()) Pop();
  }

  void DrawManagementLvUpPopup(Graphics& g) const {
    AppData::SetOffsetPosCenter(g, BAR_W, BAR_H, 0, VIEW_H - 28);
    {
      // The clip grows both ways from the middle line at 19. A height of 20 starts at 19 - 10 = 9,
      // and the full 39 at 19 - 19 = 0. The next mark is drawn after this block, so it is not cut.
      const ClipGuard opening(g, 0, BAR_H / 2 - barHeight_ / 2, BAR_W, barHeight_);
      AppData::DrawInfoBar(g, 0, 0, BAR_W, BAR_H, AppData::INFO_BAR_COLOR_ORANGE3);
      g.SetColor(textColor_);
      Lib::DrawString2(g, text_, 0, 0, BAR_W, BAR_H, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, 5);
    }
    DrawNextMark(g, BAR_W, BAR_H);
    GameView::AddTouch(GameView::ID_DLGCMD);
  }

  const std::string text_;
  const int textColor_;
  int barHeight_ = 0, openFrame_ = 0;
};

Ref<SubForm> SubFormFactories::CreateManagementLvUpPopup(std::string_view text, int textColor) {
  return New<SubFormManagementLvUpPopup>(text, textColor);
}
