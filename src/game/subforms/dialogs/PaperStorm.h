#pragma once

#include <vector>

class Graphics;

/// Confetti that flutters once through the scene of the event popup.
class PaperStorm {
 public:
  /// Place and speed are in 1/4096 pixel.
  struct Piece {
    int x = 0, y = 0, speed = 0;
    int frame = 0, color = 0;
  };

  /// Spreads new pieces along the top of the window.
  void Scatter();
  void Update();
  void Draw(Graphics& g) const;

 private:
  std::vector<Piece> pieces_;
};
