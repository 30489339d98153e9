#pragma once

#include <string>

#include "base/Array.h"
#include "tools/pack/Drawings.h"
#include "tools/pack/Geometry.h"

namespace pack {

/// Pixels of a picture: bytes R, G, B, A with straight alpha, top row first.
struct Pixels {
  explicit Pixels(Size newSize)
      : size(newSize), rgba(static_cast<std::size_t>(size.width) * static_cast<std::size_t>(size.height) * 4) {}

  Size size;
  std::vector<std::uint8_t> rgba;
};

/// Paints a drawing of `size` design units. It must be drawn in this size.
Pixels Render(const Drawing& drawing, Size size, Size pixels);
/// A plain box with a number: what stands for a picture until it is drawn.
Drawing MakeBox(const std::string& label, Size size);

Bytes EncodePng(const Pixels& picture);
Pixels DecodePng(const Bytes& png);
/// Puts a part of one picture at a place of another. Both must hold it.
void Copy(const Pixels& from, Point source, Size size, Pixels& to, Point target);

}  // namespace pack
