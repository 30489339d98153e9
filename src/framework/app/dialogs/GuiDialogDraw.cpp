#include <algorithm>
#include <utility>

#include "base/Numbers.h"
#include "engine/Screen.h"
#include "engine/gui/Widgets.h"
#include "engine/input/InputLatch.h"
#include "framework/app/IApplication.h"
#include "framework/app/dialogs/Dialog.h"
#include "framework/app/dialogs/GuiDialog.h"

using engine::Screen;
namespace gui = engine::gui;

namespace {

// In design pixels
constexpr int DESIGN_WIDTH = 240;
constexpr float BOX_W = 240, BOX_H = 127, MESSAGE_BOX_W = 244, MESSAGE_BOX_H = 160, LABEL_H = 45;
constexpr float BUTTON_W = 80, BUTTON_MAX_W = 120, BUTTON_H = 32, INPUTFIELD_W = 200, INPUTFIELD_H = 26;
constexpr float OFFSET = 12, OFFSET_FRAME = 4, OFFSET_TITLE = 5;
constexpr float TEXT_SIZE = 20, TWO_LINES_SIZE = 15, MESSAGE_SIZE = 12;

constexpr engine::Color SHADE{0, 0, 0, 0.5f}, WHITE{1, 1, 1, 1}, BODY{0.1f, 0.1f, 0.12f, 1};
constexpr engine::Color BUTTON{0.16f, 0.16f, 0.2f, 1}, BUTTON_TEXT{0.95f, 0.95f, 0.95f, 1};

constexpr const char* INPUT_NAMES[] = {"InputField", "InputNegative", "InputPositive"};

gui::Style Sized(gui::Style style, float size, float height = 0) {
  style.size = ToInt(size);
  style.height = height;
  style.padding = 0;
  return style;
}

void Fill(const engine::Rect& box, engine::Color color) {
  if (gui::CurrentEvent() == engine::GuiEvent::Repaint) gui::FillRect(box, color);
}

/// Dims the screen and begins an area in a framed box in its middle.
engine::Rect BeginBox(float width, float height, float scale) {
  const float x = static_cast<float>(Screen::Width() / 2) - width / 2;
  const float y = static_cast<float>(Screen::Height() / 2) - height / 2;
  const engine::Rect box{x, y, width, height};
  Fill({0, 0, static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())}, SHADE);
  Fill({x - scale, y - scale, width + 2 * scale, height + 2 * scale}, WHITE);
  Fill(box, BODY);
  gui::BeginArea(box);
  return box;
}

}  // namespace

void GuiDialog::Init(float scale) {
  const gui::Skin& skin = gui::DefaultSkin();
  const bool twoLines = title_.find('\n') != title_.npos;
  labelStyle_ = Sized(skin.label, (twoLines ? TWO_LINES_SIZE : TEXT_SIZE) * scale);
  labelStyle_.align = gui::Align::MiddleCenter;
  messageStyle_ = Sized(skin.label, MESSAGE_SIZE * scale);
  labelStyle_.color = messageStyle_.color = WHITE;
  inputStyle_ = Sized(skin.textField, TEXT_SIZE * scale, INPUTFIELD_H * scale);
  buttonStyle_ = Sized(skin.button, TEXT_SIZE * scale, BUTTON_H * scale);
  buttonStyle_.color = BUTTON_TEXT;
  buttonStyle_.background = BUTTON;
}

void GuiDialog::Draw() {
  if (!IsOpen() || Update()) return;
  IApplication& application = IApplication::GetCurrentApp();
  const int side = std::min(application.GetWidth(), application.GetHeight());
  const auto scale = static_cast<float>(std::max(side / DESIGN_WIDTH, 1));
  application.InitGUI(scale);
  mode_ == Mode::Input ? DrawInput(scale) : DrawMessage(scale);
  gui::EndArea();
  if (IsOpen() && std::exchange(resetFocus_, false)) gui::Focus(NameOf(select_));
}

void GuiDialog::DrawMessage(float scale) {
  constexpr float textHeight = MESSAGE_BOX_H - LABEL_H - 1 - BUTTON_H - 3 * OFFSET_FRAME;
  const engine::Rect box = BeginBox(MESSAGE_BOX_W * scale, MESSAGE_BOX_H * scale, scale);
  Fill({box.x, box.y + LABEL_H * scale, box.width, scale}, WHITE);
  gui::Space(OFFSET_FRAME * scale);
  gui::TextLabel(title_, labelStyle_, 0, LABEL_H * scale);
  gui::Space(scale);
  gui::BeginRow();
  gui::BeginScroll("DialogText", INPUTFIELD_W * scale, textHeight * scale);
  gui::TextLabel(text_, messageStyle_);
  gui::EndScroll();
  gui::EndRow();
  gui::FlexibleSpace();
  const float share = (MESSAGE_BOX_W - 2 * OFFSET_FRAME) / static_cast<float>(choices_.size());
  DrawButtons(0, BUTTON_W * scale, std::min(BUTTON_MAX_W, share) * scale);
  gui::Space(OFFSET_FRAME * scale);
}

void GuiDialog::DrawInput(float scale) {
  BeginBox(BOX_W * scale, BOX_H * scale, scale);
  gui::Space(OFFSET_TITLE * scale);
  gui::TextLabel(title_, labelStyle_, 0, LABEL_H * scale);
  gui::Space((OFFSET - OFFSET_TITLE) * scale);
  gui::BeginRow();
  text_ = gui::TextField(NameOf(0), text_, inputStyle_, INPUTFIELD_W * scale);
  gui::EndRow();
  // A touch has put the caret there.
  if (!resetFocus_ && gui::Focused() == NameOf(0)) select_ = 0;
  IApplication::ImeComposition = !engine::InputLatch::Shown().Composition().empty();
  gui::FlexibleSpace();
  const float half = (BOX_W / 2 - OFFSET_FRAME) * scale;
  DrawButtons(1, half, half);
  gui::Space(OFFSET_FRAME * scale);
  if (confirmed_ && gui::CurrentEvent() == engine::GuiEvent::Repaint) End(Dialog::BUTTON_OK);
}

void GuiDialog::DrawButtons(int firstControl, float width, float maxWidth) {
  std::optional<int> clicked;
  int control = firstControl;
  gui::BeginRow();
  for (const Choice& choice : choices_) {
    if (gui::Button(NameOf(control++), choice.label, buttonStyle_, width, maxWidth)) clicked = choice.result;
  }
  gui::EndRow();
  if (clicked) End(*clicked);
}

std::string GuiDialog::NameOf(int control) const {
  return mode_ == Mode::Input ? INPUT_NAMES[control] : "DialogButton" + std::to_string(control);
}
