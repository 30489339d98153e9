/*
 * Draws into a shared test window and gives tests the result as pixels to look up, count, compare
 * or save. Draw makes the Picture, whose coordinates start at the top left although its rows are
 * stored from the bottom up. Count goes through At and so shares its range check.
 */
#include "support/Picture.h"

#include <algorithm>
#include <cstdlib>
#include <fstream>
#include <iomanip>
#include <ostream>

#include "engine/Window.h"
#include "engine/render/Camera.h"

std::ostream& operator<<(std::ostream& out, const Pixel& pixel) {
  const std::ios::fmtflags flags = out.flags();
  out << '#' << std::hex << std::setfill('0');
  // Each channel is taken as an int to print as a number, and two digits keep the length fixed:
  // 255, 0, 16, 255 becomes #ff0010ff.
  for (const int part : {pixel.r, pixel.g, pixel.b, pixel.a}) out << std::setw(2) << part;
  out.flags(flags);
  return out;
}

// The channel that differs most decides, alpha included. Reds of 10 and 13 with all else equal are
// near at tolerance 3 but not at 2.
bool AreNear(const Pixel& a, const Pixel& b, int tolerance) {
  return std::max({std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b), std::abs(a.a - b.a)}) <= tolerance;
}

Pixel Picture::At(int x, int y) const {
  if (x < 0 || y < 0 || x >= Width() || y >= Height()) throw IndexOutOfRangeException("pixel outside of the picture");
  // Turns y upside down and counts four bytes per pixel. In a picture 100 high, y 0 reads stored
  // row 99.
  const std::uint8_t* rgba = &pixels_.rgba[(std::size_t(Height() - 1 - y) * Width() + x) * 4];
  return {rgba[0], rgba[1], rgba[2], rgba[3]};
}

// Counts exact matches. A rectangle that reaches outside the picture throws from At, and one
// without width or height gives 0.
int Picture::Count(const Pixel& color, int x, int y, int width, int height) const {
  int count = 0;
  for (int row = y; row < y + height; ++row) {
    for (int column = x; column < x + width; ++column) count += At(column, row) == color;
  }
  return count;
}

void Picture::SavePng(const std::string& file) const {
  const Bytes png = EncodePng(pixels_);
  std::ofstream(file, std::ios::binary).write(reinterpret_cast<const char*>(png.data()), png.Length());
}

Picture Draw(int width, int height, const std::function<void()>& draw, engine::Color ground) {
  // Never closed: a graphics driver that ends together with the program looks like a leak.
  if (!engine::Window::Current()) new engine::Window("test", width, height, true);
  // The window is reused from one call to the next, so it is resized and cleared before each
  // drawing.
  engine::Window& window = *engine::Window::Current();
  window.Resize(width, height);
  window.Surface().Clear(ground);
  draw();
  // The pixels are read before Present, while the finished drawing is still in the surface.
  Picture picture(window.Picture());
  window.Present();
  return picture;
}
