#pragma once

#include <map>
#include <string>
#include <vector>

#include "base/Ref.h"
#include "framework/runtime/geometry/RectF.h"

class Graphics;
class Image;
class ResourceManager;
class Seb;

/// All pictures of a set with their numbers and names: each animation with a cross at its drawing position, and the
/// images that no animation shows.
class Sheet {
 public:
  /// Every frame has its place, where frames that look alike share one, or the animations play.
  enum class Style { Frames, Playing };
  using Names = std::map<int, std::string>;
  /// Pictures that the program asks for by name.
  using NamedImages = std::map<std::string, Ref<Image>>;

  /// `width` in design units.
  Sheet(const ResourceManager& set, const Names& animations, const Names& images, const NamedImages& named, Style style,
        float width);

  /// How wide a sheet must be to show all of this image.
  static float WidthFor(const Image& image);

  float GetWidth() const { return width_; }
  float GetHeight() const { return bottom_; }
  /// Draws the part between `top` and `top + height` at the upper edge. `tick` counts frames.
  void Draw(Graphics& g, float top, float height, int tick) const;

 private:
  struct Cell {
    Ref<Seb> seb;      // or
    Ref<Image> image;  // as it is
    int firstFrame = 0, lastFrame = 0;
    Rect bound;        // of what is shown, seen from the drawing position
    RectF place = {};  // in the exhibit
  };
  struct Exhibit {
    std::string title;
    std::vector<Cell> cells;
    RectF place = {};
  };

  static std::vector<Cell> MakeCells(const Ref<Seb>& seb, Style style);
  void AddImage(std::string title, const Ref<Image>& image);
  void Add(std::string title, std::vector<Cell> cells);
  static void DrawCell(Graphics& g, const Cell& cell, int tick);

  const float width_;
  std::vector<Exhibit> exhibits_;
  float left_ = 0, top_ = 0, bottom_ = 0;  // where the next exhibit goes, and below its row
};
