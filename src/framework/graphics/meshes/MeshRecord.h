#pragma once

#include "framework/graphics/meshes/MeshGroup.h"

/// Part of what was drawn, so that it can be taken out of a static picture again. Holds nothing any more when its
/// context begins a new frame.
class MeshRecord {
 public:
  void Add(std::shared_ptr<MeshGroup::Span> span);
  void Combine(const MeshRecord& other);
  /// Adds the second to the first; either may be null.
  static std::shared_ptr<MeshRecord> Combine(std::shared_ptr<MeshRecord> first, std::shared_ptr<MeshRecord> second);
  /// Takes the recorded triangles out of their picture when that is drawn next; false when none were left.
  bool Delete();
  /// Forgets them and leaves them in the picture.
  void Dispose() { spans_.clear(); }

 private:
  std::vector<std::shared_ptr<MeshGroup::Span>> spans_;
};
