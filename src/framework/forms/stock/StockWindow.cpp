/*
 * Draws the windows, titles, plates and buttons of the stock screens and computes their places in
 * design units. DrawButton joins a plate and a centred label, and DrawButtonRow repeats it along a
 * row and registers the touch areas through LibraryFormBase. Sprites come from Nuvralib and are
 * left out while its resource is missing; labels and touch areas don't depend on it.
 */
#include "framework/forms/stock/StockWindow.h"

#include <algorithm>

#include "base/Numbers.h"
#include "framework/app/IApplication.h"
#include "framework/app/services/Nuvralib.h"
#include "framework/forms/stock/LibraryFormBase.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/text/TextLayout.h"

namespace stock {

namespace {

// At a ratio of 200, 960 x 640 pixels become 480 x 320 units. The ratio must not be 0.
Rect InDesignUnits(int width, int height, float scaleRatio) {
  return {0, 0, ToInt(width * 100.0f / scaleRatio), ToInt(height * 100.0f / scaleRatio)};
}

}  // namespace

Rect GetScreen() {
  const IApplication& app = IApplication::GetCurrentApp();
  return InDesignUnits(app.GetWidth(), app.GetHeight(), app.GetScaleRatio(false));
}

Rect GetScreen(const Graphics& g) {
  const RectF pixels = g.GetRenderRect();
  return InDesignUnits(ToInt(pixels.Width), ToInt(pixels.Height), g.GetScale());
}

// Scaling alone would pull the picture towards the origin, so half of the freed space is added as
// a shift: at 0.5 a screen 480 wide moves by 120. At scale 1 both guards stay empty. Members are
// destroyed in reverse order, so the shift is undone before the matrix.
ShrinkScope::ShrinkScope(Graphics& g, const Rect& screen, float scale)
    : scale_(scale), shiftX_((1 - scale) * screen.Width / 2), shiftY_((1 - scale) * screen.Height / 2) {
  if (scale == 1) return;
  float x = shiftX_, y = shiftY_;
  matrix_.emplace(g, Matrix::Scale(scale, scale));
  local_.emplace(g, x, y);
}

// With a shift of 120 and a scale of 0.5, a box at x 100 that is 50 wide lies at 170 and is 25
// wide.
Rect ShrinkScope::Map(float x, float y, int width, int height) const {
  return {ToInt(shiftX_ + x * scale_), ToInt(shiftY_ + y * scale_), ToInt(width * scale_), ToInt(height * scale_)};
}

void Darken(Graphics& g, const Rect& area, int alpha) {
  // The area was rounded down to whole units.
  g.FillRect(area.X, area.Y, area.Width + 1, area.Height + 1, Graphics::GetColorOfRGB(0, 0, 0, alpha));
}

void DrawWindow(Graphics& g, float x, float y, int width, int height) {
  constexpr int border = 8, titleBarLayer = 9;
  if (!Nuvralib::resource) return;
  Nuvralib::Window()->DrawRectLayer(g, x - border, y - border, width + 2 * border, height + 2 * border, 0, 0);
  Nuvralib::Window()->DrawHorizontalLayer(g, x, y, width, 0, titleBarLayer);
}

void DrawTitle(Graphics& g, std::string_view title, float centerX, float y) {
  g.DrawString(title, centerX, y + 5, Graphics::ANCHOR_CENTER, TITLE_COLOR);
}

void DrawCentered(Graphics& g, std::string_view text, float x, float y, int width, int height, int color) {
  constexpr int lineSpace = 6;
  TextLayout::Draw(g, text, x, y, width, height, color, lineSpace, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}

void DrawPlate(Graphics& g, float x, float y, int width, Plate plate) {
  if (Nuvralib::resource) Nuvralib::Window()->DrawHorizontalLayer(g, x, y, width, static_cast<int>(plate), 0);
}

void DrawButton(Graphics& g, std::string_view label, float x, float y, int width, bool highlighted) {
  DrawPlate(g, x, y, width, PlateOf(highlighted));
  DrawCentered(g, label, x, y, width, 16, LabelColor(highlighted));
}

// Two buttons in a window of 200 get (200 - 2 - 12) / 2 = 93 each; in one of 240 the result of 113
// is cut to 100. `count` must not be 0.
int GetRowButtonWidth(int windowWidth, int count) {
  constexpr int widest = 100;
  return std::min(widest, Div(windowWidth - 2 - BUTTON_PADING * count, count));
}

void DrawButtonRow(Graphics& g, const Array<std::string>& labels, int selected, float windowX, int windowWidth, float y,
                   int buttonWidth, int touchId) {
  const int count = labels.Length(), step = buttonWidth + BUTTON_PADING;
  // Centres the row: two buttons of 100 in a window of 240 start at 70 - 53 = 17 and 123, which
  // leaves 17 on the right too.
  const float left = windowX + (windowWidth - buttonWidth) / 2 - step * (count - 1) / 2;
  for (int index = 0; index < count; ++index) {
    const float x = left + step * index;
    DrawButton(g, labels[index], x, y, buttonWidth, index == selected);
    if (count == 1) return LibraryFormBase::AddTouch(touchId);
    LibraryFormBase::AddTouch(touchId, ToInt(x), ToInt(y) - 12, buttonWidth, 40, LibraryFormBase::VALUE_SELECT + index);
  }
}

}  // namespace stock
