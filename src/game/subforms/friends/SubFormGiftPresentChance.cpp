/*
 * Plays a two-part opening, first a coloured band and then its text, and waits for a press before
 * it gives way to the gift form. UpdateMode moves one frame counter on and DrawMode works out the
 * positions from it. The flag given to the constructor is only handed on to the next form.
 */
#include "game/subforms/Screen.h"
#include "game/subforms/friends/SubForm2.h"

/// The banner that announces a chance to send a gift, and then gives way to the list of friends.
class SubFormGiftPresentChance final : public SubForm2 {
 public:
  explicit SubFormGiftPresentChance(bool isAfterRankUp)
      : SubForm2(TYPE_GIFT_PRESENT_CHANCE), isAfterRankUp_(isAfterRankUp) {}

 private:
  static constexpr int SLIDE_FRAMES = 10, LAST_FRAME = 2 * SLIDE_FRAMES;  // the band slides in, then its text

  void UpdateMode() override {
    if (++slideFrame_ <= LAST_FRAME) return;
    slideFrame_ = LAST_FRAME;
    if (!TakeNextPress()) return;
    // Below zero before the redraw: at -10 DrawMode leaves the slogan out.
    slideFrame_ = -SLIDE_FRAMES;
    formMan_->DrawAllForms();
    Pop();
    Push(CreateGiftSend(isAfterRankUp_));
  }

  void DrawMode(Graphics& g) override {
    const int x = Graph::Easing(VIEW_W, 0, SLIDE_FRAMES, slideFrame_, 80);
    const int h = Graph::Easing(0, 68, SLIDE_FRAMES, slideFrame_, 80);
    AppData::SetOffsetPosCenter(g, VIEW_W, h);
    // The fill is h - 8 high, so a lower band would give it a negative height. At the full 68 the
    // edge lines lie at 0 and 67, the pale strips at 1 and 64, and the fill covers 4 to 63.
    if (h >= 8) DrawBand(g, x, h);
    if (slideFrame_ > SLIDE_FRAMES) DrawSlogan(g, h / 2);
    DrawNextMark(g, VIEW_W, h);
    GameView::AddTouch(GameView::ID_DLGCMD);
  }

  void DrawBand(Graphics& g, int x, int h) const {
    const RenderModeGuard translucent(g, Graphics::OP_ADD, 192, 63);
    const int w = VIEW_W - x;
    for (const int y : {0, h - 1}) g.FillRect(x, y, w, 1, AppData::Rgb(251, 26, 0));
    for (const int y : {1, h - 4}) g.FillRect(x, y, w, 3, AppData::Rgb(255, 180, 166));
    g.FillRect(x, 4, w, h - 8, AppData::Rgb(255, 93, 77));
  }

  void DrawSlogan(Graphics& g, int y) const {
    // Starts the easing again for the text: frames 11 to 20 count as 1 to 10.
    const auto ease = [&](int from, int to) {
      return Graph::Easing(from, to, SLIDE_FRAMES, slideFrame_ - SLIDE_FRAMES, 80);
    };
    const FontGuard large(g, 24);
    g.SetColor(ease(255, 122), ease(255, 125), ease(255, 37));
    g.DrawStringBold(LT("ギフトチャンス!"), VIEW_W / 2 + ease(VIEW_W, 0), y, AppData::DEF_COLOR_WHITE,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
  }

  const bool isAfterRankUp_;
  int slideFrame_ = 0;
};

Ref<SubForm> SubForm2::CreateGiftPresentChance(bool isAfterDevelop) {
  return New<SubFormGiftPresentChance>(isAfterDevelop);
}
