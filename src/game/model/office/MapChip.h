#pragma once

#include "game/model/office/Vector2D.h"

class Graphics;
class Room;

/// One tile of a floor's picture. It covers two by two object tiles.
class MapChip {
 public:
  static constexpr int WIDTH = 80, HEIGHT = 39;

  MapChip() = default;
  MapChip(int ix, int iy, int imageId, Room* room) : index_(ix, iy), imageId_(imageId), room_(room) {}

  // (ofx, ofy) is the origin of the floor's picture
  void DrawFloor(Graphics& g, int ofx, int ofy) const;
  /// The grounds and outer walls around the ground floor.
  void DrawExtentionFloor(Graphics& g, int ofx, int ofy, bool isNight) const;
  /// The edge of an upper floor's slab.
  void Draw(Graphics& g, int ofx, int ofy) const;

  Vector2D index_;
  int imageId_ = -1;  // in the chip set; -1 draws nothing
  bool isOutdoors_ = false;
  Room* room_ = nullptr;
};
