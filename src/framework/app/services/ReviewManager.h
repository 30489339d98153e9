#pragma once

/// Asks the player for a review, once and some time after the game has called Start. Survives restarts.
class ReviewManager {
 public:
  static constexpr int STATE_NONE = 0, STATE_START = 1, STATE_SHOW = 2, STATE_FINISH = 3;
  static constexpr int DEFAULT_WAIT = 0;
  static constexpr const char *PREF_STATE = "@REVIEW_MANAGER_STATE", *PREF_FRAME = "@REVIEW_MANAGER_WAIT";

  /// Reads the stored state. The first use does it by itself.
  static void Initialize();
  /// `wait` in frames; -1 shows the question at once. Nothing when it was asked before.
  static void Start(int wait = DEFAULT_WAIT);
  /// Once a frame; true when the question appeared.
  static bool Update();
  /// False when there is no screen for it yet.
  static bool Show();
  /// The screen that asks calls it when it is answered.
  static void ChangeState(int state, int frame);
  static bool IsFinish();
  static void Reset();
  static void Save();

 private:
  static void InitializeOnce();

  static inline int state_ = STATE_NONE, frame_ = 0, wait_ = DEFAULT_WAIT;
  static inline bool initialized_ = false, shown_ = false;
};
