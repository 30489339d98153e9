#include <algorithm>
#include <optional>

#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/sprites/Seb.h"

// Bars and boxes. When the first piece lies at 0 or more, the pieces lie inside of the size that is asked for, which is
// at least that of the ends. Else the ends hang out on both sides of it.

using WrapModes = Seb::WrapModes;

namespace {

constexpr int OWN_SIZE = -1;

/// What bars and boxes are made of: neighbouring frames, or neighbouring layers of one frame.
class Pieces {
 public:
  Pieces(Graphics& g, Seb& seb, int head) : g_(g), seb_(seb), head_(head) {}
  Pieces(Graphics& g, Seb& seb, int frame, int headLayer) : g_(g), seb_(seb), head_(headLayer), frame_(frame) {}
  Pieces From(int index) const {
    Pieces rest = *this;
    rest.head_ += index;
    return rest;
  }

  Graphics& Context() const { return g_; }
  bool AreLayers() const { return frame_ >= 0; }
  Rect Bound(int index) const {
    return AreLayers() ? seb_.GetBRect(frame_, head_ + index) : seb_.GetBRect(head_ + index);
  }
  void Draw(int index, float x, float y) const {
    seb_.Draw(g_, x, y, Frame(index), AreLayers() ? head_ + index : Seb::ALL_LAYERS);
  }
  void Cover(int index, float x, float y, int width, int height, WrapModes across, WrapModes down) const {
    seb_.DrawRectLayer(g_, x, y, static_cast<float>(width), static_cast<float>(height), Frame(index),
                       AreLayers() ? head_ + index : 0, across, down);
  }
  void Repeat(int index, float x, float y, int width, int height) const {
    Cover(index, x, y, width, height, WrapModes::Repeat, WrapModes::Repeat);
  }

 private:
  int Frame(int index) const { return AreLayers() ? frame_ : head_ + index; }

  Graphics& g_;
  Seb& seb_;
  int head_;
  int frame_ = -1;
};

enum class Direction { Across, Down };

/// Converts between x, y and a bar's own axes (along, across).
template <class T>
std::pair<T, T> Turned(Direction direction, T first, T second) {
  return direction == Direction::Across ? std::pair(first, second) : std::pair(second, first);
}

/// One direction of a piece.
struct PieceSpan {
  PieceSpan(const Rect& rect, Direction direction)
      : place(Turned(direction, rect.X, rect.Y).first), length(Turned(direction, rect.Width, rect.Height).first) {}
  int End() const { return place + length; }

  int place, length;
};

/// Where the three pieces of a bar are drawn along it, and how long the middle is. Layers can lie anywhere in their
/// frame and are moved back by that.
struct BarLayout {
  BarLayout(const Pieces& pieces, Direction direction, int length) {
    const PieceSpan first(pieces.Bound(0), direction), second(pieces.Bound(1), direction),
        last(pieces.Bound(2), direction);
    isInside = first.place >= 0;
    if (isInside) {
      length = std::max(length, first.length + last.length);
      middle = length - first.length - last.length;
      places = {0, first.length, length - last.length};
      if (pieces.AreLayers()) places = {-first.place, places[1] - second.place, places[2] - last.place};
    } else {
      places = {0, first.End(), pieces.AreLayers() ? length - last.place : length};
      middle = pieces.AreLayers() ? length : length + last.place - first.End();
    }
  }

