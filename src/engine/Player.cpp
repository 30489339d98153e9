/*
 * Carries an application from creation to its end. The constructor opens the window and creates
 * the application, Run repeats Step until that returns false, and Quit runs the closing calls
 * once. A Step reads events, reports changes of focus, pause and permissions, and then runs a
 * frame unless paused. Calls such as Pause, RequestQuit and ReplaceApplication just leave a note
 * in State, which a later point of the loop picks up. Callbacks made through State::Call are
 * guarded: a failure is logged and the frame goes on.
 */
#include "engine/Player.h"

#include <algorithm>
#include <deque>
#include <source_location>
#include <utility>

#include "base/Exceptions.h"
#include "engine/FrameLoop.h"
#include "engine/Screen.h"
#include "engine/audio/Audio.h"
#include "engine/gui/Dialogs.h"
#include "engine/gui/Widgets.h"
#include "engine/input/Input.h"
#include "engine/input/InputLatch.h"
#include "engine/render/Camera.h"
#include "engine/system/Clock.h"
#include "engine/system/Console.h"
#include "engine/system/Files.h"
#include "engine/system/Preferences.h"

namespace engine {

namespace {

constexpr int MILLIS_FOR_THREADS = 2000;
constexpr const char* ICON = "system/icon.png";

Player* currentPlayer = nullptr;

/// Logs an exception instead of letting it end the frame.
template <class Call>
void Guarded(Call call, std::source_location place = std::source_location::current()) {
  // The default argument is evaluated where Guarded is called, so the log names that line; for
  // application callbacks it is the line in State::Call.
  try {
    call();
  } catch (...) {
    Console::Error("Player.cpp:" + std::to_string(place.line()) + ": " + CurrentExceptionText());
  }
}

}  // namespace

struct Player::State {
  explicit State(const PlayerOptions& playerOptions) : options(playerOptions), loop(playerOptions) {}

  template <class... Parameters, class... Arguments>
  void Call(void (Application::*callback)(Parameters...), Arguments&&... arguments) {
    if (application) Guarded([&] { (application.get()->*callback)(std::forward<Arguments>(arguments)...); });
  }

  void Create(const ApplicationFactory& factory);
  void FollowWindow();
  void AnswerPermissions();
  void RunFrame();
  void DrawFrame();
  void StepRoutines();
  void Replace();
  void Quit();

  const PlayerOptions options;
  FrameLoop loop;
  const std::int64_t startNanos = Clock::SteadyNanos();
  std::int64_t frames = 0;

  // Declared after the loop and so destroyed before it: the application goes while the window
  // still exists, even when the constructor throws.
  std::unique_ptr<Application> application;
  ApplicationFactory successor;
  // A deque, because push_back leaves its elements in place: the routine that is being stepped may
  // start another.
  std::deque<Routine> routines;
  std::vector<std::pair<std::string, bool>> permissions;

