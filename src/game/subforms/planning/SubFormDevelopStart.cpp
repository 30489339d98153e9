/*
 * Shows a row of staff figures above a message that is uncovered from the top, one pixel row per
 * update, and then moves the company into planning. Updating advances the figures and the count of
 * uncovered rows, and drawing only reads them. A press while the message is still growing
 * completes it; a press once it is complete closes the forms and starts planning.
 */
#include "game/data/tables/events/EventIds.h"
#include "game/model/company/Player.h"
#include "game/screens/MenuForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/planning/PlanningBoxes.h"
#include "game/subforms/widgets/Balloons.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResEvent.h"
#include "resources/ResHuman.h"

/// The staff cheer for the new title; confirming sets them planning.
class SubFormDevelopStart final : public SubForm {
 public:
  explicit SubFormDevelopStart(Room* room) : SubForm(TYPE_DEVELOP_START), room_(room) {}

 private:
  static constexpr int FIGURES_NUM = 8;
  // A skip sets the frame to 40, ten short of the cheer, so the cheer and both balloons still
  // follow it in order.
  static constexpr int SKIP_FRAME = 40, CHEER_FRAME = 50, SECOND_BALLOON_FRAME = 70;
  static constexpr int WIDTH = 230, MESSAGE_Y = 113, MESSAGE_H = 48;
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

  void InitMode() override { InitDevelopStart(); }
  void UpdateMode() override { UpdateDevelopStart(); }
  void DrawMode(Graphics& g) override { DrawDevelopStart(g); }

  void InitDevelopStart() {
    revealed_ = 0;
    figures_.clear();
    for (int i = 0; i < FIGURES_NUM; ++i) AddRandomFigure(figures_, room_, 0, 0, RESHUMAN_SEB_WAIT_DOWN);
    LineUpFigures(figures_, 30, 20, 100);
    SetEvent(EVENT_TYPE_SAD);
  }

  void UpdateDevelopStart() {
    // The sprites change on the one update where the frame equals 50, so nothing may set `frame_`
    // past that value beforehand.
    if (frame_ == CHEER_FRAME) ChangeFigureSprites(figures_, RESHUMAN_SEB_EIEIO_DOWN, RESHUMAN_SEB_EIEIO_RIGHT);
    AdvanceFigures(figures_);
    // This runs before the press is looked at, so on the update that uncovers row 48 a press
    // already confirms instead of skipping.
    revealed_ = std::min(revealed_ + 1, MESSAGE_H);
    if (!TakeNextPress(revealed_ == MESSAGE_H)) return;
    if (revealed_ == MESSAGE_H) return StartPlanning();
    revealed_ = MESSAGE_H;
    frame_ = SKIP_FRAME;
  }

  void StartPlanning() {
    // The old proposals go before planning starts, and the autosave is reserved after both, so
    // that it concerns the new state.
    apdat_->RemoveAllSubForms(false);
    apdat_->player_->RemoveAllProposals();
    apdat_->player_->StartPlanning();
    apdat_->ReserveAutoSave();
    formMan_->menuForm_->SelectDevelopMenu();
    StartEvent(EventIds::EV_FIRST_PLAN_COMPLETE);
  }

  void DrawDevelopStart(Graphics& g) {
    AppData::SetOffsetPosCenter(g, WIDTH, MESSAGE_Y + MESSAGE_H);
    AppData::DrawInfoBar(g, 0, 0, WIDTH, 23);
    g.DrawString(LT("開発スタート!"), WIDTH / 2, 11, CENTERED, AppData::DEF_COLOR_WHITE);
    resEvents_->DrawSeb(g, 5, 27, RESEVENT_SEB_STAGE);
    DrawBalloons(g);
    DrawFigures(g, figures_);
    GameView::AddTouch(GameView::ID_DLGCMD);

    AppData::DrawInfoBar(g, 0, MESSAGE_Y, WIDTH, MESSAGE_H);
    DrawNextMark(g, WIDTH, MESSAGE_Y + MESSAGE_H);
    // The clip grows downwards: at 24 rows the upper half of the message shows, at 48 the whole.
    // It lasts until the method returns, so anything that must not be cut has to be drawn above
    // it.
    const ClipGuard clip(g, 0, MESSAGE_Y, WIDTH, revealed_);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    Lib::DrawString2(g, LT("しばらくすると\n企画書が到着します。"), 0, MESSAGE_Y, WIDTH, MESSAGE_H, CENTERED, 5);
  }

  void DrawBalloons(Graphics& g) const {
    const int bob = GetBalloonBob(frame_);
    if (frame_ > CHEER_FRAME) {
      // The saved number of games plus one is shown, so a saved 4 reads as 5.
      DrawFukidashi3(g, LT("<0>作目", apdat_->save_->ints[AppData::SAVEI_GAMES_NUM] + 1), 31, 82 + bob, -13,
                     Graphics::ANCHOR_CENTER, Graphics::FLIP_HORIZONTAL, 32);
    }
    if (frame_ > SECOND_BALLOON_FRAME) {
      DrawFukidashi3(g, LT("がんばろう!"), 139, 78 + bob, -10, Graphics::ANCHOR_CENTER, Graphics::FLIP_NONE, 52);
    }
  }

  Room* const room_;
  Figures figures_;
  int revealed_ = 0;  // rows of the message
};

Ref<SubForm> SubFormFactories::CreateDevelopStart(Room* room) { return New<SubFormDevelopStart>(room); }
