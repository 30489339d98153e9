#pragma once

#include <functional>
#include <iosfwd>

#include "framework/graphics/Graphics.h"
#include "support/Pixels.h"

/// The ways on which drawing reaches a target. All must give the same pixels.
enum class Road {
  Screen,     // at once
  Turned,     // at once, under a local matrix, though one that changes nothing
  Batched,    // collected in a block of the screen
  Offscreen,  // into an image
};
constexpr Road ROADS[] = {Road::Screen, Road::Turned, Road::Batched, Road::Offscreen};
std::ostream& operator<<(std::ostream& out, Road road);

/// Percent: a whole number of pixels for each design unit, and others.
constexpr float SCALES[] = {200, 333, 450};

/// Draws on a white ground of that size in design units; `scale` is in percent.
Picture DrawThrough(Road road, float scale, int width, int height, const std::function<void(Graphics& g)>& draw);

inline Ref<Image> MakeImage(int width, int height, int color) {
  const Ref<Image> image = Image::CreateImage(width, height, Image::Format::ARGB32);
  image->Clear(color);
  return image;
}
