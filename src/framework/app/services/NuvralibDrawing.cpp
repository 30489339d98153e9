/*
 * Draws the small signs that lie over a game's screens: turning wheels for connecting and saving,
 * buttons to legal pages, pad buttons, a marker text and a fading touch effect. Pictures are left
 * out while `resource` is empty. Each of the two wheels keeps its step between calls in state of
 * its own, which all callers share. The legal buttons all go through DrawLinkButton, which draws
 * the picture and then registers the touch area over it. DrawButtons also reports what it showed
 * to the current form, which then changes the key it gives for that button.
 */
#include <algorithm>
#include <optional>

#include "framework/app/IApplication.h"
#include "framework/app/input/SteamInputManager.h"
#include "framework/app/screen/Canvas.h"
#include "framework/app/services/Nuvralib.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/forms/touch/SurfaceManagerBase.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/language/Language.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/math/Graph.h"

namespace {

constexpr int WHEEL_STEPS = 12;
// The two legal buttons use the same touch id by default, so it is the value that tells them
// apart.
constexpr int POLICY_TOUCH_ID = 3, PRIVACY_TOUCH_VALUE = 310, CURRENCY_TOUCH_VALUE = 561;

struct {
  std::int64_t time = 0;  // of its last step
  int step = 0;
} connecting;

struct {
  float x = 0, y = 0;
  int step = 0;
} autoSave;

// Steps follow the clock and not the calls, so a turn takes 1.2 s at any frame rate, and several
// calls in one frame don't speed it up.
void AdvanceConnecting() {
  constexpr int stepMillis = 100, longestPause = 10'000;
  const std::int64_t now = JSystem::CurrentTimeMillis();
  // The first call, a long pause and a clock that was set back all start the wheel anew. The
  // difference is then at most 10,000, which the cast to int below relies on.
  if (now - connecting.time > longestPause || now < connecting.time) connecting = {now, 0};
  const int steps = static_cast<int>(now - connecting.time) / stepMillis;
  // Only whole steps are taken off: after 250 ms the wheel moves by 2 and the other 50 ms count
  // towards the next step.
  connecting.time += steps * stepMillis;
  connecting.step = (connecting.step + steps) % WHEEL_STEPS;
}

// A step is 30 degrees, so step 5 turns the picture by 150. The guard limits the rotation to this
// one picture.
void DrawWheel(Graphics& g, float x, float y, int step) {
  const MatrixGuard turned(g, Matrix::Rotate(static_cast<float>(step * 360 / WHEEL_STEPS)));
  Nuvralib::ConnectingAnim()->Draw(g, x, y, 0, Seb::ALL_LAYERS);
}

/// A button that opens a page of our site. The frame behind `frame` shows it pressed.
struct LinkButton {
  Seb& sprite;
  int frame, touchId, touchValue;
  std::string page;
};

// Without a surface the button is still drawn, but unpressed and without a reaction to touches.
void DrawLinkButton(Graphics& g, const LinkButton& button, const Rect& place) {
  constexpr int margin = 10;
  SurfaceBase* const surface = SurfaceManagerBase::GetCurrentSurface();
  const bool isPressed = surface && surface->CheckTouch(button.touchId, button.touchValue);
  button.sprite.Draw(g, static_cast<float>(place.X), static_cast<float>(place.Y), button.frame + isPressed,
                     Seb::ALL_LAYERS);
  if (!surface) return;
  // The address is copied into the callback, because `button` is gone by the time the finger is
  // lifted.
  const auto open = [url = Config::HOST_SITE + button.page](const TouchEvent& event) {
    if (event.type == TouchEvent::TYPE_UP) Canvas::GetInstance().OpenBrowser(url);
  };
  // The picture is drawn relative to the origin of `g`, so the origin is added for the touch area.
  // The margin widens it on all sides: a picture of 100 x 30 reacts within 120 x 50.
  surface->AddTouchComponent(button.touchId, place.X + g.GetOriginX() - margin, place.Y + g.GetOriginY() - margin,
                             place.Width + 2 * margin, place.Height + 2 * margin, button.touchValue,
                             TouchOption::Create(TouchOption::FLAG_SAME_ID).OnTouchEvent(open));
}

// Takes only the size from `bounds`; its own position is ignored.
Rect Anchored(int x, int y, const Rect& bounds, int anchor) {
  const auto [left, top] = Graphics::GetAnchorPosition(x, y, bounds.Width, bounds.Height, anchor);
  return {left, top, bounds.Width, bounds.Height};
}

}  // namespace

