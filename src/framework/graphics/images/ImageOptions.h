#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "base/SharedBytes.h"

class Image;
class InputStream;

/// How a picture is put together from pieces, as its ".opt" file tells: either a grid of blocks or a list of regions,
/// each made of pieces that may lie in other images of the set. Later pieces cover earlier ones.
struct ImageOptions {
  struct Piece {
    int image = -1;    // index into `images`, -1: the picture itself
    int x = 0, y = 0;  // place inside the block or region
    int sourceX = 0, sourceY = 0, width = 0, height = 0;
    bool operator==(const Piece&) const = default;
  };
  struct Region {
    int u = 0, v = 0, width = 0, height = 0;
    bool operator==(const Region&) const = default;
  };

  /// Throws EOFException when the file is cut off, IllegalFileException when it is inconsistent.
  static ImageOptions Parse(InputStream& file);

  bool IsGrid() const { return blockWidth > 0; }
  const std::vector<Piece>& Cell(int column, int row) const {
    return cells.at(static_cast<std::size_t>(row) * static_cast<std::size_t>(columns) +
                    static_cast<std::size_t>(column));
  }

  int blockWidth = 0, blockHeight = 0, columns = 0, rows = 0;  // grid
  std::vector<Region> regions;                                 // or regions
  std::vector<std::vector<Piece>> cells;                       // one for each block, row by row, or region
  std::vector<std::weak_ptr<Image>> images;
};

/// A copy of an encoded picture with the colours of a ".pal" file.
SharedBytes WithPalette(const SharedBytes& picture, std::span<const std::uint8_t> palette);
