#pragma once

#include "base/Array.h"

class Graphics;

/// The opening of a battle: a ragged curtain sweeps in from the right and leaves to the left, followed by a title.
class OpeningWipe {
 public:
  enum class Title { Ordinary, Special, Festival };

  void Start(int viewWidth, int viewHeight);
  bool IsRunning() const { return !battleIn_.empty(); }
  /// False when that ends it.
  bool Update(int viewWidth);
  /// In view coordinates.
  void Draw(Graphics& g, int viewWidth, int viewHeight, Title title) const;

 private:
  enum Phase { CLOSING, CLOSED, OPENING, TITLE_ONLY };

  void DrawCurtain(Graphics& g, int viewWidth, int viewHeight) const;
  void DrawTitle(Graphics& g, int viewWidth, int viewHeight, Title title) const;

  Array<int> battleIn_;  // the curtain's moving edge in each row of the view
  Phase phase_ = CLOSING;
  int wipeFrame_ = 0;
};
