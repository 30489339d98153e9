/*
 * Plays a scene in which eight figures picked from a room start to cheer, while a text with the
 * required time is uncovered. revealFrame_ drives the text and stops at its limit; frame_ times
 * the cheer and the speech bubble. Once the text is complete, a press removes the sub forms and
 * sends the menu back to its development page.
 */
#include "game/model/projects/Reinforce.h"
#include "game/screens/MenuForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/ideas/Reinforcing.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResCom.h"
#include "resources/ResEvent.h"
#include "resources/ResHuman.h"

/// The team cheers as a reinforcement begins; then all menus close.
class SubFormReinforceStart final : public SubForm {
 public:
  SubFormReinforceStart(Ref<Reinforce> reinforce, Room* room)
      : SubForm(TYPE_REINFORCE_START), reinforce_(std::move(reinforce)), room_(room) {}

 private:
  static constexpr int FIGURES_NUM = 8, CHEER_FRAME = 40;
  static constexpr int WIDTH = 230, TEXT_Y = 113, TEXT_H = 49;
  static constexpr int CENTRED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

  void InitMode() override {
    text_ = DescribeReinforceTime(reinforce_->GetRequiredTime(), "あと<0>時間ほどで\n強化は完了します。",
                                  "あと<0>時間<1>分ほどで\n強化は完了します。");
    SetEvent(EVENT_TYPE_SAD);
    // The position 0, 0 is provisional: LineUpFigures places the team once all figures are in it.
    for (int i = 0; i < FIGURES_NUM; ++i) AddRandomFigure(team_, room_, 0, 0, RESHUMAN_SEB_WAIT_DOWN);
    LineUpFigures(team_, 30, 20, 100);
  }

  void UpdateMode() override {
    // Testing for equality switches the sprites at one frame only, instead of setting them again
    // on each later update.
    if (frame_ == CHEER_FRAME) ChangeFigureSprites(team_, RESHUMAN_SEB_EIEIO_DOWN, RESHUMAN_SEB_EIEIO_RIGHT);
    AdvanceFigures(team_);
    // Uses the count before it is raised. At 40 the text has its full height, and in that same
    // update the counter passes the limit and a press is accepted.
    revealedHeight_ = Graph::Easing(0, TEXT_H, CHEER_FRAME, revealFrame_, 0);
    if (++revealFrame_ <= CHEER_FRAME) return;
    revealFrame_ = CHEER_FRAME;
    if (!TakeNextPress()) return;
    apdat_->RemoveAllSubForms(false);
    formMan_->menuForm_->SelectDevelopMenu();
  }

  void DrawMode(Graphics& g) override {
    AppData::SetOffsetPosCenter(g, WIDTH, TEXT_Y + TEXT_H);
    AppData::DrawInfoBar(g, 0, 0, WIDTH, 23);
    g.DrawString(LT("強化スタート"), WIDTH / 2, 11, CENTRED, AppData::DEF_COLOR_WHITE);
    resEvents_->DrawSeb(g, 5, 27, RESEVENT_SEB_STAGE);
    DrawFigures(g, team_, -1);
    if (frame_ > CHEER_FRAME) {
      g.SetColor(AppData::DEF_COLOR_BLACK);
      // Integer division makes the bubble bob by one pixel every ten frames: y is 79 in frames 50
      // to 59 and 78 in frames 60 to 69.
      AppData::DrawFukidashiStr(g, LT("がんばろう!"), 139, 78 + frame_ / 10 % 2);
    }
    DrawMessage(g);
    // The mark and the touch area wait for the same limit as UpdateMode, so the player is invited
    // to press only when a press counts.
    if (revealFrame_ < CHEER_FRAME) return;
    DrawNextMark(g, 218, 153, RESCOM_SEB_PUSH);
    GameView::AddTouch(GameView::ID_DLGCMD);
  }

  void DrawMessage(Graphics& g) const {
    AppData::DrawInfoBar(g, 0, TEXT_Y, WIDTH, TEXT_H);
    const ClipGuard revealed(g, 0, TEXT_Y, WIDTH, revealedHeight_);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    Lib::DrawString2(g, text_, 0, TEXT_Y, WIDTH, TEXT_H, CENTRED, 5);
  }

  const Ref<Reinforce> reinforce_;
  Room* const room_;
  Figures team_;
  std::string text_;
  int revealFrame_ = 0, revealedHeight_ = 0;
};

Ref<SubForm> SubFormFactories::CreateReinforceStart(const Ref<Reinforce>& reinforce, Room* room) {
  return New<SubFormReinforceStart>(reinforce, room);
}
