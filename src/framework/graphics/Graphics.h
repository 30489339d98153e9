#pragma once

#include <array>
#include <cstdint>
#include <initializer_list>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/Ref.h"
#include "engine/Geometry.h"
#include "framework/graphics/Image.h"
#include "framework/graphics/Matrix.h"
#include "framework/graphics/MeshManager.h"
#include "framework/graphics/Rectangle.h"
#include "framework/resources/Font.h"
#include "framework/resources/TextFormat.h"
#include "framework/runtime/RectF.h"

class Offscreen;

/// The drawing context through which every screen draws: the virtual screen in design units, y down, origin top left.
/// Colours are ARGB in an int, angles degrees, scales percent. State comes in Push and Pop pairs; a Pop too many does
/// nothing, and every paint pass begins with fresh state. Guards for the pairs: GraphicsGuards.h.
///
/// The screen's context draws at once, in call order. Inside a batched block (BeginGLRender), and always in targets,
/// drawing is collected into meshes.
class Graphics {
 public:
  // Colours
  static constexpr int AQUA = 0xFF00FFFF, BLACK = 0xFF000000, BLUE = 0xFF0000FF, FUCHSIA = 0xFFFF00FF, GRAY = 0xFF808080,
                       GREEN = 0xFF008000, LIME = 0xFF00FF00, MAROON = 0xFF800000, NAVY = 0xFF000080, OLIVE = 0xFF808000,
                       PURPLE = 0xFF800080, RED = 0xFFFF0000, SILVER = 0xFFC0C0C0, TEAL = 0xFF008080, WHITE = 0xFFFFFFFF,
                       YELLOW = 0xFFFFFF00;
  // Anchors: one of each row
  static constexpr int ANCHOR_LEFT = 1, ANCHOR_CENTER = 2, ANCHOR_RIGHT = 4;
  static constexpr int ANCHOR_TOP = 16, ANCHOR_MIDDLE = 32, ANCHOR_BOTTOM = 64;
  static constexpr int ANCHOR_DEFAULT = ANCHOR_LEFT | ANCHOR_TOP;
  // Flip modes of images
  static constexpr int FLIP_NONE = 0, FLIP_HORIZONTAL = 1, FLIP_VERTICAL = 2, FLIP_ROTATE = 3, FLIP_ROTATE_LEFT = 4,
                       FLIP_ROTATE_RIGHT = 5;
  // Render operators
  static constexpr int OP_REPL = 0, OP_ADD = 1, OP_SUB = 2;
  // Blend modes
  static constexpr int BLEND_NONE = 0, BLEND_COLOR = 1, BLEND_LIGHT = 2, BLEND_GRAYSCALE = 3;
  static constexpr float DefaultImageExpand = 0.24f;

  // Making and passes
  /// The screen.
  Graphics();
  /// Draws into an image, or one half of an off-screen target.
  explicit Graphics(Ref<Image> image);
  Graphics(Offscreen& offscreen, bool dynamic);
  ~Graphics();
  Graphics(const Graphics&) = delete;
  Graphics& operator=(const Graphics&) = delete;
  /// Everything back to its start values: every paint pass begins so.
  void ResetRender();
  /// The context of the paint pass in progress, null outside.
  static Graphics* GetCurrent();
  static void SetCurrent(Graphics* context);

  // Place on the target
  void SetRenderRect(int x, int y, int width, int height);
  std::array<int, 4> GetRenderRect() const { return renderRect_; }
  void ClearRenderRect();
  void Screen(int width, int height);
  void Scale(float percent);
  float GetScale() const { return scale_; }
  int GetTargetWidth() const { return width_; }
  int GetTargetHeight() const { return height_; }

  // Origin and transforms
  void SetOrigin(float x, float y);
  void PushOrigin();
  void PushOrigin(float x, float y, bool concat = false);
  void PopOrigin();
  float GetOriginX() const { return originX_; }
  float GetOriginY() const { return originY_; }
  void SetMatrix(const Matrix& matrix);
  void PushMatrix(const Matrix& matrix);
  void PopMatrix();
  void ClearLocalMatrix();
  bool CheckLocalMatrix() const { return !localMatrixStack_.empty(); }
  Matrix GetLocalMatrix() const;
  /// From design units to pixels of the target.
  Matrix GetScreenMatrix() const;
  /// Until the end everything is placed relative to x, y, which become 0: matrices then turn and scale about that point.
  void BeginLocalCoordination(float& x, float& y);
  void EndLocalCoordination();
  /// A point as it lies on the target, y down.
  engine::Vec2 GetTransPoint(float x, float y) const;
  RectangleF GetTransRect(float x, float y, float width, float height) const;

