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

#include "base/Array.h"
#include "base/Ref.h"
#include "engine/gui/Gui.h"
#include "engine/render/Geometry.h"
#include "framework/graphics/Matrix.h"
#include "framework/graphics/Rectangle.h"
#include "framework/graphics/RenderPass.h"
#include "framework/graphics/StateStack.h"
#include "framework/graphics/ThickLine.h"
#include "framework/graphics/TransformStack.h"
#include "framework/graphics/images/Image.h"
#include "framework/graphics/meshes/MeshManager.h"
#include "framework/graphics/text/Faces.h"
#include "framework/graphics/text/Font.h"
#include "framework/graphics/text/TextFormat.h"
#include "framework/runtime/geometry/RectF.h"

class Material;
class Offscreen;

/// The drawing context through which every screen draws: the virtual screen in design units, y down, origin top left.
/// Colours are ARGB in an int, angles degrees, scales percent. State comes in Push and Pop pairs; a Pop too many does
/// nothing, and every paint pass begins with fresh state. Guards for the pairs: GraphicsGuards.h.
///
/// The screen's context draws at once, in call order. Inside a batched block (BeginGLRender), and always in targets,
/// drawing is collected into meshes. UI thread only.
class Graphics {
 public:
  // Colours
  static constexpr int AQUA = 0xFF00FFFF, BLACK = 0xFF000000, BLUE = 0xFF0000FF, FUCHSIA = 0xFFFF00FF,
                       GRAY = 0xFF808080, GREEN = 0xFF008000, LIME = 0xFF00FF00, MAROON = 0xFF800000, NAVY = 0xFF000080,
                       OLIVE = 0xFF808000, PURPLE = 0xFF800080, RED = 0xFFFF0000, SILVER = 0xFFC0C0C0,
                       TEAL = 0xFF008080, WHITE = 0xFFFFFFFF, YELLOW = 0xFFFFFF00;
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
  /// Draws into an image; what was drawn shows there after Canvas::EndPaint.
  explicit Graphics(const Ref<Image>& image);
  /// One half of an off-screen target, whose image may change with every pass.
  Graphics(Offscreen& offscreen, bool dynamic);
  ~Graphics();
  Graphics(const Graphics&) = delete;
  Graphics& operator=(const Graphics&) = delete;
  /// As if it were new, and drawing into that image; without one it keeps its target.
  void Init(const Ref<Image>& image);
  void Init() { ResetRender(); }
  /// Everything back to its start values, the target's size read anew: every paint pass begins so.
  void ResetRender();
  /// Gives up the meshes, unless they are to be kept.
  void Dispose(bool keep = false);
  /// The context of the paint pass in progress, or of the last one.
  static Graphics* GetCurrent() { return current_; }
  static void SetCurrent(Graphics* context) { current_ = context; }

