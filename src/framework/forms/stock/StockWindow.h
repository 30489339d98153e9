#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "base/Array.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/runtime/geometry/Rect.h"

/// The look that the framework's own screens share. Without the framework's pictures only texts and touch areas remain.
namespace stock {

constexpr int TITLE_COLOR = 0xFFFAFAE1, TEXT_COLOR = 0xFF2C150A, HIGHLIGHT_COLOR = 0xFF30B5EC;
constexpr int TITLE_H = 21, BUTTON_H = 21, BUTTON_PADING = 6;
/// Frames of the window's sprite.
enum class Plate { Normal = 1, Highlighted = 2, Ring = 3 };

// In design units: the whole screen, and the part of it that `g` draws into
Rect GetScreen();
Rect GetScreen(const Graphics& g);

/// Until the scope is left, all is drawn at `scale` about the middle of the screen.
class [[nodiscard]] ShrinkScope {
 public:
  ShrinkScope(Graphics& g, const Rect& screen, float scale);
  /// Where a box that is drawn meanwhile lies on the screen.
  Rect Map(float x, float y, int width, int height) const;

 private:
  const float scale_, shiftX_, shiftY_;
  std::optional<MatrixGuard> matrix_;
  std::optional<LocalCoordinationGuard> local_;
};

/// Black, with an alpha of 0 to 255.
void Darken(Graphics& g, const Rect& area, int alpha);
/// With its title bar; the border lies outside of the box.
void DrawWindow(Graphics& g, float x, float y, int width, int height);
/// `y` is the top of the window.
void DrawTitle(Graphics& g, std::string_view title, float centerX, float y);
/// In the middle of a box, made smaller where it doesn't fit.
void DrawCentered(Graphics& g, std::string_view text, float x, float y, int width, int height, int color);

void DrawPlate(Graphics& g, float x, float y, int width, Plate plate);
inline Plate PlateOf(bool highlighted) { return highlighted ? Plate::Highlighted : Plate::Normal; }
inline int LabelColor(bool highlighted) { return highlighted ? HIGHLIGHT_COLOR : TEXT_COLOR; }
void DrawButton(Graphics& g, std::string_view label, float x, float y, int width, bool highlighted);

/// Of each of `count` buttons in a row.
int GetRowButtonWidth(int windowWidth, int count);
/// Buttons side by side in a window, each with a touch area that selects it. A single one takes a tap anywhere.
void DrawButtonRow(Graphics& g, const Array<std::string>& labels, int selected, float windowX, int windowWidth, float y,
                   int buttonWidth, int touchId);

}  // namespace stock
