#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "base/SharedBytes.h"
#include "engine/render/Geometry.h"
#include "engine/render/GlName.h"
#include "engine/render/Pixmap.h"

namespace engine {

class RenderTexture;
class TexturePlace;

/// Pixel formats by the numbers that image lists use. All are kept with 8 bits; RGB ones read alpha 1.
enum class Format { ARGB4444 = 2, RGB24 = 3, ARGB32 = 5, RGB565 = 7 };
/// There are no mipmaps, so Trilinear draws like Bilinear.
enum class Filter { Point, Bilinear, Trilinear };

/// The longest side that a texture can have here.
int MaxTextureSize();
/// Bytes that all living textures take at full size: for benchmarks and the debug overlay.
std::int64_t TextureMemory();

/// The texture of OpenGL that shows a picture, or the part of one.
struct TextureView {
  unsigned texture = 0;
  Vec2 origin, size{1, 1};

  /// Where a point of the picture lies in the texture.
  Vec2 Point(Vec2 point) const { return {origin.x + point.x * size.x, origin.y + point.y * size.y}; }
};

/// A picture that can be drawn. Row 0 is the lowest row and v = 0 the lower edge, for every kind of texture. Main
/// thread only, but the last reference may be released on any thread.
class Texture {
 public:
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;
  virtual ~Texture();

  int Width() const { return width_; }
  int Height() const { return height_; }
  Format GetFormat() const { return format_; }
  bool HasAlpha() const { return format_ == Format::ARGB32 || format_ == Format::ARGB4444; }

  void SetFilter(Filter filter) { filter_ = filter; }
  Filter GetFilter() const { return filter_; }
  void SetRepeat(bool repeat) { repeat_ = repeat; }
  bool Repeats() const { return repeat_; }

  /// Tells of a draw before it is made. `atHalfSize`: each pixel of the target covers one block of 2 x 2 exactly.
  void NoteDraw(bool atHalfSize);
  /// While all draws are at half size, graphics memory may hold just the averages of those blocks.
  virtual bool IsHalved() const { return false; }

  /// The picture as it is now. For the drawing code of this layer.
  virtual TextureView View() const = 0;

 protected:
  Texture(int width, int height, Format format);
  void SetSize(int width, int height);
  bool IsDrawnAtHalfSize() const { return atHalfSize_; }

 private:
  bool atHalfSize_ = false;
  int fullUntil_ = 0;  // the frame from which it may be halved
  int width_ = 0, height_ = 0;
  Format format_;
  Filter filter_ = Filter::Point;
  bool repeat_ = false;
};

/// A texture whose pixels can be read and written at any time. Changes show after Apply().
class Texture2D : public Texture {
 public:
  Texture2D(int width, int height, Format format = Format::ARGB32);
  explicit Texture2D(Pixmap picture, Format format = Format::ARGB32);

  /// Takes over a PNG, JPEG or GIF picture with its size. False and unchanged when it can't be decoded.
  bool Decode(std::span<const std::uint8_t> picture);
  /// Takes over a picture that was decoded elsewhere.
  void Set(Pixmap picture);
  Bytes EncodePng() const;
  /// `file` is what the pixels were decoded from. They are freed once they are in graphics memory, and decoded again
  /// should anybody read or change them.
  void KeepEncoded(SharedBytes file) { encoded_ = std::move(file); }

  /// A block of pixels, lowest row first. A block that leaves the texture throws.
  std::vector<Color> Read(int x, int y, int width, int height) const;
  void Write(int x, int y, int width, int height, std::span<const Color> pixels);
  /// The colour at u, v from 0 to 1, mixed from the four nearest pixels.
  Color Sample(float u, float v) const;
  /// The same pixels as bytes R, G, B, A, lowest row first: the fast path for whole pictures.
  std::span<const std::uint8_t> Pixels() const { return Decoded().rgba; }
  std::span<std::uint8_t> ChangePixels();

  /// Leaves the content undefined.
  void Resize(int width, int height);
  void Apply();
  /// Copies a block of a render target to dx, dy of this texture.
  void ReadTarget(const RenderTexture& source, int x, int y, int width, int height, int dx, int dy);

  bool IsHalved() const override;
  TextureView View() const override;

 private:
  /// How the pixels lie in graphics memory.
  struct Form {
    bool halved = false, shared = false;  // shared: they may lie on a page with others
    bool operator==(const Form&) const = default;
  };
  struct Rows {
    int begin = 0, end = 0;
    void Add(int from, int to);
  };

  void CheckBlock(int x, int y, int width, int height) const;
  Pixmap& Decoded() const;
  std::uint8_t* PixelAt(int x, int y) const { return Decoded().rgba.data() + (std::size_t(y) * Width() + x) * 4; }
  void ForceSolid(int fromRow, int toRow) const;
  void MarkChanged(int fromRow, int toRow);
  Form WantedForm() const { return {IsHalved(), !encoded_.empty() && !Repeats()}; }
  TextureView CurrentView() const;
  void Create() const;
  void Upload(Rows rows) const;

  mutable Pixmap pixels_;  // empty while encoded_ stands in for them
  mutable SharedBytes encoded_;
  Rows changed_;         // since the last Apply()
  mutable Rows unsent_;  // applied, but not yet in graphics memory
  // One of the two is made when it is drawn for the first time.
  mutable GlName texture_;
  mutable std::shared_ptr<const TexturePlace> place_;
  mutable Form form_;
};

/// A picture that is drawn into, with depth and stencil. It keeps its content between frames; a new one is clear.
class RenderTexture : public Texture {
 public:
  RenderTexture(int width, int height, Format format = Format::ARGB32);

  /// Takes a new size and keeps the picture.
  void Stretch(int width, int height);
  /// Takes over the picture of another one of the same size and format, and leaves depth and stencil.
  void Copy(const RenderTexture& source);
  /// Fills the picture and leaves depth and stencil.
  void Clear(Color color);
  Pixmap Read(int x, int y, int width, int height) const;

  TextureView View() const override;
  /// The framebuffer behind it. For the drawing code of this layer.
  unsigned Framebuffer() const;

 private:
  void Create() const;

  mutable GlName color_, depthStencil_, framebuffer_;
};

}  // namespace engine
