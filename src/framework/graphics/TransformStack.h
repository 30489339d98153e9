#pragma once

#include <cstddef>
#include <vector>

#include "framework/graphics/Matrix.h"

/// From design units to pixels of the target: local matrices, the newest first, then the world matrix.
class TransformStack {
 public:
  void Reset();
  void SetWorld(const Matrix& world);

  void Push(const Matrix& matrix);
  /// False when there is nothing to pop.
  bool Pop();
  /// Level 0 is the oldest; a level that isn't there throws.
  void Insert(int level, const Matrix& matrix);
  void Remove(int level);
  /// Replaces the newest local matrix, or the world matrix when there is none.
  void Set(const Matrix& matrix);
  const Matrix& Get() const { return local_.empty() ? world_ : local_.back(); }
  void ClearLocal();
  std::size_t Depth() const { return local_.size(); }
  bool HasLocal() const { return !local_.empty() || HasCoordinates(); }

  /// Moves the origin to x, y under the matrices that were pushed since the enclosing call: they then act about it.
  void BeginCoordinates(float x, float y);
  void EndCoordinates();
  bool HasCoordinates() const { return !coordinates_.empty(); }

  /// All local matrices.
  Matrix Local() const;
  const Matrix& Screen() const { return screen_; }

 private:
  struct Coordinates {
    int level;  // of the translation
    int begin;  // where the next one inside of these belongs
  };

  int Count() const { return static_cast<int>(local_.size()); }
  void Update();

  std::vector<Matrix> local_;  // oldest first
  std::vector<Coordinates> coordinates_;
  Matrix world_, screen_;
};
