#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <limits>
#include <map>
#include <memory>
#include <optional>
#include <ranges>
#include <span>
#include <string>
#include <vector>

#include "base/Array.h"
#include "base/Ref.h"
#include "framework/resources/sprites/DepthInfo.h"
#include "framework/resources/sprites/SebData.h"
#include "framework/runtime/geometry/PointF.h"

class Graphics;
class Image;
class ResourceManager;

/// A layered sprite animation. Most of what the screens show is drawn from these. Frames from FLIP_FRAME on are the
/// mirrored ones: 10003 is frame 3 with left and right exchanged. UI thread only.
class Seb {
 public:
  static constexpr int FLIP_FRAME = 10000;
  static constexpr int ALL_LAYERS = -1;
  /// How a sprite covers an area: tiles, one tile that grows or is cut, one that is squeezed to fit, the same in
  /// percent of the sprite, or once with its last column and row drawn out.
  enum class WrapModes { Repeat, Magnify, Scale, Ratio, Clamp };
  using Images = Array<Ref<Image>>;
  using CustomImages = std::map<int, Ref<Image>>;

  /// Throws EOFException or IllegalFileException when the file is damaged.
  explicit Seb(std::span<const std::uint8_t> file);
  /// One more animation from the same file, with a frame and mirroring of its own.
  explicit Seb(std::shared_ptr<const SebData> data);
  ~Seb();
  Seb(const Seb&) = delete;
  Seb& operator=(const Seb&) = delete;

  const std::shared_ptr<const SebData>& GetData() const { return data_; }
  void SetName(std::string name) { name_ = std::move(name); }
  const std::string& GetName() const { return name_; }
  /// The set whose images it shows; null when it is gone.
  ResourceManager* GetManager() const { return resource_; }
  void SetManager(ResourceManager* resource) { resource_ = resource; }
  Ref<Image> GetImage(int texId) const;
  /// Of an array of images, which can be that of the set; null and a line in the log beyond its end.
  Ref<Image> GetImage(const Images& images, int texId) const;

  // What is shown
  int GetMaxFrame() const { return data_->frames; }
  int GetLayersNum() const { return data_->layers.Length(); }
  Sprite GetSprite(int frame, int layer);
  /// One for each layer: a view with size() and [], which looks each sprite up when it is read.
  auto GetSprites(int frame) {
    return std::views::iota(0, GetLayersNum()) |
           std::views::transform([this, frame](int layer) { return GetSprite(frame, layer); });
  }
  bool CheckEmpty(int frame);
  /// The colour, ARGB, at a place of the sprite in design units; 0 where there is no picture.
  int GetPixel(int frame, int layer, int x, int y);
  /// The colour of the sprite's upper left corner; black where there is no picture.
  int GetTextureColor(int frame, int layer);

  // Where it lies, seen from the drawing position
  Rect GetBRect(int frame) const;
  Rect GetBRect() const;
  Rect GetBRect(int frame, int layer);
  Rect GetBoundingRect(int frame) const { return GetBRect(frame); }
  Rect GetBoundingRect() const { return GetBRect(); }
  Rect GetPixelRect(int frame) const;
  Rect GetPixelRect() const;

  // Mirroring
  static bool IsFlipFrame(int frame) { return frame >= FLIP_FRAME; }
  static int GetRemoveFlipFrame(int frame) { return frame % FLIP_FRAME; }
  static int GetFlipFrame(int frame, bool flip) { return frame % FLIP_FRAME + (flip ? FLIP_FRAME : 0); }
  /// The whole animation, left to right and top to bottom.
  void Reverse(bool u, bool v);
  bool IsFlipHorizontal() const { return reverseU_; }
  bool IsFlipVertical() const { return reverseV_; }
  /// Mirrors each picture in its place.
  void SetFlip(bool flip);
  bool IsFlip() const { return flip_; }
  /// Keeps what each layer showed at the last `size` frames that were asked for.
  void SetCacheSize(int size);

  // Playing
  int GetCurFrame() const { return currentFrame_; }
  void SetCurFrame(int frame) { currentFrame_ = frame; }
  /// The next frame, unless animations advance by themselves.
  void Frame();
  /// While it is on, whatever was drawn in one screen update shows its next frame in the following one.
  static void SetAutoAnimation(bool on) { autoAnimation_ = on; }
  static bool IsAutoAnimation() { return autoAnimation_; }
  /// Called when the current frame is drawn. True when that starts its advance.
  bool PushThisFrameRender();
  // Before each screen update
  static void ThisFrameRenderAnimation();
  static void ResetThisFrameRender();

  // Drawing. A frame beyond the last one wraps; without a frame the current one is drawn. `images` stand in for those
  // of the set, and `custom` for single ones of them.
  void Draw(Graphics& g, float x, float y);
  void Draw(Graphics& g, float x, float y, int frame, int layer);
  void Draw(Graphics& g, float x, float y, const Images& images, int layer, const CustomImages* custom = nullptr);
  void DrawFrame(Graphics& g, float x, float y, const Images& images, int frame, int layer,
                 const CustomImages* custom = nullptr);
  void Draw(Graphics& g, float x, float y, const Images& images, const Sprite& sprite,
            const CustomImages* custom = nullptr) const;
  /// Moves every sprite that is drawn from now on, but not the fills.
  void SetOffset(float x, float y) { offset_ = {x, y}; }
  void ClearOffset() { offset_ = {}; }
  /// With the anchor of the frame's rectangle on x, y. Clears the offset.
  void DrawAnchor(Graphics& g, float x, float y, int anchor);
  void DrawAnchor(Graphics& g, float x, float y, int frame, int anchor);
  void DrawAnchor(Graphics& g, float x, float y, int frame, int layer, int anchor);
  std::array<float, 2> GetAnchorPosition(float x, float y, int frame, int anchor) const;

