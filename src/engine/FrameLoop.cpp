/*
 * Drives one frame at a time for whoever runs the loop: Begin sets the time, refills audio, pumps
 * events and takes a script step, NeedsPicture decides about drawing, and Sleep or Idle waits.
 * Headless, time moves only by the steps that Begin takes, and the waits return at once. The
 * newest loop is reachable through Current until it is destroyed.
 */
#include "engine/FrameLoop.h"

#include <SDL.h>

#include <algorithm>
#include <cstdlib>
#include <string_view>
#include <thread>
#include <utility>

#include "engine/Idle.h"
#include "engine/Screen.h"
#include "engine/audio/Audio.h"
#include "engine/input/InputLatch.h"
#include "engine/system/Clock.h"
#include "engine/system/Files.h"

namespace engine {

namespace {

constexpr std::int64_t SECOND = 1'000'000'000;

FrameLoop* currentLoop = nullptr;

/// Keeps the graphics driver loaded: tests create many players, and drivers may crash when reloaded.
void KeepDrivers() {
  // The static makes this happen once per process, and no matching quit or unload follows.
  [[maybe_unused]] static const bool kept = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0 && SDL_GL_LoadLibrary(nullptr) == 0;
}

/// Without a display SDL silently falls back to an off-screen driver.
void CheckDisplay() {
  const char* const name = SDL_GetCurrentVideoDriver();
  const std::string_view driver = name ? name : "dummy";
  // A driver chosen through the environment is accepted, even an off-screen one.
  const bool wanted = std::getenv("SDL_VIDEODRIVER") && *std::getenv("SDL_VIDEODRIVER");
  if (wanted || (driver != "offscreen" && driver != "dummy")) return;
  throw InvalidOperationException("there is no display for a window; --headless runs without one");
}

std::optional<Script> LoadScript(const std::string& file) {
  if (file.empty()) return std::nullopt;
  const std::optional<Bytes> text = Files::Read(file);
  if (!text) throw FileNotFoundException("there is no script " + file);
  return Script({reinterpret_cast<const char*>(text->data()), text->size()});
}

}  // namespace

FrameLoop::FrameLoop(const PlayerOptions& options)
    : window(options.title, options.width, options.height, options.headless),
      events(window),
      headless_(options.headless),
      script_(LoadScript(options.script)) {
  if (!headless_) CheckDisplay();
  KeepDrivers();
  if (headless_) Clock::Freeze(options.startMillis);
  // Read after the clock is frozen, or the first frame would measure the jump to the start time.
  lastNanos_ = Clock::SteadyNanos();
  // Comes last: if a step above throws, the destructor doesn't run and couldn't clear the pointer.
  currentLoop = this;
}

FrameLoop::~FrameLoop() {
  currentLoop = nullptr;
  if (headless_) Clock::Release();
}

FrameLoop* FrameLoop::Current() { return currentLoop; }

void FrameLoop::Begin() {
  // At 60 frames per second a step is 16,666,666 ns. The lower bound of 1 prevents a division by
  // zero.
  if (headless_) Clock::Advance(SECOND / std::max(Screen::TargetFrameRate(), 1));
  const std::int64_t now = Clock::SteadyNanos();
  seconds_ = static_cast<float>(now - std::exchange(lastNanos_, now)) / SECOND;
  UpdateAudio();
  events.Pump();
  if (!script_) return;
  script_->Step(Player::Get());
  if (script_->Finished()) Player::Get().RequestQuit();
}

bool FrameLoop::NeedsPicture(bool hasChanged) {
  const bool exposed = std::exchange(events.exposed, false);
  // Counts this frame too: one change in the background gives 30 pictures, then none until the
  // next.
  if (events.focused || exposed || hasChanged) framesToDraw_ = SETTLING_FRAMES;
  if (framesToDraw_ == 0) return false;
  --framesToDraw_;
  return true;
}

void FrameLoop::Present() {
  window.Present();
  events.FollowTextField(InputLatch::Receiver().TextField());
}

void FrameLoop::Sleep(int framesPerSecond) {
  if (headless_ || framesPerSecond <= 0) return;
  // Counts from the last due time, so that small delays don't add up. After a long frame the due
  // time is now, and missed frames aren't made up for.
  next_ = std::max(next_ + std::chrono::nanoseconds(SECOND / framesPerSecond), std::chrono::steady_clock::now());
  std::this_thread::sleep_until(next_);
}

void FrameLoop::Idle() {
  constexpr int pollsPerSecond = 10;
  isIdle = true;
  Sleep(pollsPerSecond);
  isIdle = false;
}

void FrameLoop::CheckFailure() {
  // The exchange empties the field, so that a failure is thrown once and not again in the next
  // frame.
  if (failure_) std::rethrow_exception(std::exchange(failure_, {}));
}

}  // namespace engine
