#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "tools/pack/Geometry.h"
#include "tools/pack/Words.h"

namespace pack {

/// What one layer shows at one frame: a piece of an image. Nothing when `image` is -1.
struct Piece {
  int image = -1;
  Point from;  // in the image
  Size size;
  Point at;  // seen from the drawing position
  bool mirrored = false, flipped = false;
  bool operator==(const Piece&) const = default;
};

using Layer = std::vector<Piece>;  // one for each frame

/// What the words of a line say about pieces. What it leaves out it has from the line above: a frame's line from its
/// layer, a layer's from the sprite.
struct Look {
  /// Takes the next word when it belongs here.
  bool Read(Words& words);
  Look With(const Look& other) const;

  std::optional<int> image;
  std::optional<Size> size, grid;  // of what is shown; from cell to cell
  std::optional<Point> from, at, to;
  std::optional<Range> cells;
  bool mirrored = false, flipped = false;
  bool isNone = false;
};

/// A sprite animation as a set.txt tells it.
struct Animation {
  struct FrameLine {
    Place place;
    Range frames;
    Look look;
  };
  struct LayerLine {
    Place place;
    int number = 0;
    Look look;
    std::vector<FrameLine> frames;
  };

  Place place;
  int number = 0;
  std::vector<std::string> constants;
  int frames = 1;
  int layers = 1;
  Look look;
  std::vector<LayerLine> layerLines;  // without one layer 0 shows `look`
  std::vector<FrameLine> frameLines;  // of that layer
};

/// Sizes of a set's images, by number.
using ImageSizes = std::map<int, Size>;

/// What the animation shows with images of these sizes.
std::vector<Layer> Compose(const Animation& animation, const ImageSizes& images);

}  // namespace pack
