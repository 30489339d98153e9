/*
 * Keeps pictures in main memory, as pixels or as the file they came from, and brings them to
 * graphics memory when they are drawn. Reads and writes reach the pixels through Decoded(), which
 * decodes the file again if need be. A write notes its rows in changed_, Apply() hands them to
 * unsent_, and View() sends them while painting. View() also makes the texture anew when its
 * wanted form has changed, halved or on a shared page, and then frees pixels that the file can
 * bring back.
 */
#include "engine/render/Texture.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstring>

#include "base/Numbers.h"
#include "engine/Window.h"
#include "engine/render/Draw.h"
#include "engine/render/TexturePage.h"

namespace engine {
namespace {

// How long a texture keeps its full size after the last draw that needed it: each change decodes the picture again.
constexpr int FULL_FRAMES = 300;

// Atomic because a texture may be destroyed on any thread.
std::atomic<std::int64_t> textureMemory = 0;

Color ToColor(const std::uint8_t* rgba) { return {rgba[0] / 255.f, rgba[1] / 255.f, rgba[2] / 255.f, rgba[3] / 255.f}; }

Color Mix(const Color& a, const Color& b, float t) {
  return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}

Pixmap Halve(const Pixmap& picture) {
  Pixmap half(picture.width / 2, picture.height / 2);
  const std::size_t row = std::size_t(picture.width) * 4;
  std::uint8_t* to = half.rgba.data();
  for (int y = 0; y < half.height; ++y) {
    const std::uint8_t *low = &picture.rgba[row * 2 * y], *high = low + row;
    for (int x = 0; x < half.width; ++x, low += 8, high += 8) {
      // Adding 2 rounds to the nearest: 10, 11, 11 and 11 sum to 43, and 45 / 4 gives 11 where 43
      // / 4 would give 10.
      for (int i = 0; i < 4; ++i)
        *to++ = static_cast<std::uint8_t>((low[i] + low[i + 4] + high[i] + high[i + 4] + 2) / 4);
    }
  }
  return half;
}

}  // namespace

int MaxTextureSize() { return Window::MaxTextureSize(); }

std::int64_t TextureMemory() { return textureMemory; }

Texture::Texture(int width, int height, Format format) : format_(format) { SetSize(width, height); }

Texture::~Texture() { textureMemory -= std::int64_t(width_) * height_ * 4; }

void Texture::SetSize(int width, int height) {
  if (width < 1 || height < 1 || width > MaxTextureSize() || height > MaxTextureSize()) {
    throw ArgumentOutOfRangeException("texture of " + std::to_string(width) + " x " + std::to_string(height));
  }
  // Adds just the difference. The old size is 0 x 0 in the constructor, so a new texture counts in
  // full there.
  textureMemory += (std::int64_t(width) * height - std::int64_t(width_) * height_) * 4;
  width_ = width;
  height_ = height;
}

// After a draw at full size in frame 1000, draws at half size count as such from frame 1300 on. A
// texture that never had a full one is at half size with its first draw.
void Texture::NoteDraw(bool atHalfSize) {
  if (!atHalfSize) fullUntil_ = PresentedFrames() + FULL_FRAMES;
  atHalfSize_ = PresentedFrames() >= fullUntil_;
}

// Keeps one range that covers both: rows 2 to 5 and 8 to 10 become 2 to 10, so unchanged rows
// between them are sent as well.
void Texture2D::Rows::Add(int from, int to) {
  begin = begin == end ? from : std::min(begin, from);
  end = std::max(end, to);
}

Texture2D::Texture2D(int width, int height, Format format) : Texture(width, height, format), pixels_(width, height) {
  ForceSolid(0, height);
}

Texture2D::Texture2D(Pixmap picture, Format format) : Texture(picture.width, picture.height, format) {
  Set(std::move(picture));
}

bool Texture2D::Decode(std::span<const std::uint8_t> picture) {
  Pixmap decoded = DecodePicture(picture);
  if (decoded.width == 0) return false;
  Set(std::move(decoded));
  return true;
}

void Texture2D::Set(Pixmap picture) {
  // Comes first, as it may throw, and the old picture is then still whole.
  SetSize(picture.width, picture.height);
  pixels_ = std::move(picture);
  encoded_ = {};
  ForceSolid(0, Height());
  // With neither a texture nor a place left, the next View() while painting creates one from the
  // new pixels.
  texture_ = {};
  place_ = nullptr;
}

Pixmap& Texture2D::Decoded() const {
  if (!pixels_.rgba.empty()) return pixels_;
  Pixmap picture = DecodePicture(encoded_);
  if (picture.width != Width() || picture.height != Height()) throw IllegalFileException("not the file of the texture");
  // Must be filled before ForceSolid(), whose PixelAt() calls Decoded() again and would otherwise
  // decode without end.
  pixels_ = std::move(picture);
  encoded_ = {};  // who reads once may read in every frame
  ForceSolid(0, Height());
  return pixels_;
}

// RGB formats are stored with four bytes too, so their alpha is set to 255 wherever pixels come in
// from outside.
void Texture2D::ForceSolid(int fromRow, int toRow) const {
  if (HasAlpha()) return;
  std::uint8_t* const end = PixelAt(0, toRow);
  for (std::uint8_t* pixel = PixelAt(0, fromRow); pixel != end; pixel += 4) pixel[3] = 255;
}

Bytes Texture2D::EncodePng() const { return engine::EncodePng(Decoded()); }

void Texture2D::CheckBlock(int x, int y, int width, int height) const {
  const bool inside = x >= 0 && y >= 0 && width >= 0 && height >= 0 && x <= Width() - width && y <= Height() - height;
  if (!inside) throw ArgumentOutOfRangeException("pixels outside of the texture");
}

std::vector<Color> Texture2D::Read(int x, int y, int width, int height) const {
  CheckBlock(x, y, width, height);
  std::vector<Color> colors;
  colors.reserve(static_cast<std::size_t>(width) * height);
  for (int row = y; row < y + height; ++row) {
    for (int column = x; column < x + width; ++column) colors.push_back(ToColor(PixelAt(column, row)));
  }
  return colors;
}

void Texture2D::Write(int x, int y, int width, int height, std::span<const Color> pixels) {
  CheckBlock(x, y, width, height);
  if (pixels.size() < static_cast<std::size_t>(width) * height) throw ArgumentException("too few pixels");
  auto color = pixels.begin();
  for (int row = y; row < y + height; ++row) {
    std::uint8_t* pixel = PixelAt(x, row);
    for (int i = 0; i < width; ++i, ++color, pixel += 4) {
      pixel[0] = ToByte(color->r);
      pixel[1] = ToByte(color->g);
      pixel[2] = ToByte(color->b);
      pixel[3] = ToByte(color->a);
    }
  }
  ForceSolid(y, y + height);
  MarkChanged(y, y + height);
}

Color Texture2D::Sample(float u, float v) const {
  // The second % brings negative indices back into range: -1 in a width of 4 gives 3, the opposite
  // edge.
  const auto index = [&](int i, int size) { return Repeats() ? (i % size + size) % size : std::clamp(i, 0, size - 1); };
  // Pixel centres lie at halves. In a width of 4, u = 0.5 gives x = 1.5, an even mix of pixels 1
  // and 2.
  const float x = u * static_cast<float>(Width()) - 0.5f, y = v * static_cast<float>(Height()) - 0.5f;
  const int left = ToInt(std::floor(x)), low = ToInt(std::floor(y));
  const int x0 = index(left, Width()), x1 = index(left + 1, Width());
  const int y0 = index(low, Height()), y1 = index(low + 1, Height());
  const float across = x - std::floor(x), up = y - std::floor(y);
  return Mix(Mix(ToColor(PixelAt(x0, y0)), ToColor(PixelAt(x1, y0)), across),
             Mix(ToColor(PixelAt(x0, y1)), ToColor(PixelAt(x1, y1)), across), up);
}

// The rows are marked before the caller writes to them, and Apply() clears the mark. Whoever keeps
// the span must call this again for changes after an Apply().
std::span<std::uint8_t> Texture2D::ChangePixels() {
  MarkChanged(0, Height());
  return pixels_.rgba;
}

void Texture2D::MarkChanged(int fromRow, int toRow) {
  // Has to run before encoded_ is dropped, which may be the only copy of the picture. With
  // encoded_ kept, View() would free the changed pixels and the old ones would come back. Dropping
  // it also makes WantedForm() neither halved nor shared, so a picture on a page moves to a
  // texture of its own.
  Decoded();
  encoded_ = {};
  changed_.Add(fromRow, toRow);
}

void Texture2D::Resize(int width, int height) { Set(Pixmap(width, height)); }

void Texture2D::Apply() {
  if (changed_.begin == changed_.end) return;
  Flush();  // what was drawn so far shows the old pixels
  unsent_.Add(changed_.begin, changed_.end);
  changed_ = {};
}

void Texture2D::ReadTarget(const RenderTexture& source, int x, int y, int width, int height, int dx, int dy) {
  CheckBlock(dx, dy, width, height);
  const Pixmap block = source.Read(x, y, width, height);
  // Row by row, as a row of the block is shorter than one of the texture when the block is
  // narrower.
  for (int row = 0; row < height; ++row) {
    std::memcpy(PixelAt(dx, dy + row), &block.rgba[std::size_t(row) * width * 4], std::size_t(width) * 4);
  }
  ForceSolid(dy, dy + height);
  MarkChanged(dy, dy + height);
}

bool Texture2D::IsHalved() const {
  // Only a file can bring back the full pixels later. Point would show single pixels instead of
  // averages, and an odd side can't be split into blocks of two.
  return IsDrawnAtHalfSize() && !encoded_.empty() && GetFilter() != Filter::Point && Width() % 2 == 0 &&
         Height() % 2 == 0;
}

TextureView Texture2D::CurrentView() const { return place_ ? place_->View() : TextureView{.texture = texture_.Get()}; }

void Texture2D::Create() const {
  if (!Window::Current()) return;
  // Asked before Decoded() runs, which empties encoded_ and would change the answer.
  form_ = WantedForm();
  const SharedBytes file = encoded_;  // this reading is no reason to keep the pixels
  const Pixmap half = form_.halved ? Halve(Decoded()) : Pixmap();
  const Pixmap& picture = form_.halved ? half : Decoded();
  encoded_ = file;
  // The whole picture is sent below, so no rows are left to send.
  unsent_ = {};
  texture_ = {};
  // A picture too large for a page gets null and goes on to its own texture. form_.shared stays
  // true even so, as it holds what was wanted; otherwise View() would see a difference and create
  // the texture again for each draw.
  place_ = form_.shared ? TexturePage::Add(picture) : nullptr;
  if (place_) return;
  texture_ = GlName(GlName::Kind::Texture);
  glBindTexture(GL_TEXTURE_2D, texture_.Get());
  glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, picture.width, picture.height);
  glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, picture.width, picture.height, GL_RGBA, GL_UNSIGNED_BYTE,
                  picture.rgba.data());
}

TextureView Texture2D::View() const {
  if (!IsPainting()) return CurrentView();
  // The form changes, for example, when SetRepeat(true) takes a picture off its page, as repeating
  // there would show its neighbours.
  if (CurrentView().texture == 0 || form_ != WantedForm()) Create();
  if (CurrentView().texture == 0) return {};
  if (unsent_.begin != unsent_.end) Upload(std::exchange(unsent_, {}));
  if (!encoded_.empty()) pixels_ = {};
  return CurrentView();
}

// Sends whole rows, since these lie in memory without gaps and need no other stride.
void Texture2D::Upload(Rows rows) const {
  glBindTexture(GL_TEXTURE_2D, texture_.Get());
  glTexSubImage2D(GL_TEXTURE_2D, 0, 0, rows.begin, Width(), rows.end - rows.begin, GL_RGBA, GL_UNSIGNED_BYTE,
                  PixelAt(0, rows.begin));
}

}  // namespace engine