  // Place on the target
  void SetRenderRect(int x, int y, int width, int height);
  void ClearRenderRect();
  /// The clip in pixels of the target.
  RectF GetRenderRect() const { return clipRect_.Get(); }
  /// Darkens the target and goes on in a rectangle of that size in its middle. The screen counts as 1024 x 1024.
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
  int GetOriginX() const;
  int GetOriginY() const;
  float GetOriginFX() const { return origin_.Get().x; }
  float GetOriginFY() const { return origin_.Get().y; }
  /// Local matrices act about the place that is drawn at, the newest first.
  void PushMatrix(const Matrix& matrix = {});
  void PopMatrix();
  /// Level 0 is the oldest.
  void InsertMatrix(int index, const Matrix& matrix) { transforms_.Insert(index, matrix); }
  void RemoveMatrix(int index) { transforms_.Remove(index); }
  /// The newest one, or the place on the target when there is none.
  void SetMatrix(const Matrix& matrix) { transforms_.Set(matrix); }
  Matrix GetMatrix() const { return transforms_.Get(); }
  void ClearLocalMatrix() { transforms_.ClearLocal(); }
  bool CheckLocalMatrix() const { return transforms_.HasLocal(); }
  Matrix GetLocalMatrix() const { return transforms_.Local(); }
  /// From design units to pixels of the target.
  const Matrix& GetScreenMatrix() const { return transforms_.Screen(); }
  /// Until the end everything is placed relative to x, y: matrices then turn and scale about that point.
  void BeginLocalCoordination(const float& x = 0, const float& y = 0) { transforms_.BeginCoordinates(x, y); }
  /// The same for variables, which become 0. Without a matrix nothing changes.
  void BeginLocalCoordination(float& x, float& y);
  void BeginLocalCoordination(float& x);
  void BeginLocalCoordination(int& x, int& y);
  void BeginLocalCoordination(int& x);
  void EndLocalCoordination() { transforms_.EndCoordinates(); }
  bool CheckLocalCoordinate() const { return transforms_.HasCoordinates(); }
  /// A point as it lies on the target, y down. GUI: counted from the clip's corner. GL: y up, as meshes take it.
  engine::Vec2 GetTransPoint(float x, float y) const;
  engine::Vec2 GetTransPointGUI(float x, float y) const;
  engine::Vec2 GetTransPointGL(float x, float y) const;
  /// The box between two corners as they lie on the target.
  RectangleF GetTransRect(float x, float y, float width, float height) const;
  RectangleF GetTransRect(const RectangleF& box) const;
  RectangleF GetTransRectGUI(float x, float y, float width, float height) const;
  RectangleF GetTransRectGUI(const RectangleF& box) const;
  /// All four corners, clockwise from the top left.
  std::array<engine::Vec2, 4> GetTransRectGL(float x, float y, float width, float height) const;
  std::array<engine::Vec2, 4> GetTransRectGL(const RectangleF& box) const;
  /// Squeezes what is laid out for `widthMin` into less; x and width change to what to lay out for. One at a time for
  /// all contexts.
  void BeginStretchArea(int& x, int& width, int widthMin);
  void EndStretchArea();
  /// What is laid out at some x lies at `scale` * x + the area's x.
  struct StretchArea {
    int x, width, widthMax;
    float scale;  // width / widthMax
  };
  static bool IsStretchArea() { return stretchArea_.has_value(); }
  static const std::optional<StretchArea>& GetStretchArea() { return stretchArea_; }

  // Clip, in design units. Targets start with clipping off.
  void SetClip(float x, float y, float width, float height);
  void ClipRect(float x, float y, float width, float height, bool push = false);
  void PushClip() { clipRect_.Push(); }
  void PushClip(float x, float y, float width, float height);
  void PopClip();
  void ClearClip();
  /// In pixels of the target: x, y, width, height.
  std::array<int, 4> GetClip() const;
  static bool IsStencil() { return true; }
  bool SetClipEnable(bool enable);
  void PushClipEnable() { clipEnable_.Push(); }
  bool PushClipEnable(bool enable);
  void PopClipEnable() { clipEnable_.Pop(); }
  bool IsClipEnable() const { return clipEnable_.Get(); }
  /// The same, with a line in the log the first time that it is off.
  bool CheckClip() const;
  /// What is drawn between these is not seen but becomes the clip of what follows, added to the clip rectangle or, with
  /// `clear`, in place of it.
  void SetFigureClipBegin(bool clear);
  void SetFigureClipEnd();
  /// False: what is drawn is taken out of the clip.
  void SetFigureClipMode(bool clip);
  void ClearFigureClip();
  /// A rectangle of the figure, in pixels of the target.
  void FillClipRect(float x, float y, float width, float height);

