#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "base/Array.h"
#include "base/Ref.h"
#include "engine/Texture.h"
#include "framework/graphics/ImageOptions.h"
#include "framework/graphics/RenderTasks.h"

class AtlasRegion;
class Graphics;
class InputStream;
class ResourceManager;

/// A picture with a texture that comes when it is first drawn and may go again while nobody draws it. Held by Ref. Made on
/// any thread; textures and pixels belong to the UI thread, to which these operations post themselves.
class Image : public std::enable_shared_from_this<Image> {
 public:
  enum class Format { Default = -1, ARGB4444 = 2, RGB24 = 3, ARGB32 = 5, RGB565 = 7 };
  enum class Filter { Default = -1, Point = 0, Bilinear = 1, Trilinear = 2 };
  /// What came of putting an image into an atlas.
  enum class Result { Success, Failure, Over };

  // Alpha types
  static constexpr int ALPHATYPE_UNKNOWN = -1;
  static constexpr int ALPHATYPE_OPAQUE = 0;       // no transparent pixel
  static constexpr int ALPHATYPE_ALPHATEST = 1;    // pixels are either opaque or clear
  static constexpr int ALPHATYPE_TRANSPARENT = 2;  // translucent pixels and no opaque one
  static constexpr int ALPHATYPE_OPATRANS = 3;     // opaque and translucent pixels mixed

  // Making
  Image();
  /// Wraps a texture.
  explicit Image(std::shared_ptr<engine::Texture> texture);
  /// Decoded when it is first drawn.
  Image(Bytes source, Format format, Filter filter);
  Image(std::string file, std::string paletteFile, Format format, Filter filter);
  /// Read from a pack: record `rcId` of store `rsId`.
  Image(int rsId, int rcId, std::string file, std::string paletteFile, Format format, Filter filter);
  ~Image();
  Image(const Image&) = delete;
  Image& operator=(const Image&) = delete;

  /// A blank picture that can be written to.
  static Ref<Image> CreateImage(int width, int height, Format format = Format::Default, Filter filter = Filter::Default);
  static Ref<Image> CreateImage(std::span<const int> rgb, int width, int height, Format format, Filter filter);
  /// Decodes at once; throws IllegalFileException when the bytes are no picture. Such an image can't be made again.
  static Ref<Image> Load(std::span<const std::uint8_t> data, Format format = Format::Default,
                         Filter filter = Filter::Default);
  static Ref<Image> Load(InputStream& stream, Format format, Filter filter);
  static Ref<Image> Load(const std::string& packagedFile, Format format, Filter filter);
  /// Empty for now; what `method` makes on a worker is moved into it.
  static Ref<Image> CreateAsyncImage(std::function<Ref<Image>()> method);

  // Residency
  void Use();
  /// What drawing calls first: makes the texture resident, logs a failure and goes on without.
  void CheckUse();
  void Unuse();
  void Dispose();
  bool IsDisposed() const { return isDisposed_; }
  /// With `yes` the image may go after `validateFrames` drawn frames without use (-1: the default of all).
  void SetExpiration(bool yes, int validateFrames = -1);
  bool IsExpiration() const { return !lockExpiration_; }
  /// Once per drawn frame.
  static void UnuseExpirationImages();
  static void SetSourceImageMaxCount(int max);
  static void SetSourceImageMaxPixels(int max);
  static void SetSourceImageValidateFrames(int frames);
  /// Every image that lives, in order of making.
  static std::vector<Image*> All();

  // Names and size
  void SetName(std::string name) { name_ = std::move(name); }
  const std::string& GetName() const { return name_; }
  std::string GetFullName() const;
  std::string ToString() const;
  int GetWidth() const { return width_; }
  int GetHeight() const { return height_; }
  /// The size in which callers give source rectangles; 0: the texture's own.
  void SetStandardResolution(int width, int height);
  int StandardWidth() const { return standardWidth_; }
  int StandardHeight() const { return standardHeight_; }
  const std::shared_ptr<engine::Texture>& GetTexture() const { return image_; }
  /// Null without texture; throws when the image wraps another kind of texture.
  engine::Texture2D* GetTexture2D() const;
  void SetFilterMode(Filter filter);
  void SetWrapMode(bool repeat);
  ResourceManager* GetResource() const { return resource_; }
  void SetResource(ResourceManager* resource) { resource_ = resource; }
  int GetRenderQueue() const { return renderQueue_; }
  void SetRenderQueue(int offset) { renderQueue_ = offset; }

