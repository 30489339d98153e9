#pragma once

#include <algorithm>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "base/Ref.h"
#include "framework/graphics/Matrix.h"
#include "framework/graphics/Rectangle.h"

class Graphics;
class Seb;

/// A speech balloon of one line, sized to its text. Drawn into a picture it is queued there and appears, as sharp as
/// the screen, wherever the picture is shown. UI thread only.
class Balloon {
 public:
  static constexpr int COLOR_BLUE = 0xFF0C45FB, COLOR_RED = 0xFFFF3838, COLOR_BLACK = 0xFF1E1E1E,
                       COLOR_SHADOW = 0xFFACACAC;
  /// Draws into the rooms beside the text, whose top is at `y`; `frame` counts the balloon's draws.
  using Render = std::function<void(Graphics& g, float y, const RectangleF& left, const RectangleF& right, int frame)>;

  explicit Balloon(const std::string& text = {}, int color = COLOR_BLACK);
  void Init(const std::string& text, int color) { *this = Balloon(text, color); }
  /// Takes everything but WidthMax.
  void Init(const Balloon& from);

  /// Stored translated.
  void SetText(const std::string& text);
  const std::string& GetText() const { return text_; }
  /// Room around the text.
  void SetSpace(int left, int right, int top, int bottom, Render render = {});
  /// The same with an icon on either side, each of which may be null.
  void SetSpace(Ref<::Seb> leftSeb, int leftFrame, Ref<::Seb> rightSeb, int rightFrame, int top, int bottom,
                Render render = {});
  void SetTail(bool show) { isTail_ = show; }
  void SetShadow(bool show, int color = COLOR_SHADOW);
  void SetClip(int x, int y, int width, int height);
  /// A mask that covers a whole side cuts it off; any other overlap hides the balloon.
  void AddMask(int x, int y, int width, int height);
  /// Edges that the bodies of all balloons stay within; NaN: none.
  static void SetBorder(float left, float right, float top, float bottom);

  /// x, y is the tip of the tail. `matrix` maps borders, clip and masks to the coordinates that are drawn in.
  void Draw(Graphics& g, float x, float y, const Matrix& matrix = {});

  // Ready-made bodies of common widths, each drawn as one image
  static bool HasTemplate();
  /// Does nothing without the framework's sprites.
  static void MakeTemplate();
  static void DrawTemplate(Graphics& g, int x, int y, int width, int height);
  /// Tiles a frame of a sprite; -1 is its own size.
  static void DrawRepeat(Graphics& g, float x, float y, int width, int height, ::Seb& seb, int frame);

  /// `min` wins over `max`.
  static float Clamp(float value, float min, float max) { return ClampMin(ClampMax(value, max), min); }
  static float ClampMin(float value, float min) { return std::max(value, min); }
  static float ClampMax(float value, float max) { return std::min(value, max); }

  int TextColor;
  float Scale = 1;
  /// Frames 0 to 8 are the pieces of the body, row by row, and 9 is the tail. Null: only the text is drawn.
  Ref<::Seb> Seb;
  int FontSize = 9;
  /// A wider text is drawn smaller; 0: any width. A queued balloon doesn't keep it.
  int WidthMax = 0;
  int Frame = 0;

 private:
  class Task;
  struct Side {
    int space = 0;
    Ref<::Seb> icon;
    int frame = 0;
  };
  struct Shape;
  static constexpr int TAIL_HEIGHT = 2;  // below the body

  void Queue(Graphics& g, float x, float y) const;
  void Show(Graphics& g, float x, float y, const Matrix& matrix) const;
  int FitFontSize(const Graphics& g) const;
  Shape Measure(const Graphics& g, int fontSize, const Matrix& toBalloon) const;
  /// None: the balloon is hidden.
  std::optional<RectangleF> FindClip(const Shape& shape, const Matrix& toBalloon) const;
  void DrawBody(Graphics& g, const Shape& shape) const;
  void DrawText(Graphics& g, const Shape& shape) const;
  void DrawSides(Graphics& g, const Shape& shape) const;
  /// False when no strip of the template fits.
  bool DrawFromTemplate(Graphics& g, const RectF& body) const;
  static void DrawPieces(Graphics& g, ::Seb& seb, const RectF& body);
  static void DrawTail(Graphics& g, ::Seb& seb, const RectF& body, float tipX);
  /// How thick the pieces are on each side of a body.
  static Rectangle GetBorderSizes(const ::Seb& seb);
  /// Null without the framework's sprites.
  static Ref<::Seb> GetDefaultSeb();

  std::string text_;
  float scale2_ = 1;  // that of the picture which shows a queued balloon
  bool isTail_ = true, isShadow_ = true;
  int shadowColor_ = COLOR_SHADOW;
  Side left_, right_;
  int topSpace_ = 0, bottomSpace_ = 0;
  Render render_;
  std::optional<RectangleF> clip_;
  std::vector<RectangleF> maskList_;
};