  // How colours reach the target; ratios 0 to 255
  void SetRenderMode() { SetRenderMode(OP_REPL, 255, 0); }
  void SetRenderMode(int op, int srcRatio);
  void SetRenderMode(int op, int srcRatio, int dstRatio);
  void PushRenderMode() { renderMode_.Push(); }
  void PushRenderMode(int op, int srcRatio, int dstRatio);
  void PopRenderMode() { renderMode_.Pop(); }
  int GetRenderModeOperator() const { return renderMode_.Get().op; }
  int GetRenderModeSrcRatio() const { return renderMode_.Get().srcRatio; }
  int GetRenderModeDstRatio() const { return renderMode_.Get().dstRatio; }
  void SetBlendMode(int mode, int color = 0);
  void SetBlendMode(int mode, int r, int g, int b, int a) { SetBlendMode(mode, GetColorOfRGB(r, g, b, a)); }
  void PushBlendMode() { blendMode_.Push(); }
  void PushBlendMode(int mode, int color);
  void PushBlendMode(int mode, int r, int g, int b, int a) { PushBlendMode(mode, GetColorOfRGB(r, g, b, a)); }
  void PopBlendMode() { blendMode_.Pop(); }
  int GetBlendMode() const { return blendMode_.Get().mode; }
  int GetBlendColor() const { return blendMode_.Get().color; }
  /// Everything is drawn with this material, whatever the modes; none: as usual.
  void SetMaterial(const Ref<Material>& material) { forcedMaterial_ = material; }
  /// The draws that this image, or a shape, takes under the present modes.
  RenderPasses GetRenderPass(const Ref<Image>& image = {}) const;

  // Drawing colour of shapes and texts
  void SetColor(int color) { color_ = color; }
  void SetColor(int r, int g, int b, int a = 255) { SetColor(GetColorOfRGB(r, g, b, a)); }
  int GetColor() const { return color_; }
  static int GetColorOfRGB(int r, int g, int b, int a = 255);
  /// Names are the colours themselves.
  static int GetColorOfName(int name) { return name; }
  struct ARGB {
    int A, R, G, B;
  };
  static ARGB GetColorElements(int color);
  static engine::Color ArgbToColor(int argb);
  static engine::Color RgbToColor(int rgb);
  static int ColorToArgb(engine::Color color);
  static int ColorToRgb(engine::Color color);

  // Rectangles and lines. A trailing colour holds for the call.
  void FillRect(float x, float y, float width, float height);
  void FillRect(float x, float y, float width, float height, int color);
  void FillRectPoint(float left, float top, float right, float bottom);
  void FillRectPoint(float left, float top, float right, float bottom, int color);
  /// A frame one unit thick around width + 1 by height + 1.
  void DrawRect(float x, float y, float width, float height);
  void DrawRect(float x, float y, float width, float height, int color);
  /// A frame of exactly width by height.
  void DrawRect2(float x, float y, float width, float height);
  void DrawRect2(float x, float y, float width, float height, int color);
  void DrawRectPoint(float left, float top, float right, float bottom);
  void DrawRectPoint(float left, float top, float right, float bottom, int color);
  /// Both ends are drawn when it is 1 wide and level or upright, else all but the last point.
  void DrawLine(float x1, float y1, float x2, float y2, float lineWidth = 1);
  void DrawLine(float x1, float y1, float x2, float y2, float lineWidth, int color);
  /// On the screen lines that follow each other are joined.
  void BeginLineGraph();
  void EndLineGraph();
  /// Images that share a corner meet on the same pixel whatever the transform.
  void BeginFill();
  void EndFill();
  /// Corners near x, y are drawn at that pixel of the target, y down, unless there is a point for them already.
  void AddGravityPoint(float x, float y, float toX, float toY) { SnapToGravity(GetTransPoint(x, y), {toX, toY}); }
  std::optional<engine::Vec2> GetGravityPoint(float x, float y) const { return FindGravity(GetTransPoint(x, y)); }
  void ClearGravityPoints() { gravityPoints_.clear(); }
  /// Fills with the canvas's background.
  void ClearRect(float x, float y, float width, float height);

