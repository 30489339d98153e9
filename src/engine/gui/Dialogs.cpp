/*
 * Shows dialogs in two ways over the same DialogWindow. Ask blocks and runs frames itself until
 * there is an answer; Open only stores the window, Paint gives it a turn per frame, and IsOpen
 * moves its answer to lastAnswer and frees it. Both ways try the queue of scripted answers first.
 * All of this shares one state without a lock, so the calls belong on one thread.
 */
#include "engine/gui/Dialogs.h"

#include <algorithm>
#include <deque>
#include <memory>
#include <utility>

#include "base/Exceptions.h"
#include "engine/FrameLoop.h"
#include "engine/Screen.h"
#include "engine/audio/Audio.h"
#include "engine/gui/DialogWindow.h"
#include "engine/gui/Panels.h"
#include "engine/gui/Widgets.h"
#include "engine/render/DrawState.h"
#include "engine/system/Clock.h"

namespace engine {

namespace {

constexpr int FRAMES_PER_SECOND = 30;
constexpr std::int64_t TOAST_NANOS = 2'000'000'000, FADE_NANOS = 300'000'000;

struct State {
  std::deque<DialogAnswer> script;
  std::unique_ptr<DialogWindow> open;
  DialogContent openContent;
  DialogAnswer lastAnswer;
  std::string toast;
  std::int64_t toastEnd = 0;
};
State state;

// Removes what it returns, so answers serve dialogs in the order in which they were queued. The
// choice isn't compared with the content.
std::optional<DialogAnswer> TakeScripted(const DialogContent& content) {
  if (state.script.empty()) return std::nullopt;
  DialogAnswer answer = state.script.front();
  state.script.pop_front();
  if (answer.text.empty()) answer.text = content.input.value_or("");
  return answer;
}

[[noreturn]] void FailUnanswered(const DialogContent& content) {
  const InvalidOperationException failure("nobody answers the dialog \"" + content.title + "\": " + content.text);
  // The loop gets the failure too, so that it learns of it even if a caller catches the exception.
  if (FrameLoop::Current()) FrameLoop::Current()->Fail(std::make_exception_ptr(failure));
  throw failure;
}

/// The application's last frame, drawn behind a blocking dialog.
class Backdrop {
 public:
  explicit Backdrop(Window& window) : picture_(window.Picture(), Format::RGB24) {}
  void Draw() const {
    gui::DrawTexture({0, 0, static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())}, picture_,
                     {0, 0, 1, 1}, false);
  }

 private:
  const Texture2D picture_;
};

DialogAnswer RunDialog(const DialogContent& content, FrameLoop& loop) {
  DialogWindow dialog(content);
  const DrawScope scope(loop.window.Surface(), {});
  // Must be taken before the first turn draws the dialog over the application's picture.
  const Backdrop backdrop(loop.window);
  for (bool isNew = true; !dialog.Answer();) {
    loop.Begin();
    Screen::BeginFrame(loop.window);
    const DrawScope resized(loop.window.Surface(), {});
    // Asked again in each frame, as an answer may be queued during the wait, and before the check
    // that fails an unattended run.
    if (const auto scripted = TakeScripted(content)) return *scripted;
    if (loop.Unattended()) FailUnanswered(content);
    if (loop.events.closed) dialog.Dismiss();
    SuspendAudio(loop.events.hidden || !loop.events.focused);
    // While the window is hidden the exchange isn't reached, so isNew stays true and the first
    // visible frame is still treated as new.
    if (loop.events.hidden || !loop.NeedsPicture(std::exchange(isNew, false))) {
      loop.Idle();
      continue;
    }
    // Replaces the dialog's previous frame; otherwise the translucent shade would be laid over
    // itself again and again.
    backdrop.Draw();
    dialog.Turn(loop.Seconds());
    loop.Present();
    loop.Sleep(FRAMES_PER_SECOND);
  }
  // Takes the dialog off the surface again before the application goes on drawing.
  backdrop.Draw();
  return *dialog.Answer();
}

void PaintToast() {
  const std::int64_t left = state.toastEnd - Clock::SteadyNanos();
  if (left <= 0) return;
  const float scale = std::min(Screen::Width() / 240.0f, Screen::Height() / 320.0f);
  gui::Style style = gui::DefaultSkin().label;
  style.size = static_cast<int>(9 * scale);
  style.align = gui::Align::MiddleCenter;
  const std::string text = gui::Wrap(state.toast, style, 190 * scale);
  const Vec2 size = style.Measure(text);
  const float width = size.x + 20 * scale, height = size.y + 12 * scale;
  // The toast slides out at the bottom.
  const float sunk = left < FADE_NANOS ? 1 - static_cast<float>(left) / FADE_NANOS : 0;
  // With half of FADE_NANOS left, sunk is 0.5 and the balloon is halfway down; at 1 its upper edge
  // would be at the screen's lower edge.
  const float bottom = Screen::Height() - 24 * scale + sunk * (height + 24 * scale);
  const Rect box{(Screen::Width() - width) / 2, bottom - height, width, height};
  gui::DrawBalloon(box, scale);
  gui::Label(box, text, style);
}

}  // namespace

DialogAnswer Dialogs::Ask(const DialogContent& content) {
  if (const auto scripted = TakeScripted(content)) return *scripted;
  if (!FrameLoop::Current()) FailUnanswered(content);
  return RunDialog(content, *FrameLoop::Current());
}

void Dialogs::Open(const DialogContent& content) {
  // The old window must go first: a new one made beside it would remember the old latch as its
  // receiver and return input to it after its death.
  Close();
  state.openContent = content;
  state.open = std::make_unique<DialogWindow>(content);
}

// More than a query: the call that finds an answer stores it and destroys the window, and later
// calls return false.
bool Dialogs::IsOpen() {
  if (!state.open) return false;
  std::optional<DialogAnswer> answer = TakeScripted(state.openContent);
  if (!answer) answer = state.open->Answer();
  if (!answer) return true;
  state.lastAnswer = *answer;
  state.open.reset();
  return false;
}

void Dialogs::Close() {
  state.open.reset();
  // A dialog closed without an answer therefore reads as choice -1 with no text.
  state.lastAnswer = {};
}

const DialogAnswer& Dialogs::LastAnswer() { return state.lastAnswer; }

void Dialogs::ShowToast(const std::string& text) {
  state.toast = text;
  state.toastEnd = Clock::SteadyNanos() + TOAST_NANOS;
}

void Dialogs::AnswerNext(int choice, const std::string& text) { state.script.push_back({choice, text}); }

void Dialogs::ForgetAnswers() { state.script.clear(); }

std::optional<DialogAnswer> Dialogs::TakeAnswer(const DialogContent& content) { return TakeScripted(content); }

void Dialogs::Paint(float seconds) {
  // IsOpen comes first, so a scripted answer ends the dialog before it is drawn. An answer given
  // in this turn is collected by the next call.
  if (IsOpen()) state.open->Turn(seconds);
  PaintToast();
}

}  // namespace engine
