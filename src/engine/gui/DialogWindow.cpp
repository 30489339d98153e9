/*
 * Runs one dialog: each Turn latches the input of a frame, draws the widgets for the GUI events
 * and then reads the keys, and the first choice made by click or key is what Answer reports. Rows
 * and buttons share one index, rows first, and a focus of -1 stands for the text field. Sizes are
 * design pixels times scale_, which Turn sets before it draws. The constructor turns input to the
 * dialog's own latch and the destructor gives it back to the former receiver, so dialogs that
 * overlap must be destroyed in reverse order.
 */
#include "engine/gui/DialogWindow.h"

#include <algorithm>
#include <utility>

#include "base/Finally.h"
#include "engine/Screen.h"
#include "engine/gui/Widgets.h"

namespace engine {

namespace {

// In design pixels, of which the screen has at least 240 x 320.
constexpr float DESIGN_WIDTH = 240, DESIGN_HEIGHT = 320;
constexpr float WIDTH = 212, INNER_WIDTH = 186, BUTTON_WIDTH = 56, GAP = 6;
constexpr float MOST_TEXT = 150, MOST_ROWS = 160;
constexpr int TEXT_SIZE = 10;

constexpr Color SHADE{0, 0, 0, 0.4f};
constexpr Color PALE{0.80f, 0.92f, 0.90f, 1}, INK{0.118f, 0.118f, 0.118f, 1};

constexpr int PAD_A = key::Pad0, PAD_B = key::Pad0 + 1;
/// Of the cross and the left stick; right and down are positive.
constexpr std::string_view PAD_AXES[] = {"rightstick1vertical", "dpad1_horizontal", "leftstick1horizontal",
                                         "leftstick1vertical"};

// A new prefix for each dialog keeps its widgets apart from those of another one: the first
// dialog's choice 2 is "dialog1.2".
std::string NewName() {
  static int count = 0;
  return "dialog" + std::to_string(++count) + ".";
}

// Works on single bytes. Latin keeps 32 to 126, which drops each byte of a longer UTF-8 character
// whether char is signed or not.
bool IsAllowed(char c, TextKind kind) {
  if (kind == TextKind::Digits) return c >= '0' && c <= '9';
  return kind == TextKind::Any || (c >= ' ' && c < 127);
}

}  // namespace

DialogWindow::DialogWindow(const DialogContent& content)
    : content_(content),
      name_(NewName()),
      receiverBefore_(InputLatch::Receiver()),
      text_(content.input.value_or("")),
      focus_(content.input ? -1 : std::max(content.marked, 0)) {
  receiverBefore_.Interrupt();
  InputLatch::SetReceiver(input_);
}

DialogWindow::~DialogWindow() {
  InputLatch::SetReceiver(receiverBefore_);
  gui::Focus("");
}

void DialogWindow::Turn(float seconds) {
  // The dialog's latch is the shown one only during this turn; the guard puts the former one back
  // even if drawing throws.
  InputLatch& shownBefore = InputLatch::Shown();
  const Finally restore([&] { InputLatch::SetShown(shownBefore); });
  InputLatch::SetShown(input_);
  input_.Latch(seconds, Screen::Height());
  // The smaller ratio lets the design fit both ways: 480 x 800 gives min(2, 2.5) = 2, a window 424
  // pixels wide.
  scale_ = std::min(Screen::Width() / DESIGN_WIDTH, Screen::Height() / DESIGN_HEIGHT);
  gui::HandleEvents([&](GuiEvent) { Draw(); });
  HandleKeys();  // last: what was typed in the same turn belongs to the answer
}

// With three rows, choice 1 is answered as 1 and choice 4, a button, as -1. Without rows the
// button's own index is the answer. The text comes along whatever was chosen.
std::optional<DialogAnswer> DialogWindow::Answer() const {
  if (!choice_) return std::nullopt;
  const int button = *choice_ - static_cast<int>(content_.rows.size());
  return DialogAnswer{content_.rows.empty() ? button : (IsRow(*choice_) ? *choice_ : -1), text_};
}

void DialogWindow::Dismiss() { Choose(content_.safest.value_or(ChoiceCount() - 1)); }

void DialogWindow::Draw() {
  if (gui::CurrentEvent() == GuiEvent::Repaint) {
    gui::FillRect({0, 0, static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())}, SHADE);
  }
  const float width = INNER_WIDTH * scale_;
  gui::BeginWindow(content_.title, WIDTH * scale_, scale_);
  if (!content_.text.empty()) DrawText(width);
  if (content_.input) DrawInput(width);
  if (!content_.rows.empty()) DrawRows(width);
  DrawButtons(width);
  gui::EndWindow();
}

void DialogWindow::DrawText(float width) {
  gui::Style style = gui::DefaultSkin().label;
  style.size = static_cast<int>(TEXT_SIZE * scale_);
  style.padding = 0;
  gui::Space(GAP * scale_);
  gui::BeginScroll(name_ + "text", width, MOST_TEXT * scale_);
  gui::TextLabel(content_.text, style, width);
  gui::EndScroll();
}

