#include "framework/graphics/Matrix.h"

#include <cmath>

#include "base/Exceptions.h"
#include "framework/runtime/JMath.h"

namespace {

void CheckNumbers(std::initializer_list<float> values) {
  for (const float value : values) {
    if (std::isnan(value)) throw ArgumentException("a matrix of values that are no numbers");
  }
}

/// Turns x, y to x cos - y sin, x sin + y cos.
Matrix Rotation(float angle) {
  CheckNumbers({angle});
  const double radians = JMath::ToRadians(angle);
  const float sin = static_cast<float>(JMath::Sin(radians)), cos = static_cast<float>(JMath::Cos(radians));
  return Matrix({cos, sin, 0, -sin, cos, 0, 0, 0, 1});
}

}  // namespace

Matrix& Matrix::PostRotate(float angle, float px, float py) {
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
    mtx_[row] += x * mtx_[row + 2];
    mtx_[row + 1] += y * mtx_[row + 2];
  }
  return *this;
}

Matrix& Matrix::PreTranslate(float x, float y) {
  CheckNumbers({x, y});
  for (const int column : {0, 1, 2}) mtx_[6 + column] += mtx_[column] * x + mtx_[3 + column] * y;
  return *this;
}

Matrix& Matrix::SetConcat(const Matrix& a, const Matrix& b) {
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

void Matrix::MapPoints(float& x, float& y) const {
  const float mappedX = mtx_[6] + (x * mtx_[0] + y * mtx_[3]);
  y = mtx_[7] + (x * mtx_[1] + y * mtx_[4]);
  x = mappedX;
}

void Matrix::MapPoints(std::span<float> points) const {
  for (std::size_t i = 0; i + 1 < points.size(); i += 2) MapPoints(points[i], points[i + 1]);
}
