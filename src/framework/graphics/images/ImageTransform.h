#pragma once

#include <array>

/// Where an image is drawn: scaled and turned (degrees) about its local offset, then moved.
struct ImageTransform {
  void Init() { *this = {}; }
  void Copy(const ImageTransform& from) { *this = from; }
  /// Omitted arguments reset their fields.
  void Set(int x, int y, float scaleX, float scaleY, float rotate, int localX = 0, int localY = 0, int imageTransX = 0,
           int imageTransY = 0, float imageScaleX = 1, float imageScaleY = 1);
  void SetPosition(int left, int top) { x = left, y = top; }
  void SetScale(float scale) { SetScale(scale, scale); }
  void SetScale(float across, float down) { scaleX = across, scaleY = down; }
  void SetRotate(float angle) { rotate = angle; }
  void SetLocalOffset(int left, int top) { localX = left, localY = top; }

  /// 12-bit fixed point, two rows of three: a point u, v of the image lies at (t0 u + t1 v + t2, t3 u + t4 v + t5) /
  /// 4096. All six are up to date, also when only the translation is asked for.
  std::array<int, 6> GetTransform(bool translate = false) const;
  /// Where the image's own origin lies, in whole units.
  std::array<int, 2> GetPoint() const;
  static std::array<int, 2> GetPoint(int x, int y, float scaleX, float scaleY, float rotate, int localX, int localY);

  int x = 0, y = 0;
  float scaleX = 1, scaleY = 1, rotate = 0;
  int localX = 0, localY = 0;
  // Of the image alone: the offset is turned and scaled with the rest, the scale is not applied to offsets.
  int imageTransX_ = 0, imageTransY_ = 0;
  float imageScaleX_ = 1, imageScaleY_ = 1;
};
