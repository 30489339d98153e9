/*
 * Arranges pictures as titled exhibits in rows and draws those in view. The constructor does the
 * whole layout once: animations first, noting which images they use, then the images left over,
 * then the named ones. Add places the cells inside an exhibit and the exhibit on the sheet, moving
 * left_, top_ and bottom_ along, so the order of calls is the order on the sheet. Draw changes
 * nothing and only shifts the finished places by the scroll position.
 */
#include "tools/gallery/Sheet.h"

#include <algorithm>
#include <set>

#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"

namespace {

constexpr float GAP = 4, TITLE_HEIGHT = 9, LABEL_HEIGHT = 7, CROSS = 3;
constexpr int TITLE_SIZE = 7, LABEL_SIZE = 5;
// White and dark edges both show on it.
constexpr int GROUND = 0xFF8C9AA3, CELL_GROUND = 0xFFA5B2BA, INK = 0xFF20282C, MARK = 0xFFE0207A;

/// What an animation shows at a frame, whatever the number of the frame.
std::vector<Sprite> LookOf(Seb& seb, int frame) {
  const auto shown = seb.GetSprites(frame);
  std::vector<Sprite> sprites(shown.begin(), shown.end());
  // Numbers from 0 up all become 0, so sprites that differ in nothing else compare equal; negative
  // ones stay distinct.
  for (Sprite& sprite : sprites) sprite.FrameNo = std::min(sprite.FrameNo, 0);
  return sprites;
}

/// Together with the drawing position.
Rect WithOrigin(const Rect& rect) {
  // A rectangle at 5, -10 of 20 by 8 becomes one at 0, -10 of 25 by 10, which reaches to the
  // origin on both axes. That leaves room for the center of the cross.
  const int left = std::min(rect.X, 0), top = std::min(rect.Y, 0);
  return {left, top, std::max(rect.Right(), 0) - left, std::max(rect.Bottom(), 0) - top};
}

std::string TitleOf(const std::string& kind, int number, const Sheet::Names& names) {
  const auto name = names.find(number);
  return kind + std::to_string(number) + (name == names.end() ? "" : " " + name->second);
}

float TextWidth(const std::string& text, int size) {
  // An estimate of half the font size for each character: "00-00" at size 5 takes 12.5 units.
  return static_cast<float>(text.size()) * static_cast<float>(size) / 2;
}

}  // namespace

Sheet::Sheet(const ResourceManager& set, const Names& animations, const Names& images, const NamedImages& named,
             Style style, float width)
    : width_(width) {
  std::set<int> shown;
  for (int number = 0; number < set.seb.Length(); ++number) {
    const Ref<Seb>& seb = set.seb[number];
    if (!seb) continue;
    Add(TitleOf("", number, animations), MakeCells(seb, style));
    // Collects the images of all layers, so that the loop below leaves them out.
    for (const std::vector<Sprite>& layer : seb->GetData()->layers) {
      for (const Sprite& sprite : layer) shown.insert(sprite.TexId);
    }
  }
  for (int number = 0; number < set.img.Length(); ++number) {
    const Ref<Image>& image = set.img[number];
    if (!image || shown.contains(number)) continue;
    AddImage(TitleOf("image ", number, images), image);
  }
  for (const auto& [name, image] : named) AddImage(name, image);
  bottom_ += GAP;
}

float Sheet::WidthFor(const Image& image) { return static_cast<float>(image.GetDesignWidth()) + GAP * 2; }

void Sheet::AddImage(std::string title, const Ref<Image>& image) {
  Add(std::move(title), {{.image = image, .bound = {0, 0, image->StandardWidth(), image->StandardHeight()}}});
}

