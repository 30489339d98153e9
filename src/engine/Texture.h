#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "base/Array.h"
#include "engine/Geometry.h"

namespace engine {

class RenderTexture;

/// Pixel formats by the numbers that image lists use. All are kept with 8 bits; RGB ones read alpha 1.
enum class Format { ARGB4444 = 2, RGB24 = 3, ARGB32 = 5, RGB565 = 7 };
enum class Filter { Point, Bilinear, Trilinear };

/// The longest side that a texture can have here.
int MaxTextureSize();
/// Bytes that all living textures take: for benchmarks and the debug overlay.
std::int64_t TextureMemory();

/// A picture that can be drawn. Row 0 is the lowest row and v = 0 the lower edge, for every kind of texture.
/// Main thread only, but the last owner may let go on any thread.
class Texture {
 public:
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;
  virtual ~Texture();

  int Width() const { return width_; }
  int Height() const { return height_; }
  Format GetFormat() const { return format_; }

  void SetFilter(Filter filter);
  Filter GetFilter() const { return filter_; }
  void SetRepeat(bool repeat);

  /// The name under which OpenGL knows it; uploads what is pending. For the drawing code of this layer.
  virtual unsigned Handle() const { return handle_; }

 protected:
  Texture(int width, int height, Format format);

  int width_, height_;
  Format format_;
  mutable unsigned handle_ = 0;

 private:
  Filter filter_ = Filter::Point;
  bool repeat_ = false;
};

/// A texture whose pixels can be read and written at any time. Changes show after Apply().
class Texture2D : public Texture {
 public:
  Texture2D(int width, int height, Format format = Format::ARGB32);

  /// Takes over a PNG, JPEG or GIF picture with its size. False and unchanged when it can't be decoded.
  bool Decode(std::span<const std::uint8_t> picture);
  Bytes EncodePng() const;

  /// A block of pixels, lowest row first. A block that leaves the texture throws.
  std::vector<Color> Read(int x, int y, int width, int height) const;
  void Write(int x, int y, int width, int height, std::span<const Color> pixels);
  /// The colour at u, v from 0 to 1, mixed from the four nearest pixels.
  Color Sample(float u, float v) const;
  /// The same pixels as bytes R, G, B, A, lowest row first: the quick road for whole pictures.
  std::span<const std::uint8_t> Pixels() const { return pixels_; }
  std::span<std::uint8_t> Pixels() { return pixels_; }

  /// Leaves the content undefined.
  void Resize(int width, int height);
  void Apply();
  /// Copies a block of a render target to dx, dy of this texture.
  void ReadTarget(const RenderTexture& source, int x, int y, int width, int height, int dx, int dy);

 private:
  void CheckBlock(int x, int y, int width, int height) const;

  std::vector<std::uint8_t> pixels_;
};

/// A picture that is drawn into, with depth and stencil. It keeps its content between frames.
class RenderTexture : public Texture {
 public:
  RenderTexture(int width, int height, Format format = Format::ARGB32);
  ~RenderTexture() override;

  bool HasStencil() const { return true; }
  /// Fills the picture and leaves depth and stencil.
  void Clear(Color color);
  /// The framebuffer behind it. For the drawing code of this layer.
  unsigned Framebuffer() const { return framebuffer_; }

 private:
  unsigned framebuffer_ = 0;
  unsigned depthStencil_ = 0;
};

/// A decoded picture outside OpenGL, lowest row first. Can be made on any thread.
struct Pixmap {
  int width = 0, height = 0;
  bool hasAlpha = false;
  std::vector<std::uint8_t> rgba;
};
/// Empty (0 x 0) when the bytes are no whole PNG, JPEG or GIF picture.
Pixmap DecodePicture(std::span<const std::uint8_t> picture);
Bytes EncodePng(const Pixmap& picture);

}  // namespace engine
