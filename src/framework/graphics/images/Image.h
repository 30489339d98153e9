#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <limits>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "base/Array.h"
#include "base/Ref.h"
#include "base/SharedBytes.h"
#include "engine/render/Texture.h"
#include "framework/graphics/RenderTasks.h"
#include "framework/graphics/images/ImageOptions.h"
#include "framework/runtime/Host.h"

class Graphics;
class InputStream;
class ResourceManager;
struct AtlasRegion;

/// What one image can take over from another: its picture, where that comes from and how it is shown.
struct ImageContent {
  enum class Format { Default = -1, ARGB4444 = 2, RGB24 = 3, ARGB32 = 5, RGB565 = 7 };
  enum class Filter { Default = -1, Point = 0, Bilinear = 1, Trilinear = 2 };

  std::shared_ptr<engine::Texture> image_;
  ResourceManager* resource_ = nullptr;
  std::string name_;
  int width_ = 0, height_ = 0;
  int standardWidth_ = 0, standardHeight_ = 0;
  int renderQueue_ = 0;

  // The source, from which the texture can be made again
  SharedBytes src_;     // encoded picture kept in memory
  SharedBytes optSrc_;  // its option file
  std::string file_, paletteFile_;
  int rsId_ = -1, rcId_ = -1;  // the record that holds the files; -1: they are packaged
  Format requestFormat_ = Format::Default;
  Filter requestFilter_ = Filter::Default;
  bool useBin_ = false;     // its set keeps the bytes in memory
  bool isDamaged_ = false;  // the source has been read and is no picture: no draw tries again

  std::optional<ImageOptions> options_;
  int transparentColor_ = 0;
  int alpha_ = 255;
  std::vector<std::uint8_t> ownAlpha_;  // of each pixel, while alpha_ is below 255
  int alphaType_ = -1;

  bool lockExpiration_ = false;
  bool isCreateImage_ = false;  // it began blank
};

/// A picture whose texture is loaded on first use and may be evicted while unused. Held by Ref. Made on any thread;
/// textures and pixels belong to the UI thread, on which every operation that needs them runs.
class Image : public std::enable_shared_from_this<Image>, ImageContent {
 public:
  using ImageContent::Filter;
  using ImageContent::Format;
  /// Result of adding an image to an atlas.
  enum class Result { Success, Failure, Over };

  // Alpha types
  static constexpr int ALPHATYPE_UNKNOWN = -1;
  static constexpr int ALPHATYPE_OPAQUE = 0;       // no transparent pixel
  static constexpr int ALPHATYPE_ALPHATEST = 1;    // pixels are either opaque or clear
  static constexpr int ALPHATYPE_TRANSPARENT = 2;  // translucent pixels and no opaque one
  static constexpr int ALPHATYPE_OPATRANS = 3;     // opaque and translucent pixels mixed

  static constexpr Format DEFAULT_FORMAT = Format::ARGB32;
  static constexpr Filter DEFAULT_FILTER = Filter::Point;

  // Making
  Image();
  /// Wraps a texture.
  explicit Image(std::shared_ptr<engine::Texture> texture);
  /// Of opaque pixels, the top row first.
  Image(std::span<const int> rgb, int width, int height, Format format, Filter filter);
  /// Decoded when it is first drawn.
  Image(SharedBytes source, Format format, Filter filter);
  /// Read when it is first drawn, until then 240 x 240: a packaged file.
  Image(std::string file, Format format, Filter filter) : Image(std::move(file), {}, format, filter) {}
  Image(std::string file, std::string paletteFile, Format format, Filter filter);
  /// A file of the pack in record `rcId` of store `rsId`.
  Image(int rsId, int rcId, std::string file, std::string paletteFile, Format format, Filter filter);
  ~Image();
  Image(const Image&) = delete;
  Image& operator=(const Image&) = delete;

  /// A blank picture that can be written to. By default it has no alpha.
  static Ref<Image> CreateImage(int width, int height, Format format = Format::Default,
                                Filter filter = Filter::Default);
  /// Decodes at once; throws IllegalFileException when the bytes are no picture. Such an image can't be made again.
  static Ref<Image> Load(std::span<const std::uint8_t> data, Format format = Format::Default,
                         Filter filter = Filter::Default);
  static Ref<Image> Load(InputStream& stream, Format format = Format::Default, Filter filter = Filter::Default);
  static Ref<Image> Load(const std::string& packagedFile, Format format = Format::Default,
                         Filter filter = Filter::Default);
  /// The same for a picture from a server: throws also for one that is larger than a screen.
  static Ref<Image> LoadReceived(std::span<const std::uint8_t> data, Format format = Format::Default,
                                 Filter filter = Filter::Default);
  /// Empty for now; it takes over what `method` makes in one of the next frames, on the UI thread.
  static Ref<Image> CreateAsyncImage(std::function<Ref<Image>()> method);
  /// Those that aren't disposed, the oldest first. The list keeps none of them alive.
  static std::vector<Image*> All();

