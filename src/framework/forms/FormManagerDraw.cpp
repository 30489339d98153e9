/*
 * Draws one frame and hands the top form back to the update. OnDraw resets the frame's counters
 * and touch areas, then Paint goes through background, surfaces, overlays and profiler inside one
 * paint scope. Draw picks either the loading picture, while asyncRunning_ is set, or the visible
 * forms with their floating components. Forms register touch areas as they draw, so
 * RegistrationScope decides which of them may. drawskip_ leaves out the painting of one frame, and
 * drawall_ holds until the next Draw has ended.
 */
#include <algorithm>
#include <exception>
#include <limits>
#include <optional>
#include <ranges>
#include <utility>

#include "engine/Screen.h"
#include "framework/app/input/Joystick.h"
#include "framework/app/screen/Canvas.h"
#include "framework/app/services/Nuvralib.h"
#include "framework/forms/CurrentForm.h"
#include "framework/forms/UIComponent.h"
#include "framework/forms/touch/SurfaceManagerBase.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/platform/InterstitialAd.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/Profiler.h"

// A drawn frame: the surfaces draw themselves, and the game's view draws the stack of forms.

namespace {

void CountNewFrame() {
  Config::checkCount_ = Config::checkCount_ == std::numeric_limits<int>::max() ? 0 : Config::checkCount_ + 1;
  Config::drawImageCount_ = Config::drawStringCount_ = Config::drawShapeCount_ = 0;
  Config::drawImageArea_ = Config::drawSourceImageArea_ = 0;
}

/// Around the game's view in the window of a PC.
void DrawWindowBackground(Graphics& g) {
  if (Config::APPLI_TYPE != Config::APPLITYPE_STEAM || !Nuvralib::resource) return;
  const auto width = static_cast<float>(engine::Screen::Width()), height = static_cast<float>(engine::Screen::Height());
  Nuvralib::SteamBg()->DrawRect(g, 0, 0, width, height, 0, Seb::WrapModes::Repeat, Seb::WrapModes::Repeat);
}

/// Drops the forms below the highest one that covers the screen, and those above the one that waits.
void KeepVisibleRange(std::vector<Ref<FormBase>>& forms, const Ref<FormBase>& waiting) {
  // Searched from the top, so the highest cover wins. base() of a reverse iterator lies one past
  // its element: with forms A, B, C, D and cover C it points at D, std::prev gives C, and only A
  // and B go.
  const auto cover = std::find_if(forms.rbegin(), forms.rend(), [](const Ref<FormBase>& form) {
    return form->IsFilledScreen() && form->IsAlive() && !form->IsShowLowerForm();
  });
  if (cover != forms.rend()) forms.erase(forms.begin(), std::prev(cover.base()));
  // Nothing is cut when waiting is null or has already gone with the forms below the cover.
  const auto last = std::ranges::find(forms, waiting);
  if (last != forms.end()) forms.erase(std::next(last), forms.end());
}

/// Areas can be registered or not until the scope is left.
class [[nodiscard]] RegistrationScope {
 public:
  // Can only forbid: with allowed true, an earlier ban stays. The destructor restores the state
  // found here, also when drawing throws. before_ reads surface_, so surface_ has to be declared
  // first.
  explicit RegistrationScope(bool allowed)
      : surface_(SurfaceManagerBase::GetCurrentSurface()), before_(surface_ && surface_->IsRegistTouch()) {
    if (surface_ && !allowed) surface_->SetTouchRegistEnable(false);
  }
  ~RegistrationScope() {
    if (surface_) surface_->SetTouchRegistEnable(before_);
  }
  RegistrationScope(const RegistrationScope&) = delete;
  RegistrationScope& operator=(const RegistrationScope&) = delete;

 private:
  SurfaceBase* surface_;
  bool before_;
};

}  // namespace

void FormManagerBase::OnDraw() {
  if (GetFormsNum() == 0) return;
  Canvas& canvas = Canvas::GetInstance();
  if (asyncRunning_) canvas.SetSoftLabel("", "");
  PreDraw();
  CountNewFrame();
  SurfaceManagerBase* const surfaces = canvas.GetSurfaceManager();
  if (surfaces) surfaces->ClearTouchComponent();
  std::exception_ptr failure;
  try {
    if (!drawskip_) Paint(surfaces);
  } catch (...) {
    // Thrown when the frame has ended: otherwise the top form would never be updated again.
    failure = std::current_exception();
  }
  const Ref<FormBase> top = GetTopForm();
  // A drawn form stays in MODE_DRAW, in which UpdateTopForm does nothing with it; this mode starts
  // its next round of touches, keys and updates.
  if (top && top->IsAlive()) top->SetProcessMode(FormBase::MODE_PREUPDATE);
  drawskip_ = false;
  Drawn();
  ResourceManager::CloseJarCache();
  ShutDownIfTerminating();
  if (failure) std::rethrow_exception(failure);
}

