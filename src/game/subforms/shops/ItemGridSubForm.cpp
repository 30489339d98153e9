/*
 * Keeps a list of item pointers, one for each unit, and handles its order, cursor, scrolling and
 * drawing for the screens that derive from it. SetUnits() has to come first, since the cell
 * positions divide by the column count that it stores. From then on select_ is an index into
 * units_, and RemoveUnit() keeps it, cursorPos_ and scrollValue_ in step with the shorter list.
 */
#include "game/subforms/shops/ItemGridSubForm.h"

#include "game/data/tables/company/ItemData.h"
#include "game/subforms/Screen.h"
#include "game/subforms/shops/ShopParts.h"
#include "game/subforms/widgets/Boxes.h"
#include "resources/ResCom.h"

void ItemGridSubForm::SetUnits(Array<ItemData*> units, int columns) {
  units_ = std::move(units);
  // Stable, so units of equal price keep the order in which they came.
  std::ranges::stable_sort(units_, {}, &ItemData::GetPrice);
  numElements_ = numMaxElements_ = units_.Length();
  numMaxViewW_ = columns;
  numMaxViewH_ = ROWS;
}

ItemData* ItemGridSubForm::SelectedItem() const {
  return Lib::CheckLength(units_, select_) ? units_[select_] : nullptr;
}

void ItemGridSubForm::RemoveUnit(const ItemData* item) {
  // The item must be in the list, since there is nothing to erase at its end. Just the first match
  // goes, so other units of the same item remain.
  units_.erase(std::ranges::find(units_, item));
  numElements_ = numMaxElements_ = units_.Length();
  if (select_ >= units_.Length()) {
    // The last unit stood alone in its row, and the row goes with it. With 16 units in 5 columns,
    // removing index 15 scrolls up one row and puts the cursor on index 14, which is column 4 of
    // row 2.
    if (cursorPos_.x == 0) scrollValue_ = std::max(scrollValue_ - 1, 0);
    select_ = std::max(units_.Length() - 1, 0);
    cursorPos_ = {select_ % numMaxViewW_, select_ / numMaxViewW_};
  }
  ClampListScroll();
}

void ItemGridSubForm::DrawGrid(Graphics& g, int scrollBarY) {
  constexpr int GRID_H = ROWS * PITCH_Y - 4;
  const int cellW = numMaxViewW_ == 1 ? GRID_W : CELL_W;
  AppData::DrawScrollBar(g, 211, scrollBarY, 5, 115, GetLinesNum(), ROWS, scrollValue_, scrollBarAlpha_);
  AddScrollListAreaTouch(g, GRID_X, GRID_Y, GRID_W, GRID_H);

  const ClipGuard clip(g, 0, 41, 224, ROWS * PITCH_Y + 1);
  // One row more than the visible three is drawn above and below, because touchScroll_ can shift
  // cells partly into view. With scrollValue_ 2 and 5 columns the indexes run from 5 to 29 if
  // there are that many units.
  const int end = std::min((scrollValue_ + ROWS + 1) * numMaxViewW_, units_.Length());
  for (int index = std::max(scrollValue_ - 1, 0) * numMaxViewW_; index < end; ++index) {
    DrawCell(g, *units_[index], CellX(index), CellY(index), index == select_);
    AddScrollListTouch(g, CellX(index), CellY(index), cellW, CELL_H, GRID_Y, GRID_H, index,
                       TouchOption::FLAG_THROUGH | TouchOption::FLAG_MARKER);
  }
  if (SelectedItem()) DrawCursorRect(g, CellX(select_) - 2, CellY(select_) - 2, cellW + 3, CELL_H + 3);
}

void ItemGridSubForm::DrawCell(Graphics& g, ItemData& item, int x, int y, bool isSelected) {
  DrawItemBox(g, x, y, isSelected);
  item.DrawIcon(g, x - 2, y - 2);
  DrawItemMiniStar(g, x + 2, y + 25, item.rank_);
}

void ItemGridSubForm::DrawEmptyNotice(Graphics& g, std::string_view text) {
  g.DrawString(text, 114, 97, SHOP_TEXT_CENTERED, AppData::DEF_COLOR_BLACK);
}

void ItemGridSubForm::DrawItemDetails(Graphics& g, const ItemData& item, std::string_view effect, int color) {
  AppData::DrawStar(g, 0, 149, item.rank_);
  g.SetColor(color);
  g.DrawText(item.name_, 6, 165, 150);
  if (!effect.empty()) g.DrawText(effect, 6, 181, 142);
  g.DrawString("EXP", 152, 181);
  AppData::DrawNumImage(g, item.GetExp(), RESCOM_SEB_NUM4, 221, 182, Graphics::ANCHOR_RIGHT);
}

std::string ItemGridSubForm::DescribeEffect(const ItemData& item) {
  if (item.effectType_ == ItemData::EFFECT_TYPE_NONE) return {};
  return LT("効能:<0>", LT(ItemData::EFFECT_TYPE_STRS[item.effectType_]));
}
