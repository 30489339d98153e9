#pragma once

class Graphics;

/// The panels that slide in from the left while a title sells. In each a buyer plays, says what he thinks, and may
/// bring fans, make a friend or spend money. They are the company's userReview_, and all advance together.
struct BuyerPanels {
  /// Once a tick.
  static void Update();
  static void Draw(Graphics& g);
};
