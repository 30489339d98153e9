/*
 * Keeps local matrices, a world matrix and their product, which Update rebuilds in full after each
 * change, so Screen only hands it out. Coordinate levels are translations inserted among the local
 * matrices, each with a record by which EndCoordinates finds it again.
 */
#include "framework/graphics/TransformStack.h"

#include <algorithm>
#include <string>

#include "base/Exceptions.h"

void TransformStack::Reset() {
  local_.clear();
  coordinates_.clear();
  SetWorld(Matrix());
}

void TransformStack::SetWorld(const Matrix& world) {
  world_ = world;
  Update();
}

void TransformStack::Push(const Matrix& matrix) {
  local_.push_back(matrix);
  Update();
}

bool TransformStack::Pop() {
  if (local_.empty()) return false;
  local_.pop_back();
  Update();
  return true;
}

void TransformStack::Insert(int level, const Matrix& matrix) {
  if (level < 0 || level > Count()) throw IndexOutOfRangeException("matrix " + std::to_string(level));
  local_.insert(local_.begin() + level, matrix);
  Update();
}

void TransformStack::Remove(int level) {
  if (level < 0 || level >= Count()) throw IndexOutOfRangeException("matrix " + std::to_string(level));
  local_.erase(local_.begin() + level);
  Update();
}

void TransformStack::Set(const Matrix& matrix) {
  (local_.empty() ? world_ : local_.back()) = matrix;
  Update();
}

void TransformStack::ClearLocal() {
  local_.clear();
  coordinates_.clear();
  Update();
}

void TransformStack::BeginCoordinates(float x, float y) {
  // The outermost translation goes below everything, a nested one above what was there when the
  // enclosing call returned. From an empty stack, Begin gives [T1] with begin 1, Push gives [T1,
  // A], and a nested Begin inserts at 1: [T1, T2, A]. Pops may have shrunk the list since, hence
  // the min.
  const int level = coordinates_.empty() ? 0 : std::min(coordinates_.back().begin, Count());
  Insert(level, Matrix::Translate(x, y));
  coordinates_.push_back({level, Count()});
}

void TransformStack::EndCoordinates() {
  if (coordinates_.empty()) return;
  const int level = coordinates_.back().level;
  coordinates_.pop_back();
  // Pops may have taken the translation away already.
  if (level < Count()) Remove(level);
}

Matrix TransformStack::Local() const {
  Matrix all;
  for (const Matrix& matrix : local_) all.PreConcat(matrix);
  return all;
}

void TransformStack::Update() {
  screen_ = world_;
  for (const Matrix& matrix : local_) screen_.PreConcat(matrix);
}
