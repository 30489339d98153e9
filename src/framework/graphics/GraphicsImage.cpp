/*
 * Draws an image, or a rectangle of it, by narrowing the request step by step until it reaches
 * DrawBitmap. The DrawImage overloads and DrawScaledImage end in DrawPart, which drops what
 * culling rules out, cuts target and source to the image clip, sets up mirroring or rotation and
 * moves the local origin. An image without options then goes straight to DrawBitmap; one with
 * options goes through DrawPieces, which looks up the cell that holds the request and draws the
 * overlap with its pieces. Target and source must be cut together throughout, or the picture would
 * shift or stretch.
 */
#include <algorithm>

#include "base/Numbers.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/Profiler.h"
#include "framework/runtime/math/NuvraMath.h"

// What is drawn of an image: culling, image clip, mirroring and the pieces of optimised pictures.

namespace {

/// One direction of a draw.
struct Span {
  float position, length;
  float source, sourceLength;

  /// Cuts the target and, in proportion, the source. False when nothing is left.
  bool Cut(float clip, float clipLength, bool mirrored) {
    // With position 10, length 100, source 0, sourceLength 50 and a clip from 30 to 70, from and
    // to are 30 and 70, begin is 10 and end is 30. The result shows 20 source units on 40 target
    // units, the same scale as before.
    const float from = std::max(position, clip), to = std::min(position + length, clip + clipLength);
    const float begin = (from - position) / length * sourceLength + source;
    const float end = (to - position) / length * sourceLength + source;
    // A mirrored draw shows the source back to front, so what is cut off on the left of the target
    // must go from the right of the source. In the example above start becomes 0 * 2 + 50 - (20 +
    // 10) = 20 instead of 10.
    const float start = mirrored ? source * 2 + sourceLength - (end - begin + static_cast<float>(ToInt(begin))) : begin;
    *this = {from, to - from, static_cast<float>(ToInt(start)), end - begin};
    // A target wholly outside the clip gives to < from and so a negative length, which counts as
    // nothing left.
    return length > 0 && sourceLength > 0;
  }
};

// Bit 1 of flipMode mirrors across and bit 2 down, as in FlipMatrix. When it returns false, target
// and source are unchanged, since they are written only after both directions are cut.
bool CutToClip(const RectF& clip, int flipMode, RectF& target, RectF& source) {
  Span across{target.X, target.Width, source.X, source.Width}, down{target.Y, target.Height, source.Y, source.Height};
  if (!across.Cut(clip.X, clip.Width, flipMode & 1) || !down.Cut(clip.Y, clip.Height, flipMode & 2)) return false;
  target = {across.position, down.position, across.length, down.length};
  source = {across.source, down.source, across.sourceLength, down.sourceLength};
  return true;
}

/// About the middle of the source, counted from where it is drawn: in place as long as it isn't scaled.
Matrix FlipMatrix(int mode, const RectF& source) {
  // Half the source size, not the target size, is the fixed point of the flip.
  const float x = source.Width / 2, y = source.Height / 2;
  // The two rotations are compared as whole values before the bits are tested, because they are
  // modes of their own and not combinations of the mirror bits.
  if (mode == Graphics::FLIP_ROTATE_LEFT) return Matrix::Rotate(-90, x, y);
  if (mode == Graphics::FLIP_ROTATE_RIGHT) return Matrix::Rotate(90, x, y);
  return Matrix::Scale(mode & 1 ? -1 : 1, mode & 2 ? -1 : 1, x, y);
}

void WarnOfImageClip() {
  static bool told = false;
  // Config::PRINT is tested first, so the single showing isn't used up while printing is off.
  if (Config::PRINT && !std::exchange(told, true)) {
    Host::Get().ShowToast("sebを使って最適化した画像に ImageClip は使えません。");
  }
}

}  // namespace

// A null image is passed over silently here, unlike in IsPresent, which logs it.
void Graphics::ImageCheckUse(const Ref<Image>& image) {
  if (image) image->CheckUse();
}

// The public draws call this first and stop on false, because DrawPart uses the image without
// testing it.
bool Graphics::IsPresent(const Ref<Image>& image) {
  if (!image) Log::Info("[drawImage] image=null");
  return image != nullptr;
}

