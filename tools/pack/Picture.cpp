/*
 * Paints SVG drawings with librsvg and cairo and moves the pixels to and from PNG with libpng.
 * Render parses the drawing, compares its size with the expected one, paints it scaled on a cairo
 * surface and lets StraightColors turn the result into Pixels. A box from MakeBox is a Drawing too
 * and takes the same path. Bad drawings end in a Mistake that carries their place. The functions
 * keep no state between calls, which lets PictureCache render on several threads.
 */
#include "tools/pack/Picture.h"

#include <librsvg/rsvg.h>
#include <png.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <memory>

namespace pack {

namespace {

// One deleter for all the C objects here: the pointer's type picks the overload. unique_ptr calls
// it for non-null pointers only, so a GError that was never set needs no check.
struct Release {
  void operator()(RsvgHandle* handle) const { g_object_unref(handle); }
  void operator()(GError* error) const { g_error_free(error); }
  void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
  void operator()(cairo_t* context) const { cairo_destroy(context); }
};

/// The parser tells the line inside the drawing: "... on line 7 column 3 ...".
[[noreturn]] void Fail(const Drawing& drawing, const GError* error) {
  const std::string message = error ? error->message : "can't be drawn";
  Place place = drawing.place;
  const std::size_t line = message.find("line ");
  // The 5 skips "line " itself, and atoi stops at the first character that is no digit, so "7
  // column 3" gives 7. A place that already has a line keeps it.
  if (place.line == 0 && line != std::string::npos) place.line = std::atoi(message.c_str() + line + 5);
  throw Mistake(place, message);
}

std::unique_ptr<RsvgHandle, Release> Parse(const Drawing& drawing) {
  GError* error = nullptr;
  const auto* text = reinterpret_cast<const guint8*>(drawing.svg.data());
  std::unique_ptr<RsvgHandle, Release> handle(rsvg_handle_new_from_data(text, drawing.svg.size(), &error));
  // Takes the error only after the call that may set it. Fail throws, and unwinding then frees it.
  const std::unique_ptr<GError, Release> owner(error);
  if (!handle) Fail(drawing, error);
  return handle;
}

// Render derives its scale from `size`, so a drawing of another size would not fill the pixels as
// planned. The comparison is exact while the message rounds: a width of 24.5 fails against 24 and
// is reported as 25.
void CheckSize(const Drawing& drawing, RsvgHandle* handle, Size size) {
  double width = 0, height = 0;
  rsvg_handle_get_intrinsic_size_in_pixels(handle, &width, &height);
  if (width == size.width && height == size.height) return;
  const auto text = [](double x, double y) {
    return std::to_string(std::lround(x)) + "x" + std::to_string(std::lround(y));
  };
  throw Mistake(drawing.place,
                "is drawn in " + text(width, height) + ", its set.txt says " + text(size.width, size.height));
}

/// Colours as they are without their alpha. What is clear has the colour of its neighbours, since a scaled picture
/// mixes them at its edges.
class StraightColors {
 public:
  // Only the pointer is kept, so the surface must outlive this object.
  StraightColors(const std::uint32_t* source, Size size) : source_(source), size_(size) {}

  Pixels Convert() const {
    Pixels picture(size_);
    std::uint8_t* target = picture.rgba.data();
    for (int y = 0; y < size_.height; ++y) {
      for (int x = 0; x < size_.width; ++x, target += 4) {
        const std::uint32_t pixel = At(x, y);
        if (pixel >> 24 != 0) {
          Divide(pixel, target);
        } else {
          // Reads the source and not the target, so colours that were filled in for clear pixels
          // don't spread to further ones.
          MixNeighbours(x, y, target);
        }
      }
    }
    return picture;
  }

 private:
  // Rows follow each other without a gap, since cairo's stride for ARGB32 is four bytes times the
  // width.
  std::uint32_t At(int x, int y) const { return source_[static_cast<std::ptrdiff_t>(y) * size_.width + x]; }

  // Cairo stores colours multiplied by alpha; this undoes it, rounding to nearest. With alpha 128
  // a stored 64 becomes (64 * 255 + 64) / 128 = 128. Alpha must not be 0.
  static void Divide(std::uint32_t pixel, std::uint8_t* target) {
    const std::uint32_t alpha = pixel >> 24;
    for (int i = 0; i < 3; ++i) {
      const std::uint32_t value = pixel >> (16 - 8 * i) & 0xFF;
      target[i] = static_cast<std::uint8_t>(std::min(255u, (value * 255 + alpha / 2) / alpha));
    }
    target[3] = static_cast<std::uint8_t>(alpha);
  }

  // Sums alpha, R, G and B over the 3x3 square, cut off at the borders. The stored colours are
  // already multiplied by alpha, so fainter neighbours weigh less: opaque red beside blue with
  // alpha 51 sums to alpha 306, R 255, B 51 and gives R 212, B 42. Alpha isn't written and stays
  // at the 0 that Pixels starts with.
  void MixNeighbours(int x, int y, std::uint8_t* target) const {
    std::uint32_t sum[4] = {};
    for (int v = std::max(0, y - 1); v <= std::min(size_.height - 1, y + 1); ++v) {
      for (int u = std::max(0, x - 1); u <= std::min(size_.width - 1, x + 1); ++u) {
        const std::uint32_t pixel = At(u, v);
        for (int i = 0; i < 4; ++i) sum[i] += pixel >> (24 - 8 * i) & 0xFF;
      }
    }
    // Without a visible neighbour there is no colour to take, and the division below would be by
    // 0.
    if (sum[0] == 0) return;
    for (int i = 0; i < 3; ++i) target[i] = static_cast<std::uint8_t>(std::min(255u, sum[i + 1] * 255 / sum[0]));
  }

