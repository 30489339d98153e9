#include "framework/app/DebugOverlay.h"

#include <cstdio>

#include "base/Numbers.h"
#include "engine/Input.h"
#include "engine/Screen.h"
#include "framework/app/Canvas.h"
#include "framework/app/IApplication.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/graphics/GraphicsGuards.h"

namespace {

using Pad = JoystickState;

constexpr int TOP = 112, MARGIN = 8;
const int BOX_COLOR = Graphics::GetColorOfRGB(0, 0, 0, 128);

struct Line {
  const char* label;
  int index;
};
constexpr Line STICKS[] = {{"L-Stick-LR", Pad::StickLLeft},
                           {"L-Stick-UD", Pad::StickLUp},
                           {"R-Stick-LR", Pad::StickRLeft},
                           {"R-Stick-UD", Pad::StickRUp}};
constexpr Line BUTTONS[] = {{"Button A", Pad::A},        {"Button B", Pad::B},      {"Button X", Pad::X},
                            {"Button Y", Pad::Y},        {"Button L", Pad::L},      {"Button R", Pad::R},
                            {"Button ZL", Pad::ZL},      {"Button ZR", Pad::ZR},    {"Button +", Pad::Plus},
                            {"Button -", Pad::Minus},    {"D-Pad Left", Pad::Left}, {"D-Pad Up", Pad::Up},
                            {"D-Pad Right", Pad::Right}, {"D-Pad Down", Pad::Down}};

std::string WithTwoDecimals(float value) {
  char text[16];
  std::snprintf(text, sizeof text, "%.2f", static_cast<double>(value));
  return text;
}

/// Of a form's label: an absent one shows as nothing.
std::string TextOf(const SoftLabels::Label& label) { return label.value_or(""); }

}  // namespace

void DebugOverlay::DrawStringBG(Graphics& g, const std::string& text, int x, int y, int fontSize, int textColor,
                                int bgColor, int anchor) {
  const int width = g.GetFont().StringWidth(text);
  const int left = anchor & Graphics::ANCHOR_RIGHT ? x - width : x;
  g.FillRect(static_cast<float>(left), static_cast<float>(y + 1), static_cast<float>(width),
             static_cast<float>(fontSize), bgColor);
  g.SetColor(textColor);
  g.DrawString(text, static_cast<float>(x), static_cast<float>(y), anchor);
}

void DebugOverlay::DrawDebugInfo(Graphics& g, int x, int y) {
  constexpr int fontSize = 36, lineHeight = 38;
  if (!Config::DEBUG) return;
  if (x == -1) x = Canvas::GetInstance().GetWidth() - MARGIN;
  if (y == -1) y = TOP;
  const FontGuard font(g, fontSize);
  const auto draw = [&](const std::string& text) {
    DrawStringBG(g, text, x, y, fontSize, Graphics::WHITE, BOX_COLOR, Graphics::ANCHOR_RIGHT);
    y += lineHeight;
  };
  const auto bracketed = [](const std::string& label, const std::string& value) { return label + "[" + value + "]"; };
  draw("Screen(" + std::to_string(engine::Screen::Width()) + "," + std::to_string(engine::Screen::Height()) + ")");
  draw(bracketed("Keyboard", engine::Input::TypedText()));
  draw(bracketed("hasJoystick_", Canvas::GetInstance().Joystick().HasJoystick() ? "True" : "False"));
  if (!Config::JOYSTICK_ENABLE) return;
  for (const Line& line : STICKS) draw(bracketed(line.label, WithTwoDecimals(Pad::GetAxis(line.index))));
  for (const Line& line : BUTTONS) draw(bracketed(line.label, Pad::GetButton(line.index) ? "o" : "x"));
}

void DebugOverlay::DrawDebugForm(Graphics& g) {
  constexpr int designSize = 12;
  const FormManagerBase* const manager = FormManagerBase::GetInstance();
  if (!Config::DEBUG || !manager) return;
  const int fontSize = ToInt(IApplication::GetCurrentApp().GetScaleRatio(false) * designSize / 100);
  const FontGuard font(g, fontSize);
  for (int index = 0; index < manager->GetFormsNum(); ++index) {
    const Ref<FormBase> form = manager->GetForm(index);
    const std::string text =
        form->ToString() + "    SoftKey(" + TextOf(form->GetSoftLabel(0)) + "," + TextOf(form->GetSoftLabel(1)) + ")";
    DrawStringBG(g, text, MARGIN, TOP + index * (fontSize + 2), fontSize, Graphics::WHITE, BOX_COLOR,
                 Graphics::ANCHOR_LEFT);
  }
}
