/*
 * Keeps the pad-button hints that screens ask for and paints them over the picture. Hide unmarks
 * all of them, Show marks or adds those wanted in this drawing, and Draw paints the marked ones
 * that have life left. Entries stay in the list while hidden, so a hint that returns is as faded
 * as before. Wear lowers the life and Renew restores it.
 */
#include "framework/app/input/ButtonHints.h"

#include <algorithm>

#include "engine/Screen.h"
#include "framework/app/IApplication.h"
#include "framework/app/input/Joystick.h"
#include "framework/app/screen/Canvas.h"
#include "framework/app/services/Nuvralib.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/math/Graph.h"

namespace {

constexpr int JOYSTICK_BUTTON_DRAWLIFE_MAX = 4;

bool IsPc() { return Config::APPLI_TYPE == Config::APPLITYPE_STEAM; }

/// A PC's keyboard shows these with the keys that do the same.
bool IsKnownOnPc(int button) {
  if (button == Joystick::X || button == Joystick::Y) return true;
  const SoftLabels::Label& right = Canvas::GetInstance().GetSoftLabelR();
  // R counts only while the right soft label has one of these exact texts, so a new wording must
  // be added here too.
  return button == Joystick::R && (right == "戻る" || right == "メニュー" || right == "ﾒﾆｭｰ");
}

}  // namespace

void ButtonHints::Show(int button, int x, int y, int registerId, int scale) {
  if (!Config::JOYSTICK_ENABLE || (IsPc() && !IsKnownOnPc(button))) return;
  if (IsPc() && Canvas::GetInstance().IsSteamOffsetEnable()) {
    // Moves from the application's area to the whole screen: with widths of 1920 and 1600, x grows
    // by 160.
    x += (engine::Screen::Width() - IApplication::GetCurrentApp().GetWidth()) / 2;
    y += (engine::Screen::Height() - IApplication::GetCurrentApp().GetHeight()) / 2;
  }
  const auto known = std::ranges::find_if(
      hints_, [&](const Hint& hint) { return hint.button == button && hint.registerId == registerId; });
  // A known hint only moves. Its life goes on, and the scale of the first call stays.
  if (known != hints_.end()) {
    known->shown = true;
    known->x = x;
    known->y = y;
    return;
  }
  hints_.push_back({button, registerId, x, y, scale, JOYSTICK_BUTTON_DRAWLIFE_MAX, true});
  // Reached only when a hint is new, so the form on top at that moment is the one that is told of
  // the button.
  const Ref<FormBase> top = FormManagerBase::FindTopForm();
  if (top) top->SetAutoCancelJoystick(button);
}

void ButtonHints::Hide() {
  for (Hint& hint : hints_) hint.shown = false;
}

void ButtonHints::Wear(int button) {
  for (Hint& hint : hints_) {
    // A hint that isn't on the screen keeps its life, even if its button is used.
    if (hint.shown && hint.button == button && hint.life > 0) --hint.life;
  }
}

void ButtonHints::Renew() {
  for (Hint& hint : hints_) hint.life = JOYSTICK_BUTTON_DRAWLIFE_MAX;
}

void ButtonHints::Draw(Graphics& g, bool grown) const {
  // Turns the ratio, a percentage, into a factor: 450 * 240 / 1080 / 100 = 1.
  constexpr float designScale = 240.0f / 1080 / 100;
  const float pcScale = IsPc() ? IApplication::GetCurrentApp().GetScaleRatio(false) * designScale : 1;
  try {
    for (const Hint& hint : hints_) {
      if (hint.shown && hint.life > 0) DrawHint(g, hint, grown ? pcScale * 1.1f : pcScale);
    }
  } catch (const Exception& failure) {
    Log::Info("button hints", failure);  // the screen goes on without
  }
}

void ButtonHints::DrawHint(Graphics& g, const Hint& hint, float scale) {
  const float size = scale * static_cast<float>(hint.scale) / 100;
  // A full life of 4 gives 255, and each use brings it closer to 0.
  const int alpha = Graph::Easing(0, 255, JOYSTICK_BUTTON_DRAWLIFE_MAX, hint.life, 0);
  const MatrixGuard matrix(g, Matrix::Scale(size, size));
  const RenderModeGuard mode(g, Graphics::OP_ADD, alpha, 255 - alpha);
  Nuvralib::DrawButtons(g, hint.x, hint.y, hint.button, 0, true);
}
