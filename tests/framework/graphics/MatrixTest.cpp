/*
 * Checks matrix products on numbers small enough to follow by hand, and the image transform's sums
 * in whole numbers. Post calls act after what the matrix already holds and Pre calls before it, so
 * the main table maps one point per case and compares where it lands. The other tests look at
 * aliasing, shared temporaries, arrays of odd lengths and refused input.
 */
#include <gtest/gtest.h>

#include <limits>

#include "base/Exceptions.h"
#include "framework/graphics/Matrix.h"
#include "framework/graphics/images/ImageTransform.h"

TEST(Matrix, ChangesActInTheirOrder) {
  struct Case {
    const char* name;
    Matrix matrix;
    float x, y, mappedX, mappedY;
  };
  // After the turn (1, 0) lies at (0, 1), so a later move gives (10, 1). A move before the turn
  // gives (11, 0) first and then (0, 11).
  const Case CASES[] = {
      {"a quarter turn", Matrix().PostRotate(90), 1, 0, 0, 1},
      {"then moved", Matrix().PostRotate(90).PostTranslate(10, 0), 1, 0, 10, 1},
      {"moved before", Matrix().PostRotate(90).PreTranslate(10, 0), 1, 0, 0, 11},
      {"scaled about a point", Matrix().PostScale(2, 3, 5, 5), 6, 6, 7, 8},
      {"scaled before", Matrix::Translate(1, 1).PreScale(2, 3, 5, 5), 6, 6, 8, 9},
      {"turned about a point", Matrix().PreRotate(180, 5, 5), 6, 7, 4, 3},
      {"set anew", Matrix::Translate(9, 9).SetScale(2, 2), 3, 4, 6, 8},
      {"joined", Matrix::Translate(1, 2).PostConcat(Matrix::Scale(2, 2)), 1, 1, 4, 6},
  };
  for (const Case& test : CASES) {
    SCOPED_TRACE(test.name);
    float x = test.x, y = test.y;
    test.matrix.MapPoints(x, y);
    EXPECT_NEAR(x, test.mappedX, 1e-5);
    EXPECT_NEAR(y, test.mappedY, 1e-5);
  }
}

TEST(Matrix, CanBeJoinedWithItself) {
  Matrix matrix = Matrix::Translate(1, 2).PostScale(2, 2);
  const Matrix copy = matrix;
  // Argument and target are one object here, so a product written in place while it is still being
  // read would use changed values.
  matrix.PostConcat(matrix);
  EXPECT_EQ(matrix, Matrix().SetConcat(copy, copy));
}

TEST(Matrix, HasOneTemporaryOfEachKind) {
  const Matrix& scale = Matrix::ScaleTemporary(2, 2);
  Matrix::TranslateTemporary(1, 1);
  EXPECT_EQ(&Matrix::ScaleTemporary(3, 3), &scale);
  EXPECT_EQ(scale, Matrix::Scale(3, 3));
}

TEST(Matrix, TakesArraysOfAnyLength) {
  Matrix matrix = Matrix::Translate(1, 2);
  // One value replaces the first alone; the translation at places 6 and 7 stays.
  matrix.SetValues(std::array{3.f});
  std::array<float, 10> values{};
  matrix.GetValues(values);
  EXPECT_EQ(values, (std::array<float, 10>{3, 0, 0, 0, 1, 0, 1, 2, 1, 0}));
  std::array points{1.f, 1.f, 2.f, 2.f};
  matrix.MapPoints(points);
  EXPECT_EQ(points, (std::array{4.f, 3.f, 7.f, 4.f}));
  // Three floats leave the second point without a y.
  EXPECT_THROW(matrix.MapPoints(std::span(points).first(3)), ArgumentException);
}

TEST(Matrix, RefusesWhatIsNoNumber) {
  constexpr float NONE = std::numeric_limits<float>::quiet_NaN();
  Matrix matrix = Matrix::Translate(1, 2);
  const Matrix before = matrix;
  EXPECT_THROW(matrix.PostTranslate(NONE, 0), ArgumentException);
  EXPECT_THROW(matrix.PreScale(1, NONE, 3, 3), ArgumentException);
  EXPECT_THROW(matrix.PostRotate(NONE, 3, 3), ArgumentException);
  // A refused call must change nothing, or the NaN would spread into later products.
  EXPECT_EQ(matrix, before);
}

TEST(ImageTransform, TellsPlacesInFixedPoint) {
  const ImageTransform moved{.x = 10, .y = 20, .localX = 4, .localY = -2};
  // 4096 stands for one: x is (10 + 4) * 4096 = 57344.
  EXPECT_EQ(moved.GetTransform(), (std::array{4096, 0, 57344, 0, 4096, 73728}));
  EXPECT_EQ(moved.GetPoint(), (std::array{14, 18}));
  // Half a unit to the left is still none.
  EXPECT_EQ(ImageTransform::GetPoint(0, 0, 0.5f, 0.5f, 0, -1, 0), (std::array{0, 0}));
}
