#include "game/screens/surfaces/SurfaceLayout.h"

#include <algorithm>

#include "base/Numbers.h"
#include "framework/runtime/math/Graph.h"
#include "game/screens/surfaces/GamePad.h"

namespace {

constexpr int VIEW_WIDTH = 240, ROOMY_STRIP_HEIGHT = 70;
constexpr int LEAST_OVERLAP_SIDE = 320;  // so that tabs, windows and the keys in the corners fit beside each other
constexpr int CORNER_FRAME_WIDTH = 85;   // in the pad's units

int ScaledPixels(float scale, int units) { return ToInt(scale * units / 100 + 0.01f); }

/// Only on a very narrow screen is it lower than the roomy one.
int StripHeight(const SurfaceLayout::Screen& screen) {
  return Graph::Easing(ScaledPixels(screen.padScale, GamePad::SIZE_PLAIN),
                       ScaledPixels(screen.padScale, ROOMY_STRIP_HEIGHT), 10,
                       Div(screen.width * 100, screen.height) - 5, 0);
}

}  // namespace

SurfaceLayout::SurfaceLayout(const Screen& screen) : viewScale(screen.viewScale), padScale(screen.padScale) {
  const int side = ScaledPixels(screen.viewScale, VIEW_WIDTH), room = screen.height - side;
  if (room < ScaledPixels(screen.padScale, GamePad::SIZE_PLAIN_MIN)) {
    padMode = GamePad::MODE_OVERLAP;
    view = {0, 0, screen.width, screen.height};
    MakeRoomForCornerKeys();
    return;
  }
  const int full = ScaledPixels(screen.padScale, GamePad::SIZE_FULL);
  padMode = room >= full && screen.padChoice == GamePad::MODE_FULL ? GamePad::MODE_FULL : GamePad::MODE_PLAIN;
  const int pad = padMode == GamePad::MODE_FULL ? full : std::min(room - screen.statusBarHeight, StripHeight(screen));

  const int available = screen.height - pad, wanted = ScaledPixels(screen.viewScale, screen.viewHeight);
  const int height = wanted > 0 ? std::min(wanted, available) : available;
  view = {(screen.width - side) / 2, available - height, side, height};
}

/// The tabs and the windows fill the middle 240 units, so the keys have to fit beside those.
void SurfaceLayout::MakeRoomForCornerKeys() {
  viewScale = std::min(viewScale, std::min(view.Width, view.Height) * 100.0f / LEAST_OVERLAP_SIDE);
  const float margin = (view.Width - viewScale * VIEW_WIDTH / 100) / 2;
  padScale = std::min(padScale, margin * 100 / CORNER_FRAME_WIDTH);
}
