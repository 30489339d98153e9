/*
 * Builds a fixed-point matrix from position, scale, rotation and offsets, and takes the origin
 * from that same matrix.
 */
#include "framework/graphics/ImageTransform.h"

#include "base/Numbers.h"
#include "framework/runtime/JMath.h"

std::array<int, 6> ImageTransform::GetTransform() const {
  const double radians = JMath::ToRadians(rotate);
  const float sin = static_cast<float>(JMath::Sin(radians)), cos = static_cast<float>(JMath::Cos(radians));
  // Scaled but not yet turned: without rotation, x 10, scaleX 2 and a localX of 3 give 16, kept as
  // 65536. The image's own scale stays out of it.
  const float offsetX = scaleX * static_cast<float>(imageTransX + localX);
  const float offsetY = scaleY * static_cast<float>(imageTransY + localY);
  const auto fixed = [](float value) { return ToInt(value * 4096); };
  return {fixed(cos * scaleX * imageScaleX),
          fixed(-sin * scaleY * imageScaleY),
          fixed(static_cast<float>(x) + cos * offsetX - sin * offsetY),
          fixed(sin * scaleX * imageScaleX),
          fixed(cos * scaleY * imageScaleY),
          fixed(static_cast<float>(y) + sin * offsetX + cos * offsetY)};
}

std::array<int, 2> ImageTransform::GetPoint() const {
  const std::array<int, 6> transform = GetTransform();
  // The division drops the fraction towards zero: -1.5, held as -6144, gives -1.
  return {transform[2] / 4096, transform[5] / 4096};
}