std::vector<Sheet::Cell> Sheet::MakeCells(const Ref<Seb>& seb, Style style) {
  const int last = seb->GetMaxFrame() - 1;
  // One cell for all frames, with the bounds of the whole animation, so its place stays the same
  // while it plays.
  if (style == Style::Playing) return {{.seb = seb, .lastFrame = last, .bound = WithOrigin(seb->GetBRect())}};
  std::vector<Cell> cells;
  for (int frame = 0; frame <= last; ++frame) {
    // Compared with the frame before only. Looks A, A, B, A give the cells 0-1, 2 and 3: a look
    // that returns later gets a new cell.
    if (frame > 0 && LookOf(*seb, frame) == LookOf(*seb, frame - 1)) {
      cells.back().lastFrame = frame;
    } else {
      cells.push_back({.seb = seb, .firstFrame = frame, .lastFrame = frame, .bound = WithOrigin(seb->GetBRect(frame))});
    }
  }
  return cells;
}

void Sheet::Add(std::string title, std::vector<Cell> cells) {
  float x = 0, y = TITLE_HEIGHT, width = TextWidth(title, TITLE_SIZE), height = TITLE_HEIGHT;
  for (Cell& cell : cells) {
    cell.place = cell.bound;
    // Starts a new line below everything so far. With a sheet of 240 and cells of 100, the third
    // would begin at 208 and end past 232, so it wraps. The first cell of a line never wraps,
    // however wide it is, as a new line would not help it.
    if (x > 0 && x + cell.place.Width > width_ - GAP * 2) x = 0, y = height;
    cell.place.X = x;
    cell.place.Y = y;
    width = std::max(width, x + cell.place.Width);
    height = std::max(height, y + cell.place.Height + LABEL_HEIGHT);
    // A narrow cell still leaves room for its label: one 6 wide moves the next by 16.5, not by 10.
    x += std::max(cell.place.Width, TextWidth("00-00", LABEL_SIZE)) + GAP;
  }
  // No room left in this row: the exhibit starts a new one under the highest exhibit so far. At
  // left_ 108, one of 140 would end at 252 on a sheet of 240.
  if (left_ + GAP + width > width_) left_ = 0, top_ = bottom_;
  exhibits_.push_back({std::move(title), std::move(cells), {left_ + GAP, top_ + GAP, width, height}});
  left_ += GAP * 2 + width;
  bottom_ = std::max(bottom_, top_ + GAP * 2 + height);
}

void Sheet::Draw(Graphics& g, float top, float height, int tick) const {
  g.FillRect(0, 0, width_, height, GROUND);
  for (const Exhibit& exhibit : exhibits_) {
    // Skips what lies wholly above or below the visible part.
    if (exhibit.place.Bottom() < top || exhibit.place.Y > top + height) continue;
    const OriginGuard origin(g, exhibit.place.X, exhibit.place.Y - top);
    {
      const FontGuard font(g, Font(TITLE_SIZE));
      g.DrawString(exhibit.title, 0, 0, Graphics::ANCHOR_DEFAULT, INK);
    }
    for (const Cell& cell : exhibit.cells) DrawCell(g, cell, tick);
  }
}

void Sheet::DrawCell(Graphics& g, const Cell& cell, int tick) {
  const RectF& place = cell.place;
  g.FillRect(place.X, place.Y, place.Width, place.Height, CELL_GROUND);
  // Images get neither a label nor a cross.
  if (cell.image) return g.DrawImage(cell.image, place.X, place.Y);

  const int frames = cell.lastFrame - cell.firstFrame + 1;
  const std::string last = frames == 1 ? "" : "-" + std::to_string(cell.lastFrame);
  const FontGuard font(g, Font(LABEL_SIZE));
  g.DrawString(std::to_string(cell.firstFrame) + last, place.X, place.Bottom() + 1, Graphics::ANCHOR_DEFAULT, INK);

  // Back from the corner of the cell to the drawing position: with a place at 20 and a bound
  // starting at -10, x is 30.
  const float x = place.X - static_cast<float>(cell.bound.X), y = place.Y - static_cast<float>(cell.bound.Y);
  // Loops within the frames of the cell: for frames 3 to 5, tick 7 shows frame 4.
  cell.seb->Draw(g, x, y, cell.firstFrame + tick % frames, Seb::ALL_LAYERS);
  g.FillRect(x - CROSS, y - 0.25f, CROSS * 2, 0.5f, MARK);
  g.FillRect(x - 0.25f, y - CROSS, 0.5f, CROSS * 2, MARK);
}
