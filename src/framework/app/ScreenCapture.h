#pragma once

/// Saves a picture of the screen among the player's pictures.
class ScreenCapture {
 public:
  /// The picture is taken when the keys are decided next.
  void Start() { wanted_ = true; }
  void Update();

 private:
  bool wanted_ = false;
};
