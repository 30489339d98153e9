#pragma once

#include <array>
#include <span>

/// A 3 x 3 affine matrix for row vectors, angles in degrees. Post… applies the change after what is there, Pre… before;
/// both return this matrix for chaining.
class Matrix {
 public:
  using Values = std::array<float, 9>;  // row by row; 6 and 7 are the translation

  Matrix() = default;
  explicit Matrix(const Values& values) : mtx_(values) {}

  static Matrix Rotate(float angle, float px = 0, float py = 0);
  static Matrix Scale(float x, float y, float px = 0, float py = 0);
  static Matrix Translate(float x, float y);

  Matrix& Reset();
  bool IsIdentity() const;
  const Values& GetValues() const { return mtx_; }

  Matrix& PostConcat(const Matrix& transform);
  Matrix& PreConcat(const Matrix& transform);
  /// a first, then b.
  Matrix& SetConcat(const Matrix& a, const Matrix& b);
  Matrix& PostRotate(float angle, float px = 0, float py = 0) { return PostConcat(Rotate(angle, px, py)); }
  Matrix& PreRotate(float angle, float px = 0, float py = 0) { return PreConcat(Rotate(angle, px, py)); }
  Matrix& PostScale(float x, float y, float px = 0, float py = 0) { return PostConcat(Scale(x, y, px, py)); }
  Matrix& PreScale(float x, float y, float px = 0, float py = 0) { return PreConcat(Scale(x, y, px, py)); }
  Matrix& PostTranslate(float x, float y) { return PostConcat(Translate(x, y)); }
  Matrix& PreTranslate(float x, float y) { return PreConcat(Translate(x, y)); }

  void MapPoints(float& x, float& y) const;
  /// x, y pairs in place.
  void MapPoints(std::span<float> points) const;

  bool operator==(const Matrix&) const = default;

 private:
  Values mtx_{1, 0, 0, 0, 1, 0, 0, 0, 1};
};
