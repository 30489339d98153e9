#pragma once

#include <string>

#include "framework/graphics/text/TextLayout.h"
#include "game/subforms/treasure/TreasureBoxes.h"
#include "game/subforms/widgets/Figures.h"

class MyFormBase;

/// The stage on which treasures jump out of their boxes, one after another. It grants nothing.
class TreasureReveal {
 public:
  /// `boxes` isn't empty. The text of the last one stands for `lastHoldFrames` before the reveal ends.
  TreasureReveal(Array<TreasureBox> boxes, Room* room, int lastHoldFrames);

  /// `frame` is the screen's `frame_`.
  void Update(int frame);
  /// `stage` is the general picture set. Leaves the origin at the panel's corner.
  void Draw(Graphics& g, ResourceManager& stage, const std::string& caption, const MyFormBase& screen);
  bool HasEnded() const { return step_ == STEP_END; }

  static constexpr int HOLD_FRAMES = 40;

 private:
  enum Step { STEP_BOX, STEP_JUMP, STEP_SHOW, STEP_END };

  void StartTreasure();
  void UpdateBox();
  void UpdateJump();
  void UpdateText(int frame);
  void DrawBoxes(Graphics& g) const;

  Array<TreasureBox> boxes_;  // the one on show first
  Figures figures_;
  int lastHoldFrames_;

  Step step_ = STEP_BOX;
  int boxFrame_ = 0, holdFrame_ = 0;
  int jumpY_ = 0, jumpSpeed_ = 0;
  TextLayout text_;
};
