#pragma once

class Graphics;
class Proposal;

/// The window over the menu that reports on the title on sale: weekly rank, downloads, review and a graph.
class SalesReport {
 public:
  /// One tick of its way down behind the menu. True when it is gone.
  bool SlideOut();
  void Rest() { offsetY_ = RESTING_OFFSET, frame_ = 0; }

  /// `frame` counts the office's ticks.
  void Draw(Graphics& g, const Proposal& title, int frame) const;

 private:
  static constexpr int RESTING_OFFSET = -36;

  int offsetY_ = RESTING_OFFSET;  // of its lower edge from the view's
  int frame_ = 0;
};
