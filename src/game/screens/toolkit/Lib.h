#pragma once

#include <algorithm>
#include <array>
#include <concepts>
#include <cstdint>
#include <iterator>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "base/Array.h"
#include "base/Ref.h"
#include "framework/runtime/math/JRandom.h"

class AppData;
class Font;
class Graphics;
class Image;
class Offscreen;
class ResourceManager;
class Seb;

/// Small helpers of all screens, and their random numbers. Arrays in saves are written by SaveWriter and read by
/// SaveReader.
class Lib {
 public:
  static constexpr int ANCHOR_WIDTH_CENTER = 256, ANCHOR_HEIGHT_CENTER = 512;
  static constexpr int DIR_UP = 0, DIR_RIGHT = 1, DIR_DOWN = 2, DIR_LEFT = 3;
  static constexpr int COUNT_STATE_FULL = 0, COUNT_STATE_NUVRA_SERVICE = 1, COUNT_STATE_ANALYTICS = 2;
  static constexpr int BLACK = static_cast<int>(0xFF000000), WHITE = static_cast<int>(0xFFFFFFFF);

  struct Position {
    int x, y;
  };
  /// x, y, width, height
  using Area = std::array<int, 4>;

  Lib() = delete;
  static void Setup(AppData* apdat) { apdat_ = apdat; }

  // The service and the device
  /// Without the scheme.
  static void SetHost(std::string_view host);
  /// Asks a script of the service and waits for its answer.
  static Bytes ConnectPHP(std::string_view cgi);
  /// Counts only for COUNT_STATE_FULL and COUNT_STATE_NUVRA_SERVICE. Never fails.
  static void ConnectAccessCounter(std::string_view name, int state);
  static void ConnectAccessCounter(std::string_view /*directory*/, std::string_view name, int state) {
    ConnectAccessCounter(name, state);
  }
  static bool IsInstalledApplication(std::string_view appID);
  /// Only in developers' builds.
  static void Log(std::string_view str);
  static void CopyTextToClipboard(std::string_view text);

  // Origin, anchors and clip
  static void SetOffsetPos(Graphics& g, int x, int y);
  static void AddOriginY(Graphics& g, int offset);
  /// To the 240 x 240 area in the middle of the view.
  static void SetCenterOrigin(Graphics& g);
  /// Centred in the view above the menu bar.
  static Position GetAnchorPos(int objectW, int objectH);
  static Position GetAnchorPos(int objectW, int objectH, int offsetX, int offsetY, int drawAreaW, int drawAreaH,
                               int anchor);
  /// What the clip leaves of the area; none when that is nothing.
  static std::optional<Area> ClipArea(Graphics& g, int x, int y, int w, int h);
  static std::optional<Area> ClipArea(int clipX, int clipY, int clipW, int clipH, int x, int y, int w, int h);

  // Colours, blending and fonts
  static constexpr int GetColorOfRGB(int r, int g, int b, int a = 255) {
    return std::clamp(a, 0, 255) << 24 | std::clamp(r, 0, 255) << 16 | std::clamp(g, 0, 255) << 8 |
           std::clamp(b, 0, 255);
  }
  /// 0 leaves the render mode as it is.
  static void SetAlpha(Graphics& g, int alpha);
  static void SetHalfDarkAlpha(Graphics& g);
  static void ClearAlpha(Graphics& g);
  static void SetFontSize(Graphics& g, Font& f, int size);
  static void DrawStringBold(Graphics& g, const Font& f, std::string_view text, int x, int y, int color);

  // Fills and boxes
  static void FillRectAlpha(Graphics& g, int x, int y, int w, int h, int color = BLACK, int alpha = 128);
  static void FillAlpha(Graphics& g, int color, int x, int y, int w, int h, int alpha = 128);
  static void FillAlpha(Graphics& g, std::same_as<bool> auto /*force*/, int color, int x, int y, int w, int h,
                        int alpha = 128) {
    FillAlpha(g, color, x, y, w, h, alpha);
  }
  /// Over the whole view, wherever the origin is.
  static void FillView(Graphics& g, int color, int alpha = 255);
  static void StretchOverView(Graphics& g, const Ref<Image>& picture);
  static void FillBox(Graphics& g, int x, int y, int w, int h, int bgColor);
  static void FillBox2(Graphics& g, int x, int y, int w, int h, int borderColor, int bgColor);
  static void FillBox3(Graphics& g, int x, int y, int w, int h, int borderColor1, int borderColor2, int bgColor);
  static void DrawShadowRect2(Graphics& g, int x, int y, int w, int h, int borderColor, int shadowColor);
  static void FillGradationRectV(Graphics& g, int x, int y, int w, int h, int startColor, int endColor, int step);
  static void FillGradationRect2(Graphics& g, int x, int y, int w, int h, int color1, int startColor, int endColor);
  static void FillGradationRect3(Graphics& g, int x, int y, int w, int h, int color1, int color2, int startColor,
                                 int endColor);
  static void DrawGradationBox(Graphics& g, int x, int y, int w, int h, int borderColor1, int borderColor2,
                               int startColor, int endColor, int step);