void Graphics::DrawImage(const Ref<Image>& image, float x, float y) {
  if (!IsPresent(image)) return;
  image->CheckUse();
  const std::optional<ImageOptions>& options = image->GetOptions();
  // Without options the picture is one piece, drawn at its design size with source and target
  // equally large.
  if (!options) {
    const float width = static_cast<float>(image->GetDesignWidth());
    const float height = static_cast<float>(image->GetDesignHeight());
    return DrawPart(image, {x, y, width, height}, {0, 0, width, height});
  }
  const float width = static_cast<float>(options->blockWidth), height = static_cast<float>(options->blockHeight);
  // Each block is requested on its own because FindBlock answers with a single block. With blocks
  // 64 wide, the columns land at x, x + 64 and x + 128.
  for (int row = 0; row < options->rows; ++row) {
    for (int column = 0; column < options->columns; ++column) {
      const float left = static_cast<float>(column) * width, top = static_cast<float>(row) * height;
      DrawPart(image, {x + left, y + top, width, height}, {left, top, width, height});
    }
  }
}

// The source size serves as the target size too, so nothing is scaled.
void Graphics::DrawImage(const Ref<Image>& image, float x, float y, int sx, int sy, int width, int height) {
  DrawScaledImage(image, x, y, static_cast<float>(width), static_cast<float>(height), sx, sy, width, height);
}

void Graphics::DrawScaledImage(const Ref<Image>& image, float x, float y, float width, float height, int sx, int sy,
                               int swidth, int sheight) {
  if (IsPresent(image)) DrawPart(image, {x, y, width, height}, Rect(sx, sy, swidth, sheight));
}

// Target and source are taken by value because clipping and the change of origin rewrite them.
void Graphics::DrawPart(const Ref<Image>& image, RectF target, RectF source) {
  // Culling compares the target as it was passed in, which says where it lies only while no local
  // matrix is in use. With one, the draw goes ahead uncut.
  if (GetCulling() && !CheckLocalMatrix() && !NuvraMath::CheckHitRect(target, GetCulling())) return;
  const Profiler::Controller sample = Profiler::BeginSample("DrawImage");
  image->CheckUse();
  const bool hasRegions = image->GetOptions() && !image->GetOptions()->IsGrid();
  // Regions are found by their exact source rectangle, so a cut source would match none. Such
  // images are drawn whole, with a warning, and only the others are cut.
  if (GetImageClip() && hasRegions) {
    WarnOfImageClip();
  } else if (GetImageClip() && !CutToClip(GetImageClip(), flipmode_, target, source)) {
    return;
  }

  // Held in an optional so that the matrix is pushed only for a flip and yet lasts to the end of
  // the draw. It is declared before place, hence the coordinates end first and the flip after
  // them.
  std::optional<MatrixGuard> flip;
  if (flipmode_ != FLIP_NONE) flip.emplace(*this, FlipMatrix(flipmode_, source));
  // May set target.X and target.Y to 0 after moving the origin there, so the calls below must read
  // target and not an earlier copy.
  const LocalCoordinationGuard place(*this, target.X, target.Y);
  if (image->GetOptions()) {
    DrawPieces(image, target, source);
  } else {
    DrawBitmap(image, target, source);
  }
}

// Optimised pictures

namespace {

/// What a request shows of one piece, in one direction.
struct PieceSpan {
  // A request that starts at 10, is 50 long and has scale 2 meets a piece at 20 of length 30.
  // First source is -10, which makes length 40, from 20 and source 0. Then 10 units stick out at
  // the end, so to drops from 100 to 80 and length to 30: 60 target units for 30 pixels.
  float from, to;        // counted from the request's place
  float source, length;  // in the piece

