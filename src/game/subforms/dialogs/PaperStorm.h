#pragma once

#include <vector>

#include "game/model/company/GameObject.h"

class Graphics;

/// Confetti that flutters once through the scene of the event popup.
class PaperStorm {
 public:
  /// Spreads new pieces along the top of the window.
  void Scatter();
  void Update();
  void Draw(Graphics& g) const;

 private:
  std::vector<GameObject> pieces_;  // places and speeds in 1/4096 pixel
};