  // Arcs and polygons: 0 degrees right, 90 up
  void DrawArc(float x, float y, float width, float height, float startAngle, float arcAngle, float lineWidth);
  void DrawArc2(float x, float y, float width, float height, float startAngle, float arcAngle);
  void FillArc(float x, float y, float width, float height, float startAngle, float arcAngle);
  void FillArc(float x, float y, float width, float height, float startAngle, float arcAngle, int color);
  void FillRoundRect(float x, float y, float width, float height, float radius);
  void FillRoundRect(float x, float y, float width, float height, float radius, int color);
  void FillTriangle(float x1, float y1, float x2, float y2, float x3, float y3);
  void FillTriangle(float x1, float y1, float x2, float y2, float x3, float y3, int color);
  /// Triangles, three `indices` for each; z is a depth. `texCoords`, in the image's design size, and `colors` hold one
  /// for each vertex or are empty. Matrices turn it about `pivot`, or about its top left.
  void DrawPolygons(const Ref<Image>& image, std::span<const engine::Vec3> vertices,
                    std::span<const engine::Vec2> texCoords, std::span<const int> colors, std::span<const int> indices,
                    std::optional<engine::Vec2> pivot = {});

  // Images. Source rectangles are given in the image's design size.
  void DrawImage(const Ref<Image>& image, float x, float y);
  void DrawImage(const Ref<Image>& image, float x, float y, int sx, int sy, int width, int height);
  void DrawScaledImage(const Ref<Image>& image, float x, float y, float width, float height, int sx, int sy, int swidth,
                       int sheight);
  /// Beyond the image's edges it begins again.
  void DrawImageRepeat(const Ref<Image>& image, float x, float y, int sx, int sy, int width, int height);
  /// The part between two angles, seen from the middle.
  void DrawImageArc(const Ref<Image>& image, float x, float y, float startAngle, float arcAngle);
  void DrawImageArc(const Ref<Image>& image, float x, float y, int sx, int sy, int width, int height, float startAngle,
                    float arcAngle);
  static void ImageCheckUse(const Ref<Image>& image);
  void SetFlipMode(int mode) { flipmode_ = mode; }
  int GetFlipMode() const { return flipmode_; }
  /// Stored only: images are drawn with their own filter.
  void LinearFilter(bool on) { linearFilter_ = on; }
  bool IsLinearFilter() const { return linearFilter_; }
  /// Only images are cut by it. Empty: there is none.
  void SetImageClip(float x, float y, float width, float height) { imageClip_.Set({x, y, width, height}); }
  void PushImageClip() { imageClip_.Push(); }
  void PushImageClip(float x, float y, float width, float height);
  void PopImageClip() { imageClip_.Pop(); }
  void ClearImageClip() { imageClip_.Set(RectF::Null); }
  const RectF& GetImageClip() const { return imageClip_.Get(); }
  /// Images are grown by this much so that neighbours overlap: one value for all contexts.
  static void SetImageExpand(float expand) { imageExpand_ = expand; }
  void PushImageExpand() { imageExpandStack_.push_back(imageExpand_); }
  void PushImageExpand(float expand);
  void PopImageExpand();
  static float GetImageExpand() { return imageExpand_; }
  /// Images outside of it are skipped. Empty: there is none.
  void SetCulling(float x, float y, float width, float height) { culling_.Set({x, y, width, height}); }
  void PushCulling() { culling_.Push(); }
  void PushCulling(float x, float y, float width, float height);
  void PopCulling() { culling_.Pop(); }
  void ClearCulling() { culling_.Set(RectF::Null); }
  const RectF& GetCulling() const { return culling_.Get(); }
  /// Covers a part of the balloons that were drawn into this context's image, in pixels of it.
  void MaskBalloon(int x, int y, int width, int height);

  // Font
  void SetFont(const Font& font);
  const Font& GetFont() const { return font_; }
  Font& GetFont(Font& copy) const { return copy = font_; }
  void PushFont();
  void PushFont(const Font& font);
  void PushFont(int size);
  void PopFont();

