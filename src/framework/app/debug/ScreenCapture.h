#pragma once

/// Saves a picture of the screen among the player's pictures.
class ScreenCapture {
 public:
  /// The picture is taken when the keys are decided next.
  void Start() { wanted_ = true; }
  /// Whether one was asked for since the last call; a pause then ends.
  bool TakeWish();
  static void Save();

 private:
  bool wanted_ = false;
};