  // Alpha
  int GetAlphaType();
  void SetAlphaType(int alphaType) { alphaType_ = alphaType; }
  int GetAlpha() const { return alpha_; }
  void SetAlpha(int alpha);

  // Pixels: ARGB, top row first; opaque white where there is no texture. Setters show at once but for the native ones.
  engine::Color GetPixel(int x, int y) const;
  engine::Color GetPixelBilinear(float x, float y) const;
  int GetARGBPixel(int x, int y) const;
  int GetARGBPixelBilinear(float x, float y) const;
  void SetPixel(int x, int y, engine::Color color);
  void SetARGBPixel(int x, int y, int color);
  std::vector<int> GetARGBPixels(int x, int y, int width, int height) const;
  void SetARGBPixels(int x, int y, int width, int height, std::span<const int> pixels);
  std::vector<engine::Color> GetNativePixels(int x, int y, int width, int height) const;
  void SetNativePixels(int x, int y, int width, int height, std::span<const engine::Color> pixels);
  void Apply();
  void Clear(int color);
  void Clear(int x, int y, int width, int height, int color);
  void SetTransparentColor(int color) { transparentColor_ = color; }
  int GetTransparentColor() const { return transparentColor_; }
  void SetTransparentEnabled(bool enabled);
  void Resize(int width, int height, int srcX, int srcY, int srcWidth, int srcHeight);
  void Resize(int width, int height) { Resize(width, height, 0, 0, width_, height_); }
  void ResizeRatio(float percent);

  /// A context that draws into this image; what was drawn shows after Canvas::EndPaint. Null while not resident.
  std::shared_ptr<Graphics> GetGraphics();

  // Pieces of an optimised picture
  void LoadOptimize(std::span<const std::uint8_t> optionFile, std::vector<Image*> images);
  const std::optional<ImageOptions>& GetOptions() const { return options_; }
  bool HasOptimize() const { return options_.has_value(); }

  // Atlas
  Result SetImageAtlasId(int id);
  int ImageAtlasId() const { return imageAtlasId_; }
  AtlasRegion* GetAtlasRegion() const { return atlasRegion_; }

  /// What was drawn into this image but can't lie in its texture: it is drawn whenever the image is.
  RenderTasks& Tasks() { return tasks_; }

  // What the encoded bytes tell
  /// "gif", "png", "jpg" or empty.
  static std::string GetFileFormat(std::span<const std::uint8_t> data);
  struct AreaSize {
    int width = 0, height = 0;
    bool operator==(const AreaSize&) const = default;
  };
  static AreaSize GetAreaSize(std::span<const std::uint8_t> data);
  static int GetAlphaType(std::span<const std::uint8_t> data);
  static std::string GetOptionFile(const std::string& file);
  static int GetPowerOf2Value(int value);
  static engine::Format ToEngine(Format format);
  static bool IsAlphaFormat(Format format) { return format != Format::RGB24 && format != Format::RGB565; }

  /// The frame counter when it was last drawn.
  int checkCount_ = 0;
  /// Milliseconds that asynchronous creations took of the current frame.
  static std::atomic<std::int64_t> asyncImageTime_;

 private:
  friend class ImageAtlas;
  friend class ImageAtlasManager;
  friend class Offscreen;
  friend class ResourceManager;

  void Release();
  void TakeTexture(std::shared_ptr<engine::Texture> texture);

  std::shared_ptr<engine::Texture> image_;
  ResourceManager* resource_ = nullptr;
  std::string name_;
  int width_ = 0, height_ = 0;
  int standardWidth_ = 0, standardHeight_ = 0;
  Format requestFormat_ = Format::Default;
  Filter requestFilter_ = Filter::Default;

  Bytes src_;     // encoded picture kept in memory
  Bytes optSrc_;  // its option file
  std::string file_, paletteFile_;
  int rsId_ = -1, rcId_ = -1;
  bool useBin_ = false;

  bool lockExpiration_ = false;
  int localSourceImageValidateFrames_ = -1;
  bool isCreateImage_ = false;
  bool isForceExpiration_ = false;
  bool isDisposed_ = false;

  std::optional<ImageOptions> options_;
  int transparentColor_ = 0;
  int alpha_ = 255;
  int alphaType_ = ALPHATYPE_UNKNOWN;
  int renderQueue_ = 0;

  int imageAtlasId_ = -1;
  AtlasRegion* atlasRegion_ = nullptr;
  RenderTasks tasks_;
};
