#pragma once

/// Asks the player for a review, once and some time after the game has called Start. Survives restarts.
class ReviewManager {
 public:
  enum States { STATE_NONE, STATE_START, STATE_SHOW, STATE_FINISH };

  /// `wait` in frames; -1 shows the question at once. Nothing when it was asked before.
  static void Start(int wait);
  /// Once a frame; true when the question appeared.
  static bool Update();
  /// The screen that asks calls it when it is answered.
  static void ChangeState(States state);
  static bool IsFinish();
  static void Reset();

 private:
  static void Load();
  /// False when there is no screen for it yet.
  static bool Show();

  static States state_;
  static int frame_, wait_;
  static bool loaded_, shown_;
};