void DialogWindow::DrawInput(float width) {
  gui::Style style = gui::DefaultSkin().textField;
  style.size = static_cast<int>(TEXT_SIZE * scale_);
  gui::Space(GAP * scale_);
  // Repeated while the field has the focus, so that it also gets the keyboard at first, without a
  // click.
  if (focus_ == -1) gui::Focus(name_ + "input");
  text_ = gui::TextField(name_ + "input", text_, style, width, content_.maxLength);
  // Filters the whole text and not just the new characters, so the text given at the start obeys
  // the kind too: as Digits, "12a" becomes "12".
  std::erase_if(text_, [&](char c) { return !IsAllowed(c, content_.kind); });
  // The other direction: a click into the field must set focus_ as well, or Space would still
  // choose a button.
  if (gui::Focused() == name_ + "input") focus_ = -1;
}

void DialogWindow::DrawRows(float width) {
  gui::Space(GAP * scale_);
  gui::BeginScroll(name_ + "rows", width, MOST_ROWS * scale_);
  for (int row = 0; IsRow(row); ++row) {
    if (DrawChoice(row, width - GAP * scale_)) Choose(row);
  }
  gui::EndScroll();
}

void DialogWindow::DrawButtons(float width) {
  const int first = static_cast<int>(content_.rows.size()), count = static_cast<int>(content_.buttons.size());
  const gui::Style& style = gui::DefaultSkin().button;
  // All buttons get the width of the longest label plus TEXT_SIZE on both sides, measured
  // unscaled. If they don't fit beside each other they are stacked: at scale 1, two of 56 need 118
  // of 186 and share a row, two of 100 need 206 and don't.
  std::size_t longest = 0;
  for (const std::string& label : content_.buttons) {
    longest = std::max(longest, static_cast<std::size_t>(style.font->Width(label, TEXT_SIZE) + 2 * TEXT_SIZE));
  }
  const float buttonWidth = std::max(BUTTON_WIDTH, static_cast<float>(longest)) * scale_;
  const bool sideBySide = count * buttonWidth + (count - 1) * GAP * scale_ <= width;

  gui::Space(GAP * 2 * scale_);
  if (sideBySide) gui::BeginRow();
  for (int index = first; index < first + count; ++index) {
    if (index > first) gui::Space(GAP * scale_);
    if (!sideBySide) gui::BeginRow();
    if (DrawChoice(index, std::min(buttonWidth, width))) Choose(index);
    if (!sideBySide) gui::EndRow();
  }
  if (sideBySide) gui::EndRow();
}

// Only reports the click; the caller passes it to Choose. A marked row keeps the main button's
// background, the other rows are pale.
bool DialogWindow::DrawChoice(int index, float width) {
  const int button = index - static_cast<int>(content_.rows.size());
  const bool isMain = index == content_.marked;
  gui::Style style = isMain ? gui::DefaultSkin().mainButton : gui::DefaultSkin().button;
  style.size = static_cast<int>(TEXT_SIZE * scale_);
  if (IsRow(index)) {
    if (!isMain) style.background = PALE;
    style.color = INK;
  }
  const std::string& label = IsRow(index) ? content_.rows[index] : content_.buttons[button];
  return gui::Button(NameOf(index), label, style, width, width);
}

void DialogWindow::HandleKeys() {
  // While an input method is composing, Return and the arrows belong to it and mustn't answer the
  // dialog.
  if (!input_.Composition().empty()) return;
  // In the text field Space, Left and Right are left to the typing. Return there chooses index 0,
  // the first row or button.
  const bool typing = focus_ == -1;
  const auto pressed = [](auto... keys) { return (Input::KeyDown(keys) || ...); };
  if (pressed(key::Escape, PAD_B)) return Dismiss();
  const int padStep = PadStep();
  if (padStep > 0 || pressed(key::Down, key::Tab) || (!typing && pressed(key::Right))) MoveFocus(1);
  if (padStep < 0 || pressed(key::Up) || (!typing && pressed(key::Left))) MoveFocus(-1);
  // After the moves: both keys may arrive in one frame.
  if (pressed(key::Return, key::KeypadEnter, PAD_A) || (!typing && pressed(key::Space))) Choose(std::max(focus_, 0));
}

/// 1 or -1 when a cross or left stick has just been pushed forward or back.
int DialogWindow::PadStep() {
  constexpr float TILTED = 0.5f;
  float tilt = 0;
  for (const std::string_view axis : PAD_AXES) tilt += Input::Axis(axis);
  // A step counts only when the tilt leaves the middle: held at 0.8 it gives 1 once, then 0 until
  // the sum is back within 0.5 of zero.
  const int before = std::exchange(padTilt_, (tilt > TILTED) - (tilt < -TILTED));
  return before == 0 ? padTilt_ : 0;
}

void DialogWindow::MoveFocus(int step) {
  // Stops at both ends instead of going round; -1 can be reached only if there is a text field.
  focus_ = std::clamp(focus_ + step, content_.input ? -1 : 0, ChoiceCount() - 1);
  gui::Focus(focus_ == -1 ? name_ + "input" : NameOf(focus_));
}

// The first choice stays, so a click wins over Return in the same turn.
void DialogWindow::Choose(int index) {
  if (!choice_) choice_ = index;
}

std::string DialogWindow::NameOf(int index) const { return name_ + std::to_string(index); }

int DialogWindow::ChoiceCount() const { return static_cast<int>(content_.rows.size() + content_.buttons.size()); }

}  // namespace engine
