/*
 * Slides a band with the announcement across a white view, waits for a press, fades to white and
 * hands the same item and company on to the result screen.
 */
#include "game/subforms/Screen.h"
#include "game/subforms/outsourcing/OutsourcingScreen.h"
#include "resources/ResCom.h"

/// The band that announces the result.
class SubFormOutsourcingResultReady final : public OutsourcingScreen {
 public:
  SubFormOutsourcingResultReady(ItemData* ideaPiece, const Ref<FriendCompany>& company)
      : OutsourcingScreen(TYPE_OUTSOURCING_RESULT_READY, ideaPiece, company) {}

 private:
  enum Step : int { OUTSOURCING_RESULT_READY_STEP_SLIDE, OUTSOURCING_RESULT_READY_STEP_FADE_OUT };
  static constexpr int SLIDE_FRAMES = 10, FADE_FRAMES = 10;

  void UpdateMode() override {
    if (processStep_ == OUTSOURCING_RESULT_READY_STEP_SLIDE) {
      slideFrame_ = std::min(slideFrame_ + 1, SLIDE_FRAMES);
      // The order of the test matters: a press is not taken until the band has arrived, so a tap
      // during the slide cannot skip the announcement.
      if (slideFrame_ == SLIDE_FRAMES && TakeNextPress()) processStep_ = OUTSOURCING_RESULT_READY_STEP_FADE_OUT;
    } else if (++fadeFrame_ > FADE_FRAMES) {
      // Leaves first and then pushes, so the result takes this screen's place and does not come to
      // lie on top of it.
      Pop();
      Push(CreateOutsourcingResult(item_, friendCompany_));
    }
  }

  void DrawMode(Graphics& g) override {
    const int x = Graph::Easing(VIEW_W, 0, SLIDE_FRAMES, slideFrame_, 80), y = VIEW_H / 2;
    // The three bars share a centre line and are 68, 66 and 60 high, which leaves an edge of 1
    // pixel and a lighter strip of 3 above and below the middle.
    const int width = VIEW_W + 1;
    Lib::FillView(g, Lib::WHITE);
    g.FillRect(x, y - 34, width, 68, 0xFF9FA331);
    g.FillRect(x, y - 33, width, 66, 0xFFF4FC9C);
    g.FillRect(x, y - 30, width, 60, 0xFFE0E34E);
    const FontGuard large(g, 32);
    g.SetColor(0xFF7A7D25);
    g.DrawStringBold(LT("結果発表!"), x + VIEW_W / 2, y, Graphics::WHITE,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    DrawNextMark(g, VIEW_W - 18, y + 16, RESCOM_SEB_PUSHBLINK_2);
    // Covers the band too. The result screen opens on the same white, so the change between them
    // does not show.
    Lib::FillView(g, Lib::WHITE, Graph::Easing(0, 255, FADE_FRAMES, fadeFrame_, 80));
    GameView::AddTouch(GameView::ID_DLGCMD);
  }

  Step processStep_ = OUTSOURCING_RESULT_READY_STEP_SLIDE;
  int slideFrame_ = 0, fadeFrame_ = 0;
};

Ref<SubForm> SubFormFactories::CreateOutsourcingResultReady(ItemData* ideaPiece,
                                                            const Ref<FriendCompany>& friendCompany) {
  return New<SubFormOutsourcingResultReady>(ideaPiece, friendCompany);
}
