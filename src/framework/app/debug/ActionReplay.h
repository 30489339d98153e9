#pragma once

#include <optional>

#include "framework/app/debug/ReplayFile.h"

class FormBase;

/// Records what the pointer does, frame by frame and together with the saves, and plays it again. The player's own
/// saves are put aside meanwhile. Switched on by the preferences DEVCMD_REPLAY_RECORD ("on") and DEVCMD_REPLAY_PLAY
/// (the name of a recording). Recordings lie in the folder "replay" beside the saves; a new one is named "default".
class ActionReplay {
 public:
  enum class Modes { None, Record, Play };

  /// The mode of this run, set by Create.
  static Modes Mode();
  /// The same, but None until Start.
  static Modes ActiveMode();
  /// Whether the recording that the preference names exists.
  static bool CheckReplayFile();

  // At start, in this order. Create comes before anything that reads saves.
  static void Create();
  static void Init();
  /// For every new screen. The first one behind the boot screen starts the recording or the replay.
  static void Start(const FormBase& form);

  // Once a frame
  /// `capture`: the screen is captured in this frame.
  static void Push(bool capture);
  /// None when there is nothing to play, now or any more.
  static std::optional<ReplayFrame> Pop();
  /// Played frames capture the screen where recorded ones did: the preference DEVCMD_REPLAY_CAPTURE is "on".
  static bool IsCaptureEnabled();
  /// Everything was played: the program is to end.
  static bool IsFinished();

  /// The frames so far and the saves, as a recording.
  static Bytes Save();
  /// At the end: saves the recording and puts the player's saves back.
  static void Finish();

  // The saves of a recording take the place of the player's own, which a later start finds even after a crash.
  /// Throws, with nothing changed, when the recording is damaged.
  static void Load(const Bytes& recording);
  static void Restore();
};
