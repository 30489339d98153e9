#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/Application.h"
#include "engine/Routine.h"
#include "engine/render/Texture.h"

namespace engine {

struct PlayerOptions {
  std::string title = "Vantro";
  std::string packageName = "jp.nuvrawerk.vantro";  // by which stores and services know the program
  int width = 0, height = 0;                        // 0: what suits the display
  bool headless = false;
  bool lockstep = false;   // headless only: threads take turns, so that a run with workers can be repeated
  std::string dataFolder;  // empty: the user's own
  std::string script;      // a file of commands for a headless run, see Script.h
  std::vector<std::string> launchArguments;      // handed to the application as its launch text
  std::int64_t startMillis = 1'735'700'400'000;  // the wall clock at which a headless run begins
};

/// Owns the window, drawing, sound and the frame loop that calls an application. One lives at a time.
class Player {
 public:
  /// Creates and starts the application. Throws when the window can't be opened or the script can't be read.
  Player(const PlayerOptions& options, const ApplicationFactory& factory);
  /// Quits the application unless Run() has.
  ~Player();
  Player(const Player&) = delete;
  Player& operator=(const Player&) = delete;

  static Player& Get();
  static bool Exists();

  /// Frames until the application wants to quit or the window is closed, then the quit sequence; the exit status.
  int Run();
  /// One frame, without sleeping. False once quit was asked for. For tests, which drive the player themselves.
  bool Step();

  /// Acts after the current frame; further calls change nothing.
  void RequestQuit();
  /// The application ends because of a failure: Run() returns 1.
  void ReportFailure();
  /// Pauses and resumes as a hidden window does, before the next frame. While paused there are no frames.
  void Pause();
  void Resume();
  /// Another program takes the screen, as a browser does: the next loss of focus counts as a pause.
  void ExpectAbsence();

  void StartRoutine(Routine routine);
  /// The old application quits and is destroyed at the end of this frame; then the new one is created and started.
  void ReplaceApplication(ApplicationFactory factory);
  Application* GetApplication() const;
  /// Tells the application between two frames what became of a permission that it asked for.
  void AnswerPermission(const std::string& name, bool granted);

  float SecondsSinceStart() const;
  std::int64_t FrameCount() const;
  bool Headless() const;
  const PlayerOptions& Options() const;

  /// The picture that was presented last.
  Pixmap Screenshot() const;

  struct State;

 private:
  std::unique_ptr<State> state_;
};

}  // namespace engine
