#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "base/Array.h"
#include "base/Ref.h"
#include "game/data/World.h"

/// What the sources of the row classes share.
namespace rows {

using world::Company;
using world::Tables;
using world::Trace;
using world::World;

inline int SavedInt(int slot) { return World().save_->ints[slot]; }
inline std::int64_t SavedLong(int slot) { return World().save_->lngs[slot]; }

Ref<Image> CommonImage(int id);
/// One square cell of an icon sheet of the common set.
void DrawCell(Graphics& g, int image, int column, int row, int size, int x, int y);
/// A picture that its pack lists by name. Throws FileNotFoundException when the pack lacks it.
Ref<Image> LoadPicture(const JarInflater& jar, const std::string& file);

/// Whether a term script has lines and all of them hold. `test` answers nullopt for a line whose type it doesn't know:
/// that fails in first place and holds in any other.
template <class Test>
bool AllTermsHold(const Array<Array<int>>& script, Test test) {
  bool holds = false;
  for (const Array<int>& line : script) {
    holds = test(line).value_or(holds);
    if (!holds) return false;
  }
  return holds;
}

/// Whether the company holds `needed(slot)` of the item in each slot; -1 is an empty slot.
bool HoldsItems(const Array<int>& items, const std::function<int(int slot)>& needed);

}  // namespace rows