  // Texts. A format nudges a translated text; the plain one changes nothing.
  void DrawString(std::string_view text, float x, float y, int anchor = ANCHOR_DEFAULT);
  void DrawString(std::string_view text, float x, float y, int anchor, int color);
  void DrawString(const TextFormat& format, std::string_view text, float x, float y, int anchor = ANCHOR_DEFAULT);
  void DrawString(const TextFormat& format, std::string_view text, float x, float y, int anchor, int color);
  void DrawString(std::int64_t value, float x, float y, int anchor = ANCHOR_DEFAULT);
  void DrawString(const TextFormat& format, std::int64_t value, float x, float y, int anchor = ANCHOR_DEFAULT);
  void DrawChars(std::u16string_view data, float x, float y, int offset, int length);
  /// With an outline or a shadow in `color`; the text itself is in the drawing colour.
  void DrawStringBold(std::string_view text, float x, float y, int color, int anchor = ANCHOR_DEFAULT);
  void DrawStringBold(const TextFormat& format, std::string_view text, float x, float y, int color,
                      int anchor = ANCHOR_DEFAULT);
  void DrawStringShadow(std::string_view text, float x, float y, int color, int anchor = ANCHOR_DEFAULT);
  void DrawStringShadow(const TextFormat& format, std::string_view text, float x, float y, int color,
                        int anchor = ANCHOR_DEFAULT);

  // The same for marked-up texts
  void DrawString2(std::string_view text, float x, float y, int anchor = ANCHOR_DEFAULT);
  void DrawString2(std::string_view text, float x, float y, int anchor, int color);
  void DrawString2(const TextFormat& format, std::string_view text, float x, float y, int anchor = ANCHOR_DEFAULT);
  void DrawString2(const TextFormat& format, std::string_view text, float x, float y, int anchor, int color);
  void DrawStringBold2(std::string_view text, float x, float y, int color, int anchor = ANCHOR_DEFAULT);
  void DrawStringBold2(const TextFormat& format, std::string_view text, float x, float y, int color,
                       int anchor = ANCHOR_DEFAULT);
  void DrawStringShadow2(std::string_view text, float x, float y, int color, int anchor = ANCHOR_DEFAULT);
  void DrawStringShadow2(const TextFormat& format, std::string_view text, float x, float y, int color,
                         int anchor = ANCHOR_DEFAULT);

  // Marked-up texts that are squeezed into `width`; they return the width they took.
  float DrawText(std::string_view text, float x, float y, float width, int anchor = ANCHOR_DEFAULT);
  float DrawText(const TextFormat& format, std::string_view text, float x, float y, float width,
                 int anchor = ANCHOR_DEFAULT);
  float DrawTextBold(std::string_view text, float x, float y, float width, int color, int anchor = ANCHOR_DEFAULT);
  float DrawTextBold(const TextFormat& format, std::string_view text, float x, float y, float width, int color,
                     int anchor = ANCHOR_DEFAULT);
  float DrawTextShadow(std::string_view text, float x, float y, float width, int color, int anchor = ANCHOR_DEFAULT);
  float DrawTextShadow(const TextFormat& format, std::string_view text, float x, float y, float width, int color,
                       int anchor = ANCHOR_DEFAULT);

  // Widths of texts
  int StringWidth(std::string_view text) const { return font_.StringWidth(text); }
  int StringWidth(const TextFormat& format, std::string_view text) const { return font_.StringWidth(format, text); }
  float StringWidthF(std::string_view text) const { return font_.StringWidthF(text); }
  float StringWidthF(const TextFormat& format, std::string_view text) const { return font_.StringWidthF(format, text); }
  /// At the first size at which it fits into `width`.
  float TextWidth(std::string_view text, float width) const { return TextWidth(TextFormat(), text, width); }
  float TextWidth(const TextFormat& format, std::string_view text, float width) const;
  /// The font size at which the widest of the texts fits, -1 for the present one. Begin selects it until End and
  /// returns by how much it is smaller; in a language of short words it changes nothing.
  int GetFontSize(int maxWidth, const std::vector<std::string>& texts) const;
  int BeginReduceFont(int maxWidth, const std::vector<std::string>& texts);
  void EndReduceFont();

