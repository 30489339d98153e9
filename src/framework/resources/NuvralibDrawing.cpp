/*
 * Draws controller button signs and the touch ripple from the shared set that Nuvralib::Load
 * creates; both do nothing while it is null.
 */
#include <algorithm>

#include "framework/app/Canvas.h"
#include "framework/app/IApplication.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/Nuvralib.h"
#include "framework/runtime/Graph.h"

bool Nuvralib::AutoCancelJoystick = true;

void Nuvralib::DrawButtons(Graphics& g, int x, int y, int buttonFrame, int layer, bool autoKeyReverse, bool force) {
  constexpr int spritesByStyle[] = {-1, BUTTONS_SWITCH, BUTTONS_PS4, BUTTONS_XBOX};
  // On Steam just the R button's sign goes on from here, unless the caller forces another.
  const bool knownOnPc = buttonFrame == Canvas::JOYSTICK_INDEX_R || force;
  if (!resource_ || (Config::APPLI_TYPE == Config::APPLITYPE_STEAM && !knownOnPc)) return;

  const Canvas& canvas = Canvas::GetInstance();
  // A and B stand for confirm and cancel here. The else matters: an A that has turned into B must
  // not be mapped a second time.
  if (autoKeyReverse && buttonFrame == Canvas::JOYSTICK_INDEX_A) {
    buttonFrame = canvas.GetJoystickKeyOK();
  } else if (autoKeyReverse && buttonFrame == Canvas::JOYSTICK_INDEX_B) {
    buttonFrame = canvas.GetJoystickKeyCancel();
  }
  // The sticks have a second picture, without arrows.
  const bool isStick =
      buttonFrame >= Canvas::JOYSTICK_INDEX_StickLLeft && buttonFrame <= Canvas::JOYSTICK_INDEX_StickLDown;
  if (layer == 1 && isStick) buttonFrame += 16;
  // Type 0 maps to -1 and draws nothing, yet the form below is still told of the button.
  const int sprite = spritesByStyle[canvas.GetJoystickButtonType()];
  if (sprite >= 0) GetSeb(sprite)->Draw(g, static_cast<float>(x), static_cast<float>(y), buttonFrame, 0);

  const FormManagerBase* const manager = FormManagerBase::GetInstance();
  const Ref<FormBase> form = AutoCancelJoystick && manager ? manager->GetCurrentForm() : nullptr;
  if (form) form->SetAutoCancelJoystick(buttonFrame);
}

void Nuvralib::DrawTouchEffect(Graphics& g, float x, float y, int frame, int maxFrame) {
  constexpr int size = 80, opaque = 255;
  // A maxFrame of 0 or less counts as 1, so Easing never gets an empty span.
  const int length = std::max(maxFrame, 1);
  const int alpha = Graph::Easing(opaque, 0, length, frame, 0);
  if (alpha <= 0 || !resource_) return;
  const float scale = IApplication::GetCurrentApp().GetScaleRatio(false) / 100;
  // Eases from 80 to 120 times the screen scale; taking off half of it below keeps the ripple
  // centred on x, y.
  const float width = scale * Graph::Easing(1.0f, 1.5f, length, frame, 0) * size;
  const RenderModeGuard mode(g, Graphics::OP_ADD, alpha, opaque - alpha);
  g.DrawScaledImage(GetImage(IMG_TOUCH_EFFECT), x - width / 2, y - width / 2, width, width, 0, 0, size, size);
}
