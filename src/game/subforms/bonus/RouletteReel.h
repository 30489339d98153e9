#pragma once

#include "base/Array.h"

class RouletteData;

/// The strip of prizes of the login roulette, and how it moves.
class RouletteReel {
 public:
  static constexpr int ROULETTE_BOX_W = 183, ROULETTE_BOX_H = 21;
  static constexpr int CURSOR_SLOT = 4;  // counted from the top

  /// At rest, shuffled: all prizes of that level and some of the lower ones.
  void Fill(int rareLevel);
  const Array<const RouletteData*>& GetPrizes() const { return prizes_; }

  /// One frame at the present speed.
  void Move();
  void BeginSpin();
  /// One frame of speeding up. True at full speed.
  bool Accelerate();
  void BeginBraking();
  /// One frame of slowing down. True when it has stopped, with a box exactly in the cursor's slot.
  bool Brake();

  // Not for an empty strip
  /// Pixels from the top slot to that prize's box.
  int GetBoxY(int index) const { return (ROULETTE_BOX_H * index + offset_) % GetLength(); }
  int GetIndexAtCursor() const;
  const RouletteData& GetPrizeAtCursor() const { return *prizes_[GetIndexAtCursor()]; }

 private:
  int GetLength() const { return ROULETTE_BOX_H * prizes_.Length(); }

  Array<const RouletteData*> prizes_;
  int offset_ = 0, speed_ = 0;  // pixels, and pixels a frame
  int frame_ = 0;               // of speeding up or slowing down
  int interval_ = 1;            // frames between two changes of speed
};
