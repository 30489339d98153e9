#pragma once

#include <string_view>

#include "base/Array.h"

class Graphics;
class ItemData;

// The items that an upgrade or an area takes for its next level: an id and a count for each slot.

inline constexpr int NO_REQUIRE_ITEM = -1;  // an empty slot
inline constexpr std::string_view REQUIRE_ITEMS_SHORT_STR = "必要なアイテムが不足しています。";

/// `row` is a ManagementData or an AreaData.
Array<int> GetRequireItemsNum(const auto& row) {
  Array<int> counts;
  for (int slot = 0; slot < row.requireItems_.Length(); ++slot) counts.push_back(row.GetRequireItemNum(slot));
  return counts;
}

void UseRequireItems(const Array<int>& requireItems, const Array<int>& requireItemsNum);

/// A bar 55 high; `frame` is the screen's. With `touch` a tap on a slot gives its number as VALUE_SELECT2.
void DrawRequireItems(Graphics& g, const Array<int>& requireItems, const Array<int>& requireItemsNum, int x, int y,
                      int w, int frame, bool touch = true);

/// Names an item for a moment.
class ItemNamePopup {
 public:
  void Show(int item);
  void Hide() { item_ = nullptr; }
  /// Once in each update.
  void Update();
  void Draw(Graphics& g, int x, int y) const;

 private:
  const ItemData* item_ = nullptr;
  int frame_ = 0;
};
