/*
 * Announces a gift on a green strip in two steps: a headline that slides in, then a message. A
 * press leads from the first to the second and from there closes the screen. Both steps share
 * stepFrame_, which times the slide and holds back presses; the gift itself is not touched here.
 */
#include "game/data/tables/events/TalkData.h"
#include "game/model/company/Player.h"
#include "game/subforms/Screen.h"
#include "game/subforms/friends/SubForm2.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResCom.h"
#include "resources/ResGame.h"

/// Announces a gift, which the company already has.
class SubFormGiftGet final : public SubForm2 {
 public:
  SubFormGiftGet() : SubForm2(TYPE_GIFT_GET) {}

 private:
  enum Step { GIFT_GET_STEP_SLIDE, GIFT_GET_STEP_MESSAGE };
  static constexpr int STEP_FRAMES = 20, PANEL_W = 240;
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

  void UpdateMode() override {
    // The first 20 updates of a step return before TakeNextPress is asked, so the 21st is the
    // first that can react. Setting the counter back to 20 then keeps the easing at its end and
    // lets every later update get through.
    if (++stepFrame_ <= STEP_FRAMES) return;
    stepFrame_ = STEP_FRAMES;
    if (!TakeNextPress()) return;
    if (processStep_ == GIFT_GET_STEP_MESSAGE) {
      Pop();
      return;
    }
    processStep_ = GIFT_GET_STEP_MESSAGE;
    // Restarting the counter makes the message, too, stay for 20 updates before a press can close
    // it.
    stepFrame_ = 0;
  }

  void DrawMode(Graphics& g) override {
    const bool isSliding = processStep_ == GIFT_GET_STEP_SLIDE;
    AppData::SetOffsetPosCenter(g, PANEL_W, 66);
    for (const int y : {0, 60}) g.FillRect(0, y, PANEL_W, 5, AppData::Rgb(183, 255, 162));
    g.FillRect(0, 5, PANEL_W, 56, AppData::Rgb(34, 218, 18));

    // Moves what is drawn after it, figures included, from 240 to 0, while the strip above stays
    // in place. The message step uses 0 at once, as its restarted counter would otherwise repeat
    // the slide.
    const OriginGuard slide(g, isSliding ? Graph::Easing(PANEL_W, 0, STEP_FRAMES, stepFrame_, 80) : 0, 0);
    DrawBox2(g, 18, 6, 204, 54, AppData::Rgb(190, 228, 255), AppData::Rgb(254, 254, 255), AppData::Rgb(177, 255, 142));
    isSliding ? DrawHeadline(g) : DrawMessage(g);
    DrawNextMark(g, 211, 51, RESCOM_SEB_PUSHBLINK_2);
    apdat_->player_->DrawAvatar(g, 10, 64);
    DrawTalkChara(g, 230, 64, TalkData::TYPE_OPERATOR, 0, 0);
    GameView::AddTouch(GameView::ID_DLGCMD);
  }

  void DrawHeadline(Graphics& g) const {
    g.DrawRect2(51, 22, 24, 26, AppData::Rgb(51, 84, 31));
    apdat_->resGame_->DrawSeb(g, 53, 24, RESGAME_SEB_GIFT_STATE, 0);
    const FontGuard large(g, 18);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawStringBold(LT("ギフトゲット!"), 134, 33, AppData::Rgb(24, 64, 7), CENTERED);
  }

  static void DrawMessage(Graphics& g) {
    g.SetColor(Graphics::BLACK);
    Lib::DrawString2(g, LT("<bo=fefefe>日頃お世話になってる人が\nギフトを送ってくれました!</bo>"), 18, 6, 204, 54,
                     CENTERED, 4);
  }

  Step processStep_ = GIFT_GET_STEP_SLIDE;
  int stepFrame_ = 0;
};

Ref<SubForm> NewSubFormGiftGet() { return New<SubFormGiftGet>(); }
