#pragma once

#include <optional>
#include <vector>

#include "framework/runtime/geometry/Rect.h"

/// Finds places for pictures on an atlas page, with a free pixel around each. It keeps a skyline, the first free row of
/// every column, and the holes that pictures left behind.
class AtlasPacker {
 public:
  struct HeightPoint {
    int x = 0, y = 0;
    bool operator==(const HeightPoint&) const = default;
  };

  AtlasPacker(int width, int height);

  /// Whether a place lies on the page as a whole.
  bool Contains(const Rect& place) const;
  /// Takes a place; none when the page is too full.
  std::optional<Rect> Place(int width, int height);
  /// The place becomes a hole for a picture of about its size.
  void Free(const Rect& place);
  /// Keeps everything else out of a place that was given otherwise.
  void Occupy(const Rect& place);
  /// Later pieces go below all placed ones, which packs leftovers tighter.
  void Raise();

  const std::vector<HeightPoint>& Skyline() const { return skyline_; }
  /// Points outside of the page are never used.
  void SetSkyline(const std::vector<HeightPoint>& points);
  /// They can't be used by the skyline.
  const std::vector<Rect>& Holes() const { return holes_; }

 private:
  using Hole = std::vector<Rect>::iterator;

  Hole FindHole(int width, int height);
  Rect TakeHole(Hole hole, int width, int height);
  std::optional<Rect> FindOnSkyline(int width, int height);
  bool IsFree(const Rect& place);
  void RaiseBelow(const Rect& place);
  template <class Visit>
  void ForEachCell(const Rect& place, Visit visit);

  int width_, height_;
  std::vector<HeightPoint> skyline_;
  std::vector<Rect> holes_;
  int columns_, rows_;
  std::vector<std::vector<Rect>> grid_;  // what lies in or near each cell of the page
};
