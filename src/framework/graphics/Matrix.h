#pragma once

#include <array>
#include <span>

/// A 3 x 3 affine matrix for row vectors, angles in degrees. Post… applies the change after what is there, Pre… before,
/// Set… instead of it; all return this matrix for chaining. px, py is the point that stays where it is. Values that are
/// no numbers throw and change nothing.
class Matrix {
 public:
  using Values = std::array<float, 9>;  // row by row; 6 and 7 are the translation

  Matrix() = default;
  Matrix(const Values& values) : mtx_(values) {}

  static Matrix Rotate(float angle, float px = 0, float py = 0) { return Matrix().PostRotate(angle, px, py); }
  static Matrix Scale(float x, float y, float px = 0, float py = 0) { return Matrix().PostScale(x, y, px, py); }
  static Matrix Translate(float x, float y) { return Matrix().PostTranslate(x, y); }
  /// The same in one matrix for each kind, which holds until the next such call. UI thread only.
  static Matrix& RotateTemporary(float angle, float px = 0, float py = 0);
  static Matrix& ScaleTemporary(float x, float y, float px = 0, float py = 0);
  static Matrix& TranslateTemporary(float x, float y);

  Matrix& PostRotate(float angle, float px = 0, float py = 0);
  Matrix& PreRotate(float angle, float px = 0, float py = 0);
  Matrix& SetRotate(float angle, float px = 0, float py = 0) { return *this = Rotate(angle, px, py); }
  Matrix& PostScale(float x, float y, float px = 0, float py = 0);
  Matrix& PreScale(float x, float y, float px = 0, float py = 0);
  Matrix& SetScale(float x, float y, float px = 0, float py = 0) { return *this = Scale(x, y, px, py); }
  Matrix& PostTranslate(float x, float y);
  Matrix& PreTranslate(float x, float y);
  Matrix& SetTranslate(float x, float y) { return *this = Translate(x, y); }

  Matrix& PostConcat(const Matrix& transform) { return SetConcat(*this, transform); }
  Matrix& PreConcat(const Matrix& transform) { return SetConcat(transform, *this); }
  /// a first, then b.
  Matrix& SetConcat(const Matrix& a, const Matrix& b);

  Matrix& Reset() { return *this = Matrix(); }
  Matrix& Set(const Matrix& transform) { return *this = transform; }
  bool IsIdentity() const { return *this == Matrix(); }
  const Values& GetValues() const { return mtx_; }
  /// As many as there are, nine at most.
  void GetValues(std::span<float> values) const;
  Matrix& SetValues(std::span<const float> values);

  void MapPoints(float& x, float& y) const;
  /// Whole x, y pairs.
  void MapPoints(std::span<float> points) const { MapPoints(points, points); }
  void MapPoints(std::span<const float> from, std::span<float> to) const;

  bool operator==(const Matrix&) const = default;

 private:
  Values mtx_{1, 0, 0, 0, 1, 0, 0, 0, 1};
};
