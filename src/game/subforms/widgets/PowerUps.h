#pragma once

#include "base/Array.h"
#include "base/Ref.h"

class Graphics;
class ItemData;
class Room;
class Staff;

enum ItemListType : int { ITEM_LIST_TYPE_ALL, ITEM_LIST_TYPE_HAVE, ITEM_LIST_TYPE_SALE };
/// Each such item once, in the order of the table.
Array<ItemData*> GetItemList(int listType);

/// The member whose skill raises the experience of power-ups on that floor. Null without one, and for no floor.
Ref<Staff> FindPowerUpBoost(Room* room);
/// A balloon that reads "x1.5" for a rate of 150, centred on x. `frame` is the screen's `frame_`.
void DrawExpBonusRate(Graphics& g, int expRate, int x, int y, int frame);
/// `max` small hearts from the left, of which `num` are full.
void DrawMiniHearts(Graphics& g, int num, int max, int x, int y);
/// Ten sparkles fly from that point in every tenth `frame`.
void ScatterSuccessSparkles(int x, int y, int frame);

/// An item's box, 33 x 32, with its icon and its rank.
void DrawItemSlot(Graphics& g, const ItemData& item, int x, int y);
/// The slot of the member's evolution item `index`: stamped once it was given, dark while the company has none.
void DrawEvolutionSlot(Graphics& g, const Staff& staff, int index, int x, int y);
