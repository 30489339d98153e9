/*
 * Works out which piece of which image each layer of an animation shows at each frame. Look::Read
 * gathers settings from the words of a line, and Look::With lays a more specific line over a
 * general one. Compose makes one LayerComposer for each layer line, which picks the line in charge
 * of each frame, merges its look, chooses the cell and cuts it from the image. Descriptions that
 * don't fit the frames or the images throw a Mistake with the place of the line.
 */
#include "tools/pack/Animation.h"

#include <algorithm>

namespace pack {

// Takes one setting for each call, so the caller repeats it until it returns false and then deals
// with the word itself. A setting given twice keeps the later value.
bool Look::Read(Words& words) {
  if (const auto newSize = words.TakeSizeIf()) {
    size = newSize;
  } else if (words.TakeIf("grid")) {
    grid = words.TakeSize("size");
  } else if (words.TakeIf("image")) {
    image = words.TakeNumber("image");
  } else if (words.TakeIf("from")) {
    from = words.TakePoint("place in the image");
  } else if (words.TakeIf("at")) {
    at = words.TakePoint("place");
  } else if (words.TakeIf("to")) {
    to = words.TakePoint("place");
  } else if (words.TakeIf("cell") || words.TakeIf("cells")) {
    cells = words.TakeRange("cell");
  } else if (words.TakeIf("mirrored")) {
    mirrored = true;
  } else if (words.TakeIf("flipped")) {
    flipped = true;
  } else if (words.TakeIf("none")) {
    isNone = true;
  } else {
    return false;
  }
  return true;
}

Look Look::With(const Look& other) const {
  Look look = *this;
  if (other.image) look.image = other.image;
  if (other.size) look.size = other.size;
  if (other.grid) look.grid = other.grid;
  if (other.from) look.from = other.from;
  // A new start or end replaces the inherited end. With "at 0,0 to 10,0" above, a line with only
  // "at" stands still at its place instead of moving on to 10,0; one with only "to" keeps the
  // inherited start.
  if (other.at || other.to) look.to = other.to;
  if (other.at) look.at = other.at;
  if (other.cells) look.cells = other.cells;
  // These only add up: a line can't undo the mirroring of the one above.
  look.mirrored |= other.mirrored;
  look.flipped |= other.flipped;
  look.isNone = other.isNone;
  return look;
}

namespace {

std::string Count(int count, const std::string& what) {
  return std::to_string(count) + " " + what + (count == 1 ? "" : "s");
}

/// The cell that the frame at `index` of `count` shows when they show all cells, each equally long.
int Spread(const Place& place, const Range& cells, int index, int count) {
  // Three cells over six frames show each for two frames: index 4 gives 4 * 3 / 6 = 2. Over four
  // frames they would get unequal times, which is refused.
  if (count % cells.Count() != 0) {
    throw Mistake(place, Count(cells.Count(), "cell") + " can't fill " + Count(count, "frame") + " evenly");
  }
  return cells.first + index * cells.Count() / count;
}

Point PlaceAt(const Look& look, int index, int count) {
  const Point start = look.at.value_or(Point{}), end = look.to.value_or(start);
  // One step fewer than frames, so the last frame lands exactly on the end; at least 1, as a
  // single frame would divide by zero. From 0 to 10 in four frames gives 0, 3, 6 and 10, rounded
  // toward zero.
  const int steps = std::max(1, count - 1);
  return {start.x + (end.x - start.x) * index / steps, start.y + (end.y - start.y) * index / steps};
}

/// Lays out one layer, which shows `look` where no frame line says otherwise.
class LayerComposer {
 public:
  LayerComposer(const Animation& animation, const ImageSizes& images, const Look& look)
      : animation_(animation), images_(images), look_(look) {}