void FormManagerBase::Paint(SurfaceManagerBase* surfaces) {
  {
    const PaintScope paint;
    if (!paint.Get()) return;
    Graphics& g = *paint.Get();
    Canvas& canvas = Canvas::GetInstance();
    canvas.ResetJoystickButtonDraw();
    // Consumes the flag: after a change of surface FormsToDraw may show forms that it would
    // otherwise leave out, until Draw clears drawall_.
    if (std::exchange(surfaceChanged_, false)) drawall_ = true;
    DrawWindowBackground(g);
    Joystick::UpdateOnceButtons();
    PaintSurfaces(g, surfaces);
    InterstitialAd::DrawLoading(g);
    canvas.DrawJoystickButtons(g);
    canvas.DrawTouchEffect(g);
    canvas.DrawScreenCursor(g);
    const Ref<SurfaceBase> surface = surfaces && Profiler::Visible() ? surfaces->GetSurface(0) : nullptr;
    const Rect area = surface ? surface->GetRect() : Rect::Null;
    if (area) Profiler::Draw(g, area.X, area.Y, area.Width, area.Height);
  }
  Image::UnuseExpirationImages();
}

void FormManagerBase::PaintSurfaces(Graphics& g, SurfaceManagerBase* surfaces) {
  if (!surfaces) return DrawPrintForm(g);
  surfaces->BeginTouchRegist(g);
  try {
    surfaces->Draw(g);
  } catch (...) {
    // Not in a scope guard: surfaces draw there too, and may fail again.
    surfaces->EndTouchRegist(g);
    throw;
  }
  // It catches and logs its own failures, so EndTouchRegist is still reached after it.
  DrawPrintForm(g);
  surfaces->EndTouchRegist(g);
  surfaces->DrawComponents(g);
}

// The form above all surfaces

void FormManagerBase::SetPrintForm(const Ref<FormBase>& form) {
  // The old form gets Finish before the new one gets Init; null just takes the old one away.
  if (printForm_) DoMethod(*printForm_, CallMethodType::Finish, nullptr);
  printForm_ = form;
  if (form) DoMethod(*form, CallMethodType::Init, nullptr);
}

void FormManagerBase::DrawPrintForm(Graphics& g) {
  const Ref<FormBase> form = printForm_;
  if (!form) return;
  try {
    const StateGuard state(g);
    g.PushOrigin(0, 0);
    g.PushClip();
    g.ClearClip();
    DoMethod(*form, CallMethodType::Draw, &g);
  } catch (...) {
    Log::Info("DrawPrintForm", std::current_exception());
  }
}

// The stack

void FormManagerBase::Draw(Graphics& g) {
  try {
    if (asyncRunning_) {
      DrawChange(g);
    } else {
      DrawForms(g);
      DrawFloatingComponents(g);
    }
  } catch (...) {
    // One screen that can't be drawn doesn't end the game.
    Log::Info("Draw", std::current_exception());
  }
  drawall_ = false;
}

std::vector<Ref<FormBase>> FormManagerBase::FormsToDraw() const {
  std::vector<Ref<FormBase>> forms = formStack_.All();
  if (Config::FRAMEWORK) KeepVisibleRange(forms, GetWaitForm());
  bool isSeen = true;
  // Goes down from the top form, which is always drawn. A form that doesn't show the lower ones
  // hides those below, except filled screens with Config::FRAMEWORK, or main windows and drawall_
  // without it: a small dialog over a filled form leaves that form visible.
  for (Ref<FormBase>& form : std::views::reverse(forms)) {
    const bool isDrawn = isSeen || (Config::FRAMEWORK ? form->IsFilledScreen() : drawall_ || form->CheckMainWindow());
    isSeen = isSeen && form->IsShowLowerForm();
    // Blanked, not erased: erasing would upset the loop, and DrawForms skips null.
    if (!isDrawn) form = nullptr;
  }
  return forms;
}