  // Settings of all texts
  static void SetOutlineWidth(float width) { outlineWidth_ = width; }
  static float GetOutlineWidth() { return outlineWidth_; }
  static void SetOutlineQuality(int quality) { outlineQuality_ = quality; }
  static int GetOutlineQuality() { return outlineQuality_; }
  static void SetLineSpace(int pixels) { lineSpacing_ = pixels; }
  static int GetLineSpace() { return lineSpacing_; }
  /// Plain strings are taken as marked-up ones while it is on.
  static void SetAutoTextLayout(bool on) { autoTextLayout_ = on; }
  static bool IsAutoTextLayout() { return autoTextLayout_; }
  /// Each thread can override it; Peek returns the effective value.
  static void PushAutoTextLayout(bool on);
  static bool PopAutoTextLayout();
  static bool PeekAutoTextLayout();

  // Texts drawn through pictures of them, which turn and stretch under matrices
  void PushFontTexture(bool use);
  void PopFontTexture();
  /// In the present font and colour, but opaque, and as large as on the target. Empty without a typeface.
  Ref<Image> GetFontTexture(std::string_view text) const;
  Ref<Image> GetFontTextureBold(std::string_view text) const;
  /// Draws a text on the screen, its top left at a point in pixels of the target. Only the clip cuts it; inside a
  /// batched block it waits until the meshes are drawn. All text operations above end here.
  void DrawLabel(std::string_view text, engine::Vec2 position, const engine::gui::Style& style);

  // Batched drawing
  void BeginGLRender(bool clipEnable = false);
  void EndGLRender(bool force = false);
  /// Draws what was collected so far: what follows lies above it.
  void FlushGLRender(bool meshOnly = false);
  bool IsGLRender() const { return glRenderCount_ > 0; }
  /// Moves what the open block has collected when it is drawn, in pixels of the target, y up.
  void SetGLMatrix(const engine::Mat4& matrix) { glMatrix_ = matrix; }
  /// Batches are drawn this much deeper; what then lies beyond the farthest depth isn't seen.
  void SetCameraDepth(int depth) { cameraDepth_ = depth; }
  int GetCameraDepth() const { return cameraDepth_; }
  /// Draws to the screen at once: no batched block is open.
  bool IsRenderGUIMode() const { return isGUI_ && !IsGLRender(); }
  bool IsGUI() const { return isGUI_; }
  /// The whole target; a colour only with `clearColor`. -1 stands for black here, not for white.
  void GLClear(bool clearDepth, bool clearColor, bool clearStencil, int color = BLACK);
  /// Drops what was collected but not drawn, and closes the batched block: for a pass that failed.
  void Abandon();

  // Depth and order in batches
  void SetDepth(float depth);
  float GetDepth() const { return depth_; }
  void SetDepthOffset(float offset);
  float GetDepthOffset() const { return depthOffset_.Get(); }
  void PushDepthOffset() { depthOffset_.Push(); }
  void PushDepthOffset(float offset);
  void PopDepthOffset() { depthOffset_.Pop(); }
  void SetDepthScale(float percent) { depthScale_ = percent; }
  static int GetDepthBits();
  void SetRenderQueue(int queue) { renderQueue_.Set(queue); }
  void PushRenderQueue() { renderQueue_.Push(); }
  void PushRenderQueue(int queue);
  void PopRenderQueue() { renderQueue_.Pop(); }
  int GetRenderQueue() const { return renderQueue_.Get(); }

  // Meshes. A context can collect into several managers, by number.
  void SetCurrentMeshManager(int id);
  MeshManager& GetMeshManager() { return *meshManagers_[meshId_]; }
  /// Null when that number was never current.
  MeshManager* GetMeshManager(int id) { return meshManagers_[id].get(); }
  /// By number; some may be null.
  const Array<std::unique_ptr<MeshManager>>& MeshManagers() const { return meshManagers_; }
  void BeginMeshRecord();
  std::shared_ptr<MeshRecord> EndMeshRecord();