  /// `offset`: where the request begins in the cell; `scale`: target units for each pixel.
  PieceSpan(float offset, float requested, float scale, int place, int pieceLength)
      : from(0), to(requested * scale), source(offset - static_cast<float>(place)), length(requested) {
    const float whole = static_cast<float>(pieceLength);
    // The request begins before the piece, so the part in front of it is left to other pieces.
    if (source < 0) {
      length += source;
      from -= source * scale;
      source = 0;
    }
    // Needs the source and length already corrected above, otherwise the overhang would be
    // measured wrongly.
    if (source + length > whole) {
      to -= (source + length - whole) * scale;
      length = whole - source;
    }
  }
};

/// Empty when the list of images lacks it.
Ref<Image> FindPieceImage(const Ref<Image>& image, const ImageOptions::Piece& piece) {
  // A negative number means that the piece lies in the image itself, not in one of the listed
  // images.
  if (piece.image < 0) return image;
  const auto& images = image->GetOptions()->images;
  const std::size_t place = static_cast<std::size_t>(piece.image);
  // The list is locked entry by entry, so an image that is gone gives null, just like a number
  // past the end. DrawPieces skips that piece and draws the rest.
  return place < images.size() ? images[place].lock() : nullptr;
}

/// The pieces that show a request, and where it begins among them.
struct Cell {
  // Null means that nothing matches the request. Otherwise it points into the image's options,
  // which must outlive the cell.
  const std::vector<ImageOptions::Piece>* pieces = nullptr;
  float x = 0, y = 0;
};

Cell FindRegion(const ImageOptions& options, const RectF& source) {
  const ImageOptions::Region wanted{ToInt(source.X), ToInt(source.Y), ToInt(source.Width), ToInt(source.Height)};
  // All four numbers must be equal; a rectangle that merely lies within a region isn't found.
  const auto found = std::ranges::find(options.regions, wanted);
  if (found == options.regions.end()) return {};
  // Regions and cells run in parallel, so the index of one serves the other. The offset stays 0
  // because the request is the region itself.
  return {&options.cells[static_cast<std::size_t>(found - options.regions.begin())]};
}

/// A request never crosses the edge of a block: only the block that holds its corner counts.
Cell FindBlock(const ImageOptions& options, const RectF& source) {
  const int x = ToInt(source.X), y = ToInt(source.Y);
  // With blocks 64 wide, x = 150 falls in column 2 and begins 150 - 128 = 22 into it.
  const int column = Div(x, options.blockWidth), row = Div(y, options.blockHeight);
  if (column < 0 || row < 0 || column >= options.columns || row >= options.rows) return {};
  return {&options.Cell(column, row), static_cast<float>(x - column * options.blockWidth),
          static_cast<float>(y - row * options.blockHeight)};
}

/// From the design size to the pixels of the blocks.
void ScaleToBlocks(float& position, float& length, int blocks, int standard) {
  // Without a standard size there is no ratio to apply, and the request is taken to be in block
  // pixels already.
  if (standard < 1) return;
  const float scale = static_cast<float>(blocks) / static_cast<float>(standard);
  position = static_cast<float>(ToInt(scale * position));
  length = static_cast<float>(ToInt(scale * length));
}

}  // namespace

void Graphics::DrawPieces(const Ref<Image>& image, const RectF& target, RectF source) {
  const ImageOptions& options = *image->GetOptions();
  if (options.IsGrid()) {
    // Only a grid is converted. Regions are matched by the numbers the caller gave, so scaling
    // them would spoil the search.
    ScaleToBlocks(source.X, source.Width, options.columns * options.blockWidth, image->StandardWidth());
    ScaleToBlocks(source.Y, source.Height, options.rows * options.blockHeight, image->StandardHeight());
  }
  const Cell cell = options.IsGrid() ? FindBlock(options, source) : FindRegion(options, source);
  if (!cell.pieces) return;

  // Taken after the conversion, since pieces are measured in pixels. If 50 design units became 100
  // pixels for a target 100 wide, the scale is 1, not 2.
  const float scaleX = target.Width / source.Width, scaleY = target.Height / source.Height;
  for (const ImageOptions::Piece& piece : *cell.pieces) {
    const Ref<Image> texture = FindPieceImage(image, piece);
    if (!texture) continue;
    const PieceSpan x(cell.x, source.Width, scaleX, piece.x, piece.width);
    const PieceSpan y(cell.y, source.Height, scaleY, piece.y, piece.height);
    // The spans count from the request and from the piece, so the target's corner and the piece's
    // place in its texture are added here.
    DrawBitmap(texture, {target.X + x.from, target.Y + y.from, x.to - x.from, y.to - y.from},
               {x.source + static_cast<float>(piece.sourceX), y.source + static_cast<float>(piece.sourceY), x.length,
                y.length});
  }
}