bool Nuvralib::AutoCancelJoystick = true;

// Signs of work

void Nuvralib::DrawConnectingAnim(Graphics& g, bool background) {
  const SurfaceBase* const surface = SurfaceManagerBase::GetCurrentSurface();
  if (surface) DrawConnectingAnim(g, surface->GetGameWidth() / 2, surface->GetGameHeight() / 2, background);
}

void Nuvralib::DrawConnectingAnim(Graphics& g, int x, int y, bool background) {
  if (!resource) return;
  AdvanceConnecting();
  if (background) ConnectingBg()->Draw(g, static_cast<float>(x), static_cast<float>(y));
  DrawWheel(g, static_cast<float>(x), static_cast<float>(y), connecting.step);
}

// Kept for all later calls of DrawAutoSaveAnim, which applies the screen's scale to it.
void Nuvralib::SetAutoSavePosition(int x, int y) {
  autoSave.x = static_cast<float>(x);
  autoSave.y = static_cast<float>(y);
}

// The wheel moves one step with each call, so twelve calls make a turn, however long they take.
void Nuvralib::DrawAutoSaveAnim(Graphics& g, bool background, bool scaling) {
  constexpr float plateSize = 61, plateLeft = -30, wheelDown = 37, wheelScale = 0.5f;
  if (!resource) return;
  // The ratio comes in percent: 150 becomes 1.5.
  const float ratio = scaling ? IApplication::GetCurrentApp().GetScaleRatio(false) / 100 : 1;
  const MatrixGuard scaled(g, Matrix::Scale(ratio, ratio));
  autoSave.step = (autoSave.step + 1) % WHEEL_STEPS;
  if (background) {
    g.SetColor(0, 0, 0, 128);
    // The plate reaches from 30 left of the position to 31 right of it, which centers it there.
    // Its size is not multiplied here, unlike its position, because the matrix above already
    // scales it.
    g.FillRect(ratio * (autoSave.x + plateLeft), ratio * autoSave.y, plateSize, plateSize);
  }
  {
    // The inner scope ends the halving before the picture of AutoSave is drawn.
    const MatrixGuard small(g, Matrix::Scale(wheelScale, wheelScale));
    DrawWheel(g, ratio * autoSave.x, ratio * (autoSave.y + wheelDown), autoSave.step);
  }
  AutoSave()->Draw(g, ratio * autoSave.x, ratio * autoSave.y, 0, Seb::ALL_LAYERS);
}

// Legal notices

void Nuvralib::DrawPrivacyPolicy(Graphics& g, int x, int y, int anchor) {
  DrawPrivacyPolicy(g, x, y, POLICY_TOUCH_ID, anchor);
}

void Nuvralib::DrawPrivacyPolicy(Graphics& g, int x, int y, int touchId, int anchor) {
  if (!resource) return;
  const std::string page = "/priv.html?pid=" + std::to_string(Config::PID);
  DrawLinkButton(g, {*PrivacyPolicy(), 0, touchId, PRIVACY_TOUCH_VALUE, page},
                 Anchored(x, y, PrivacyPolicy()->GetBRect(), anchor));
}

void Nuvralib::DrawCurrencyPolicy(Graphics& g, int x, int y, int style, int anchor) {
  DrawCurrencyPolicy(g, x, y, style, POLICY_TOUCH_ID, anchor);
}

void Nuvralib::DrawCurrencyPolicy(Graphics& g, int x, int y, int style, int touchId, int anchor) {
  // The notice belongs to iPhones set to Japanese. The editor and debug builds show it everywhere,
  // so that its layout can be checked.
  const bool isDue = Config::APPLI_TYPE == Config::APPLITYPE_IPHONE && Language::Japanese();
  if (!resource || !(isDue || Config::FENRO_EDITOR || Config::DEBUG)) return;
  const std::string page = "/iphone/settlement/app_gm" + std::to_string(Config::PID) + "_settlement.html";
  // Each style has a pair of frames, normal and pressed: style 0 uses 0 and 1, style 1 uses 2 and
  // 3. The normal one gives the size for both.
  const Rect place = Anchored(x, y, CurrencyPolicy()->GetBRect(style * 2), anchor);
  DrawLinkButton(g, {*CurrencyPolicy(), style * 2, touchId, CURRENCY_TOUCH_VALUE, page}, place);

  const auto left = static_cast<float>(place.X), middle = static_cast<float>(place.Y + place.Height / 2);
  const FontGuard font(g, style == 1 ? 5 : 8);
  g.SetColor(0, 0, 0);
  // Style 1 breaks the text into two lines in a smaller font, aligned to the left; the others
  // center it on one line.
  if (style == 1) {
    g.DrawString("資金決済法に", left + 4, middle - 3, Graphics::ANCHOR_MIDDLE);
    g.DrawString("基づく表示", left + 4, middle + 5, Graphics::ANCHOR_MIDDLE);
  } else {
    g.DrawString("資金決済法に基づく表示", left + static_cast<float>(place.Width / 2), middle + 1,
                 Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_CENTER);
  }
}

