/*
 * Rotates news pictures in a strip below the status bar: a banner rests, its introduction slides
 * over it and rests, then a neighbouring banner slides in. Update advances this cycle by a frame
 * and reads the keys, while Draw paints whatever state Update has left and lays out the touch
 * areas that press those keys. With no banner to show, Update does nothing and Draw leaves just
 * the dark bar.
 */
#include "game/online/pages/NewsBanner.h"

#include "game/play/office/GameForm.h"
#include "game/subforms/Screen.h"

namespace {

// At 30 frames a second the wait is 30 * 45 / 10 = 135 frames, so the 136th idle update moves on.
constexpr int NEWS_IDLE_TENTHS = 45;  // of a second, until it moves on by itself
constexpr int NEWS_TOP = GameForm::STATUS_BAR_HEIGHT;

int NewsKeyCode(int keyId) { return 1 << keyId % 32; }

/// A slide takes a second.
int NewsSlideFrames() { return FormManager::GetInstance()->GetTargetFps(); }

}  // namespace

NewsBanner::NewsBanner(KeyConfig keyConfig, int drawingScale)
    : keyConfig_(keyConfig),
      drawingScale_(drawingScale),
      recommendList_(NewsForm::GetInstance()->GetEntries()),
      textlayout_(New<TextLayout>(true, false)) {
  textlayout_->SetLineSpace(2);
  textlayout_->SetAnchor(Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
  textlayout_->SetColor(AppData::DEF_COLOR_BLACK);
  textlayout_->SetSize(168, 49);
  textlayout_->SetFontSize(MyFormBase::Jp() ? 9 : 10);

  if (recommendList_.empty()) return;
  // The last entry must come off before the others are filtered. Otherwise, if its own picture
  // were missing, a real banner would be last and be lost as the background.
  sozaiImg_ = recommendList_.back().picture;
  recommendList_.pop_back();
  // DrawPicture reads the size of the current picture without a null check, so no entry may stay
  // without one.
  std::erase_if(recommendList_, [](const NewsForm::Entry& entry) { return !entry.picture; });
}

int NewsBanner::GetScale() const {
  // A view of 240 by 320 is squat (960 >= 960) and turns a scale of 80 into 64; at 240 by 400 it
  // stays 80.
  const bool isSquat = Width() * 4 >= GameView::GetInstance()->GetGameHeight() * 3;
  return isSquat ? drawingScale_ * 80 / 100 : drawingScale_;
}

int NewsBanner::Width() const { return GameView::GetInstance()->GetGameWidth(); }

int NewsBanner::Height() const { return GetScale() * BANNER_H / 100 + 2; }

void NewsBanner::Update() {
  if (recommendList_.empty()) return;
  switch (state_) {
    case State::ShowingBanner:
    case State::ShowingIntro:
      return UpdateShowing();
    case State::ScrollingInIntro:
      return UpdateIntroSlide();
    case State::ScrollingInBanner:
      return UpdateBannerSlide();
  }
}

void NewsBanner::UpdateShowing() {
  Canvas& canvas = Canvas::GetInstance();
  const NewsForm::Entry& banner = recommendList_[recommend_];
  const bool wantsNext = canvas.CheckKeyRepeat(NewsKeyCode(keyConfig_.ScrollNext));
  if (wantsNext || canvas.CheckKeyRepeat(NewsKeyCode(keyConfig_.ScrollPrev))) {
    StartBannerSlide(wantsNext ? NEXT : PREVIOUS);
    canvas.ClearKeyBuffer();
  } else if (canvas.CheckKeyPulse(NewsKeyCode(keyConfig_.OpenBrowser))) {
    // After an incomplete load the banners still rotate, but they open no page.
    if (NewsForm::GetInstance()->IsNewsActive() && !banner.url.empty()) canvas.OpenBrowser(banner.url);
  } else if (++idleFrames_ > NewsSlideFrames() * NEWS_IDLE_TENTHS / 10) {
    idleFrames_ = 0;
    if (state_ == State::ShowingIntro) return StartBannerSlide(NEXT);
    state_ = State::ScrollingInIntro;
    // A Draw may come before the first step of the slide; with the old offset, the introduction
    // would flash up in its final place.
    introScrollX_ = BANNER_W;
    textlayout_->SetText(banner.intro);
    textlayout_->Flush();
  }
}

void NewsBanner::StartBannerSlide(int direction) {
  state_ = State::ScrollingInBanner;
  direction_ = direction;
}

void NewsBanner::UpdateIntroSlide() {
  introScrollX_ = Graph::Easing(BANNER_W, 0, NewsSlideFrames(), ++slideFrame_, 80);
  if (slideFrame_ < NewsSlideFrames()) return;
  // Both kinds of slide count with slideFrame_, so each has to leave it at 0 for the other.
  slideFrame_ = 0;
  state_ = State::ShowingIntro;
}

void NewsBanner::UpdateBannerSlide() {
  const int distance = -direction_ * BANNER_W, frames = NewsSlideFrames();
  ++slideFrame_;
  incomingX_ = Graph::Easing(0, distance, frames, slideFrame_, 50);
  outgoingX_ = Graph::Easing(0, distance, frames, slideFrame_, -100);
  if (slideFrame_ < frames) return;
  recommend_ = NeighbourIndex();
  // A key can cut a wait short, so the idle count is cleared here too; the new banner then gets
  // its full time.
  slideFrame_ = incomingX_ = outgoingX_ = idleFrames_ = 0;
  state_ = State::ShowingBanner;
}

int NewsBanner::NeighbourIndex() const {
  // Adding the length keeps the sum from going negative: with 3 banners, the one before 0 is (0 -
  // 1 + 3) % 3 = 2. A single banner is its own neighbour.
  return (recommend_ + direction_ + recommendList_.Length()) % recommendList_.Length();
}

void NewsBanner::Draw(Graphics& g, int limit) {
  if (Width() >= GameView::GetInstance()->GetGameHeight() || NEWS_TOP + Height() > limit) return;
  const AbsoluteOriginGuard wholeView(g, 0, 0);
  try {
    DrawStrip(g);
  } catch (const std::exception& failure) {
    Log::Error("NewsBanner", failure);
  }
}

void NewsBanner::DrawStrip(Graphics& g) {
  g.FillRect(0, NEWS_TOP, Width(), Height(), AppData::Rgb(0, 0, 0, 128));
  if (recommendList_.empty()) return;

  // Measured first: the size of the view follows the scale.
  const int scale = GetScale(), left = (Width() - scale * BANNER_W / 100) / 2 * 100 / scale;
  // The left edge is already in scaled units: a view 240 wide at scale 80 leaves (240 - 174) / 2 =
  // 33 pixels, which become 41.
  const ScaleGuard scaled(g, g.GetScale() * scale / 100);
  const OriginGuard corner(g, left, NEWS_TOP * 100 / scale + 2);
  const ClipGuard strip(g, 0, 0, BANNER_W, 170);
  const FontGuard small(g, 8);
  DrawBanners(g);
  // Update reads the keys only while something rests, so a slide offers nothing to tap.
  if (state_ == State::ShowingBanner || state_ == State::ShowingIntro) AddTouchAreas(g);
}

void NewsBanner::DrawBanners(Graphics& g) {
  const NewsForm::Entry& banner = recommendList_[recommend_];
  DrawPicture(g, banner.picture, -outgoingX_);
  if (state_ == State::ScrollingInBanner) {
    const NewsForm::Entry& neighbour = recommendList_[NeighbourIndex()];
    // For the next banner incomingX_ runs from 0 to -218, which brings the neighbour from 218 to
    // 0.
    const int x = incomingX_ + direction_ * BANNER_W;
    DrawPicture(g, neighbour.picture, x);
    return DrawCaption(g, neighbour, x);
  }

  DrawCaption(g, banner, 0);
  if (state_ == State::ShowingBanner) return;
  if (sozaiImg_) DrawPicture(g, sozaiImg_, introScrollX_);
  textlayout_->Draw(g, introScrollX_ + 24, 3);
}

// All pictures are cut and shown like that of the current banner.
void NewsBanner::DrawPicture(Graphics& g, const Ref<Image>& picture, int x) const {
  const Image& current = *recommendList_[recommend_].picture;
  g.DrawScaledImage(picture, x, 0, BANNER_W, current.GetHeight() / 2, 0, 0, current.GetWidth(), current.GetHeight());
}

void NewsBanner::DrawCaption(Graphics& g, const NewsForm::Entry& banner, int x) const {
  const int y = recommendList_[recommend_].picture->GetHeight() / 2 - 6;
  const FontGuard readable(g, 11);
  g.DrawString(banner.caption, x + BANNER_W / 2, y, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, Graphics::WHITE);
}

void NewsBanner::AddTouchAreas(Graphics& g) const {
  constexpr int ARROW_SIZE = 30, ARROW_Y = 20;
  const auto exact = [](int flag) { return TouchOption(TouchOption::Create(flag).Margin(0, 0, 0, 0)); };
  const TouchOption arrow = exact(TouchOption::FLAG_MAX_PRIORITY);
  GameView::AddTouch(g, GameView::ID_KEYPRESS, 0, ARROW_Y, ARROW_SIZE, ARROW_SIZE, keyConfig_.ScrollPrev, arrow);
  GameView::AddTouch(g, GameView::ID_KEYPRESS, BANNER_W - ARROW_SIZE, ARROW_Y, ARROW_SIZE, ARROW_SIZE,
                     keyConfig_.ScrollNext, arrow);
  // This area covers the arrows as well; the priorities let the arrows win where they overlap.
  GameView::AddTouch(g, GameView::ID_KEYCLICK, 0, 0, BANNER_W, BANNER_H, keyConfig_.OpenBrowser,
                     exact(TouchOption::FLAG_MIN_PRIORITY));
}