  const std::uint32_t* source_;
  Size size_;
};

}  // namespace

Pixels Render(const Drawing& drawing, Size size, Size pixels) {
  const auto handle = Parse(drawing);
  CheckSize(drawing, handle.get(), size);
  const std::unique_ptr<cairo_surface_t, Release> surface(
      cairo_image_surface_create(CAIRO_FORMAT_ARGB32, pixels.width, pixels.height));
  const std::unique_ptr<cairo_t, Release> context(cairo_create(surface.get()));
  // As doubles, so that the scale isn't cut to a whole number.
  const double width = size.width, height = size.height;
  // From here on the context counts in design units: 30 units on 120 pixels give a factor of 4.
  // That is why `area` below has the design size and not the pixels.
  cairo_scale(context.get(), pixels.width / width, pixels.height / height);
  const RsvgRectangle area{0, 0, width, height};
  GError* error = nullptr;
  const bool isDrawn = rsvg_handle_render_document(handle.get(), context.get(), &area, &error);
  const std::unique_ptr<GError, Release> owner(error);
  if (!isDrawn) Fail(drawing, error);
  // Cairo wants a flush before the pixels are read directly, as drawing may still be pending.
  cairo_surface_flush(surface.get());
  const unsigned char* data = cairo_image_surface_get_data(surface.get());
  // ARGB32 is a 32-bit number in the machine's own byte order, so the shifts in StraightColors
  // find the channels on any machine. Convert has to finish while `surface` is alive.
  return StraightColors(reinterpret_cast<const std::uint32_t*>(data), pixels).Convert();
}

Drawing MakeBox(const std::string& label, Size size) {
  const std::string width = std::to_string(size.width), height = std::to_string(size.height);
  // The label has to fit in both directions: "1234" in 20x30 gets min(21, 1.6 * 20 / 4) = 8.
  // Counting at least two characters keeps an empty label from dividing by 0. The text is never
  // larger than 24.
  const double font =
      std::min(0.7 * size.height, 1.6 * size.width / static_cast<double>(std::max<std::size_t>(label.size(), 2)));
  const std::string text = std::to_string(std::min(font, 24.0));
  return {{"box " + label},
          "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" + width + "\" height=\"" + height +
              "\"><rect width=\"100%\" height=\"100%\" fill=\"#b9a7d6\" stroke=\"#5c3f8f\"/>"
              "<text x=\"50%\" y=\"50%\" dy=\".35em\" text-anchor=\"middle\" font-family=\"Migu 1M\" fill=\"#3a2560\""
              " font-size=\"" +
              text + "\">" + label + "</text></svg>"};
}

Bytes EncodePng(const Pixels& picture) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = static_cast<png_uint_32>(picture.size.width);
  image.height = static_cast<png_uint_32>(picture.size.height);
  image.format = PNG_FORMAT_RGBA;
  // Room for the worst case; the write below replaces `size` with the length really used, to which
  // the array is then cut.
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
  Bytes png(static_cast<int>(size));
  if (!png_image_write_to_memory(&image, png.data(), &size, 0, picture.rgba.data(), 0, nullptr)) {
    throw InvalidOperationException(std::string("PNG: ") + image.message);
  }
  png.resize(size);
  png.shrink_to_fit();  // all pictures are kept, and the room for the worst case is five times as much
  return png;
}

// The first call reads only the header, which gives the size to allocate. Setting the format
// between the two calls makes libpng convert whatever the file holds to RGBA.
Pixels DecodePng(const Bytes& png) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  if (!png_image_begin_read_from_memory(&image, png.data(), png.size())) {
    throw IllegalFileException(std::string("PNG: ") + image.message);
  }
  image.format = PNG_FORMAT_RGBA;
  Pixels picture({static_cast<int>(image.width), static_cast<int>(image.height)});
  if (!png_image_finish_read(&image, nullptr, picture.rgba.data(), 0, nullptr)) {
    throw IllegalFileException(std::string("PNG: ") + image.message);
  }
  return picture;
}

void Copy(const Pixels& from, Point source, Size size, Pixels& to, Point target) {
  for (int row = 0; row < size.height; ++row) {
    // Each picture is addressed by its own width, hence one memcpy for each row. In a picture 10
    // wide, row 1 of a part at (3, 2) starts at ((2 + 1) * 10 + 3) * 4 = 132. Nothing is checked
    // against the borders here.
    const auto offset = [row](const Pixels& picture, Point place) {
      return (static_cast<std::size_t>(place.y + row) * static_cast<std::size_t>(picture.size.width) +
              static_cast<std::size_t>(place.x)) *
             4;
    };
    std::memcpy(&to.rgba[offset(to, target)], &from.rgba[offset(from, source)],
                static_cast<std::size_t>(size.width) * 4);
  }
}

}  // namespace pack
