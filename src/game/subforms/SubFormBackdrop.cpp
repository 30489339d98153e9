/*
 * Keeps and paints what lies behind a sub-screen. DrawBackForm has DrawLowerForm fill
 * `imgOffScreen_` with a still of the form below and then reuses it, so changes down there don't
 * show until the image is disposed of or the view's size changes. The plain backdrop and the light
 * rays are painted afresh in each call.
 */
#include "game/play/office/GameForm.h"
#include "game/subforms/Screen.h"
#include "resources/ResCom.h"

void SubForm::CreateOffScreen() { CreateOffScreen(view_->GetGameWidth(), view_->GetGameHeight()); }

void SubForm::CreateOffScreen(int w, int h) {
  DisposeOffScreen();
  imgOffScreen_ = Image::CreateImage(w, h, Image::Format::RGB24);
}

void SubForm::DisposeOffScreen() { imgOffScreen_ = Lib::Dispose(imgOffScreen_); }

bool SubForm::HasOffScreenOfViewSize() const {
  return imgOffScreen_ && imgOffScreen_->GetDesignWidth() == view_->GetGameWidth() &&
         imgOffScreen_->GetDesignHeight() == view_->GetGameHeight();
}

void SubForm::DrawBackForm(Graphics& g, bool drawBgAlpha) {
  // An image of the view's size is taken for the still, whatever was drawn into it; call
  // DisposeOffScreen first to get a new one.
  if (!HasOffScreenOfViewSize()) {
    CreateOffScreen();
    Offscreen::Render(imgOffScreen_, [&](Graphics& picture, Offscreen&) {
      DrawLowerForm(picture);
      return true;
    });
  }
  const StateGuard state(g);
  g.ClearClip();
  g.PushOrigin(0, 0);
  g.DrawImage(imgOffScreen_, 0, 0);
  if (drawBgAlpha) DrawBgAlpha(g);  // inside the still, its texts would lie above the veil
}

void SubForm::DrawLowerForm(Graphics& g) {
  const auto isUnseen = [](const Ref<FormBase>& form) {
    const Ref<SubForm> subForm = RefCast<SubForm>(form);
    return subForm && (subForm->isSkipDraw_ || subForm->type_ == TYPE_AUTO_SAVE);
  };
  // The search goes down past unseen screens and stops at a null form, which leaves the picture
  // blank.
  int index = formMan_->GetFormIndex(*this) - 1;
  while (isUnseen(formMan_->GetForm(index))) --index;
  const Ref<FormBase> lower = formMan_->GetForm(index);
  if (!lower) return;
  // `pictured_` gets the covered form past the check in Draw. The old value is put back because
  // that form may take a still of its own while it draws.
  const Finally end([this, before = std::exchange(pictured_, lower.get())] {
    pictured_ = before;
    view_->ClearTouchComponent();  // off-screen drawing registers its areas, whichever form does it
  });
  const StateGuard state(g);
  const Ref<SubForm> window = RefCast<SubForm>(lower);
  // With office, window and this screen on the stack, `index` is 1 and the office is drawn first;
  // a form between office and window prevents that.
  const bool isOverOffice = index > 0 && formMan_->GetForm(index - 1) == apdat_->frmGame_;
  if (isOverOffice && window && !window->Has(FULL_SCREEN)) {
    apdat_->frmGame_->Draw(g);
    imgOffScreen_->Tasks().Clear();  // its texts would lie above the window
  }
  lower->Draw(g);
}

void SubForm::DrawSpaceBg(Graphics& g) {
  const StateGuard state(g);
  g.ClearClip();
  Lib::FillView(g, Lib::BLACK);
  DrawBgAlpha(g);
}

void SubForm::DrawBgAlpha(Graphics& g) {
  Lib::StretchOverView(g, AppData::GetInstance()->resCom_->img[RESCOM_IMG_ALPHA_BG]);
}

void SubForm::DrawLightRays(Graphics& g) const {
  constexpr int HALF_W = 120, H = 240;  // of the picture, which shows the left half
  const RenderModeGuard mode(g);
  if (!AppData::SetRenderMode(g, Graphics::OP_ADD, 255, 255)) return;
  const Ref<Image>& rays = apdat_->resCom_->img[RESCOM_IMG_SUB_TEST2];
  g.DrawScaledImage(rays, 0, 0, VIEW_W / 2, VIEW_H, 0, 0, HALF_W, H);
  // A flipped picture ends where it would end unscaled.
  const FlipGuard mirrored(g, Graphics::FLIP_HORIZONTAL);
  // At an odd width the right half gets the spare pixel: 241 gives 120 and 121.
  g.DrawScaledImage(rays, VIEW_W - HALF_W, 0, VIEW_W - VIEW_W / 2, VIEW_H, 0, 0, HALF_W, H);
}
