/*
 * Holds shared spans of primitives so that Delete can have their groups mark them as removed.
 */
#include "framework/graphics/meshes/MeshRecord.h"

void MeshRecord::Add(std::shared_ptr<MeshGroup::Span> span) { spans_.push_back(std::move(span)); }

void MeshRecord::Combine(const MeshRecord& other) {
  spans_.insert(spans_.end(), other.spans_.begin(), other.spans_.end());
}

std::shared_ptr<MeshRecord> MeshRecord::Combine(std::shared_ptr<MeshRecord> first, std::shared_ptr<MeshRecord> second) {
  if (!first) return second;
  // Adding a record to itself would insert a vector's own range into it, which isn't allowed.
  if (second && second != first) first->Combine(*second);
  return first;
}

bool MeshRecord::Delete() {
  bool deleted = false;
  for (const std::shared_ptr<MeshGroup::Span>& span : spans_) {
    // The group was emptied, or another record sharing the span deleted it.
    if (!span->group) continue;
    span->group->Remove(*span);
    deleted = true;
  }
  spans_.clear();
  return deleted;
}
