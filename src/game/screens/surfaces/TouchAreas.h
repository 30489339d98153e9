#pragma once

#include <optional>

#include "framework/forms/touch/TouchComponent.h"
#include "game/screens/surfaces/GameView.h"

/// A touch area while it takes shape.
struct Edges {
  int left, top, right, bottom;

  bool operator==(const Edges&) const = default;
};

/// The geometry of the game view's touch areas.
class TouchAreas {
 public:
  /// A drawn rectangle with the margins of the option, else with those of its id.
  static Edges WithMargins(int id, int x, int y, int w, int h, const TouchOption& option);
  /// Cuts it to a screen of that size, unless id or option let it reach beyond.
  static Edges CutToScreen(int id, const TouchOption& option, Edges edges, int width, int height);
  /// When the two overlap and neither is to lie above the other, they share the ground between them.
  static void SplitOverlap(TouchComponent& newer, TouchComponent& older);
  /// Whether a touch on the margin of `area` is meant for `other`, which shows itself there.
  static bool IsMeantFor(const TouchComponent& other, const TouchComponent& area, const Point& at);

  /// The thumb in a track from `top`, for `visible` of `items` from the item `first` on. None when no pixel is left.
  static std::optional<GameView::Thumb> ThumbOf(int top, int height, int first, int items, int visible);
  static bool IsScrollBar(int id);
};
