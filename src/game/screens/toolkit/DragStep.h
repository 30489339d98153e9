#pragma once

#include "game/model/office/Vector2D.h"

/// The last step of a drag. Let go in the middle of a move, what was dragged runs on at that speed.
class DragStep {
 public:
  void Clear() { hasMoved_ = false; }
  void Note(Vector2D step);

  bool HasMoved() const { return hasMoved_; }
  /// Pixels an update; 0 when the finger has come to rest.
  Vector2D GetSpeed() const;

 private:
  bool hasMoved_ = false;
  Vector2D step_;
  int frame_ = 0;  // of the application
};
