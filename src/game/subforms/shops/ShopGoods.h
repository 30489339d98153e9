#pragma once

#include <cstdint>

#include "base/Array.h"
#include "game/subforms/SubFormFactories.h"

class IdeaData;
class ItemData;

/// Today's stock: one entry for each unit, in the order of the table.
Array<ItemData*> GetSaleItemList();
Array<IdeaData*> GetSaleGenreList();

/// What the player sees of a shelf from the counter.
struct ShelfGlance {
  bool hasGoods = false, hasUnknownGoods = false;
};
ShelfGlance GlanceAtItems();
ShelfGlance GlanceAtGenres();

/// The coins that it costs; 0 for an item, which is paid with money. Only a genre needs `genreId`.
int GetPurchaseCoins(SubFormFactories::PurchaseKind kind, int genreId = -1);
/// Pays them and grants the purchase; full stamina is free. False, and nothing changes, when the coins are lacking or
/// the item box can't grow.
bool PurchaseWithCoins(SubFormFactories::PurchaseKind kind, int genreId = -1);

/// What that many coins are worth in money at the company's rank.
std::int64_t GetCoinPrice(int num);

bool IsItemBoxAtLimit();
