#pragma once

#include "game/subforms/SubForm.h"

/// A screen whose pages are turned with a swipe: the neighbour is drawn into `imgOffScreen_` and slides in. A swipe
/// counts only while no list is active (`listBoxHeight_` and `listBoxWidth_` are 0).
class SlidingSubForm : public SubForm {
 public:
  using SubForm::SubForm;

 protected:
  /// Draws the previous (`next` -1) or the next (1) page, and leaves the screen on the page that it showed.
  virtual void DrawSlidingPage(Graphics& g, int next) = 0;
  /// That page has come in and is the current one now.
  virtual void TurnPage(int next) = 0;

  void OnTouchCamera(int type, int v, const TouchEvent& e) override;
  /// Once in every update.
  void SlideOffScreen();
  /// Its two steps: the page moves at the speed that it has; one that was let go without any comes in if enough of
  /// it shows, and else goes back.
  void AdvanceSlide();
  void SettleSlide();
  virtual void RefreshSlidingOffScreen(int next);

  int slideOffsetX_ = 0;    // where `imgOffScreen_` stands: 0 when it is all in
  int slideDirection_ = 0;  // which neighbour comes in; 0: none
  bool isSliding_ = false, autoSliding_ = false;

 private:
  void DragPage(int dx);
  void EndSlide();
};
