#pragma once

#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "game/model/office/Office.h"

/// What the drawing of floors and tiles shares.
namespace office {

/// The size of the office picture at the present zoom.
Vector2D ViewSize();

/// Where a tile's sprites are drawn, given the floor's object origin.
constexpr Vector2D TileAnchor(Vector2D origin, Vector2D index) { return origin + TilePoint(index) + Vector2D(0, 9); }

/// Whether that frame, drawn at `at`, reaches into the view.
bool IsInView(Vector2D at, Seb& sprite, int frame);
/// A sprite of the chip set, unless it lies outside the view. With an `image` of that set in place of its own.
void DrawChip(Graphics& g, Vector2D at, int sprite, int frame, int image = -1);

/// Back to plain drawing at the end of the scope.
class [[nodiscard]] BlendScope {
 public:
  /// Changes nothing when the quality setting forbids blending.
  BlendScope(Graphics& g, int op, int srcRatio, int dstRatio);
  bool IsBlending() const { return isBlending_; }

 private:
  RenderModeGuard restore_;
  bool isBlending_;
};

}  // namespace office
