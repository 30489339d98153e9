/*
 * Turns pages by swipe: the first drag picks a neighbour and has it drawn into `imgOffScreen_`,
 * later drags move `slideOffsetX_` with the finger, and SlideOffScreen carries the page in or
 * back, update by update. A slide is under way while `slideDirection_` isn't 0; EndSlide clears
 * it. The sign of `touchScrollSpeed_` says which way the page runs by itself.
 */
#include "game/subforms/SlidingSubForm.h"

#include "game/subforms/Screen.h"

void SlidingSubForm::OnTouchCamera(int type, int v, const TouchEvent& e) {
  const bool hasList = listBoxHeight_ >= 1 || listBoxWidth_ >= 1;
  const float speed = touchScrollSpeed_;
  if (type == TouchEvent::TYPE_GRID_DRAG && !hasList) DragPage(e.dx);
  if (type == TouchEvent::TYPE_UP && touchCameraPoint_.HasMoved() && slideDirection_ != 0) {
    isSliding_ = autoSliding_ = true;
  }
  SubForm::OnTouchCamera(type, v, e);
  if (type == TouchEvent::TYPE_DOWN) {
    // A page that slides by itself isn't stopped by a touch.
    if (autoSliding_) touchScrollSpeed_ = speed;
    isSliding_ = false;
  }
}

void SlidingSubForm::DragPage(int dx) {
  constexpr int DEAD_ZONE = 2;
  if (slideDirection_ == 0) {
    if (std::abs(dx) <= DEAD_ZONE) {
      isSliding_ = autoSliding_ = false;
      return;
    }
    // A finger going right brings the previous page in from the left: at VIEW_W 240, a dx of 5
    // gives direction -1 and offset -240. This step only places the page; later ones add their dx.
    slideDirection_ = dx > 0 ? -1 : 1;
    slideOffsetX_ = VIEW_W * slideDirection_;
    RefreshSlidingOffScreen(slideDirection_);
  } else if (touchScrollSpeed_ == 0 && !autoSliding_) {
    isSliding_ = true;
    slideOffsetX_ += dx;
  }
  const int outside = VIEW_W * slideDirection_;
  const int offset = std::clamp(slideOffsetX_, std::min(outside, 0), std::max(outside, 0));
  if (offset != slideOffsetX_) autoSliding_ = false;
  slideOffsetX_ = offset;
}

void SlidingSubForm::RefreshSlidingOffScreen(int next) {
  if (!HasOffScreenOfViewSize()) {
    DisposeOffScreen();
    imgOffScreen_ = Image::CreateImage(view_->GetGameWidth(), view_->GetGameHeight(), Image::Format::ARGB32);
  }
  Offscreen::Render(imgOffScreen_, [&](Graphics& g, Offscreen&) {
    try {
      DrawSlidingPage(g, next);
    } catch (const Exception& failure) {
      Log::Info("sliding page", failure);
    }
    return true;
  });
}

void SlidingSubForm::SlideOffScreen() {
  AdvanceSlide();
  if (!view_->IsTouch()) SettleSlide();
}

void SlidingSubForm::SettleSlide() {
  constexpr int TURNING_PERCENT = 30;
  if (slideDirection_ == 0 || touchScrollSpeed_ != 0) return;
  // At VIEW_W 240 more than 72 pixels must show: an offset below 168 for the next page, above -168
  // for the previous one.
  const bool turns = slideDirection_ < 0 ? VIEW_W * TURNING_PERCENT / 100 < slideOffsetX_ + VIEW_W
                                         : slideOffsetX_ < VIEW_W * (100 - TURNING_PERCENT) / 100;
  touchScrollSpeed_ = static_cast<float>(turns ? slideDirection_ : -slideDirection_);
  autoSliding_ = true;
}

// Each step covers half of the way that is left, and one pixel more.
void SlidingSubForm::AdvanceSlide() {
  if (!(isSliding_ || autoSliding_) || slideDirection_ == 0 || touchScrollSpeed_ == 0) return;
  const int next = slideDirection_;
  const int step = touchScrollSpeed_ > 0 ? -1 : 1;
  const bool turns = step == -next;
  const int target = turns ? 0 : VIEW_W * next;
  // The extra pixel gets the page home where the half rounds to 0: from 100 to target 0 it goes
  // 49, 24, 11, 5, 2, 0.
  slideOffsetX_ += (target - slideOffsetX_) / 2 + step;
  if ((target - slideOffsetX_) * step > 0) return;

  slideOffsetX_ = target;
  // This clears `slideDirection_`, so TurnPage needs the copy in `next`.
  EndSlide();
  if (!turns) return;
  TurnPage(next);
  scrollValue_ = touchScroll_ = 0;
}

void SlidingSubForm::EndSlide() {
  slideDirection_ = 0;
  isSliding_ = autoSliding_ = false;
  touchScrollSpeed_ = 0;
}
