#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/Application.h"
#include "engine/Device.h"
#include "engine/Routine.h"
#include "engine/Texture.h"

namespace engine {

struct PlayerOptions {
  std::string title = "NUVRAWERK";
  int width = 480, height = 800;
  bool headless = false;
  std::string dataFolder;                       // empty: the user's own
  std::string script;                           // a file of commands for a headless run, see Script.h
  std::vector<std::string> launchArguments;     // handed to the application as its launch text
  std::int64_t startMillis = 1'735'700'400'000; // the wall clock at which a headless run begins
};

/// Owns the window, drawing, sound and the frame loop that calls an application. One lives at a time.
class Player {
 public:
  Player(const PlayerOptions& options, ApplicationFactory factory);
  ~Player();
  Player(const Player&) = delete;
  Player& operator=(const Player&) = delete;

  static Player& Get();
  static bool Exists();

  /// Frames until the application wants to quit or the window is closed; the exit status.
  int Run();
  /// One frame, without sleeping. False once quit was asked for. For tests, which drive the player themselves.
  bool Step();

  /// Acts after the current frame; further calls change nothing.
  void RequestQuit();
  bool QuitRequested() const;
  /// Pauses and resumes as a hidden window does.
  void Pause();
  void Resume();

  void StartRoutine(Routine routine);
  /// The new application takes over in the next frame; the old one quits and is destroyed at the end of this one.
  void ReplaceApplication(ApplicationFactory factory);
  Application* GetApplication() const;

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
