#pragma once

#include <chrono>
#include <exception>
#include <optional>

#include "engine/Player.h"
#include "engine/Script.h"
#include "engine/Window.h"
#include "engine/WindowEvents.h"

namespace engine {

/// Frame timing and event pump, shared by the application and blocking dialogs. In a window it keeps time with the
/// clock; headless it steps the clock and carries out the script.
class FrameLoop {
 public:
  explicit FrameLoop(const PlayerOptions& options);
  ~FrameLoop();
  FrameLoop(const FrameLoop&) = delete;
  FrameLoop& operator=(const FrameLoop&) = delete;

  /// Null while there is no player.
  static FrameLoop* Current();

  /// Advances the clock and pumps the window's events.
  void Begin();
  /// Since the previous frame.
  float Seconds() const { return seconds_; }
  /// Whether this frame is drawn. In the background it is after `hasChanged`, and when the window asks.
  bool NeedsPicture(bool hasChanged);
  void Present();
  /// Until the next frame is due.
  void Sleep(int framesPerSecond);
  /// The longer sleep while nothing is drawn.
  void Idle();

  bool IsScriptLeft() const { return script_ && !script_->Finished(); }
  /// Headless, and no script is left that could do anything.
  bool Unattended() const { return headless_ && !IsScriptLeft(); }
  /// Rethrown at the end of the frame, even if a caller catches it first.
  void Fail(std::exception_ptr failure) { failure_ = std::move(failure); }
  void CheckFailure();

  Window window;
  WindowEvents events;

 private:
  /// After a change pictures may still be loading, a layout follows the window's size, a toast goes away.
  static constexpr int SETTLING_FRAMES = 30;

  const bool headless_;
  std::optional<Script> script_;
  std::int64_t lastNanos_ = 0;
  float seconds_ = 0;
  int framesToDraw_ = SETTLING_FRAMES;  // in the background
  std::chrono::steady_clock::time_point next_;
  std::exception_ptr failure_;
};

}  // namespace engine