  // Texts
  /// Marked-up text in the current colour, in a box or without one.
  static void DrawString2(Graphics& g, std::string_view str, int x, int y, int w, int h, int anchor, int lineSpace = 0);
  static void DrawString2(Graphics& g, std::string_view str, int x, int y, int anchor, int lineSpace);
  /// In half-width characters.
  static int GetStringLength(std::string_view s);
  static bool IsSimpleChara(char32_t c);
  /// 123 is "1.23", 5 is "0.05".
  static std::string ConvertToPointNumberStr(std::int64_t value);
  /// 200 is "2", 150 is "1.5", 125 is "1.25".
  static std::string PercentAsFactor(int percent);

  // Sprites and pictures
  static void DrawSebLine(Graphics& g, const Ref<ResourceManager>& res, int x, int y, int seb, int lineNo);
  static void DrawSebLine(Graphics& g, const Ref<ResourceManager>& res, int x, int y, int seb, int frame, int lineNo);
  static int GetSpriteWidth(const Ref<Seb>& seb, int frame, int layer);
  static int GetSpriteHeight(const Ref<Seb>& seb, int frame, int layer);
  /// On digit sheet `seb` of the common set; commas take no room.
  static int GetNumImageWidth(std::string_view value, int seb, int padding = 0);
  static void DrawRepeatImageW(Graphics& g, const Ref<Image>& img, int x, int y, int width, int sy = 0);
  static void DrawRepeatImageW(Graphics& g, const Ref<Image>& img, int x, int y, int width, int sy, int maxHeight);
  /// Frames 0, 1 and 2 are the left cap, the repeated middle and the right cap.
  static void DrawWide(Graphics& g, const Ref<ResourceManager>& res, int seb, int x, int y, int width, int anchor = 0);
  static void DrawButton(Graphics& g, std::string_view str, int x, int y, int w);
  // Page arrows
  static void DrawLRArrow(Graphics& g, int x, int y, int space, int bottomMargin = 10) {
    DrawLRArrow(g, x, y, space, true, bottomMargin);
  }
  static void DrawLRArrow(Graphics& g, int x, int y, int space, std::same_as<bool> auto addTouch) {
    DrawLRArrow(g, x, y, space, addTouch, 10);
  }
  static void DrawLRArrow(Graphics& g, int x, int y, int space, bool addTouch, int bottomMargin);

  // Numbers
  /// Percent, 0 to 100.
  static int GetRatio(std::int64_t now, std::int64_t max);
  static int GetRatio(std::int64_t now, std::int64_t max, int range);
  static int GetRatio(std::floating_point auto now, double max) { return GetRatio(WholePart(now), WholePart(max)); }
  static int GetRatio(std::floating_point auto now, double max, int range) {
    return GetRatio(WholePart(now), WholePart(max), range);
  }
  /// From 0 up to `max` and back in `length` frames.
  static int SinCurve(int max, int length, int frame);
  /// There and back.
  static int Easing2(int v0, int v1, int length, int frame, int edging);
  static float Easing2(float v0, float v1, float length, float frame, float edging);
  static int GetDigit(int num);
  /// A value beyond one end comes in at the other.
  template <class T>
  static constexpr T Wrap(T val, T min, T max) {
    return val > max ? min : val < min ? max : val;
  }
  /// Advances frame_.
  static void Frame();

  // For screens. New rules draw with GameWorld::Random.
  static int Random() { return random_.NextInt(); }
  /// 0 to n - 1.
  static int Random(int n) { return random_.NextInt(n); }
  /// Both ends included.
  static int Random(int min, int max) { return min + Random(max - min + 1); }

  // Arrays
  static void ArrayChange(auto& list, int i, int j) { std::swap(list[i], list[j]); }
  static auto ArrayCopy(const auto& list) { return list; }
  static void ArrayInit(auto& list, const auto& value) { std::fill(std::begin(list), std::end(list), value); }
  static bool CheckLength(const auto& ary, int index) { return index >= 0 && index < std::ssize(ary); }

  // Memory. Dispose returns null: `image_ = Lib::Dispose(image_)`.
  static Ref<Image> Dispose(const Ref<Image>& image);
  static Ref<ResourceManager> Dispose(const Ref<ResourceManager>& resourceManager);
  static Ref<Offscreen> Dispose(const Ref<Offscreen>& offscreen);
  static void AddLifeImage(const Ref<ResourceManager>& res);
  /// Frees the textures of the sets that AddLifeImage was given.
  static void AllUnuseImage();
  static void Gc() {}
  static void GC() {}
  static void UnloadUnusedAssets() {}

  static inline AppData* apdat_ = nullptr;
  static inline int frame_ = 0;
  static inline JRandom random_{0};  // seeded by AppData::Init

 private:
  /// Cut toward zero; infinity counts as 0.
  static std::int64_t WholePart(double value);
};