  bool focused = true, paused = false;
  bool pauseWanted = false, absenceExpected = false, absent = false;
  bool quitRequested = false, quitDone = false, failed = false;
};

void Player::State::Create(const ApplicationFactory& factory) {
  // The factory isn't guarded, so its exception reaches the caller. Failures in the two callbacks
  // below are just logged.
  application = factory();
  Call(&Application::HostCreate);
  Call(&Application::HostStart);
}

void Player::State::FollowWindow() {
  const bool windowFocused = loop.events.focused;
  // The expectation is used up by one loss of focus, and the absence lasts until focus returns. A
  // later loss without a new ExpectAbsence() takes the focus but doesn't pause.
  if (absenceExpected && !windowFocused) absent = true;
  if (absent) absenceExpected = false;
  if (windowFocused) absent = false;

  const bool pause = pauseWanted || absent || loop.events.hidden;
  const bool focus = windowFocused && !pause;
  SuspendAudio(!focus);
  // Callbacks nest: focus is lost before the pause begins and regained after it has ended.
  // Preferences are saved after HostPause, so that they include what the application stores there.
  if (focused && !focus) Call(&Application::HostFocus, false);
  if (paused != pause) Call(&Application::HostPause, pause);
  if (!focused && focus) Call(&Application::HostFocus, true);
  if (pause && !paused) Guarded(Preferences::Save);
  focused = focus;
  paused = pause;
}

void Player::State::AnswerPermissions() {
  // The list is emptied first, so an answer that arrives during a callback waits for the next step
  // instead of disturbing this loop.
  for (const auto& [name, granted] : std::exchange(permissions, {})) {
    Call(&Application::HostPermission, name, granted);
  }
}

void Player::State::RunFrame() {
  ++frames;
  // Must precede Latch, which needs the screen height of this frame.
  Screen::BeginFrame(loop.window);
  InputLatch::OfApplication().Latch(loop.Seconds(), Screen::Height());

  Call(&Application::HostUpdate);
  StepRoutines();
  Call(&Application::HostLateUpdate);
  const bool hasInput = !Input::Touches().empty();
  if (loop.NeedsPicture(hasInput || application->HostHasChanged())) DrawFrame();
  // Comes last, when no callback of the old application is running any more.
  if (successor) Replace();
}

void Player::State::DrawFrame() {
  Call(&Application::HostBeforeRender);
  Guarded(Camera::RenderAll);
  gui::HandleEvents([&](GuiEvent event) { Call(&Application::HostGui, event); });
  Guarded([&] { Dialogs::Paint(loop.Seconds()); });

  loop.Present();
}

void Player::State::StepRoutines() {
  // By index: a routine may start another.
  for (std::size_t i = 0; i < routines.size(); ++i) Guarded([&] { routines[i].Step(); });
  // A routine that threw counts as finished too, so it is logged once and dropped here.
  std::erase_if(routines, [](const Routine& routine) { return routine.Finished(); });
}

void Player::State::Replace() {
  // Emptied before any callback, so that a replacement requested during HostQuit or HostCreate is
  // kept for the end of the next frame.
  const ApplicationFactory factory = std::exchange(successor, {});
  Call(&Application::HostQuit);
  application.reset();
  Guarded([&] { Create(factory); });
  // Without a new application there is nothing left to run.
  if (!application) quitRequested = true;
}

void Player::State::Quit() {
  // Run() and the destructor both come here; the second call does nothing.
  if (std::exchange(quitDone, true)) return;
  Dialogs::Close();
  Call(&Application::HostQuit);
  Call(&Application::HostStopThreads, MILLIS_FOR_THREADS);
  Guarded(Preferences::Save);
}

Player::Player(const PlayerOptions& options, const ApplicationFactory& factory) {
  if (currentPlayer) throw InvalidOperationException("there is a player already");
  if (!options.dataFolder.empty()) Files::SetDataFolder(options.dataFolder);
  Preferences::Reload();
  InputLatch::OfApplication() = {};
  SuspendAudio(false);
  // May throw; currentPlayer is still null then, so another player can be made.
  state_ = std::make_unique<State>(options);
  Screen::BeginFrame(state_->loop.window);
  if (const auto icon = PackagedData::Load(ICON)) state_->loop.window.SetIcon(DecodePicture(*icon));
  // Set before Create, so that the application can use Player::Get() while it is being created. A
  // constructor that throws gets no destructor call, hence the reset below.
  currentPlayer = this;
  try {
    state_->Create(factory);
  } catch (...) {
    currentPlayer = nullptr;
    throw;
  }
}

Player::~Player() {
  state_->Quit();
  // Destroyed while currentPlayer is still set, so that its destructor can reach the player.
  state_->application.reset();
  currentPlayer = nullptr;
}

Player& Player::Get() {
  if (!currentPlayer) throw InvalidOperationException("there is no player");
  return *currentPlayer;
}

bool Player::Exists() { return currentPlayer != nullptr; }

int Player::Run() {
  try {
    while (Step()) state_->paused ? state_->loop.Idle() : state_->loop.Sleep(Screen::TargetFrameRate());
    // Quitting with script commands or waits left counts as a failure, and the exit status is 1.
    if (state_->loop.IsScriptLeft()) throw InvalidOperationException("the program has ended before its script");
  } catch (...) {
    Console::Error(CurrentExceptionText());
    ReportFailure();
  }
  state_->Quit();
  return state_->failed ? 1 : 0;
}

bool Player::Step() {
  State& state = *state_;
  state.loop.Begin();
  if (state.loop.events.closed) state.quitRequested = true;
  if (state.loop.events.closed) return false;
  state.FollowWindow();
  state.AnswerPermissions();
  if (!state.paused) {
    state.RunFrame();
  } else if (std::exchange(state.loop.events.exposed, false)) {
    // A paused player draws no frame, so an uncovered window gets the last picture again.
    state.loop.window.Present();
  }
  state.loop.CheckFailure();
  return !state.quitRequested;
}

void Player::RequestQuit() { state_->quitRequested = true; }
void Player::ReportFailure() { state_->failed = true; }
void Player::Pause() { state_->pauseWanted = true; }
// Withdraws just the wish of Pause(): a hidden window or an expected absence still keeps the
// player paused.
void Player::Resume() { state_->pauseWanted = false; }
void Player::ExpectAbsence() { state_->absenceExpected = true; }

// The first step comes with the next StepRoutines: in the same frame when started from HostUpdate,
// in the following one from HostLateUpdate.
void Player::StartRoutine(Routine routine) { state_->routines.push_back(std::move(routine)); }
void Player::ReplaceApplication(ApplicationFactory factory) { state_->successor = std::move(factory); }
Application* Player::GetApplication() const { return state_->application.get(); }

void Player::AnswerPermission(const std::string& name, bool granted) {
  state_->permissions.emplace_back(name, granted);
}

float Player::SecondsSinceStart() const {
  // Subtracted as whole nanoseconds, since a float would round large clock values: 1'500'000'000
  // gives 1.5.
  return static_cast<float>(Clock::SteadyNanos() - state_->startNanos) / 1'000'000'000;
}

std::int64_t Player::FrameCount() const { return state_->frames; }
bool Player::Headless() const { return state_->options.headless; }
const PlayerOptions& Player::Options() const { return state_->options; }
Pixmap Player::Screenshot() const { return state_->loop.window.Picture(); }

}  // namespace engine
