/*
 * Packs rectangles into two kinds of space: holes handed back through Free, and the area below a
 * skyline that is searched first fit. Place prefers a tight hole, then the skyline, then any hole
 * that is large enough. The grid lists rectangles by cell, so that a collision test looks only at
 * what is near. The order of the skyline points decides which spot is found first, so code that
 * changes them also has to keep them sorted.
 */
#include "framework/graphics/images/AtlasPacker.h"

#include <algorithm>
#include <cstdint>
#include <string>

#include "base/Exceptions.h"

namespace {

constexpr int CELL = 32;   // side of a cell of the grid, in pixels
constexpr int MARGIN = 1;  // free pixels around each place

/// A hole that leaves no more than this over is taken at once.
constexpr std::int64_t GOOD_WASTE = 4;

/// Whether a place touches another one or its margin.
bool Touches(const Rect& place, const Rect& other) {
  // Right and Bottom are exclusive. With a neighbour whose Right is 10, a place at X 10 touches
  // (10 > 9) and one at X 11 doesn't (10 > 10), which leaves one pixel between them.
  return other.Right() > place.X - MARGIN && other.Bottom() > place.Y - MARGIN && place.Right() + MARGIN > other.X &&
         place.Bottom() + MARGIN > other.Y;
}

/// In both directions together: a side that fits exactly makes any other one good.
std::int64_t Waste(const Rect& hole, int width, int height) {
  return std::int64_t(hole.Width - width) * (hole.Height - height);
}

}  // namespace

AtlasPacker::AtlasPacker(int width, int height)
    : width_(width),
      height_(height),
      columns_(width / CELL),
      rows_(height / CELL),
      grid_(static_cast<std::size_t>(columns_) * static_cast<std::size_t>(rows_)) {
  for (int x = 0; x < width; ++x) skyline_.push_back({x, 0});
}

bool AtlasPacker::Contains(const Rect& place) const {
  return place.X >= 0 && place.Y >= 0 && place.Width > 0 && place.Height > 0 && place.X <= width_ - place.Width &&
         place.Y <= height_ - place.Height;
}

template <class Visit>
void AtlasPacker::ForEachCell(const Rect& place, Visit visit) {
  // Reaches generously: a place from X 32 to 64 visits columns 0 to 3. Occupy and IsFree share
  // this range, so neighbours that touch meet in a common cell.
  const int right = std::min((place.Right() + CELL) / CELL, columns_ - 1);
  const int bottom = std::min((place.Bottom() + CELL) / CELL, rows_ - 1);
  for (int row = std::max(place.Y - MARGIN, 0) / CELL; row <= bottom; ++row) {
    for (int column = std::max(place.X - MARGIN, 0) / CELL; column <= right; ++column) {
      visit(grid_[static_cast<std::size_t>(row * columns_ + column)]);
    }
  }
}

std::optional<Rect> AtlasPacker::Place(int width, int height) {
  if (grid_.empty()) throw InvalidOperationException("an atlas page of less than " + std::to_string(CELL) + " pixels");
  // Stays valid down to the last TakeHole, because neither Occupy nor RaiseBelow changes holes_.
  const auto hole = FindHole(width, height);
  if (hole != holes_.end() && Waste(*hole, width, height) <= GOOD_WASTE) return TakeHole(hole, width, height);
  if (const std::optional<Rect> place = FindOnSkyline(width, height)) {
    Occupy(*place);
    RaiseBelow(*place);
    return place;
  }
  if (hole != holes_.end()) return TakeHole(hole, width, height);
  return std::nullopt;
}

AtlasPacker::Hole AtlasPacker::FindHole(int width, int height) {
  auto best = holes_.end();
  for (auto hole = holes_.begin(); hole != holes_.end(); ++hole) {
    if (hole->Width < width || hole->Height < height) continue;
    if (best == holes_.end() || Waste(*hole, width, height) < Waste(*best, width, height)) best = hole;
  }
  return best;
}

/// The hole goes as a whole, also where it is larger.
Rect AtlasPacker::TakeHole(Hole hole, int width, int height) {
  // Copied first, since the erase below invalidates the iterator. The old entry has to leave the
  // grid before the new, perhaps smaller, place is entered.
  const Rect taken = *hole, place(taken.X, taken.Y, width, height);
  ForEachCell(taken, [&](std::vector<Rect>& cell) { std::erase(cell, taken); });
  holes_.erase(hole);
  Occupy(place);
  return place;
}

std::optional<Rect> AtlasPacker::FindOnSkyline(int width, int height) {
  for (const HeightPoint& point : skyline_) {
    const Rect place(point.x, point.y, width, height);
    // A point knows the height of its own column only; the columns to its right may be taken
    // further down, which IsFree finds out.
    if (Contains(place) && IsFree(place)) return place;
  }
  return std::nullopt;
}

bool AtlasPacker::IsFree(const Rect& place) {
  bool free = true;
  ForEachCell(place, [&](const std::vector<Rect>& cell) {
    free = free && std::ranges::none_of(cell, [&](const Rect& other) { return Touches(place, other); });
  });
  return free;
}

void AtlasPacker::RaiseBelow(const Rect& place) {
  for (HeightPoint& point : skyline_) {
    // Columns in the margin beside the place aren't raised; there IsFree turns candidates down.
    // The sort below mixes rows slightly: x 150 in row 0 (150) comes after x 0 in row 1 (100).
    if (point.x >= place.X && point.x < place.Right()) point.y = place.Bottom() + MARGIN;
  }
  // Nearly by rows, and from the left within them.
  std::ranges::stable_sort(skyline_, {}, [](const HeightPoint& point) { return point.y * 100 + point.x; });
}

// The rectangle stays in the grid, which keeps the skyline out of it. TakeHole erases it there by
// equality, so it must be exactly the one that was occupied.
void AtlasPacker::Free(const Rect& place) { holes_.push_back(place); }

void AtlasPacker::Occupy(const Rect& place) {
  ForEachCell(place, [&](std::vector<Rect>& cell) { cell.push_back(place); });
}

void AtlasPacker::Raise() {
  // Y grows downwards, so the largest y is the lowest point. With all heights equal, sorting by x
  // gives the order that the search expects.
  const int lowest = std::ranges::max_element(skyline_, {}, &HeightPoint::y)->y;
  std::ranges::sort(skyline_, {}, &HeightPoint::x);
  for (HeightPoint& point : skyline_) point.y = lowest;
}

void AtlasPacker::SetSkyline(const std::vector<HeightPoint>& points) {
  std::copy_n(points.begin(), std::min(points.size(), skyline_.size()), skyline_.begin());
}