void FormManagerBase::DrawForms(Graphics& g) {
  const std::vector<Ref<FormBase>> forms = FormsToDraw();
  SurfaceBase* const surface = SurfaceManagerBase::GetCurrentSurface();
  const Font font = g.GetFont();
  for (const Ref<FormBase>& form : forms) {
    if (!form || !form->IsAlive()) continue;
    // forms.back() is the top form, or the waiting one where KeepVisibleRange has cut the list.
    // During a wait no form is given leave to register.
    const bool takesTouches = form == forms.back() || (surface && surface->CanForceRegistTouch(*form));
    const RegistrationScope registration(takesTouches && !IsWait());
    // Each form starts with the font from before the loop, not with the one its predecessor set.
    g.SetFont(font);
    DrawForm(g, form);
  }
}

void FormManagerBase::DrawForm(Graphics& g, const Ref<FormBase>& form) {
  const CurrentForm current(*this, form);
  const StateGuard state(g);
  // Declared last and so destroyed first: the batch ends before state and current are undone.
  std::optional<GLRenderGuard> batch;
  if (SurfaceManagerBase::IsAutoGLRender()) batch.emplace(g, true);
  DoMethod(*form, CallMethodType::Draw, &g);
}

void FormManagerBase::DrawFloatingComponents(Graphics& g) {
  const RegistrationScope registration(!IsWait());
  for (const Ref<FormBase>& form : formStack_.All()) {
    // Goes through a copy of the list, so that a component's Draw may add or remove components.
    // Forms left out by DrawForms are included.
    for (const Ref<UIComponent>& component : IComponentContainer::ComponentList(form->Components())) {
      if (component->DisplayMode == DisplayModes::Float) component->Draw(g);
    }
  }
}

// Loading

std::int64_t FormManagerBase::AsyncElapsed() {
  const std::int64_t now = JSystem::CurrentTimeMillis();
  // 0 means not started: the first call sets the clock and returns 0.
  if (asyncBeginTime_ == 0) asyncBeginTime_ = now;
  return now - asyncBeginTime_;
}

void FormManagerBase::DrawChange(Graphics& g) {
  constexpr int opaque = 255;
  if (asyncMethod_) return asyncMethod_(g, AsyncElapsed());
  DrawLoading(g, opaque, Graphics::BLACK, "Loading");
}

void FormManagerBase::DrawLoading(Graphics& g, int screenAlpha, int screenColor, const std::string& text) {
  constexpr int opaque = 255;
  const SurfaceBase* const surface = SurfaceManagerBase::GetCurrentSurface();
  if (asyncMethod_) return asyncMethod_(g, AsyncElapsed());
  if (!surface) return;
  const StateGuard state(g);
  g.PushOrigin(0, 0);
  const auto width = static_cast<float>(surface->GetGameWidth()), height = static_cast<float>(surface->GetGameHeight());
  if (screenAlpha > 0) {
    // 255 replaces what is there; less is added to it, such as 100 with the pair 100 and 155. At 0
    // the picture stays and only the sign is drawn.
    const RenderModeGuard mode(g, screenAlpha < opaque ? Graphics::OP_ADD : Graphics::OP_REPL, screenAlpha,
                               opaque - screenAlpha);
    g.FillRect(0, 0, width, height, screenColor);
  }
  DrawLoadingSign(g, width, height, text);
}

void FormManagerBase::DrawLoadingSign(Graphics& g, float right, float bottom, const std::string& text) {
  constexpr int fontSize = 8, margin = 4, signHeight = 20, stepMillis = 100, stepAngle = 30;
  constexpr float signScale = 0.13f;
  g.PushFont(fontSize);
  const float textWidth = g.StringWidthF(text);
  // Integer division makes the sign jump: 450 ms give 4 steps and 120 degrees, 1200 ms give 12
  // steps, 360 and so 0 again.
  const auto angle = static_cast<float>(AsyncElapsed() / stepMillis * stepAngle % 360);
  if (Nuvralib::resource) {
    const MatrixGuard turned(g, Matrix::Scale(signScale, signScale).PostRotate(angle));
    // Placed over the middle of the text: with right at 240 and a text 40 wide, the text begins at
    // 196 and the sign stands at 216.
    Nuvralib::ConnectingAnim()->Draw(g, right - textWidth / 2 - margin, bottom - signHeight, 0, Seb::ALL_LAYERS);
  }
  g.DrawString(text, right - textWidth - margin, bottom - margin, Graphics::ANCHOR_BOTTOM, Graphics::WHITE);
}
