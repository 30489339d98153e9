/*
 * Lays out the open dialog and feeds clicks and typed text back into its state. Draw runs for each
 * GUI event: Update spends the keys first, then the window is built, and its widgets write to
 * text_ and answer_. A noted answer ends the dialog only at the repaint, and a pending change of
 * focus is applied last. Sizes are design pixels multiplied by the scale.
 */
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
constexpr float WINDOW_W = 212, CONTENT_W = 186, GAP = 10;
constexpr float BUTTON_H = 28, INPUTFIELD_H = 26, MOST_TEXT_H = 90;
constexpr float TEXT_SIZE = 12;

constexpr engine::Color SHADE{0, 0, 0, 0.5f};

// Indexed by FIELD, NEGATIVE and POSITIVE, so the order must match those constants.
constexpr const char* INPUT_NAMES[] = {"InputField", "InputNegative", "InputPositive"};

gui::Style Sized(gui::Style style, float scale, float height = 0) {
  style.size = ToInt(TEXT_SIZE * scale);
  style.height = height * scale;
  return style;
}

void DimScreen() {
  // Draw comes here in other events too, but only the repaint puts anything on the screen.
  if (gui::CurrentEvent() != engine::GuiEvent::Repaint) return;
  gui::FillRect({0, 0, static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())}, SHADE);
}

}  // namespace

void GuiDialog::Init(float scale) {
  const gui::Skin& skin = gui::DefaultSkin();
  labelStyle_ = Sized(skin.label, scale);
  labelStyle_.padding = 0;
  inputStyle_ = Sized(skin.textField, scale, INPUTFIELD_H);
  buttonStyle_ = Sized(skin.button, scale, BUTTON_H);
  mainButtonStyle_ = Sized(skin.mainButton, scale, BUTTON_H);
}

void GuiDialog::Draw() {
  if (!IsOpen() || Update()) return;
  IApplication& application = IApplication::GetCurrentApp();
  const int side = std::min(application.GetWidth(), application.GetHeight());
  // The division drops the remainder, so the scale is whole: a shorter side of 1080 gives 4 and a
  // window 848 pixels wide. Below 240 it stays 1.
  const auto scale = static_cast<float>(std::max(side / DESIGN_WIDTH, 1));
  application.InitGUI(scale);
  DimScreen();
  // A second line doesn't fit into the title bar.
  const std::size_t titleEnd = title_.find('\n');
  // Without a line break titleEnd is npos, and substr then returns the whole title.
  gui::BeginWindow(title_.substr(0, titleEnd), WINDOW_W * scale, scale);
  gui::Space(GAP * scale);
  if (titleEnd != title_.npos) DrawText(title_.substr(titleEnd + 1), scale);
  mode_ == Mode::Input ? DrawInput(scale) : DrawMessage(scale);
  gui::EndWindow();
  // A button may report its click in an earlier event than the repaint. Waiting lets the field
  // handle the other events of the frame first.
  if (answer_ && gui::CurrentEvent() == engine::GuiEvent::Repaint) End(*answer_);
  // IsOpen is asked first because End has just cleared the focus, which must not go back to a
  // control of a closed dialog.
  if (IsOpen() && std::exchange(resetFocus_, false)) gui::Focus(NameOf(select_));
}

void GuiDialog::DrawText(const std::string& text, float scale) {
  gui::BeginScroll("DialogText", CONTENT_W * scale, MOST_TEXT_H * scale);
  gui::TextLabel(text, labelStyle_, CONTENT_W * scale);
  gui::EndScroll();
  gui::Space(GAP * scale);
}

void GuiDialog::DrawMessage(float scale) {
  DrawText(text_, scale);
  DrawButtons(0, 0, scale);
}

void GuiDialog::DrawInput(float scale) {
  text_ = gui::TextField(NameOf(FIELD), text_, inputStyle_, CONTENT_W * scale);
  // A touch has put the caret there.
  if (!resetFocus_ && gui::Focused() == NameOf(FIELD)) select_ = FIELD;
  // UpdateInput reads this flag and leaves the keys alone while it is set.
  IApplication::ImeComposition = !engine::InputLatch::Shown().Composition().empty();
  gui::Space(GAP * scale);
  DrawButtons(NEGATIVE, POSITIVE, scale);
}

void GuiDialog::DrawButtons(int firstControl, int mainControl, float scale) {
  constexpr float gap = 6, widest = 90;
  const auto count = static_cast<float>(choices_.size());
  // Two buttons get (186 - 6) / 2 = 90 design pixels, just the widest allowed; three get (186 -
  // 12) / 3 = 58. A single one is held at 90.
  const float width = std::min(widest, (CONTENT_W - gap * (count - 1)) / count) * scale;
  int control = firstControl;
  gui::BeginRow();
  for (const Choice& choice : choices_) {
    if (control != firstControl) gui::Space(gap * scale);
    const gui::Style& style = control == mainControl ? mainButtonStyle_ : buttonStyle_;
    // The number in the name is the one that select_ uses, so the focus set by keys finds the same
    // button.
    if (gui::Button(NameOf(control++), choice.label, style, width, width)) answer_ = choice.result;
  }
  gui::EndRow();
}

std::string GuiDialog::NameOf(int control) const {
  return mode_ == Mode::Input ? INPUT_NAMES[control] : "DialogButton" + std::to_string(control);
}
