/*
 * Plays a banner in fixed steps: a short wait, two lines growing from the edges, a bar opening
 * between them, and text sliding in. Each update advances the current step, and drawing derives
 * what is visible from the step and the measures it has set. Presses shorten most of the
 * animation, and one at the end replaces the banner with the list of proposals.
 */
#include "game/subforms/Screen.h"
#include "resources/ResCom.h"

/// The banner that announces the staff's plans, and leads on to their list.
class SubFormProposalArrival final : public SubForm {
 public:
  SubFormProposalArrival() : SubForm(TYPE_PROPOSAL_ARRIVAL) {}

 private:
  // `NextStep` moves on by adding one, and the text is drawn from `STEP_SLIDE` onwards, so the
  // order of these values is the order of play.
  enum Step : int { STEP_WAIT, STEP_READY, STEP_LINES, STEP_OPEN, STEP_SLIDE, STEP_STAND };
  static constexpr int BAR_H = 48, MOVE_FRAMES = 20, EDGING = 80;

  void InitMode() override { InitProposalArrival(); }
  void UpdateMode() override { UpdateProposalArrival(); }
  void DrawMode(Graphics& g) override { DrawProposalArrival(g); }

  void InitProposalArrival() {
    processStep_ = STEP_WAIT;
    stepFrame_ = lineLength_ = barHeight_ = 0;
    textX_ = 240;
    apdat_->AutoSave();  // or the next start would draw other plans
  }

  void UpdateProposalArrival() {
    // The press is taken once, ahead of the switch, and handed to the steps that use it; the slide
    // ignores it.
    const bool isPressed = TakeNextPress(processStep_ == STEP_STAND);
    switch (processStep_) {
      case STEP_WAIT:
        if (++stepFrame_ >= 11 || isPressed) NextStep();
        return;
      case STEP_READY:
        return NextStep();
      case STEP_LINES:
        return GrowLines(isPressed);
      case STEP_OPEN:
        return OpenBar(isPressed);
      case STEP_SLIDE:
        // The position is worked out before the counter rises, so frames 0 to 20 are each used and
        // the end position is reached before the step changes.
        textX_ = Graph::Easing(150, 0, MOVE_FRAMES, stepFrame_, EDGING);
        if (++stepFrame_ > MOVE_FRAMES) NextStep();
        return;
      case STEP_STAND:
        return Stand(isPressed);
    }
  }

  void NextStep(int firstFrame = 0) {
    ++processStep_;
    stepFrame_ = firstFrame;
  }

  void GrowLines(bool isPressed) {
    // Half the width is rounded up so that the lines meet at odd widths too: 241 gives 121.
    const int full = (VIEW_W + 1) / 2;
    lineLength_ = isPressed ? full : std::min(lineLength_ + 10, full);
    // The counter starts only when the lines are full, which holds them for six updates. A press
    // fills them at once but doesn't cut this hold.
    if (lineLength_ == full && ++stepFrame_ >= 6) NextStep();
  }

  void OpenBar(bool isPressed) {
    barHeight_ = isPressed ? BAR_H : Graph::Easing(2, BAR_H, MOVE_FRAMES, stepFrame_, EDGING);
    // Starting the slide at its last frame puts the text in place on the next update, so one press
    // skips both the opening and the slide.
    if (isPressed) return NextStep(MOVE_FRAMES);
    // The step lasts 26 updates while the easing spans 20, which leaves the open bar standing for
    // a moment.
    if (++stepFrame_ >= 26) NextStep();
  }

  void Stand(bool isPressed) {
    if (!isPressed) return;
    // The banner leaves the stack first, so that the list takes its place instead of lying on top
    // of it.
    Pop();
    Push(CreateProposalSelect(false));
  }

  void DrawProposalArrival(Graphics& g) {
    constexpr int ORANGE = AppData::Rgb(255, 172, 102);
    GameView::AddTouch(GameView::ID_DLGCMD);
    AppData::SetOffsetPosCenter(g, VIEW_W, BAR_H);
    if (processStep_ == STEP_LINES || processStep_ == STEP_OPEN) {
      for (const int x : {0, VIEW_W - lineLength_}) g.FillRect(x, BAR_H / 2, lineLength_, 2, ORANGE);
    }
    // The bar opens evenly from the middle: at a height of 20 its top is at 24 - 10 = 14.
    if (barHeight_ > 0) AppData::DrawNoticeBar(g, 0, BAR_H / 2 - barHeight_ / 2, VIEW_W, barHeight_);
    if (processStep_ >= STEP_SLIDE) DrawText(g);
    DrawNextMark(g, VIEW_W / 2 + 120, BAR_H);
  }

  void DrawText(Graphics& g) const {
    apdat_->resCom_->DrawSeb(g, textX_ + VIEW_W / 2 - 80, 7, RESCOM_SEB_PROPOSAL_ICON);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    Lib::DrawString2(g, LT("<0>作目の開発\n企画書到着!", apdat_->save_->ints[AppData::SAVEI_GAMES_NUM] + 1),
                     En() ? textX_ + VIEW_W / 2 - 40 : textX_, 0, VIEW_W, BAR_H,
                     (En() ? Graphics::ANCHOR_LEFT : Graphics::ANCHOR_CENTER) | Graphics::ANCHOR_MIDDLE, 5);
  }

  int processStep_ = STEP_WAIT, stepFrame_ = 0;
  int lineLength_ = 0, barHeight_ = 0, textX_ = 0;
};

Ref<SubForm> NewSubFormProposalArrival() { return New<SubFormProposalArrival>(); }