  // Clip, in design units. Targets start with clipping off.
  void SetClip(float x, float y, float width, float height);
  void ClipRect(float x, float y, float width, float height, bool push = false);
  void PushClip();
  void PushClip(float x, float y, float width, float height);
  void PopClip();
  void ClearClip();
  std::array<int, 4> GetClip() const;
  /// Nothing would be visible.
  bool CheckClip() const;
  bool SetClipEnable(bool enable);
  bool PushClipEnable(bool enable);
  void PopClipEnable();
  bool IsClipEnable() const { return clipEnable_; }
  /// What is drawn between these becomes the clip of what follows.
  void SetFigureClipBegin(bool clear);
  void SetFigureClipEnd();
  void SetFigureClipMode(bool clip);
  void ClearFigureClip();

  // How colours reach the target; ratios 0 to 255
  void SetRenderMode(int op = OP_REPL, int srcRatio = 255, int dstRatio = 255);
  void PushRenderMode();
  void PushRenderMode(int op, int srcRatio, int dstRatio);
  void PopRenderMode();
  int GetRenderModeOperator() const { return renderMode_.op; }
  int GetRenderModeSrcRatio() const { return renderMode_.srcRatio; }
  int GetRenderModeDstRatio() const { return renderMode_.dstRatio; }
  void SetBlendMode(int mode, int color = 0);
  void PushBlendMode();
  void PushBlendMode(int mode, int color);
  void PopBlendMode();
  int GetBlendMode() const { return blendMode_.mode; }
  int GetBlendColor() const { return blendMode_.color; }

  // Drawing colour
  void SetColor(int color);
  void SetColor(int r, int g, int b, int a = 255) { SetColor(GetColorOfRGB(r, g, b, a)); }
  int GetColor() const { return color_; }
  static int GetColorOfRGB(int r, int g, int b, int a = 255);
  static int GetColorOfName(int name);
  static engine::Color ArgbToColor(int argb);
  static engine::Color RgbToColor(int rgb);
  static int ColorToArgb(engine::Color color);
  static int ColorToRgb(engine::Color color);

  // Rectangles and lines. A trailing colour holds for the call.
  void FillRect(float x, float y, float width, float height);
  void FillRect(float x, float y, float width, float height, int color);
  void FillRectPoint(float left, float top, float right, float bottom);
  /// A frame one unit thick around width + 1 by height + 1.
  void DrawRect(float x, float y, float width, float height);
  void DrawRect(float x, float y, float width, float height, int color);
  /// A frame of exactly width by height.
  void DrawRect2(float x, float y, float width, float height);
  void DrawRect2(float x, float y, float width, float height, int color);
  void DrawRectPoint(float left, float top, float right, float bottom);
  void DrawLine(float x1, float y1, float x2, float y2, float lineWidth = 1);
  void DrawLine(float x1, float y1, float x2, float y2, float lineWidth, int color);
  /// Lines that follow each other are joined.
  void BeginLineGraph();
  void EndLineGraph();
  /// Images that share a corner meet on the same pixel whatever the transform.
  void BeginFill();
  void EndFill();
  virtual void ClearRect(float x, float y, float width, float height);

  // Arcs and polygons: 0 degrees right, 90 up
  void DrawArc(float x, float y, float width, float height, float startAngle, float arcAngle, float lineWidth);
  void DrawArc2(float x, float y, float width, float height, float startAngle, float arcAngle);
  void FillArc(float x, float y, float width, float height, float startAngle, float arcAngle);
  void FillArc(float x, float y, float width, float height, float startAngle, float arcAngle, int color);
  void FillRoundRect(float x, float y, float width, float height, float radius);
  void FillRoundRect(float x, float y, float width, float height, float radius, int color);
  void FillTriangle(float x1, float y1, float x2, float y2, float x3, float y3);
  void FillTriangle(float x1, float y1, float x2, float y2, float x3, float y3, int color);
  struct Polygons {
    std::span<const engine::Vec3> vertices;
    std::span<const engine::Vec2> texturePoints;  // pixels of the image; may be empty
    std::span<const int> colors;                  // one for each vertex; may be empty
    std::span<const int> indices;                 // three for each triangle
    std::optional<engine::Vec2> pivot;            // the point about which matrices turn
  };
  void DrawPolygons(const Ref<Image>& image, const Polygons& polygons);

