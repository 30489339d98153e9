/*
 * Runs a small window that first fades in, if asked to, then waits for the select key or the back
 * label. Select opens the review page and leaves the window up with its thanks; a second select
 * closes it. fadeFrame_ decides whether Update and Draw handle the fade or the window, and result_
 * which texts and touch area Draw uses. Touches arrive as key clicks, so Update handles both
 * alike.
 */
#include "framework/forms/stock/ReviewForm.h"

#include "framework/app/screen/Canvas.h"
#include "framework/app/services/Nuvralib.h"
#include "framework/app/services/ReviewManager.h"
#include "framework/forms/stock/StockWindow.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/runtime/math/Graph.h"

namespace {

constexpr int REVIEW_FRAME_IMAGE = 34;
// The figure alternates between layers 12 and 13, which is why the balloon starts at 14.
constexpr int REVIEW_FIGURE_LAYER = 12, REVIEW_BALLOON_LAYER = 14, REVIEW_MARKER_LAYER = 15;

/// A left end, a stretched middle and a right end from one row of the frame's image.
struct ReviewFrameRow {
  // `y` counts from the window's centre, `sourceY` from the top of the image.
  int y, height, sourceY, sourceHeight;
};
// The first three rows join up from -65 to 65. The title bar covers the top one again, so it has
// to be drawn last.
constexpr ReviewFrameRow REVIEW_FRAME_ROWS[] = {
    {-65, 16, 0, 16}, {-49, 98, 16, 16}, {49, 16, 32, 16}, {-65, 20, 48, 20},  // the title bar
};

void DrawReviewFrame(Graphics& g, int centerX, int centerY) {
  // Two ends of 16 and a middle of 168 make the window 200 wide, as wide as its touch area in
  // Draw.
  constexpr int tile = 16, middle = 168;
  if (!Nuvralib::resource) return;
  const Ref<Image>& image = Nuvralib::img()[REVIEW_FRAME_IMAGE];
  for (const auto& [y, height, sourceY, sourceHeight] : REVIEW_FRAME_ROWS) {
    g.DrawScaledImage(image, centerX - middle / 2 - tile, centerY + y, tile, height, 0, sourceY, tile, sourceHeight);
    g.DrawScaledImage(image, centerX - middle / 2, centerY + y, middle, height, tile, sourceY, tile, sourceHeight);
    g.DrawScaledImage(image, centerX + middle / 2, centerY + y, tile, height, 2 * tile, sourceY, tile, sourceHeight);
  }
}

void DrawReviewLayer(Graphics& g, int x, int y, int layer) {
  if (Nuvralib::resource) Nuvralib::Review()->Draw(g, x, y, 0, layer);
}

}  // namespace

void ReviewForm::SetTitleColor(int red, int green, int blue, int alpha) {
  titleColor_ = Graphics::GetColorOfRGB(red, green, blue, alpha);
}

void ReviewForm::SetFukidashiColor(int red, int green, int blue, int alpha) {
  fukidashiColor_ = Graphics::GetColorOfRGB(red, green, blue, alpha);
}

void ReviewForm::SetSelectColor(int red, int green, int blue, int alpha) {
  selectColor_ = Graphics::GetColorOfRGB(red, green, blue, alpha);
}

void ReviewForm::SetWriteColor(int red, int green, int blue, int alpha) {
  writeColor_ = Graphics::GetColorOfRGB(red, green, blue, alpha);
}

bool ReviewForm::Init() {
  LibraryFormBase::Init();
  frame_ = 0;
  result_ = RESLUT_NONE;
  // fadeFrame_ isn't reset here, because FadeIn sets it before the form is pushed. The back label
  // stays hidden during the fade, when Update reads no keys.
  SetSoftLabel("", fadeFrame_ == SHOWN ? SOFTLABEL_BACK : "");
  return true;
}

