/*
 * Plays a short scene in three steps: a panel slides in, the gain in fans appears line by line,
 * and the panel slides out before the screen pops. Each pass advances the figures and then runs
 * the current step, which sets slideX_ or showFrame_ for the drawing. The game form isn't drawn
 * meanwhile: the start of the scene clears its flag and Finish() sets it again.
 */
#include "game/model/company/Player.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/FanBox.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResHuman.h"

/// Two of the staff cheer the fans that an upgrade has won.
class SubFormManagementFanUp final : public SubForm {
 public:
  SubFormManagementFanUp(Fan* fan, int plusNum, Room* room)
      : SubForm(TYPE_MANAGEMENT_FAN_UP), fan_(fan), plusNum_(plusNum), room_(room) {}

  // Undoes the change made in InitManagementFanUp(); without it the game form would stay undrawn
  // after the scene.
  bool Finish() override {
    AppData::GetInstance()->isDrawGameForm_ = true;
    return SubForm::Finish();
  }

 private:
  enum Step { STEP_SLIDE_IN, STEP_SHOW, STEP_SLIDE_OUT };
  static constexpr int FAST_PASSES = 4, SLIDE_FRAMES = 10, SHOW_FRAMES = 40;

  void InitMode() override { InitManagementFanUp(); }
  void UpdateMode() override { UpdateManagementFanUp(); }
  void DrawMode(Graphics& g) override { DrawManagementFanUp(g); }

  void InitManagementFanUp() {
    // A null fan stands for the first segment, so fans_ must not be empty then. The drawing uses
    // fan_ without a check.
    if (!fan_) fan_ = &apdat_->player_->fans_[0];
    figures_ = MakeFigurePair(room_);
    SetEvent(EVENT_TYPE_SAD);
    apdat_->isDrawGameForm_ = false;
  }

  void UpdateManagementFanUp() {
    RunPasses(FAST_PASSES, [this] {
      AdvanceFigures(figures_);
      switch (processStep_) {
        case STEP_SLIDE_IN:
          return SlideIn();
        case STEP_SHOW:
          return Show();
        case STEP_SLIDE_OUT:
          return SlideOut();
      }
    });
  }

  void SlideIn() {
    slideX_ = Graph::Easing(VIEW_W, 0, SLIDE_FRAMES, slideFrame_, 80);
    // The step runs for slideFrame_ 0 to 10, eleven passes, so the panel reaches its end position
    // before the step changes.
    if (++slideFrame_ <= SLIDE_FRAMES) return;
    // SlideOut() counts with the same field and needs it to start at zero.
    slideFrame_ = 0;
    ChangeFigureSprites(figures_, RESHUMAN_SEB_BANZAI_SIMPLE_RIGHT, RESHUMAN_SEB_BANZAI_SIMPLE_DOWN);
    processStep_ = STEP_SHOW;
  }

  void Show() {
    showFrame_ = std::min(showFrame_ + 1, SHOW_FRAMES);
    if (!TakeNextPress(showFrame_ == SHOW_FRAMES)) return;
    // Tested before showFrame_ is raised below. A press at frame 12 thus only jumps to 40 and
    // reveals all the lines, and it takes another one to leave; in the reverse order a single
    // press would do both.
    if (showFrame_ == SHOW_FRAMES) processStep_ = STEP_SLIDE_OUT;
    showFrame_ = SHOW_FRAMES;
  }

  void SlideOut() {
    slideX_ = Graph::Easing(0, -VIEW_W, SLIDE_FRAMES, slideFrame_, -80);
    if (++slideFrame_ > SLIDE_FRAMES) Pop();
  }

  void DrawManagementFanUp(Graphics& g) {
    DrawBackForm(g);
    DrawGetBoxFrame(g, *resEvents_, figures_, slideX_);
    DrawFanBox(g, 20, 15, *fan_);
    DrawLine(g, 6, 19, fan_->GetName());
    DrawLine(g, 16, 36, LT("+<0>人", Comma(plusNum_)));
    DrawLine(g, 26, 54, LT("合計 <0>人", Comma(fan_->GetFansNum())));
    DrawNextMark(g, 213, 74);
    GameView::AddTouch(GameView::ID_DLGCMD);
  }

  void DrawLine(Graphics& g, int firstFrame, int y, std::string_view text) const {
    // showFrame_ stays 0 during the slide in, so no line appears until the panel has arrived.
    if (showFrame_ >= firstFrame) g.DrawString(text, 148, y, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_WHITE);
  }

  Fan* fan_;
  const int plusNum_;
  Room* const room_;
  Figures figures_;
  Step processStep_ = STEP_SLIDE_IN;
  int slideX_ = 0, slideFrame_ = 0, showFrame_ = 0;
};

Ref<SubForm> SubFormFactories::CreateManagementFanUp(Fan* fan, int plusNum, Room* room) {
  return New<SubFormManagementFanUp>(fan, plusNum, room);
}
