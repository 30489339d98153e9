/*
 * Turns position, scale and rotation into a matrix of two rows of three, the first for x and the
 * second for y. GetPoint takes its result from the shift in that same matrix, so both agree on
 * where the image lands.
 */
#include "framework/graphics/images/ImageTransform.h"

#include "base/Numbers.h"
#include "framework/runtime/math/FastMath.h"

void ImageTransform::Set(int x, int y, float scaleX, float scaleY, float rotate, int localX, int localY,
                         int imageTransX, int imageTransY, float imageScaleX, float imageScaleY) {
  *this = {x, y, scaleX, scaleY, rotate, localX, localY, imageTransX, imageTransY, imageScaleX, imageScaleY};
}

std::array<int, 6> ImageTransform::GetTransform(bool /*translate*/) const {
  const float sin = FastMath::Sin(rotate), cos = FastMath::Cos(rotate);
  // The offset is scaled before it is rotated, and the image's own scale doesn't affect it.
  const float offsetX = scaleX * static_cast<float>(imageTransX_ + localX);
  const float offsetY = scaleY * static_cast<float>(imageTransY_ + localY);
  // Fixed-point numbers with 4096 for 1, so 1.5 becomes 6144.
  const auto fixed = [](float value) { return ToInt(value * 4096); };
  return {fixed(cos * scaleX * imageScaleX_),
          fixed(-sin * scaleY * imageScaleY_),
          fixed(static_cast<float>(x) + cos * offsetX - sin * offsetY),
          fixed(sin * scaleX * imageScaleX_),
          fixed(cos * scaleY * imageScaleY_),
          fixed(static_cast<float>(y) + sin * offsetX + cos * offsetY)};
}

std::array<int, 2> ImageTransform::GetPoint() const {
  const std::array<int, 6> transform = GetTransform();
  // Division cuts towards zero: -6144 gives -1, not -2.
  return {transform[2] / 4096, transform[5] / 4096};
}

std::array<int, 2> ImageTransform::GetPoint(int x, int y, float scaleX, float scaleY, float rotate, int localX,
                                            int localY) {
  return ImageTransform{x, y, scaleX, scaleY, rotate, localX, localY}.GetPoint();
}
