#include "framework/graphics/TransformStack.h"

#include <algorithm>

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
  const std::size_t level = coordinates_.empty() ? 0 : std::min(coordinates_.back().begin, local_.size());
  local_.insert(local_.begin() + static_cast<std::ptrdiff_t>(level), Matrix::Translate(x, y));
  coordinates_.push_back({level, local_.size()});
  Update();
}

void TransformStack::EndCoordinates() {
  if (coordinates_.empty()) return;
  const std::size_t level = coordinates_.back().level;
  coordinates_.pop_back();
  if (level < local_.size()) local_.erase(local_.begin() + static_cast<std::ptrdiff_t>(level));
  Update();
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