  Layer Compose(const Place& place, const std::vector<Animation::FrameLine>& lines) const {
    Layer layer(static_cast<std::size_t>(animation_.frames));
    // Stands in for frames without a line of their own; its empty look leaves that of the layer as
    // it is.
    const Animation::FrameLine all{place, {0, animation_.frames - 1}, {}};
    std::vector<const Animation::FrameLine*> shown(layer.size(), &all);
    for (const Animation::FrameLine& line : lines) {
      if (line.frames.last >= animation_.frames) {
        throw Mistake(line.place, "the animation has " + Count(animation_.frames, "frame"));
      }
      // Later lines replace earlier ones where their frames overlap.
      std::fill_n(shown.begin() + line.frames.first, line.frames.Count(), &line);
    }
    for (int frame = 0; frame < animation_.frames; ++frame) {
      layer[static_cast<std::size_t>(frame)] = Show(*shown[static_cast<std::size_t>(frame)], frame);
    }
    return layer;
  }

 private:
  Piece Show(const Animation::FrameLine& line, int frame) const {
    const Look look = look_.With(line.look);
    // The default piece has image -1, which means nothing is shown.
    if (look.isNone) return {};
    Piece piece = Cut(line.place, look, CellAt(line, frame));
    // Movement counts from the first frame of the line, even where a later line has taken over
    // some of its frames.
    piece.at = PlaceAt(look, frame - line.frames.first, line.frames.Count());
    return piece;
  }

  // Cells named by the line itself are spread over the frames of that line. A line with its own
  // "from" points straight at its piece, so it needs no counting. Otherwise the cells of the layer
  // run over the whole animation, by default one for each frame; a line in between doesn't disturb
  // their rhythm.
  int CellAt(const Animation::FrameLine& line, int frame) const {
    if (line.look.cells) return Spread(line.place, *line.look.cells, frame - line.frames.first, line.frames.Count());
    if (line.look.from) return 0;
    return Spread(line.place, look_.cells.value_or(Range{0, animation_.frames - 1}), frame, animation_.frames);
  }

  /// Cells lie in reading order, as many in a row as fit.
  Piece Cut(const Place& place, const Look& look, int cell) const {
    Piece piece{.image = look.image.value_or(animation_.number), .mirrored = look.mirrored, .flipped = look.flipped};
    const auto image = images_.find(piece.image);
    if (image == images_.end()) throw Mistake(place, "no image " + std::to_string(piece.image));
    // The grid follows the size of the layer, not that of the line, so a frame with another size
    // still finds its cell where the others count it.
    const Size whole = image->second, shown = look_.size.value_or(whole), grid = look_.grid.value_or(shown);
    const Point start = look.from.value_or(Point{});
    // In an image 100 wide, with pieces of 30 every 32 units, (100 - 30) / 32 + 1 = 3 fit in a
    // row, and cell 4 is the second of the second row. At least 1, since the next lines divide by
    // it.
    const int columns = std::max(1, (whole.width - start.x - shown.width) / grid.width + 1);
    piece.size = look.size.value_or(whole);
    piece.from = {start.x + cell % columns * grid.width, start.y + cell / columns * grid.height};
    const bool isInside = piece.from.x >= 0 && piece.from.y >= 0 && piece.from.x + piece.size.width <= whole.width &&
                          piece.from.y + piece.size.height <= whole.height;
    if (!isInside) {
      throw Mistake(place, "cell " + std::to_string(cell) + " lies outside image " + std::to_string(piece.image));
    }
    return piece;
  }

  const Animation& animation_;
  const ImageSizes& images_;
  // A copy, because Compose passes a merged look that is only a temporary.
  const Look look_;
};

}  // namespace

std::vector<Layer> Compose(const Animation& animation, const ImageSizes& images) {
  // Layers that no line mentions stay filled with empty pieces.
  std::vector<Layer> layers(static_cast<std::size_t>(animation.layers),
                            Layer(static_cast<std::size_t>(animation.frames)));
  if (animation.layerLines.empty()) {
    layers[0] = LayerComposer(animation, images, animation.look).Compose(animation.place, animation.frameLines);
  }
  // Each line writes its whole layer, so a second line with the same number replaces the first.
  for (const Animation::LayerLine& line : animation.layerLines) {
    const LayerComposer composer(animation, images, animation.look.With(line.look));
    layers[static_cast<std::size_t>(line.number)] = composer.Compose(line.place, line.frames);
  }
  return layers;
}

}  // namespace pack
