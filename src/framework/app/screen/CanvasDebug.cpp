/*
 * Draws the developers' text overlays: device readings at the right edge by default, and the list
 * of open forms at the left. Each overlay first collects its lines as strings, then DrawLines puts
 * them on the screen one below the other, with DrawStringBG laying a box behind each. Both
 * overlays draw nothing unless Config::DEBUG is on.
 */
#include <cstdio>

#include "base/Numbers.h"
#include "engine/Screen.h"
#include "engine/input/Input.h"
#include "framework/app/IApplication.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/runtime/Log.h"

namespace {

using enum Canvas::JoystickIndex;

constexpr int TOP = 112, MARGIN = 8;
const int BOX_COLOR = Graphics::GetColorOfRGB(0, 0, 0, 128);

struct Line {
  const char* label;
  int index;
};
constexpr Line STICKS[] = {{"L-Stick-LR", JOYSTICK_INDEX_StickLLeft},
                           {"L-Stick-UD", JOYSTICK_INDEX_StickLUp},
                           {"R-Stick-LR", JOYSTICK_INDEX_StickRLeft},
                           {"R-Stick-UD", JOYSTICK_INDEX_StickRUp}};
constexpr Line BUTTONS[] = {
    {"Button A", JOYSTICK_INDEX_A},        {"Button B", JOYSTICK_INDEX_B},      {"Button X", JOYSTICK_INDEX_X},
    {"Button Y", JOYSTICK_INDEX_Y},        {"Button L", JOYSTICK_INDEX_L},      {"Button R", JOYSTICK_INDEX_R},
    {"Button ZL", JOYSTICK_INDEX_ZL},      {"Button ZR", JOYSTICK_INDEX_ZR},    {"Button +", JOYSTICK_INDEX_Plus},
    {"Button -", JOYSTICK_INDEX_Minus},    {"D-Pad Left", JOYSTICK_INDEX_Left}, {"D-Pad Up", JOYSTICK_INDEX_Up},
    {"D-Pad Right", JOYSTICK_INDEX_Right}, {"D-Pad Down", JOYSTICK_INDEX_Down}};

std::string WithTwoDecimals(float value) {
  char text[16];
  std::snprintf(text, sizeof text, "%.2f", static_cast<double>(value));
  return text;
}

// Reads the devices afresh on each call. With the pad switched off in the configuration the list
// ends after the screen, keyboard and hasJoystick_ lines.
std::vector<std::string> InfoLines(bool hasJoystick) {
  std::vector<std::string> lines = {"Screen(" + std::to_string(engine::Screen::Width()) + "," +
                                    std::to_string(engine::Screen::Height()) + ")"};
  const auto add = [&](const std::string& label, const std::string& value) {
    lines.push_back(label + "[" + value + "]");
  };
  add("Keyboard", engine::Input::TypedText());
  add("hasJoystick_", hasJoystick ? "True" : "False");
  if (!Config::JOYSTICK_ENABLE) return lines;
  // Raw axis values, so dead zones and the input guard don't show here.
  for (const Line& line : STICKS) add(line.label, WithTwoDecimals(Canvas::GetJoystickAxis(line.index)));
  for (const Line& line : BUTTONS) add(line.label, Canvas::GetJoystickButton(line.index) ? "o" : "x");
  return lines;
}

std::string LineOf(const FormBase& form) {
  return form.ToString() + "    SoftKey(" + form.GetLeftSoftLabel().value_or("") + "," +
         form.GetRightSoftLabel().value_or("") + ")";
}

// Sets the font once for all lines, since DrawStringBG measures with whatever font the context
// holds. At size 36 the lines are 38 pixels apart: 112, 150, 188. An Exception drops the remaining
// lines and is logged.
void DrawLines(Graphics& g, const std::vector<std::string>& lines, int x, int y, int fontSize, int anchor) {
  constexpr int lineSpace = 2;
  try {
    const FontGuard font(g, fontSize);
    for (const std::string& line : lines) {
      Canvas::DrawStringBG(g, line, x, y, fontSize, Graphics::WHITE, BOX_COLOR, anchor);
      y += fontSize + lineSpace;
    }
  } catch (const Exception& failure) {
    Log::Info("debug texts", failure);  // the screen goes on without
  }
}

}  // namespace

void Canvas::DrawStringBG(Graphics& g, const std::string& text, int x, int y, int fontSize, int textColor, int bgColor,
                          int anchor) {
  const int width = g.GetFont().StringWidth(text);
  // With ANCHOR_RIGHT, x is the right end of the text: x 1272 and a width of 200 put the box at
  // 1072. The text itself still gets x, as its anchor does the same shift.
  const int left = anchor & Graphics::ANCHOR_RIGHT ? x - width : x;
  g.FillRect(static_cast<float>(left), static_cast<float>(y + 1), static_cast<float>(width),
             static_cast<float>(fontSize), bgColor);
  g.SetColor(textColor);
  g.DrawString(text, static_cast<float>(x), static_cast<float>(y), anchor);
}

void Canvas::DrawDebugInfo(Graphics& g, int x, int y) {
  constexpr int fontSize = 36;
  if (!Config::DEBUG) return;
  // -1 stands for the default place, so it can't be used as a real coordinate. On a screen 1280
  // wide the lines end at 1272.
  if (x == -1) x = GetWidth() - MARGIN;
  if (y == -1) y = TOP;
  DrawLines(g, InfoLines(joystick_.HasJoystick()), x, y, fontSize, Graphics::ANCHOR_RIGHT);
}

void Canvas::DrawDebugForm(Graphics& g) {
  constexpr int designSize = 12;
  const FormManagerBase* const manager = FormManagerBase::GetInstance();
  if (!Config::DEBUG || !manager) return;
  std::vector<std::string> lines;
  for (int index = 0; index < manager->GetFormsNum(); ++index) {
    const Ref<FormBase> form = manager->GetForm(index);
    // A missing form still takes up an empty line, so that each row keeps matching its form's
    // index.
    lines.push_back(form ? LineOf(*form) : "");
  }
  // The scale is in percent: 150 turns the design size of 12 into 18.
  const int fontSize = ToInt(IApplication::GetCurrentApp().GetScaleRatio(false) * designSize / 100);
  DrawLines(g, lines, MARGIN, TOP, fontSize, Graphics::ANCHOR_LEFT);
}
