/*
 * Measures distances and costs in whole tiles; a node's parent must have its g_ before
 * CalculateCost runs.
 */
#include "game/model/office/Node.h"

#include <cstdlib>

int Node::GetDistance(const Node& other) const {
  return std::abs(rowIndex_ - other.rowIndex_) + std::abs(columnIndex_ - other.columnIndex_);
}

void Node::CalculateCost(const Node& goal) {
  g_ = parent_ ? parent_->g_ + GetDistance(*parent_) : 0;
  h_ = GetDistance(goal);
}
