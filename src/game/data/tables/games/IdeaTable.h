#pragma once

#include "game/data/tables/Table.h"

class IdeaData;

/// A row's entry has one signed byte for its stock. Larger stocks follow behind the last entry: an int32 count, then an
/// int16 id and an int32 stock for each. Older saves end before that list.
class IdeaTable : public Table<IdeaData> {
 public:
  void Serialize(SaveWriter& out) const override;
  void Deserialize(SaveReader& in) const override;
};
