#pragma once

#include <cstdint>

#include "base/Array.h"
#include "game/subforms/SubFormFactories.h"

class IdeaData;
class ItemData;

/// Today's stock: one entry for each unit, in the order of the table.
Array<ItemData*> GetSaleItemList();
Array<IdeaData*> GetSaleGenreList();
/// Until the shop gets its next item.
int GetMinutesToNewItems();

/// The coins that it costs; 0 for an item, which is paid with money. Only a genre needs `genre`.
int GetPurchaseCoins(SubFormFactories::PurchaseKind kind, const IdeaData* genre = nullptr);
/// Pays them and grants the purchase. False, and nothing changes, when the coins are lacking.
bool PurchaseWithCoins(SubFormFactories::PurchaseKind kind, IdeaData* genre = nullptr);

/// What that many coins are worth in money at the company's rank.
std::int64_t GetCoinPrice(int num);

bool IsItemBoxAtLimit();
