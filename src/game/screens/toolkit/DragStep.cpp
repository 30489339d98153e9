/*
 * Keeps the latest drag step with its frame number; GetSpeed returns it until more than two frames
 * have passed.
 */
#include "game/screens/toolkit/DragStep.h"

#include "framework/app/IApplication.h"

void DragStep::Note(Vector2D step) {
  hasMoved_ = true;
  step_ = step;
  frame_ = IApplication::TotalFrames();
}

Vector2D DragStep::GetSpeed() const {
  constexpr int REST_FRAMES = 2;
  const bool isMoving = hasMoved_ && IApplication::TotalFrames() - frame_ <= REST_FRAMES;
  return isMoving ? step_ : Vector2D();
}