  bool isInside;
  std::array<int, 3> places;
  int middle;
};

/// With a thickness the pieces are stretched to it, else they are drawn as they are.
void DrawBar(const Pieces& pieces, Direction direction, float x, float y, int length,
             std::optional<int> thickness = {}) {
  const LocalCoordinationGuard origin(pieces.Context(), x, y);
  const Direction side = direction == Direction::Across ? Direction::Down : Direction::Across;
  const BarLayout layout(pieces, direction, length);
  if (thickness == OWN_SIZE) thickness = PieceSpan(pieces.Bound(1), side).length;
  // Upright ones keep the places that their layers have from left to right.
  const bool keepsSide = !pieces.AreLayers() || (direction == Direction::Down && layout.isInside && !thickness);

  for (const int index : {1, 0, 2}) {  // the ends lie over the middle
    const bool isMiddle = index == 1;
    if (isMiddle && layout.middle < 1) continue;
    const Rect bound = pieces.Bound(index);
    const auto [left, top] = Turned(direction, layout.places[index], keepsSide ? 0 : -PieceSpan(bound, side).place);
    const float pieceX = x + static_cast<float>(left), pieceY = y + static_cast<float>(top);
    if (!isMiddle && !thickness) {
      pieces.Draw(index, pieceX, pieceY);
      continue;
    }
    const int pieceLength = isMiddle ? layout.middle : PieceSpan(bound, direction).length;
    const auto [width, height] = Turned(direction, pieceLength, thickness.value_or(OWN_SIZE));
    const auto [across, down] = Turned(direction, isMiddle ? WrapModes::Repeat : WrapModes::Scale,
                                       thickness ? WrapModes::Scale : WrapModes::Repeat);
    pieces.Cover(index, pieceX, pieceY, width, height, across, down);
  }
}

void DrawBox(const Pieces& pieces, float x, float y, int width, int height) {
  const LocalCoordinationGuard origin(pieces.Context(), x, y);
  const Rect topLeft = pieces.Bound(0), topRight = pieces.Bound(2), bottomLeft = pieces.Bound(6);
  const bool isInside = topLeft.X >= 0, areLayers = pieces.AreLayers();
  if (isInside) {
    width = std::max(width, topLeft.Width + topRight.Width);
    height = std::max(height, topLeft.Height + bottomLeft.Height);
  }

  // Between the upper and the lower row; layers inside keep their places there.
  int leftTop = topLeft.Bottom(), rightTop = topRight.Bottom();
  int edge = areLayers ? height : height + bottomLeft.Y - topLeft.Bottom();
  int right = width - (areLayers ? topRight.X : 0);
  Rect centre(0, 0, width, height);
  if (isInside) {
    leftTop = areLayers ? 0 : topLeft.Height;
    rightTop = areLayers ? 0 : topRight.Height;
    edge = height - topLeft.Height - bottomLeft.Height;
    right = width - topRight.Width - (areLayers ? pieces.Bound(5).X : 0);
    centre = {areLayers ? 0 : topLeft.Width, leftTop, width - topLeft.Width - topRight.Width, edge};
  }
  if (edge >= 1) {
    pieces.Repeat(3, x, y + static_cast<float>(leftTop), OWN_SIZE, edge);
    pieces.Repeat(4, x + static_cast<float>(centre.X), y + static_cast<float>(centre.Y), centre.Width, centre.Height);
    pieces.Repeat(5, x + static_cast<float>(right), y + static_cast<float>(rightTop), OWN_SIZE, edge);
  }
  const int upper = !isInside && areLayers ? topLeft.Y : 0, lower = isInside ? height - bottomLeft.Height : height;
  DrawBar(pieces, Direction::Across, x, y + static_cast<float>(upper), width);
  DrawBar(pieces.From(6), Direction::Across, x, y + static_cast<float>(lower), width);
}

}  // namespace

void Seb::DrawHorizontal(Graphics& g, float x, float y, int width, int head) {
  DrawBar(Pieces(g, *this, head), Direction::Across, x, y, width);
}

void Seb::DrawHorizontalRect(Graphics& g, float x, float y, int width, int height, int head) {
  DrawBar(Pieces(g, *this, head), Direction::Across, x, y, width, height);
}

void Seb::DrawVertical(Graphics& g, float x, float y, int height, int head) {
  DrawBar(Pieces(g, *this, head), Direction::Down, x, y, height);
}

void Seb::DrawVerticalRect(Graphics& g, float x, float y, int width, int height, int head) {
  DrawBar(Pieces(g, *this, head), Direction::Down, x, y, height, width);
}

void Seb::DrawRect(Graphics& g, float x, float y, int width, int height, int head) {
  DrawBox(Pieces(g, *this, head), x, y, width, height);
}

void Seb::DrawHorizontalLayer(Graphics& g, float x, float y, int width, int frame, int headLayer) {
  DrawBar(Pieces(g, *this, frame, headLayer), Direction::Across, x, y, width);
}

void Seb::DrawHorizontalRectLayer(Graphics& g, float x, float y, int width, int height, int frame, int headLayer) {
  DrawBar(Pieces(g, *this, frame, headLayer), Direction::Across, x, y, width, height);
}

void Seb::DrawVerticalLayer(Graphics& g, float x, float y, int height, int frame, int headLayer) {
  DrawBar(Pieces(g, *this, frame, headLayer), Direction::Down, x, y, height);
}

void Seb::DrawVerticalRectLayer(Graphics& g, float x, float y, int width, int height, int frame, int headLayer) {
  DrawBar(Pieces(g, *this, frame, headLayer), Direction::Down, x, y, height, width);
}

void Seb::DrawRectLayer(Graphics& g, float x, float y, int width, int height, int frame, int headLayer) {
  DrawBox(Pieces(g, *this, frame, headLayer), x, y, width, height);
}