// Small signs

void Nuvralib::DrawButtons(Graphics& g, int x, int y, int buttonFrame, int layer, bool autoKeyReverse, bool force) {
  constexpr int spritesByStyle[] = {-1, BUTTONS_SWITCH, BUTTONS_PS4, BUTTONS_XBOX};
  // On Steam a sign makes sense only with a controller, unless the caller insists. The return
  // below also skips the report to the form.
  const bool knownOnPc = buttonFrame == Canvas::JOYSTICK_INDEX_R || force || SteamInputManager::HasController();
  if (Config::APPLI_TYPE == Config::APPLITYPE_STEAM && !knownOnPc) return;

  const Canvas& canvas = Canvas::GetInstance();
  // The frames for A and B stand here for "OK" and "cancel", and are replaced by the buttons that
  // currently have these meanings.
  if (autoKeyReverse && buttonFrame == Canvas::JOYSTICK_INDEX_A) {
    buttonFrame = canvas.GetJoystickKeyOK();
  } else if (autoKeyReverse && buttonFrame == Canvas::JOYSTICK_INDEX_B) {
    buttonFrame = canvas.GetJoystickKeyCancel();
  }
  // The sticks have a second picture, without arrows.
  const bool isStick =
      buttonFrame >= Canvas::JOYSTICK_INDEX_StickLLeft && buttonFrame <= Canvas::JOYSTICK_INDEX_StickLDown;
  if (layer == 1 && isStick) buttonFrame += 16;
  // The button type is used as an index, so it must stay within the four entries. -1 marks the
  // type that has no pictures.
  const int sprite = spritesByStyle[canvas.GetJoystickButtonType()];
  if (resource && sprite >= 0) seb()[sprite]->Draw(g, static_cast<float>(x), static_cast<float>(y), buttonFrame, 0);

  const FormManagerBase* const manager = FormManagerBase::GetInstance();
  const Ref<FormBase> form = AutoCancelJoystick && manager ? manager->GetCurrentForm() : nullptr;
  // The form gets the replaced frame, even if nothing was drawn. It ignores frames beyond its four
  // buttons.
  if (form) form->SetAutoCancelJoystick(buttonFrame);
}

void Nuvralib::DrawNewText(Graphics& g, float x, float y, int frame, float scale) {
  constexpr int frames = 16;
  if (!resource) return;
  // The guard must live until the picture is drawn, but is needed only for a scale other than 1.
  std::optional<MatrixGuard> scaled;
  if (scale != 1) scaled.emplace(g, Matrix::Scale(scale, scale));
  // Callers can pass a running counter: frame 35 shows picture 3.
  NewText()->Draw(g, x, y, frame % frames, Seb::ALL_LAYERS);
}

void Nuvralib::DrawTouchEffect(Graphics& g, float x, float y, int frame, int maxFrame) {
  constexpr int size = 80, opaque = 255;
  // Keeps the length above zero when a caller passes no duration.
  const int length = std::max(maxFrame, 1);
  const int alpha = Graph::Easing(opaque, 0, length, frame, 0);
  if (alpha <= 0 || !resource) return;
  const float scale = IApplication::GetCurrentApp().GetScaleRatio(false) / 100;
  // Grows from 80 to 120 pixels, times the screen's scale, while the effect fades. Half the width
  // is taken off below, so it stays centered on the touch.
  const float width = scale * Graph::Easing(1.0f, 1.5f, length, frame, 0) * size;
  const RenderModeGuard mode(g, Graphics::OP_ADD, alpha, opaque - alpha);
  g.DrawScaledImage(img()[IMG_TOUCH_EFFECT], x - width / 2, y - width / 2, width, width, 0, 0, size, size);
}
