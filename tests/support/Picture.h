#pragma once

#include <functional>
#include <iosfwd>
#include <string>

#include "engine/render/Geometry.h"
#include "engine/render/Pixmap.h"

/// A colour in bytes. Tests print it as "#rrggbbaa".
struct Pixel {
  int r = 0, g = 0, b = 0, a = 255;
  bool operator==(const Pixel&) const = default;
};
std::ostream& operator<<(std::ostream& out, const Pixel& pixel);

/// Each part differs by `tolerance` at most.
bool AreNear(const Pixel& a, const Pixel& b, int tolerance = 2);

/// What was drawn, seen from the top left.
class Picture {
 public:
  explicit Picture(engine::Pixmap pixels) : pixels_(std::move(pixels)) {}

  int Width() const { return pixels_.width; }
  int Height() const { return pixels_.height; }
  Pixel At(int x, int y) const;
  /// How many pixels of a block have this colour.
  int Count(const Pixel& color, int x, int y, int width, int height) const;
  /// For a person's eye.
  void SavePng(const std::string& file) const;

 private:
  engine::Pixmap pixels_;
};

/// Runs `draw` as a GUI pass on a screen of that size and gives back the screen. Opens a hidden window when there is no
/// window yet; the test program keeps it.
Picture Draw(int width, int height, const std::function<void()>& draw, engine::Color ground = {1, 1, 1, 1});
