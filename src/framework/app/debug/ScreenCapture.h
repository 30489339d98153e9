#pragma once

/// The developers' key for pictures of the screen, in the sizes that stores ask for.
class ScreenCapture {
 public:
  /// They are taken when the keys are decided next.
  void Start() { wanted_ = true; }
  /// Whether they were asked for since the last call; a pause then ends.
  bool TakeWish();
  static void Save();

 private:
  bool wanted_ = false;
};
