#pragma once

#include <string_view>

#include "framework/graphics/Graphics.h"
#include "game/subforms/SubForm.h"

class ItemData;

/// What buying and selling items share: a cell for each unit, the cheapest first, and a bar with the chosen one.
class ItemGridSubForm : public SubForm {
 public:
  using SubForm::SubForm;

  /// What the cells hold, in their order.
  const Array<ItemData*>& Units() const { return units_; }

 protected:
  static constexpr int COLUMNS = 5, ROWS = 3, CELL_W = 33, CELL_H = 32, PITCH_X = 37, PITCH_Y = 36;
  static constexpr int GRID_X = 21, GRID_Y = 44, GRID_W = 184;

  void SetUnits(Array<ItemData*> units, int columns);
  void ScrollGrid() { ScrollList(CELL_H, PITCH_Y - CELL_H); }
  /// Null for an empty list.
  ItemData* SelectedItem() const;
  /// Takes one cell of the item away and keeps the cursor on the list.
  void RemoveUnit(const ItemData* item);
  int CellX(int index) const { return GRID_X + index % numMaxViewW_ * PITCH_X; }
  int CellY(int index) const { return GRID_Y + touchScroll_ + index / numMaxViewW_ * PITCH_Y; }

  /// With one column a cell is as wide as the grid.
  void DrawGrid(Graphics& g, int scrollBarY);
  virtual void DrawCell(Graphics& g, ItemData& item, int x, int y, bool isSelected);
  static void DrawEmptyNotice(Graphics& g, std::string_view text);
  /// All of the bar but the price.
  static void DrawItemDetails(Graphics& g, const ItemData& item, std::string_view effect, int color = Graphics::WHITE);
  /// Empty for an item without an effect.
  static std::string DescribeEffect(const ItemData& item);

 private:
  Array<ItemData*> units_;
};