bool ReviewForm::Update() {
  LibraryFormBase::Update();
  if (fadeFrame_ != SHOWN) {
    UpdateFade();
    return true;
  }
  // Both animations in Draw repeat within these 20 frames, so they run on without a jump when the
  // count wraps.
  frame_ = (frame_ + 1) % FRAME_MAX;
  if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
    if (result_ == RESLUT_REVIEW) return Pop();
    canvas_->OpenBrowser(Config::URL_REVIEW);
    Answer(RESLUT_REVIEW);
  } else if (IsPushSoftLabel(SOFTLABEL_BACK)) {
    Answer(RESLUT_CANCEL);
    return Pop();
  }
  return true;
}

void ReviewForm::UpdateFade() {
  constexpr int guardMillis = 100;
  // Counts from 0 up to 20 and then goes to SHOWN, which is -1 and so can't be mistaken for a
  // frame of the fade.
  if (++fadeFrame_ < FRAME_MAX) return;
  fadeFrame_ = SHOWN;
  canvas_->SetInputGuard(guardMillis);
  SetSoftLabel("", SOFTLABEL_BACK);
}

// Only records the answer and finishes the request in ReviewManager; closing the window is left to
// the caller.
void ReviewForm::Answer(int result) {
  result_ = result;
  ReviewManager::ChangeState(ReviewManager::STATE_FINISH, 0);
}

void ReviewForm::Draw(Graphics& g) {
  constexpr int veil = 128, darkeningFrames = 10;
  LibraryFormBase::Draw(g);
  const AbsoluteOriginGuard origin(g, 0, 0);
  const bool fades = fadeFrame_ != SHOWN;
  // The veil takes 10 of the fade's 20 frames to reach 128, the value that it keeps once the
  // window shows.
  stock::Darken(g, stock::GetScreen(), fades ? Graph::Easing(0, veil, darkeningFrames, fadeFrame_, 0) : veil);
  // Leaving here also skips AddTouch, so there is nothing to touch during the fade.
  if (fades) return;

  const int cx = viewW_ / 2, cy = viewH_ / 2;
  const bool thanks = result_ == RESLUT_REVIEW;
  DrawReviewFrame(g, cx, cy);
  g.DrawString(titleMessage_, cx, cy - 61, Graphics::ANCHOR_CENTER, titleColor_);
  // Layer 12 for frames 0 to 9, layer 13 for 10 to 19.
  DrawReviewLayer(g, cx - 90, cy - 43, REVIEW_FIGURE_LAYER + frame_ / 10 % 2);
  if (fukidashiVisible_) {
    const int x = cx - 90 + fukidashiOffsetX_, y = cy - 34 + fukidashiOffsetY_;
    DrawReviewLayer(g, x, y, REVIEW_BALLOON_LAYER);
    stock::DrawCentered(g, thanks ? thanksMessage_ : fukidashiMessage_, x + 6, y + 4, 168, 14, fukidashiColor_);
  }
  g.FillRoundRect(cx - 60, cy + 43, 120, 16, 4, selectColor_);
  stock::DrawCentered(g, thanks ? endMessage_ : writeMessage_, cx - 60, cy + 43, 120, 16, writeColor_);
  DrawReviewLayer(g, cx - 74 + frame_ / 5 % 2, cy + 46, REVIEW_MARKER_LAYER);

  // After the review a touch anywhere in the view closes the window. Before it, the area is the
  // window and 16 units below: from cy - 65 to cy + 81, while the frame ends at cy + 65.
  const Rect area = thanks ? Rect(0, 0, viewW_, viewH_) : Rect(cx - 100, cy - 65, 200, 146);
  AddTouch(touchDlgCmd_, area.X, area.Y, area.Width, area.Height, VALUE_SELECT);
}

// Compares with touchDlgCmd_, as the creator may have chosen another id than the base's. Returning
// false for each touch keeps the surface from handling it as well.
bool ReviewForm::OnTouchEvent(const TouchEvent& e) {
  if (e.component->id == touchDlgCmd_) OnTouchDlgCmd(e.type, e.component->value, e);
  return false;
}
