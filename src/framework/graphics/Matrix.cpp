/*
 * Combines transforms in mtx_ and maps points as x, y, 1 times the matrix. Scaling, moving and
 * concatenation write the nine values directly, while rotation builds its own matrix and goes
 * through SetConcat. A pivot px, py is moved to the origin before the change and back after it.
 * Methods that turn, scale or move check their numbers before the first write, so a throw leaves
 * the matrix as it was.
 */
#include "framework/graphics/Matrix.h"

#include <algorithm>
#include <cmath>

#include "base/Exceptions.h"
#include "framework/runtime/math/FastMath.h"

namespace {

void CheckNumbers(std::initializer_list<float> values) {
  for (const float value : values) {
    if (std::isnan(value)) throw ArgumentException("a matrix of values that are no numbers");
  }
}

/// Turns x, y to x cos - y sin, x sin + y cos.
Matrix Rotation(float angle) {
  CheckNumbers({angle});
  const float sin = FastMath::Sin(angle), cos = FastMath::Cos(angle);
  // An angle of 90 takes 1, 0 to about 0, 1.
  return Matrix::Values{cos, sin, 0, -sin, cos, 0, 0, 0, 1};
}

}  // namespace

Matrix& Matrix::RotateTemporary(float angle, float px, float py) {
  static Matrix matrix;
  return matrix.SetRotate(angle, px, py);
}

Matrix& Matrix::ScaleTemporary(float x, float y, float px, float py) {
  static Matrix matrix;
  return matrix.SetScale(x, y, px, py);
}

Matrix& Matrix::TranslateTemporary(float x, float y) {
  static Matrix matrix;
  return matrix.SetTranslate(x, y);
}

Matrix& Matrix::PostRotate(float angle, float px, float py) {
  // Made first, so that a bad angle throws before the translation has changed anything.
  const Matrix rotation = Rotation(angle);
  return PostTranslate(-px, -py).PostConcat(rotation).PostTranslate(px, py);
}

Matrix& Matrix::PreRotate(float angle, float px, float py) {
  const Matrix rotation = Rotation(angle);
  return PreTranslate(px, py).PreConcat(rotation).PreTranslate(-px, -py);
}

Matrix& Matrix::PostScale(float x, float y, float px, float py) {
  CheckNumbers({x, y});
  PostTranslate(-px, -py);
  // Scales two whole columns, the translation included. With x 2 and px 10, a mapped 12 becomes 2,
  // then 4, then 14.
  for (const int row : {0, 3, 6}) {
    mtx_[row] *= x;
    mtx_[row + 1] *= y;
  }
  return PostTranslate(px, py);
}

Matrix& Matrix::PreScale(float x, float y, float px, float py) {
  CheckNumbers({x, y});
  PreTranslate(px, py);
  for (const int column : {0, 1, 2}) {
    mtx_[column] *= x;
    mtx_[3 + column] *= y;
  }
  return PreTranslate(-px, -py);
}

Matrix& Matrix::PostTranslate(float x, float y) {
  CheckNumbers({x, y});
  for (const int row : {0, 3, 6}) {
    // The third column is 0, 0, 1 in an affine matrix, so only 6 and 7 change.
    mtx_[row] += x * mtx_[row + 2];
    mtx_[row + 1] += y * mtx_[row + 2];
  }
  return *this;
}

Matrix& Matrix::PreTranslate(float x, float y) {
  CheckNumbers({x, y});
  // The offset runs through the existing matrix: under a scale of 2, an x of 5 moves the result by
  // 10, with PostTranslate by 5.
  for (const int column : {0, 1, 2}) mtx_[6 + column] += mtx_[column] * x + mtx_[3 + column] * y;
  return *this;
}

Matrix& Matrix::SetConcat(const Matrix& a, const Matrix& b) {
  // Collected apart, because PostConcat and PreConcat pass this very matrix as a or b.
  Values product;
  for (int row = 0; row < 9; row += 3) {
    for (int column = 0; column < 3; ++column) {
      product[row + column] =
          a.mtx_[row] * b.mtx_[column] + a.mtx_[row + 1] * b.mtx_[3 + column] + a.mtx_[row + 2] * b.mtx_[6 + column];
    }
  }
  mtx_ = product;
  return *this;
}

void Matrix::GetValues(std::span<float> values) const {
  std::copy_n(mtx_.begin(), std::min(values.size(), mtx_.size()), values.begin());
}

Matrix& Matrix::SetValues(std::span<const float> values) {
  // A shorter span sets the leading values and keeps the rest.
  std::copy_n(values.begin(), std::min(values.size(), mtx_.size()), mtx_.begin());
  return *this;
}

void Matrix::MapPoints(float& x, float& y) const {
  // The new x waits until y has been worked out from the old one.
  const float mappedX = mtx_[6] + (x * mtx_[0] + y * mtx_[3]);
  y = mtx_[7] + (x * mtx_[1] + y * mtx_[4]);
  x = mappedX;
}

void Matrix::MapPoints(std::span<const float> from, std::span<float> to) const {
  if (from.size() % 2 != 0 || to.size() < from.size()) throw ArgumentException("points are pairs of x and y");
  for (std::size_t i = 0; i < from.size(); i += 2) {
    // Each pair is copied before it is mapped, so both spans may be the same one.
    to[i] = from[i];
    to[i + 1] = from[i + 1];
    MapPoints(to[i], to[i + 1]);
  }
}
