/*
 * Takes the recorded spans out of their groups and forgets them, so deleting again finds nothing.
 */
#include "framework/graphics/MeshRecord.h"

bool MeshRecord::Delete() {
  bool deleted = false;
  for (const std::shared_ptr<MeshGroup::Span>& span : spans_) {
    if (!span->group) continue;
    span->group->Remove(*span);
    deleted = true;
  }
  spans_.clear();
  return deleted;
}
