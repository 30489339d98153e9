#pragma once

#include <array>
#include <string_view>

#include "base/Array.h"
#include "base/Ref.h"

class FormBase;
class Graphics;
class Image;
class ResourceManager;
class Seb;
class Staff;

/// Sprites at a scale or by layer, the gate of blended drawing, layout, commands and panels.
class Sprites {
 public:
  // Values of SAVEI_QUALITY
  static constexpr int DRAWQUALITY_HIGH = 0, DRAWQUALITY_NORMAL = 2, DRAWQUALITY_LOW = 2;

  struct Position {
    int x, y;
  };
  struct Division {
    int start, end;
  };

  // A sheet with the picture `img`. Scales are percent; layer -1 is all layers.
  static void DrawSeb(Graphics& g, int x, int y, const Ref<Seb>& seb, const Ref<Image>& img, int frame,
                      int lineNo = -1);
  static void DrawSeb(Graphics& g, int x, int y, int scale, const Ref<Seb>& seb, const Ref<Image>& img);
  static void DrawSeb(Graphics& g, int x, int y, int scale, const Ref<Seb>& seb, const Ref<Image>& img, int frame,
                      int lineNo = -1);
  static void DrawSebFlip(Graphics& g, int x, int y, const Ref<ResourceManager>& res, int sebId, int frame,
                          int flipmode);
  /// A size of -1 keeps the layer's own.
  static void DrawSebScale(Graphics& g, int x, int y, const Ref<Seb>& seb, int frame, int width, int height);
  static void DrawSebScale(Graphics& g, int x, int y, const Ref<Seb>& seb, int frame, int layer, int width, int height);
  static void DrawSebLine(Graphics& g, int x, int y, const Ref<Seb>& seb, const Array<Ref<Image>>& img, int lineNo);
  static void DrawImageAnchor(Graphics& g, const Ref<Image>& image, int dx, int dy, int anchor);
  static void DrawRotateImage(Graphics& g, const Ref<Image>& image, int dx, int dy, int sx, int sy, int width,
                              int height, int angle, int quality);

  // Items and ideas by their row
  static void DrawItemIcon(Graphics& g, int itemId, int x, int y);
  static void DrawIdeaIcon(Graphics& g, int ideaId, int x, int y);
  static void DrawScaledIdeaIcon(Graphics& g, int ideaId, int x, int y, int size);
  static void DrawIdeaCard(Graphics& g, int ideaId, int x, int y, bool showsRank = false);

  // Blending, which the quality setting may forbid
  static bool IsDrawingPriority();
  static bool CheckAlphaEnable();
  /// Whether the mode was set. Without arguments: plain copy.
  static bool SetRenderMode(Graphics& g, int op = 0, int srcRatio = 255, int dstRatio = 0);

  // Move the origin to where an object of that size begins. The short form keeps clear of the menu bar.
  static Position SetOffsetPosCenter(Graphics& g, int objectW, int objectH);
  static Position SetOffsetPosCenter(Graphics& g, int objectW, int objectH, int offsetY, int drawAreaH);
  static Position SetOffsetPos(Graphics& g, int objectW, int objectH, int offsetY, int drawAreaH, int anchor);
  /// Cell `index` of `max` equal ones.
  static Division GetEvenlyDivisionArea(int left, int right, int padding, int index, int max);

  // Texts and commands
  static void DrawBorderString(Graphics& g, std::string_view str, int x, int y, int outerColor, int innerColor);
  static void DrawBorderString(Graphics& g, std::string_view str, int x, int y, int anchor, int outerColor,
                               int innerColor);
  /// Highlight and pointer show only while `form` is on top. Returns x, y, width and height of the touch area.
  static std::array<int, 4> DrawCommand(Graphics& g, std::string_view str, int x, int y, int anchor, bool active,
                                        int margin, bool cursor, const FormBase* form, int frame);
  static std::array<int, 4> DrawCommand(Graphics& g, std::string_view str, int x, int y, int anchor, bool active,
                                        int margin, bool cursor, const FormBase* form, int frame, int selectTextColor);
  static void FillRectWithFinger(Graphics& g, int x, int y, int width, int height, int color);

  // Panels
  /// The commands of the furniture shop have panels, too.
  static constexpr int FURNITURE_COMMAND_DESTROY = -1, FURNITURE_COMMAND_REPLACEMENT = -2;
  static void DrawFurnitureInfo(Graphics& g, int x, int y, int width, int furnitureDataId, bool isCommand);
  static void DrawPlusMarks(Graphics& g, int num, int x, int y);
  static void DrawDeskUserInfo(Graphics& g, int x, int y, const Ref<Staff>& staff);
};
