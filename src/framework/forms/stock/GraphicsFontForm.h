#pragma once

#include <span>
#include <vector>

#include "engine/render/Geometry.h"
#include "framework/forms/stock/LibraryFormBase.h"
#include "framework/graphics/text/GraphicsFont.h"

class Image;

/// For the editor: makes the pictures that GraphicsFont has queued. It draws each text in coded colours (background
/// blue, body red, outer outline black, inner outline white), captures the screen and recolours what it cuts out.
class GraphicsFontForm : public LibraryFormBase {
 public:
  static constexpr const char* TEMP_FILE = "gfont_temp.png";

  GraphicsFontForm() : LibraryFormBase(FORMID_GRAPHICS_FONT) {}
  std::string GetTypeName() const override { return "GraphicsFontForm"; }
  /// Unless it is on top already.
  static void Start();

  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;

  // Pixels (GraphicsFontFormPixels.cpp)
  /// What isn't background in `area`, smoothed and with a margin; null when there is nothing.
  static Ref<Image> CutOut(const Image& screen, const Rect& area, int margin);
  /// Marks the repeats of a short pattern of steps, which is how a slanted edge looks along a line.
  static void AntiAliasing(std::span<const engine::Color> line, std::vector<bool>& check);
  /// Red, green and blue each differ by less than `max` of 255.
  static bool CheckPixel(const engine::Color& p1, const engine::Color& p2, float max);
  /// From the coded colours to those of the entry, trimmed to what is visible.
  static Ref<Image> Convert(const GraphicsFont::Data& data, const Image& img);

 private:
  void Generate(GraphicsFont::Data& entry) const;

  Rect captureRect_;  // design units
  int frame_ = 0;     // updates of the first entry
};
