/*
 * Carries stocks above STORED_NUM_MAX through a save in a list behind the row entries, and on
 * loading puts them over the capped values that those entries gave.
 */
#include "game/data/tables/games/IdeaTable.h"

#include <algorithm>

#include "game/data/SaveContext.h"
#include "game/data/tables/games/IdeaData.h"

namespace {

// An int16 id and an int32 stock: 2 + 4 bytes.
constexpr int LARGE_STOCK_ENTRY_SIZE = 6;

}  // namespace

void IdeaTable::Serialize(SaveWriter& out) const {
  Table::Serialize(out);
  const auto isLarge = [](const IdeaData* idea) { return idea->num_ > IdeaData::STORED_NUM_MAX; };
  out.WriteInt(static_cast<int>(std::ranges::count_if(*this, isLarge)));
  for (const IdeaData* idea : *this) {
    if (!isLarge(idea)) continue;
    out.WriteShort(idea->id_);
    out.WriteInt(idea->num_);
  }
}

void IdeaTable::Deserialize(SaveReader& in) const {
  Table::Deserialize(in);
  if (in.AtEnd()) return;
  for (int count = in.ReadCount(LARGE_STOCK_ENTRY_SIZE); count > 0; --count) {
    const int id = in.ReadShort();
    const int stock = in.ReadIntIn(IdeaData::STORED_NUM_MAX + 1, IdeaData::NUM_MAX);
    IdeaData* idea = Find(id);
    if (!idea) continue;  // like its entry
    // A listed stock belongs to a row whose entry gave exactly 127. A second item for the same id
    // meets 128 or more here and fails.
    if (idea->num_ != IdeaData::STORED_NUM_MAX) SaveReader::Fail("two stocks of idea " + std::to_string(id));
    idea->num_ = stock;
  }
}
