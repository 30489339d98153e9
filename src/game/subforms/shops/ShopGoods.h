#pragma once

#include <cstdint>

#include "base/Array.h"

class IdeaData;
class ItemData;

/// Today's stock: one entry for each unit, in the order of the table.
Array<ItemData*> GetSaleItemList();
Array<IdeaData*> GetSaleGenreList();
/// Until the shop gets its next item.
int GetMinutesToNewItems();

/// The coins that a PurchaseKind other than an item costs. Only a genre needs `genre`.
int GetPurchaseCoins(int kind, const IdeaData* genre = nullptr);
/// Pays them and grants the purchase. False, and nothing changes, when the coins are lacking.
bool PurchaseWithCoins(int kind, IdeaData* genre = nullptr);

/// What that many coins are worth in money at the company's rank.
std::int64_t GetCoinPrice(int num);

bool IsItemBoxAtLimit();