  // Residency
  void Use();
  /// Many at once, decoded on all cores. What fails is logged and stays without texture.
  static void UseAll(std::vector<Ref<Image>> images);
  /// What drawing calls first: makes the texture resident, logs a failure and goes on without.
  void CheckUse();
  /// Gives up a texture that can be made again.
  void Unuse();
  /// Gives up its texture, whatever becomes of the picture.
  void Release();
  void Dispose();
  bool IsDisposed() const { return isDisposed_; }
  /// Its texture can be made again.
  bool HasSource() const { return !src_.empty() || !file_.empty(); }
  /// With `yes` the texture may go after `validateFrames` drawn frames without use (-1: the default of all); an image
  /// without a source is disposed then.
  void SetExpiration(bool yes, int validateFrames = -1);
  bool IsExpiration() const { return !lockExpiration_; }
  /// Once per drawn frame.
  static void UnuseExpirationImages();
  // Limits of all textures that can go; 0: none
  static void SetSourceImageMaxCount(int max) { sourceImageMaxCount_ = max; }
  static void SetSourceImageMaxPixels(int max) { sourceImageMaxPixels_ = max; }
  static void SetSourceImageValidateFrames(int frames) { sourceImageValidateFrames_ = frames; }
  /// Before a decode that found no memory is tried again: unloads what isn't in this frame and can be made again.
  static void CopeOutOfMemory();
  static void SetCopeOutOfMemoryEnable(bool enable) { copeOutOfMemoryEnable_ = enable; }
  static void DisposeBrightnessImages() {}

  // Names and size
  void SetName(std::string name) { name_ = std::move(name); }
  const std::string& GetName() const { return name_; }
  /// With the folder of its set.
  std::string GetFullName() const;
  std::string ToString() const { return "[" + name_ + "] Image"; }
  int GetWidth() const { return width_; }
  int GetHeight() const { return height_; }
  int Width() const { return width_; }
  int Height() const { return height_; }
  /// The size in which callers give source rectangles; 0: the texture's own.
  void SetStandardResolution(int width, int height);
  /// Gives an image from CreateImage a new blank texture with this many pixels for each design unit.
  void SetDensity(int density);
  int StandardWidth() const { return standardWidth_; }
  int StandardHeight() const { return standardHeight_; }
  /// The size at which it is drawn.
  int GetDesignWidth() const { return standardWidth_ >= 1 ? standardWidth_ : width_; }
  int GetDesignHeight() const { return standardHeight_ >= 1 ? standardHeight_ : height_; }
  /// Its texture, of any kind; null while it has none.
  const std::shared_ptr<engine::Texture>& GetImage() const { return image_; }
  /// Null without texture; throws when the image wraps another kind of texture.
  engine::Texture2D* GetTexture2D() const;
  void SetFilterMode(Filter filter);
  void SetWrapMode(bool repeat);
  ResourceManager* GetResource() const { return resource_; }
  void SetResource(ResourceManager* resource) { resource_ = resource; }
  /// Added to the context's render queue while it is drawn.
  int GetRenderQueue() const { return renderQueue_; }
  void SetRenderQueue(int offset) { renderQueue_ = offset; }

  // Alpha
  int GetAlphaType();
  void SetAlphaType(int alphaType) { alphaType_ = alphaType; }
  int GetAlpha() const { return alpha_; }
  int Alpha() const { return alpha_; }
  /// Makes every pixel more transparent than it is of itself. Nothing without texture.
  void SetAlpha(int alpha);

  // One pixel, counted from the top left; opaque white where there is no texture. RGB ones are opaque. A packed image
  // is read in its page and can't be written to. Changes show at once.
  engine::Color GetPixel(int x, int y) const;
  int GetARGBPixel(int x, int y) const;
  int GetRGBPixel(int x, int y) const;
  /// Mixed from the four pixels around a place between them.
  engine::Color GetPixelBilinear(float x, float y) const;
  int GetARGBPixelBilinear(float x, float y) const;
  int GetRGBPixelBilinear(float x, float y) const;
  void SetPixel(int x, int y, engine::Color color) { SetPixels(x, y, 1, 1, {&color, 1}); }
  void SetARGBPixel(int x, int y, int color) { SetARGBPixels(x, y, 1, 1, {&color, 1}); }
  void SetRGBPixel(int x, int y, int color) { SetRGBPixels(x, y, 1, 1, {&color, 1}); }

