#pragma once

#include <array>

/// Where an image is drawn: scaled and turned (degrees) about its local offset, then moved.
struct ImageTransform {
  /// 12-bit fixed point, two rows of three: a point u, v of the image lies at (t0 u + t1 v + t2, t3 u + t4 v + t5) /
  /// 4096.
  std::array<int, 6> GetTransform() const;
  /// Where the image's own origin lies, in whole units.
  std::array<int, 2> GetPoint() const;

  int x = 0, y = 0;
  float scaleX = 1, scaleY = 1, rotate = 0;
  int localX = 0, localY = 0;
  // Of the image alone: the offset is turned and scaled with the rest, the scale is not applied to offsets.
  int imageTransX = 0, imageTransY = 0;
  float imageScaleX = 1, imageScaleY = 1;
};
