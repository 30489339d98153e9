/*
 * Decides whether the signs of pad buttons are shown, places them, and asks the canvas for the
 * keys behind the buttons. ShowButton paints at once, while ShowFadeButton registers a hint with
 * the canvas and so needs pixels of the whole target. Both do nothing for None or while IsShown is
 * false.
 */
#include "framework/app/input/Joystick.h"

#include "base/Numbers.h"
#include "framework/app/screen/Canvas.h"
#include "framework/app/services/Nuvralib.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/language/Language.h"
#include "framework/runtime/Config.h"

namespace {

constexpr std::pair<Joystick::Buttons, int> KEYS[] = {{Joystick::A, Canvas::KEY_A},   {Joystick::B, Canvas::KEY_B},
                                                      {Joystick::X, Canvas::KEY_X},   {Joystick::Y, Canvas::KEY_Y},
                                                      {Joystick::L, Canvas::KEY_L},   {Joystick::R, Canvas::KEY_R},
                                                      {Joystick::ZL, Canvas::KEY_ZL}, {Joystick::ZR, Canvas::KEY_ZR}};

/// 0, which is never pressed, for none.
int KeyOf(Joystick::Buttons button) {
  for (const auto& [known, key] : KEYS) {
    if (known == button) return key;
  }
  return 0;
}

}  // namespace

bool Joystick::IsShown() {
  // With either setting on, the device in use doesn't matter: a console or the emulation decides.
  if (Config::FENRO_EDITOR || Config::JOYSTICK_ENABLE) return Config::IsConsole() || Language::IsJoystickEmulation();
  const InputDevices device = Canvas::GetInstance().GetCurrentInputDevice();
  // On a console an unknown device counts as a pad, so the signs are there before the first input.
  return device == InputDevices::Joystick || (device == InputDevices::Unknown && Config::IsConsole());
}

void Joystick::ShowButton(Graphics& g, Buttons button, float x, float y, int scaleRatio) {
  if (button == None || !IsShown()) return;
  // The first division is in whole numbers: 100 gives 34 and a scale of 0.34, while 10 gives 3 and
  // 0.03.
  const float scale = static_cast<float>(scaleRatio * 34 / 100) / 100;
  const MatrixGuard matrix(g, Matrix::Scale(scale, scale));
  Nuvralib::DrawButtons(g, ToInt(x), ToInt(y), button, 0, true);
}

void Joystick::ShowFadeButton(Graphics& g, Buttons button, float x, float y, int registerId, int scaleRatio) {
  if (button == None || !IsShown()) return;
  // The graphics scale is a percentage: at 200, 30 units become 60 pixels.
  const auto toPixels = [&](float units) { return ToInt(g.GetScale() * units / 100); };
  Canvas& canvas = Canvas::GetInstance();
  // The origin of the graphics is already part of the position, so the offset for the larger
  // screen must not be added again.
  canvas.SetSteamOffsetEnable(false);
  canvas.SetJoystickButtonDraw(button, toPixels(g.GetOriginFX() + x), toPixels(g.GetOriginFY() + y), registerId,
                               scaleRatio);
  canvas.SetSteamOffsetEnable(true);
}

bool Joystick::CheckKeyPulse(Buttons button) { return Canvas::GetInstance().CheckKeyPulse(KeyOf(button)); }
bool Joystick::CheckKeyState(Buttons button) { return Canvas::GetInstance().CheckKeyState(KeyOf(button)); }
bool Joystick::CheckKeyRepeat(Buttons button) { return Canvas::GetInstance().CheckKeyRepeat(KeyOf(button)); }
