/*
 * Moves rows to the positions of their ids and carries the player's progress to and from the save.
 * Serialize and Deserialize must agree on the layout: a count, then a position and a slice for
 * each row.
 */
#include "game/data/tables/Table.h"

#include <algorithm>
#include <limits>

#include "game/data/SaveContext.h"

// Ids 3 and 1 give a table of length 4 with gaps at 0 and 2. The row objects keep their addresses,
// since only their owning pointers move. If an id repeats, the later row replaces the earlier one.
void TableBase::IndexById() {
  std::vector<std::unique_ptr<BaseData>> indexed(1);
  for (std::unique_ptr<BaseData>& row : rows_) {
    if (!row) continue;
    // The save names a row by an int16.
    if (row->id_ < 0 || row->id_ > std::numeric_limits<std::int16_t>::max()) {
      throw FormatException("row id " + std::to_string(row->id_));
    }
    const auto position = static_cast<std::size_t>(row->id_);
    if (position >= indexed.size()) indexed.resize(position + 1);
    indexed[position] = std::move(row);
  }
  rows_ = std::move(indexed);
}

void TableBase::NewGame() const {
  for (const auto& row : rows_) {
    if (row) row->NewGame();
  }
}

void TableBase::Serialize(SaveWriter& out) const {
  out.WriteShort(static_cast<int>(std::ranges::count_if(rows_, [](const auto& row) { return row != nullptr; })));
  for (int position = 0; position < Length(); ++position) {
    const BaseData* row = FindRow(position);
    if (!row) continue;
    out.WriteShort(position);
    // The slice marks where the row's data ends, so a reader can pass over it.
    out.WriteSlice([&] { row->Serialize(out); });
  }
}

void TableBase::Deserialize(SaveReader& in) const {
  const int count = in.ReadShort();
  if (count < 0) SaveReader::Fail("table of " + std::to_string(count) + " rows");
  for (int i = 0; i < count; ++i) {
    const int position = in.ReadShort();
    if (position < 0) SaveReader::Fail("row at " + std::to_string(position));
    // Taken before the lookup, so that the data of a row the table no longer has is skipped and
    // the next position is read from the right place.
    SaveReader entry = in.ReadSlice();
    if (BaseData* row = FindRow(position)) {
      row->Deserialize(entry);
      row->Deserialized();
    }
  }
}

void TableBase::ThrowNoRow(int id) const {
  throw IndexOutOfRangeException("no row " + std::to_string(id) + " in a table of " + std::to_string(Length()));
}
