#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <variant>

#include "base/Ref.h"

class FurnitureData;
class Graphics;
class Image;
class Staff;
class SurfaceBase;
struct TouchComponent;

/// A short answer to a touch: something swells and fades for 400 ms.
class TouchEffect {
 public:
  static constexpr int ID_BUTTON = 0, ID_BUILDTAB = 1, ID_HUMAN = 2, ID_MAPCHIP = 3;

  struct Button {
    Ref<Image> image;
    float width, height;          // as drawn
    std::array<float, 4> source;  // u, v, width, height
    std::optional<float> scale = {};

    /// Nothing without a picture.
    void Draw(Graphics& g, float x, float y, float w, float h) const;
  };
  /// A piece of furniture by its place: remodelling replaces tiles.
  struct Piece {
    int floor, ix, iy;
    FurnitureData* furniture;
  };
  /// A Button for ID_BUTTON, the member for ID_HUMAN, a Piece for ID_MAPCHIP.
  using Argument = std::variant<std::monostate, Button, Ref<Staff>, Piece>;

  /// `component` may be null.
  void Init(SurfaceBase* surface, int id, float x, float y, const Ref<TouchComponent>& component, Argument arg = {});
  /// True when it has expired.
  bool Frame();
  void Draw(Graphics& g);

  SurfaceBase* surface_ = nullptr;
  int id_ = ID_BUTTON;
  float x_ = 0, y_ = 0;                        // in the surface's units
  float vx_ = 0, vy_ = 0, ax_ = 0, ay_ = 0;    // by the second
  std::int64_t time_ = 0, lastFrameTime_ = 0;  // ms of a steady clock
  std::int64_t key_ = 0;                       // of the area that started it
  Argument arg_;

 private:
  // `step` counts 50 ms from the start.
  void DrawButton(Graphics& g, const Button& button, int step) const;
  void DrawStaff(Graphics& g, const Staff& staff, int step) const;
  void DrawPiece(Graphics& g, const Piece& piece, int step) const;
  /// What is drawn in the office's units next is enlarged by `growth` about x, y.
  void EnlargeOffice(Graphics& g, float growth, int x, int y) const;
};