  /// All Push calls since Begin are popped at End.
  void BeginState();
  void EndState();

  /// Where a box of this size lies when its anchor is at x, y.
  static std::array<int, 2> GetAnchorPosition(int x, int y, int width, int height, int anchor);
  static std::array<float, 2> GetAnchorPositionF(float x, float y, float width, float height, int anchor);

  // What shaders are chosen by, besides the modes above. The rectangular clip needs no shader: faces are cut to it.
  /// A figure is being drawn into the stencil; with Mask it is taken out of it.
  bool IsFigureClipSet() const { return setFigureClip_; }
  bool IsFigureClipMask() const { return setFigureClip_ && isFigureClipMask_; }
  /// Only what lies inside of the stencil's figure is drawn.
  bool IsFigureClipUsed() const { return useFigureClip_; }

  /// The image that is drawn into, empty for the screen.
  Ref<Image> GetRenderImage() const;
  /// Set for both halves of an off-screen target.
  Offscreen* GetOffscreen() const { return offscreen_; }

  // Capability queries
  static void SetRenderCache(bool enable) { renderCacheEnable_ = enable; }
  static bool IsRenderCache() { return renderCacheEnable_; }
  static bool IsRenderModeEnable() { return true; }
  static bool CheckAlphaRectEnable() { return true; }
  static bool CheckTransparentImageEnable() { return true; }
  Graphics* GetGraphics() { return nullptr; }
  void Lock() {}
  void Unlock(bool /*forced*/) {}
  void CopyArea(int /*x*/, int /*y*/, int /*width*/, int /*height*/, int /*dx*/, int /*dy*/) {}
  void SetPictoColorEnabled(bool /*enable*/) {}
  void SetSharpnessEnable(bool /*enable*/, int /*quality*/ = 0, int /*limitedWidth*/ = 0, int /*limitedHeight*/ = 0) {}
  std::array<int, 4> GetSharpnessInfo() const { return {}; }
  void disposeSharpnessBuffer() {}

  // State on which nothing else depends, and so may be set directly
  int color_ = BLACK;
  int flipmode_ = FLIP_NONE;
  bool linearFilter_ = true;
  /// A text in a scaled font that hangs from its top stays in the middle of the unscaled line.
  bool fontScaleOffsetEnable_ = true;
  static inline float outlineWidth_ = 1;
  static inline int outlineQuality_ = 0, lineSpacing_ = 0;
  static inline bool autoTextLayout_ = false;
  static inline bool renderCacheEnable_ = true;
  /// For contexts made from now on.
  static inline bool DefaultUseFontTexture = false;

 private:
  struct Label {
    std::string text;
    engine::Vec2 position;
    engine::gui::Style style;
    Rectangle clip;
  };
  /// A corner of an image on the target, and where it was drawn first, for images are grown.
  struct GravityPoint {
    engine::Vec2 from, to;
  };
  struct GrayscaleImage {
    std::weak_ptr<Image> source;
    Rect area;
    Ref<Image> copy;
  };
  /// Where the pixels of an image lie, which can be another image's texture.
  struct TextureArea {
    Ref<Image> image;
    RectF area;

    /// The texture point of a pixel, counted from the area's top left.
    engine::Vec2 PointAt(float x, float y) const;
  };
  struct StackDepths {
    std::size_t clip, font, renderMode, matrix, blendMode, clipEnable, origin, renderQueue, imageClip, culling,
        imageExpand;
  };

  void ReadTargetSize();
  /// The font and all that belongs to texts, as every pass begins.
  void ResetText();

  // Space
  void UpdateWorldMatrix();
  /// Meshes and immediate drawing count from the lower edge; a static picture is lifted when it is drawn.
  float FlipHeight() const { return isDynamic_ ? static_cast<float>(height_) : 0; }
  void SetClipPixels(const RectF& clip);