  // Images. Source rectangles are given in the image's design size.
  void DrawImage(const Ref<Image>& image, float x, float y);
  void DrawImage(const Ref<Image>& image, float x, float y, int sx, int sy, int width, int height);
  void DrawScaledImage(const Ref<Image>& image, float x, float y, float width, float height, int sx, int sy, int swidth,
                       int sheight);
  void DrawImageRepeat(const Ref<Image>& image, float x, float y, int sx, int sy, int width, int height);
  void DrawImageArc(const Ref<Image>& image, float x, float y, int sx, int sy, int width, int height, float startAngle,
                    float arcAngle);
  void SetFlipMode(int mode) { flipMode_ = mode; }
  int GetFlipMode() const { return flipMode_; }
  void LinearFilter(bool on) { linearFilter_ = on; }
  bool IsLinearFilter() const { return linearFilter_; }
  void SetImageClip(float x, float y, float width, float height);
  void PushImageClip();
  void PushImageClip(float x, float y, float width, float height);
  void PopImageClip();
  void ClearImageClip();
  std::optional<RectF> GetImageClip() const { return imageClip_; }
  /// Images are grown by this much so that neighbours overlap.
  void PushImageExpand(float expand);
  void PopImageExpand();
  float GetImageExpand() const { return imageExpand_; }

  // Text
  void SetFont(const Font& font);
  const Font& GetFont() const { return font_; }
  void PushFont();
  void PushFont(const Font& font);
  void PushFont(int size);
  void PopFont();
  /// `format` nudges a translated text; the plain one changes nothing.
  void DrawString(std::string_view text, float x, float y, int anchor = ANCHOR_DEFAULT);
  void DrawString(std::string_view text, float x, float y, int anchor, int color);
  void DrawString(const TextFormat& format, std::string_view text, float x, float y, int anchor = ANCHOR_DEFAULT);
  void DrawString(std::int64_t value, float x, float y, int anchor = ANCHOR_DEFAULT);
  /// The same for marked-up text.
  void DrawString2(std::string_view text, float x, float y, int anchor = ANCHOR_DEFAULT);
  void DrawString2(std::string_view text, float x, float y, int anchor, int color);
  void DrawString2(const TextFormat& format, std::string_view text, float x, float y, int anchor = ANCHOR_DEFAULT);
  /// With an outline or a shadow in `color`; the text itself is in the drawing colour.
  void DrawStringBold(std::string_view text, float x, float y, int color, int anchor = ANCHOR_DEFAULT,
                      const TextFormat& format = {});
  void DrawStringBold2(std::string_view text, float x, float y, int color, int anchor = ANCHOR_DEFAULT,
                       const TextFormat& format = {});
  void DrawStringShadow(std::string_view text, float x, float y, int color, int anchor = ANCHOR_DEFAULT,
                        const TextFormat& format = {});
  void DrawStringShadow2(std::string_view text, float x, float y, int color, int anchor = ANCHOR_DEFAULT,
                         const TextFormat& format = {});
  /// Marked-up text that is squeezed into `width`; returns the width it took.
  float DrawText(std::string_view text, float x, float y, float width, int anchor = ANCHOR_DEFAULT,
                 const TextFormat& format = {});
  float DrawTextBold(std::string_view text, float x, float y, float width, int color, int anchor = ANCHOR_DEFAULT,
                     const TextFormat& format = {});
  float DrawTextShadow(std::string_view text, float x, float y, float width, int color, int anchor = ANCHOR_DEFAULT,
                       const TextFormat& format = {});
  int StringWidth(std::string_view text, const TextFormat& format = {});
  float StringWidthF(std::string_view text, const TextFormat& format = {});
  float TextWidth(std::string_view text, float width, const TextFormat& format = {});
  /// The font size at which the widest of the texts fits; Begin also selects it until End.
  int GetFontSize(int maxWidth, std::span<const std::string> texts);
  int BeginReduceFont(int maxWidth, std::span<const std::string> texts);
  void EndReduceFont();
  static void SetOutlineWidth(float width);
  static float GetOutlineWidth();
  static void SetOutlineQuality(int quality);
  static int GetOutlineQuality();
  static void SetLineSpace(int pixels);
  static int GetLineSpace();
  /// Plain strings are taken as marked-up ones while it is on; a switch of its own for each thread.
  static void SetAutoTextLayout(bool on);
  static bool IsAutoTextLayout();
  static void PushAutoTextLayout(bool on);
  static bool PopAutoTextLayout();
  /// Texts are drawn through pictures of them: for outlines that must stay sharp under transforms.
  void PushFontTexture(bool use);
  void PopFontTexture();