  // Rectangles, the top row first: as a new list, or in `pixels` from `off` on. Nothing where there is no texture.
  std::vector<engine::Color> GetPixels(int x, int y, int width, int height) const;
  std::vector<int> GetARGBPixels(int x, int y, int width, int height) const;
  std::vector<int> GetRGBPixels(int x, int y, int width, int height) const;
  void GetPixels(int x, int y, int width, int height, std::span<engine::Color> pixels, int off) const;
  void GetARGBPixels(int x, int y, int width, int height, std::span<int> pixels, int off) const;
  void GetRGBPixels(int x, int y, int width, int height, std::span<int> pixels, int off) const;
  void SetPixels(int x, int y, int width, int height, std::span<const engine::Color> pixels, int off = 0);
  void SetARGBPixels(int x, int y, int width, int height, std::span<const int> pixels, int off = 0);
  void SetRGBPixels(int x, int y, int width, int height, std::span<const int> pixels, int off = 0);
  // The same rectangles in the texture's order, the lowest row first. What is written shows after Apply.
  std::vector<engine::Color> GetNativePixels(int x, int y, int width, int height) const;
  void SetNativePixels(int x, int y, int width, int height, std::vector<engine::Color> pixels);
  void Apply();

  // The whole picture
  void Clear(int color) { Clear(0, 0, width_, height_, color); }
  void Clear(int x, int y, int width, int height, int color);
  void EraseColor(int color) { Clear(color); }
  void EraseColor(int r, int g, int b, int a);
  void SetTransparentColor(int color) { transparentColor_ = color; }
  int GetTransparentColor() const { return transparentColor_; }
  int TransparentColor() const { return transparentColor_; }
  /// Makes every pixel of that colour clear, or the whole picture opaque.
  void SetTransparentEnabled(bool enabled);

  // Scaling
  /// The source rectangle fills the new size.
  void Resize(int width, int height, int srcX, int srcY, int srcWidth, int srcHeight);
  void Resize(int width, int height) { Resize(width, height, 0, 0, width_, height_); }
  void Resize(float percent);
  /// A texture in place, on all cores. For the UI thread.
  static void ThreadedScale(engine::Texture2D& texture, int width, int height, bool useBilinear);
  static void Resize(engine::Texture2D& texture, int width, int height, engine::Filter filter);
  static engine::Color ColorLerpUnclamped(engine::Color from, engine::Color to, float value);

  /// A context that draws into this image; what was drawn shows after Canvas::EndPaint. Null while not resident.
  std::shared_ptr<Graphics> GetGraphics();

  // Pieces of an optimised picture
  /// `images`: those that the pieces refer to by index.
  void LoadOptimize(std::span<const std::uint8_t> optionFile, std::span<const Ref<Image>> images);
  void LoadOptimize(InputStream& optionFile, std::span<const Ref<Image>> images);
  const std::optional<ImageOptions>& GetOptions() const { return options_; }
  bool HasOptimize() const { return options_.has_value(); }
  /// What a block shows in that pass; none when it has no more pieces, or the picture has no blocks.
  std::optional<ImageOptions::Piece> GetOptimize(int bx, int by, int passIndex) const;
  /// By its number among the pieces whose values fit into bytes (type 0), or among the others (type 1).
  ImageOptions::Piece GetOptimize(int type, int index) const;
  // The same with the type in the highest bit
  ImageOptions::Piece GetOptimize(std::int8_t access) const { return GetOptimize(access < 0, access & 0x7F); }
  ImageOptions::Piece GetOptimize(std::int16_t access) const { return GetOptimize(access < 0, access & 0x7FFF); }
  /// The source rectangle that a region answers for.
  ImageOptions::Region GetOptimizeSeb(int index) const;

  // Atlas: a packed image has no texture of its own but lies in the page of its region
  /// Makes it resident and puts it into that atlas; -1: takes it out.
  Result SetImageAtlasId(int id);
  int ImageAtlasId() const { return imageAtlasId_; }
  /// Null while it isn't packed.
  const AtlasRegion* GetAtlasRegion() const;

  // Overlays that can't be stored in the texture; they are drawn whenever the image is.
  void AddTextRenderTask(TextRenderTask task);
  void AddBalloonRenderTask(std::unique_ptr<BalloonRenderTask> task);
  void AddTouchTask(TouchTask task);
  RenderTasks& Tasks() { return tasks_; }

