#pragma once

#include <array>
#include <concepts>
#include <initializer_list>
#include <optional>
#include <span>
#include <string_view>

class Graphics;

/// Windows, boxes, colour ramps and bars.
class Windows {
 public:
  enum WindowType : int {
    WINDOW_TYPE_NORMAL,
    WINDOW_TYPE_TALK,
    WINDOW_TYPE_INFO,
    WINDOW_TYPE_INFO_ADD_SCROLLBAR,
    WINDOW_TYPE_NEWS,
    WINDOW_TYPE_ADD_SCROLLBAR,
    WINDOW_TYPE_MENU,
    WINDOW_TYPE_EVENT,
    WINDOW_TYPE_OVER
  };
  static constexpr int MENU_BAR_HEIGHT = 28;

  using WindowTitle = std::optional<std::string_view>;
  /// Red, green, blue.
  using Channels = std::array<int, 3>;

  // Windows. One that is centred leaves the origin at its top left corner.
  /// `buttonNum` has no effect; `addLR` adds the page arrows.
  static void DrawWindow(Graphics& g, WindowType type, WindowTitle title, int w, int h, int buttonNum, bool center,
                         bool addLR, int addY = 0, bool adjustBottom = false);
  /// Centred.
  static void DrawWindow(Graphics& g, WindowType type, int w, int h, int addY = 0) {
    DrawWindow(g, type, std::nullopt, w, h, 0, true, false, addY);
  }
  static void DrawWindow(Graphics& g, WindowTitle title, int w, int h) {
    DrawWindow(g, WINDOW_TYPE_NORMAL, title, w, h, 0, true, false);
  }
  /// At the origin.
  static void DrawWindow(Graphics& g, int w, int h) { DrawWindow(g, w, h, false); }
  static void DrawWindow(Graphics& g, int w, int h, std::same_as<bool> auto center) {
    DrawWindow(g, WINDOW_TYPE_NORMAL, std::nullopt, w, h, 0, center, false);
  }
  /// The titled window in the middle of a 240 x 240 area, `top` lower; `center` is the x of the title.
  static void DrawWindow(Graphics& g, int width, int height, int top, std::string_view title, int center = 120);
  static void DrawWindowLRArrow(Graphics& g, int x, int y, int space);
  /// Opens by `wipeRatio` percent. Pushes a clip, which the caller pops after the content.
  static void DrawMiniWindow(Graphics& g, int w, int h, int wipeRatio, bool center = true, int addOffsetY = 0);

  // Boxes
  static void DrawBox(Graphics& g, int x, int y, int w, int h);
  static void DrawBox(Graphics& g, int sebId, int x, int y, int w, int h, bool alpha);
  /// Outer line, inner line and fill that belong to a sheet of corners.
  static std::array<int, 3> GetBoxColors(int seb);
  static void DrawShadedBox(Graphics& g, int x, int y, int w, int h, int borderColor, int bgColor, int shadeColor);
  static void DrawBox3(Graphics& g, int x, int y, int width, int height, std::span<const int> borderColors,
                       int bgColor);
  static void DrawBox3(Graphics& g, int x, int y, int width, int height, std::initializer_list<int> borderColors,
                       int bgColor) {
    DrawBox3(g, x, y, width, height, std::span(borderColors), bgColor);
  }
  static void DrawTextBox(Graphics& g, std::string_view str, int textColor, int centerX, int y, int width,
                          std::span<const int> borderColors, int bgColor);
  static void DrawTextBox(Graphics& g, std::string_view str, int textColor, int centerX, int y, int width,
                          std::initializer_list<int> borderColors, int bgColor) {
    DrawTextBox(g, str, textColor, centerX, y, width, std::span(borderColors), bgColor);
  }

  // Vertical ramps, in bands of `step` rows
  static void FillRect(Graphics& g, int x, int y, int w, int h, int startColor, int endColor, int step);
  static void FillRect(Graphics& g, int x, int y, int w, int h, const Channels& startColor, const Channels& endColor,
                       int step);
  static void DrawGradationBox(Graphics& g, int x, int y, int w, int h, const Channels& topColor,
                               const Channels& bottomColor);
  static void DrawGradationBox(Graphics& g, int x, int y, int w, int h, int colorType, const Channels& topColor,
                               const Channels& bottomColor);
  static void DrawGradationBox2(Graphics& g, int x, int y, int w, int h, int borderColor, const Channels& topColor,
                                const Channels& bottomColor);
  /// `rings` are outlines, the outermost first.
  static void DrawGradationBox3(Graphics& g, int x, int y, int w, int h, std::initializer_list<Channels> rings,
                                const Channels& topColor, const Channels& bottomColor);

  // Bars. `colorType` is an INFO_BAR_COLOR_*.
  static void DrawInfoBar(Graphics& g, int x, int y, int w, int h, int colorType = 0);
  /// Centred; leaves the origin at its top left corner.
  static void DrawInfoBar(Graphics& g, int w, int h, int colorType);
  static void DrawNoticeBar(Graphics& g, int x, int y, int width, int height);
  /// Of `max` elements `numView` are visible, from `pos` on.
  static void DrawScrollBar(Graphics& g, int x, int y, int width, int height, int max, int numView, int pos,
                            int alpha = 255);
  static void DrawHorizontalScrollBar(Graphics& g, int x, int y, int width, int height, int max, int numView, int pos,
                                      int alpha = 255);

  static inline int arwFrame = 0;                    // of the page arrows
  static inline std::array<int, 2> miniWindowPos{};  // of the last mini window
};