  // Drawing
  /// Three or four corners in design units.
  void AddFace(std::initializer_list<engine::Vec2> corners);
  /// Draws the faces that were added, in the drawing colour. The name is that of the log of draw calls.
  void DrawShape(const char* name);
  /// With their own colours, and with an image when there is one.
  void DrawFaces(const Ref<Image>& image, const char* name);
  void DrawPass(const RenderPass& pass, const Ref<Image>& image);
  void SendFaces(const Ref<Material>& material);
  bool ApplyClip();
  void FlushBatch();
  void BeginMeshes();
  void ShowLabel(std::string_view text, engine::Vec2 position, const engine::gui::Style& style, const Rectangle& clip);

  // Images
  static bool IsPresent(const Ref<Image>& image);
  void DrawPart(const Ref<Image>& image, RectF target, RectF source);
  void DrawPieces(const Ref<Image>& image, const RectF& target, RectF source);
  void DrawBitmap(const Ref<Image>& image, RectF target, RectF source);
  void DrawTexture(const TextureArea& texture, const RectF& target);
  TextureArea FindTexture(const Ref<Image>& image, const RectF& area) const;
  TextureArea FindGrayTexture(const Ref<Image>& image, const RectF& area);
  std::optional<engine::Vec2> FindGravity(engine::Vec2 from) const;
  engine::Vec2 SnapToGravity(engine::Vec2 from, engine::Vec2 to);
  void ShowTasks(Image& image, const RectF& target, const RectF& source);
  void CountImage(Image& image, int pixels);

  // Texts
  void DrawTranslated(const TextFormat& format, std::string_view text, float x, float y, int anchor);
  template <class Draw>
  void DrawOutline(int color, int quality, Draw draw);

  static Graphics* current_;

  // Target
  Ref<Image> render_;
  Offscreen* offscreen_ = nullptr;
  bool isGUI_ = false;
  bool isDynamic_ = true;
  int width_ = 0, height_ = 0;
  Rect renderRect_;
  float scale_ = 100;

  // Space and clip
  StateStack<engine::Vec2> origin_;
  TransformStack transforms_;
  static inline std::optional<StretchArea> stretchArea_;
  StateStack<RectF> clipRect_;          // pixels of the target
  Rectangle clipRegion_;                // the same as whole pixels
  std::optional<Rectangle> batchClip_;  // under which the batch in progress was drawn
  StateStack<bool> clipEnable_ = true;
  bool setFigureClip_ = false, useFigureClip_ = false, isFigureClipMask_ = false;

  // Colour
  StateStack<RenderMode> renderMode_;
  StateStack<BlendMode> blendMode_;
  Ref<Material> forcedMaterial_;

  // Shapes
  Faces faces_;
  std::vector<engine::Color> passColors_;
  bool lineGraph_ = false;
  std::optional<ThickLine> lastLine_;
  int fillCount_ = 0;
  std::vector<GravityPoint> gravityPoints_;

  // Images
  StateStack<RectF> imageClip_ = RectF::Null, culling_ = RectF::Null;
  static inline float imageExpand_ = DefaultImageExpand;
  std::vector<float> imageExpandStack_;
  std::vector<GrayscaleImage> grayscaleImages_;

  // Text
  Font font_;
  std::vector<Font> fontStack_;
  std::vector<bool> useFontTextureStack_;
  bool fontTextureBold_ = false;  // the outline is being drawn
  bool beginReduceFont_ = false;

  // Batches
  int glRenderCount_ = 0;
  engine::Mat4 glMatrix_;
  int cameraDepth_ = 0;
  std::vector<Label> labels_;
  Array<std::unique_ptr<MeshManager>> meshManagers_;
  int meshId_ = 0;
  float depth_ = 0, depthScale_ = 100;
  StateStack<float> depthOffset_;
  StateStack<int> renderQueue_;
  std::vector<StackDepths> stateStack_;
};