  // Batched drawing and depth
  void BeginGLRender(bool clipEnable = false);
  void EndGLRender(bool force = false);
  void FlushGLRender(bool meshOnly = false);
  bool IsGLRender() const { return glRenderCount_ > 0; }
  /// Draws to the screen at once: no batched block is open.
  bool IsRenderGUIMode() const { return isGUI_ && !IsGLRender(); }
  bool IsGUI() const { return isGUI_; }
  void GLClear(bool depth, bool color, bool stencil, int clearColor = 0);
  void SetDepth(float depth);
  float GetDepth() const { return depth_; }
  void SetDepthOffset(float offset);
  void PushDepthOffset(float offset);
  void PopDepthOffset();
  void SetDepthScale(float scale) { depthScale_ = scale; }
  void SetRenderQueue(int queue);
  void PushRenderQueue(int queue);
  void PopRenderQueue();
  int GetRenderQueue() const { return renderQueue_; }
  /// Images outside are skipped.
  void SetCulling(float x, float y, float width, float height);
  void PushCulling(float x, float y, float width, float height);
  void PopCulling();
  void ClearCulling();
  void SetCurrentMeshManager(int id);
  MeshManager& GetMeshManager();
  MeshManager& GetMeshManager(int id);
  void BeginMeshRecord();
  std::shared_ptr<MeshRecord> EndMeshRecord();
  /// All Push calls since Begin are popped at End.
  void BeginState();
  void EndState();

  /// Where a box of this size lies when its anchor is at x, y.
  static std::array<int, 2> GetAnchorPosition(int x, int y, int width, int height, int anchor);
  static std::array<float, 2> GetAnchorPositionF(float x, float y, float width, float height, int anchor);

  // Read by the shader builder and the canvas
  bool IsFigureClipSet() const { return setFigureClip_; }
  bool IsFigureClipUsed() const { return useFigureClip_; }
  bool IsFigureClipMask() const { return isFigureClipMask_; }
  const Ref<Image>& GetRenderImage() const { return render_; }
  Offscreen* GetOffscreen() const { return offscreen_; }

 private:
  struct RenderMode {
    int op = OP_REPL, srcRatio = 255, dstRatio = 255;
  };
  struct BlendMode {
    int mode = BLEND_NONE, color = 0;
  };

  // Target
  Ref<Image> render_;
  Offscreen* offscreen_ = nullptr;
  bool isGUI_ = false;
  int width_ = 0, height_ = 0;
  std::array<int, 4> renderRect_{};
  float scale_ = 100;

  // Space
  float originX_ = 0, originY_ = 0;
  std::vector<std::array<float, 2>> originStack_;
  std::vector<Matrix> localMatrixStack_;
  Matrix worldMatrix_, screenMatrix_;

  // Clip
  std::array<float, 4> clipRect_{};  // pixels of the target
  std::vector<std::array<float, 4>> clipStack_;
  bool clipEnable_ = true;
  std::vector<bool> clipEnableStack_;
  bool setFigureClip_ = false, useFigureClip_ = false, isFigureClipMask_ = false;

  // Colour
  int color_ = BLACK;
  RenderMode renderMode_;
  std::vector<RenderMode> renderModeStack_;
  BlendMode blendMode_;
  std::vector<BlendMode> blendModeStack_;

  // Images
  int flipMode_ = FLIP_NONE;
  bool linearFilter_ = true;
  std::optional<RectF> imageClip_;
  std::vector<std::optional<RectF>> imageClipStack_;
  float imageExpand_ = DefaultImageExpand;
  std::vector<float> imageExpandStack_;

  // Text
  Font font_;
  std::vector<Font> fontStack_;

  // Batches
  int glRenderCount_ = 0;
  std::vector<std::unique_ptr<MeshManager>> meshManList_;
  int meshId_ = 0;
  float depth_ = 0, depthOffset_ = 0, depthScale_ = 100;
  std::vector<float> depthOffsetStack_;
  int renderQueue_ = 0;
  std::vector<int> renderQueueStack_;
};
