/*
 * Plays an interlude in three steps: the curtain falls, a banner shows text_ until it reports that
 * it is done, and the curtain rises. UpdateMode() moves processStep_ and the frame counters on,
 * and DrawMode() reads them to choose between the two curtains and to add the banner. The develop
 * form is told to start debugging at the end of the rise.
 */
#include "game/play/develop/DevelopForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/develop/Curtain.h"

/// Announces that the steps are cleared but bugs remain, and starts the debugging.
class SubFormDevelopStepComplete final : public SubForm {
 public:
  explicit SubFormDevelopStepComplete(std::string_view text) : SubForm(TYPE_DEVELOP_STEP_COMPLETE), text_(text) {}

 private:
  enum Step {
    DEVELOP_STEP_COMPLETE_STEP_CURTAIN_DOWN,
    DEVELOP_STEP_COMPLETE_STEP_WAIT,
    DEVELOP_STEP_COMPLETE_STEP_CURTAIN_UP,
  };
  static constexpr int FALL_FRAMES = 15;

  void InitMode() override { InitDevelopStepComplete(); }
  void UpdateMode() override { UpdateDevelopStepComplete(); }
  void DrawMode(Graphics& g) override { DrawDevelopStepComplete(g); }

  void InitDevelopStepComplete() {
    processStep_ = DEVELOP_STEP_COMPLETE_STEP_CURTAIN_DOWN;
    fallFrame_ = riseFrame_ = 0;
    banner_ = {};
  }

  void UpdateDevelopStepComplete() {
    const bool pressed = TakeNextPress(processStep_ == DEVELOP_STEP_COMPLETE_STEP_WAIT);
    switch (processStep_) {
      case DEVELOP_STEP_COMPLETE_STEP_CURTAIN_DOWN:
        // A press sets 15, which isn't above FALL_FRAMES, so the wait starts one pass later, at
        // 16. The press that cuts the fall short therefore can't dismiss the banner as well.
        fallFrame_ = pressed ? FALL_FRAMES : fallFrame_ + 1;
        if (fallFrame_ > FALL_FRAMES) processStep_ = DEVELOP_STEP_COMPLETE_STEP_WAIT;
        break;
      case DEVELOP_STEP_COMPLETE_STEP_WAIT:
        if (banner_.Update(pressed)) processStep_ = DEVELOP_STEP_COMPLETE_STEP_CURTAIN_UP;
        break;
      case DEVELOP_STEP_COMPLETE_STEP_CURTAIN_UP:
        RaiseCurtain();
        break;
    }
  }

  void RaiseCurtain() {
    formMan_->DrawAllForms();
    // Counted before the test, so the forms are drawn in CURTAIN_FRAMES + 1 passes, and the last
    // of them starts the debugging.
    if (++riseFrame_ <= CURTAIN_FRAMES) return;
    apdat_->frmDevelop_->StartDebug();
    Pop();
  }

  void DrawDevelopStepComplete(Graphics& g) {
    if (processStep_ == DEVELOP_STEP_COMPLETE_STEP_CURTAIN_UP) {
      DrawRisingCurtain(g, riseFrame_);
    } else {
      DrawFallingCurtain(g, fallFrame_);
    }
    if (processStep_ == DEVELOP_STEP_COMPLETE_STEP_WAIT) banner_.Draw(g, text_, *this);
    GameView::AddTouch(GameView::ID_DLGCMD);
  }

  // A copy, since the text behind the constructor's view may not live as long as the form.
  const std::string text_;
  Step processStep_ = DEVELOP_STEP_COMPLETE_STEP_CURTAIN_DOWN;
  int fallFrame_ = 0, riseFrame_ = 0;
  CurtainBanner banner_;
};

Ref<SubForm> SubFormFactories::CreateDevelopStepComplete(std::string_view text, bool /*isDebug*/) {
  return New<SubFormDevelopStepComplete>(text);
}
