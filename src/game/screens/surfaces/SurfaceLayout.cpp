#include "game/screens/surfaces/SurfaceLayout.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "framework/runtime/math/Graph.h"
#include "game/screens/surfaces/GamePad.h"

namespace {

constexpr int VIEW_WIDTH = 240;
constexpr int KEY_STRIP_HEIGHT = 46, ROOMY_STRIP_HEIGHT = 70;  // in the pad's units, like the next
constexpr int CORNER_FRAME_WIDTH = 85;
constexpr int LEAST_HEIGHT = 320;  // of the view, so that windows fit above the tabs

int ScaledPixels(float scale, int units) { return ToInt(scale * units / 100 + 0.01f); }

/// It is lower than the roomy one on a very narrow screen, and where the view needs the room.
int StripHeight(const SurfaceLayout::Screen& screen) {
  const int height = Graph::Easing(ScaledPixels(screen.padScale, GamePad::SIZE_PLAIN),
                                   ScaledPixels(screen.padScale, ROOMY_STRIP_HEIGHT), 10,
                                   Div(screen.width * 100, screen.height) - 5, 0);
  const int left = screen.height - ScaledPixels(screen.viewScale, LEAST_HEIGHT);
  return std::min(height, std::max(left, ScaledPixels(screen.padScale, KEY_STRIP_HEIGHT)));
}

}  // namespace

SurfaceLayout::SurfaceLayout(const Screen& screen) : viewScale(screen.viewScale), padScale(screen.padScale) {
  const int room = screen.height - ScaledPixels(screen.viewScale, VIEW_WIDTH);
  if (room < ScaledPixels(screen.padScale, GamePad::SIZE_PLAIN_MIN)) {
    padMode = GamePad::MODE_OVERLAP;
    view = {0, 0, screen.width, screen.height};
    FitUnits(std::min(view.Width, view.Height), std::max(view.Width, view.Height));
    MakeRoomForCornerKeys();
    return;
  }
  const int full = ScaledPixels(screen.padScale, GamePad::SIZE_FULL);
  padMode = room >= full && screen.padChoice == GamePad::MODE_FULL ? GamePad::MODE_FULL : GamePad::MODE_PLAIN;
  const int pad = padMode == GamePad::MODE_FULL ? full : std::min(room - screen.statusBarHeight, StripHeight(screen));

  const int available = screen.height - pad, wanted = ScaledPixels(screen.viewScale, screen.viewHeight);
  const int height = wanted > 0 ? std::min(wanted, available) : available;
  view = {0, available - height, screen.width, height};
  if (ScaledPixels(viewScale, LEAST_HEIGHT) > height) FitUnits(height, view.Width);
}

/// Chooses the scale: `side` gets LEAST_HEIGHT units or a few more, so that `other` is nearly a whole number of units.
/// A fraction of a unit at the edge stays black.
void SurfaceLayout::FitUnits(int side, int other) {
  constexpr int candidates = 16;
  float leastRest = 1;
  for (int units = LEAST_HEIGHT; units < LEAST_HEIGHT + candidates; ++units) {
    const float length = static_cast<float>(other) * units / side + 0.005f, rest = length - std::floor(length);
    if (rest >= leastRest) continue;
    leastRest = rest;
    viewScale = side * 100.0f / units;
  }
}

/// The tabs and the windows fill the middle 240 units, so the keys have to fit beside those.
void SurfaceLayout::MakeRoomForCornerKeys() {
  const float margin = (view.Width - viewScale * VIEW_WIDTH / 100) / 2;
  padScale = std::min(padScale, margin * 100 / CORNER_FRAME_WIDTH);
}
