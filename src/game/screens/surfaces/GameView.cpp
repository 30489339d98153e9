/*
 * Draws the current forms inside the view's rectangle and scale, and passes touch values between
 * the touch areas and the top form. Writers go through the Set overloads, which split a packed
 * value into type and number and end in the one that also writes the area's extend values. Reads
 * and writes quietly do nothing while no form is ready to take them. The rest converts between
 * sprite, pad and view measures for effects and layout, and draws the developers' overlay in
 * pixels once the view's scale is undone.
 */
#include "game/screens/surfaces/GameView.h"

#include "base/Finally.h"
#include "base/Numbers.h"
#include "framework/app/IApplication.h"
#include "framework/app/screen/Canvas.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/runtime/JRuntime.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GamePad.h"
#include "game/screens/surfaces/SurfaceSheet.h"
#include "game/screens/surfaces/TouchEffectManager.h"

GameView::GameView()
    : canvas_(&Canvas::GetInstance()),
      effMan_(TouchEffectManager::GetInstance()),
      formMan_(FormManager::GetInstance()) {
  SetScaleRatio(IApplication::GetCurrentApp().GetScaleRatio(false));
}

GameView* GameView::GetInstance() {
  if (!instance_) instance_ = new GameView;  // never destroyed, like the canvas that shows it
  return instance_;
}

void GameView::Load(const JarInflater& jar) { SurfaceSheet::View().Load(jar); }

// Touch values

Ref<TouchValueAccessor> GameView::GetTouchValueAccessor() {
  // A form that an earlier event of this pass has pushed is not ready for the later ones.
  const Ref<FormBase> top = FormManagerBase::FindTopForm();
  return top && top->GetProcessMode() != FormBase::MODE_INIT ? top : nullptr;
}

int GameView::Get(int type) {
  const Ref<TouchValueAccessor> form = GetTouchValueAccessor();
  // Zero stands both for a stored zero and for having no form that is ready.
  return form ? form->GetTouchValue(TypeOf(type), 0) : 0;
}

// Asks the form manager's current form and not the top one, because a form below the top may be
// the one being drawn.
int GameView::GetDrawnValue(int type) const { return formMan_->GetCurrentForm()->GetTouchValue(TypeOf(type), 0); }

// One packed argument serves as both type and number: VALUE_SELECT | 3 writes 3 under
// VALUE_SELECT.
void GameView::Set(int value, const Ref<TouchComponent>& c) { Set(value, NumberOf(value), c); }

void GameView::Set(int type, int value, const Ref<TouchComponent>& c) {
  if (const Ref<TouchValueAccessor> form = GetTouchValueAccessor()) Set(*form, type, value, c);
}

void GameView::Set(TouchValueAccessor& va, int value, const Ref<TouchComponent>& c) {
  Set(va, value, NumberOf(value), c);
}

void GameView::Set(TouchValueAccessor& va, int type, int value, const Ref<TouchComponent>& c) {
  const Array<int> extendValues = c ? c->option.extendValues : Array<int>();
  // Type 0 means a key and not a touch value, so it is skipped, but the extend values below are
  // still written.
  if (TypeOf(type) != 0) va.SetTouchValue(TypeOf(type), value);
  for (const int extra : extendValues) {
    // Each extra carries its own type and signed number: 0x4FFFF writes -1 under VALUE_SCROLL.
    if (TypeOf(extra) != 0) va.SetTouchValue(TypeOf(extra), NumberOf(extra));
  }
}

int GameView::GetKey(const Ref<TouchComponent>& c, int defaultKey) {
  return c && !c->option.keys.empty() ? c->option.keys[0] : defaultKey;
}

void GameView::ClearMarker() {
  markComponentKey_ = NO_MARKER;
  markComponentFrame_ = 0;
}

// Sprites

void GameView::DrawImage(Graphics& g, float x, float y, int imgId) { SurfaceSheet::View().Draw(g, x, y, imgId); }

GameView::ImageRect GameView::GetImageRect(int imgId) {
  const auto [x, y, width, height] = SurfaceSheet::View().GetBounds(imgId);
  return {x, y, width, height};
}

Ref<TouchEffect> GameView::AddEffect(int id, int x, int y, int imgId, const Ref<TouchComponent>& c) {
  // Without a picture there are no sprite bounds to add, so x and y are used as they are.
  if (imgId == -1) return effMan_->AddEffect(this, id, x, y, c);
  const ImageRect bounds = GetImageRect(imgId);
  return effMan_->AddEffect(this, id, x + bounds.x, y + bounds.y, c, SurfaceSheet::View().Cut(imgId));
}

// Geometry

int GameView::GetSideSoftWidth() const {
  constexpr int frameWidth = 82;  // in the pad's units
  const GamePad& pad = *GamePad::GetInstance();
  // Goes from pad units through pixels to view units: at a pad ratio of 100 and a view ratio of
  // 200, the frame's 82 units become 41. In the other modes the keys lie outside the view and
  // cover nothing.
  return pad.GetMode() == GamePad::MODE_OVERLAP ? ToInt(pad.GetScaleRatio() * frameWidth / GetScaleRatio() + 0.01f) : 0;
}

bool GameView::CheckHitRect(int x1, int y1, int w1, int h1, int x2, int y2, int w2, int h2) {
  return x1 <= x2 + w2 && x2 <= x1 + w1 && y1 <= y2 + h2 && y2 <= y1 + h1;
}

// The surface

void GameView::Draw(Graphics& g) {
  {
    // The inner block ends before DrawDebugInfo, so the overlay is drawn unscaled and unclipped.
    // The clean-up also runs when a form throws while drawing.
    const Finally leaveView([&] {
      g.Scale(100);
      g.ClearRenderRect();
    });
    g.SetRenderRect(GetX(), GetY(), GetWidth(), GetHeight());
    g.Scale(GetScaleRatio());
    const FontGuard font(g, Font());
    formMan_->Draw(g);
    formMan_->DrawTop_(g);
  }
  if (!formMan_->IsPause() && !GamePad::GetInstance()->hide_) DrawDebugInfo(g);
}

void GameView::DrawDebugInfo(Graphics& g) {
  if (GamePad::GetInstance()->visibleTouchRange_) {
    // The last touch is kept in view units while this overlay works in pixels, hence the ratio
    // divided by 100.
    const float scale = GetScaleRatio() / 100;
    g.FillRect(GetX(), GetY() + scale * lastTouchY, GetWidth(), 1, Graphics::RED);
    g.FillRect(GetX() + scale * lastTouchX, GetY(), 1, GetHeight(), Graphics::RED);
  }
  if (!Config::SHOW_FPS) return;

  constexpr int boxSize = 14;
  const auto drawNumber = [&](int x, int width, const std::string& number) {
    {
      // The guard has a block of its own so that the blending ends with the box and the number is
      // drawn in the normal mode.
      const RenderModeGuard half(g, Graphics::OP_ADD, 128, 128);
      g.FillRect(x, GetY(), width, boxSize, Graphics::BLACK);
    }
    g.DrawString(number, x + 1, GetY() + 1, Graphics::ANCHOR_DEFAULT, Graphics::WHITE);
  };
  const std::string memory = std::to_string(JRuntime::GetRuntime().FreeMemory());
  drawNumber(GetX(), boxSize, std::to_string(formMan_->GetFps()));
  drawNumber(GetX() + boxSize + 1, g.StringWidth(memory) + 2, memory);
}