  // What the encoded bytes tell
  /// "gif", "png", "jpg" or empty.
  static std::string GetFileFormat(std::span<const std::uint8_t> data);
  struct AreaSize {
    int width = 0, height = 0;
    bool operator==(const AreaSize&) const = default;
  };
  /// 0 x 0 when the data is no picture or ends too early; throws IllegalFileException for a JPEG that doesn't tell.
  static AreaSize GetAreaSize(std::span<const std::uint8_t> data);
  /// ALPHATYPE_UNKNOWN unless the format tells.
  static int GetAlphaType(std::span<const std::uint8_t> data);
  /// Throws IllegalFileException when the bytes are no picture.
  static std::shared_ptr<engine::Texture2D> DecodeByteArray(std::span<const std::uint8_t> data, Format format,
                                                            Filter filter);

  // Palettes: R, G, B for each colour. Only GIFs have one.
  struct PaletteInfo {
    int position = 0, colors = 0;
    bool operator==(const PaletteInfo&) const = default;
  };
  /// The colour table of the whole picture or else of its first frame.
  static std::optional<PaletteInfo> GetPaletteInfo(std::span<const std::uint8_t> data);
  /// Lays as many colours over those of the picture as both hold. Offsets count colours.
  static void OverwritePaletteData(std::span<std::uint8_t> picture, std::span<const std::uint8_t> palette,
                                   int imageOffset = 0, int paletteOffset = 0,
                                   int colors = std::numeric_limits<int>::max());

  // Names, sizes and formats
  /// "face.opt" for "face.png,bin".
  static std::string GetOptionFile(const std::string& file);
  static int GetPowerOf2Value(int value);
  static engine::Format ToEngine(Format format);
  static engine::Filter ToEngine(Filter filter);
  static bool IsAlphaFormat(Format format) { return format != Format::RGB24 && format != Format::RGB565; }

  /// The frame counter when it was last drawn.
  int checkCount_ = 0;
  /// False hides the balloons that were drawn into it.
  bool IsRenderBalloon = true;
  /// Drawn frames without use after which a texture goes, unless its image says otherwise; 0: never.
  inline static std::atomic<int> sourceImageValidateFrames_ = 0;
  /// Milliseconds that asynchronous creations took of the current frame, whose update sets it to 0.
  inline static std::int64_t asyncImageTime_ = 0;

 private:
  friend class ImageAtlas;
  friend class ImageAtlasManager;
  friend class Offscreen;
  friend class ResourceManager;

  /// A texture on its way.
  struct Loading {
    SharedBytes file;
    std::optional<SharedBytes> optionFile;
    engine::Pixmap picture;
  };
  /// Where the pixels lie: in the own texture or in an atlas page.
  struct Pixels {
    engine::Texture2D* texture;
    Rect block;  // y counts from the lower edge
  };

  /// Runs `action(self)` on the UI thread and waits for it. The image lives until it has run.
  template <class Self, class Action>
  static auto OnUiThread(Self& self, Action action);

  /// Calls visit(index) for each index below `count`.
  static void ForEachOnAllCores(std::size_t count, const std::function<void(std::size_t)>& visit);

  void SetSource(SharedBytes picture, SharedBytes optionFile);
  void SetTexture(std::shared_ptr<engine::Texture> texture);
  void ReplaceTexture(int width, int height, engine::Format format);
  void TakeOver(Image& made);

  /// Throws OutOfMemoryException when giving up other textures doesn't help.
  static engine::Pixmap Decode(std::span<const std::uint8_t> file);
  /// Null when there is nothing to load.
  std::shared_ptr<Loading> ReadFiles() const;
  void Finish(Loading& loading);

  // The list of images whose textures may go, the oldest load first
  void AddResident();
  void RemoveResident();
  void Expire();
  static void KeepLimits();

  void ApplyAlpha(int alpha);
  Pixels FindPixels() const;
  /// Runs `change` when there is a texture, which meanwhile holds its pixels as they are without SetAlpha.
  void ChangePixels(const std::function<void(engine::Texture2D&)>& change);

  inline static std::atomic<int> sourceImageMaxCount_ = 0, sourceImageMaxPixels_ = 0;
  inline static std::atomic<bool> copeOutOfMemoryEnable_ = true;

  int localSourceImageValidateFrames_ = -1;
  bool isDisposed_ = false;
  int imageAtlasId_ = -1;
  std::shared_ptr<AtlasRegion> atlasRegion_;
  RenderTasks tasks_;
};

template <class Self, class Action>
auto Image::OnUiThread(Self& self, Action action) {
  Host& host = Host::Get();
  if (host.CheckUiThread()) return action(self);
  const auto run = [image = self.shared_from_this(), action = std::move(action)] { return action(*image); };
  if constexpr (std::is_void_v<decltype(action(self))>) {
    host.RunOnUiThread(run, true);
  } else {
    return host.AskOnUiThread(run);
  }
}
