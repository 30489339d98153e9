/*
 * Draws the signs of pad buttons and answers whether a button's key is pressed. Signs are drawn at
 * once through Nuvralib or handed to the canvas as fading hints, and nothing appears for None or
 * while IsShown is false. The key checks go to the canvas whether or not signs are shown.
 */
#include "framework/app/Joystick.h"

#include "base/Numbers.h"
#include "framework/app/Canvas.h"
#include "framework/app/KInput.h"
#include "framework/app/OnceButtons.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/Nuvralib.h"
#include "framework/runtime/Config.h"

namespace {

/// The pad code of Keys.h, which has no bits for the sticks' own buttons; 0 for none.
int KeyOf(Joystick::Buttons button) {
  // Closes the gap at 4 and 5 in the enum: Y is 3 and gives 1 << 3, L is 6 and gives 1 << 4.
  return button == Joystick::None ? 0 : keys::KEY_GAMEPAD1 | (button < Joystick::L ? 1 << button : 1 << (button - 2));
}

}  // namespace

bool Joystick::IsShown() {
  // With this setting the platform alone decides. Otherwise the device in use does, and a console
  // counts as a pad until a device is known.
  if (Config::JOYSTICK_ENABLE) return Config::IsConsole();
  const InputDevices device = KInput::GetCurrentInputDevice();
  return device == InputDevices::Joystick || (device == InputDevices::Unknown && Config::IsConsole());
}

void Joystick::ShowButton(Graphics& g, Buttons button, float x, float y, int scaleRatio) {
  if (button == None || !IsShown()) return;
  // The division is between integers and drops the rest: 100 gives 0.34, but 10 gives 0.03 and not
  // 0.034.
  const float scale = static_cast<float>(scaleRatio * 34 / 100) / 100;
  const MatrixGuard matrix(g, Matrix::Scale(scale, scale));
  Nuvralib::DrawButtons(g, ToInt(x), ToInt(y), button, 0, true);
}

void Joystick::ShowFadeButton(Graphics& g, Buttons button, float x, float y, int registerId, int scaleRatio) {
  if (button == None || !IsShown()) return;
  const float scale = g.GetScale() / 100;
  // The canvas gets the place in pixels: at a scale of 200, an origin of 10 and an x of 5 give 30.
  const int pixelX = ToInt(scale * (g.GetOriginFX() + x)), pixelY = ToInt(scale * (g.GetOriginFY() + y));
  Canvas::GetInstance().Hints().Show(button, pixelX, pixelY, registerId, scaleRatio);
}

void Joystick::ShowOnceButton(Graphics& g, Buttons button, float x, float y, const std::string& key, int scaleRatio) {
  // OnceButtons is asked last, so a sign that stays hidden isn't counted there as shown.
  if (button == None || !IsShown() || !OnceButtons::Show(button, key)) return;
  ShowButton(g, button, x, y, scaleRatio);
}

void Joystick::ShowOnceButtonZLZR(Graphics& g, float x, float y, float width, const std::string& key, int scaleRatio) {
  constexpr float distance = 12;
  ShowOnceButton(g, ZL, x - distance, y, key, scaleRatio);
  ShowOnceButton(g, ZR, x + width + distance, y, key, scaleRatio);
}

bool Joystick::CheckKeyPulse(Buttons button) { return Canvas::GetInstance().CheckKeyPulse(KeyOf(button)); }
bool Joystick::CheckKeyState(Buttons button) { return Canvas::GetInstance().CheckKeyState(KeyOf(button)); }
bool Joystick::CheckKeyRepeat(Buttons button) { return Canvas::GetInstance().CheckKeyRepeat(KeyOf(button)); }