  // Areas covered with one sprite; a size of -1 is the sprite's own
  void DrawRepeat(Graphics& g, float x, float y, int width, int height, int frame);
  void DrawRepeatLayer(Graphics& g, float x, float y, int width, int height, int frame, int layer);
  /// Tiled over so many percent of the sprite's size; each layer, or one.
  void DrawRatio(Graphics& g, float x, float y, float widthRatio, float heightRatio, int frame);
  void DrawRatioLayer(Graphics& g, float x, float y, float widthRatio, float heightRatio, int frame, int layer);
  void DrawRect(Graphics& g, float x, float y, float width, float height, int frame, WrapModes horizontalWrap,
                WrapModes verticalWrap);
  void DrawRectLayer(Graphics& g, float x, float y, float width, float height, int frame, int layer,
                     WrapModes horizontalWrap, WrapModes verticalWrap);

  // Bars of three pieces and boxes of nine, which are neighbouring frames or layers from the head on
  void DrawHorizontal(Graphics& g, float x, float y, int width, int head);
  void DrawHorizontalRect(Graphics& g, float x, float y, int width, int height, int head);
  void DrawVertical(Graphics& g, float x, float y, int height, int head);
  void DrawVerticalRect(Graphics& g, float x, float y, int width, int height, int head);
  void DrawRect(Graphics& g, float x, float y, int width, int height, int head);
  void DrawHorizontalLayer(Graphics& g, float x, float y, int width, int frame, int headLayer);
  void DrawHorizontalRectLayer(Graphics& g, float x, float y, int width, int height, int frame, int headLayer);
  void DrawVerticalLayer(Graphics& g, float x, float y, int height, int frame, int headLayer);
  void DrawVerticalRectLayer(Graphics& g, float x, float y, int width, int height, int frame, int headLayer);
  void DrawRectLayer(Graphics& g, float x, float y, int width, int height, int frame, int headLayer);

  // Depth
  static constexpr int DEFAULT_DEPTH = 2147483647;
  static void SetDefaultDepth(int depth) { defaultDepth_ = depth; }
  /// The groups of layers between the frame's depth marks. A mark of `ignoreDepth` gives the default depth.
  std::vector<DepthInfo> GetDepthInfo(int frame, int scale, int defaultDepth = DEFAULT_DEPTH,
                                      int ignoreDepth = DEFAULT_DEPTH);
  /// Maps a place of the scene to a depth; without it a group's own depth counts.
  static std::function<float(float x, float y)> DepthMethod;
  /// As a depth: the y of the place.
  static constexpr float NO_DEPTH = std::numeric_limits<float>::quiet_NaN();
  // Each group is drawn at its own depth, seen from `depth`; a single layer at `depth` itself. A place's height lifts
  // the picture only.
  void Render(Graphics& g, const PointF& place, int frame) { Render(g, place, NO_DEPTH, frame); }
  void Render(Graphics& g, const PointF& place, float depth, int frame);
  void Render(Graphics& g, const PointF& place, float depth, int frame, const DepthInfo& group);
  void RenderLayer(Graphics& g, const PointF& place, int frame, int layer) {
    RenderLayer(g, place, NO_DEPTH, frame, layer);
  }
  void RenderLayer(Graphics& g, const PointF& place, float depth, int frame, int layer);
  void RenderAnchor(Graphics& g, const PointF& place, float depth, int anchor);
  void RenderAnchor(Graphics& g, const PointF& place, float depth, int frame, int anchor);
  void RenderAnchor(Graphics& g, const PointF& place, float depth, int frame, int layer, int anchor);

 private:
  struct CachedSprite {
    int frame = -1;
    Sprite sprite;
  };

  Sprite FindSprite(int frame, int layer) const;
  Rect Mirrored(Rect rect, bool u) const;
  Ref<Image> FindImage(const Images& images, const CustomImages* custom, int texId) const;
  void RenderGroup(Graphics& g, const PointF& place, float depth, int frame, const DepthInfo& group, int anchor);
  std::optional<int> ColorAt(const Sprite& sprite, int x, int y) const;

  static bool autoAnimation_;
  static int screenUpdates_;  // so far
  static int defaultDepth_;
  static std::vector<Seb*>& ThisFrameRenderSebs();

  std::shared_ptr<const SebData> data_;
  std::string name_;
  ResourceManager* resource_ = nullptr;
  bool reverseU_ = false, reverseV_ = false, flip_ = false;
  std::vector<std::vector<CachedSprite>> cache_;  // for each layer, the latest first
  std::array<float, 2> offset_{};
  int currentFrame_ = 0;
  bool isThisFrameRender_ = false;
  int lastRenderUpdate_ = 0;
};
