/*
 * Darkens the screen, then shows a notice whose text depends on the step that ended, and closes at
 * the next press.
 */
#include "game/subforms/Screen.h"

/// The notice that a step of the development has run out of time.
class SubFormTimeout final : public SubForm {
 public:
  explicit SubFormTimeout(bool isDebug) : SubForm(TYPE_TIMEOUT), isDebugStep_(isDebug) {}

 private:
  static constexpr int FADE_FRAMES = 10, BAR_W = 240, BAR_H = 48;

  void InitMode() override { InitTimeout(); }
  void UpdateMode() override { UpdateTimeout(); }
  void DrawMode(Graphics& g) override { DrawTimeout(g); }

  void InitTimeout() {
    veilAlpha_ = fadeFrame_ = 0;
    // The debugging step announces its end, any other the move to the next step.
    text_ = LT(isDebugStep_ ? "〆切…\nデバッグを終了します" : "〆切…\n次のｽﾃｯﾌﾟへ進みます");
  }

  void UpdateTimeout() {
    formMan_->DrawAllForms();
    veilAlpha_ = Graph::Easing(0, 128, FADE_FRAMES, fadeFrame_, 80);
    // Presses count from the eleventh update on. The counter is then held at 10, so the veil stays
    // at 128 and each later update gets past this test again.
    if (++fadeFrame_ <= FADE_FRAMES) return;
    fadeFrame_ = FADE_FRAMES;
    if (TakeNextPress()) Pop();
  }

  void DrawTimeout(Graphics& g) {
    Lib::FillView(g, Lib::BLACK, veilAlpha_);
    GameView::AddTouch(GameView::ID_DLGCMD);
    // The notice waits for the full fade, although the touch area is already registered.
    if (fadeFrame_ < FADE_FRAMES) return;
    const OriginGuard bar(g, (VIEW_W - BAR_W) / 2, (VIEW_H - BAR_H) / 2);
    AppData::DrawNoticeBar(g, 0, 0, BAR_W, BAR_H);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    Lib::DrawString2(g, text_, 0, 0, BAR_W, BAR_H, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, 5);
    DrawNextMark(g, BAR_W, BAR_H);
  }

  const bool isDebugStep_;
  int veilAlpha_ = 0, fadeFrame_ = 0;
  std::string text_;
};

Ref<SubForm> SubFormFactories::CreateTimeout(bool isDebug) { return New<SubFormTimeout>(isDebug); }
