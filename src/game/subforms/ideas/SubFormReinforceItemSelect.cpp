/*
 * Shows the usable items in a scrolling grid and leads on to the choice of a team. units_ is
 * filled once at init; it sets the scroll limits, and select_ indexes it for the cursor, the
 * details and the choice. An item whose effect the idea already has in full is turned down with a
 * message. Nothing is used up here: the item is merely passed on.
 */
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/subforms/Screen.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/ideas/Reinforcing.h"
#include "game/subforms/widgets/Boxes.h"

/// The item with which an idea is reinforced.
class SubFormReinforceItemSelect final : public SubForm {
 public:
  explicit SubFormReinforceItemSelect(IdeaData* idea) : SubForm(TYPE_REINFORCE_ITEM_SELECT), idea_(idea) {}

 private:
  static constexpr int WIDTH = 224, COLUMNS = 5, ROWS = 3;
  // The pitch is the cell plus its gap, 4 across and 8 down. Three rows take 3 * 40 - 8 = 112,
  // which is GRID_H, and five columns 5 * 37 - 4 = 181, the touch width in DrawGrid. Change them
  // together.
  static constexpr int GRID_X = 21, GRID_Y = 65, GRID_H = 112, CELL_W = 33, CELL_H = 32, PITCH_X = 37, PITCH_Y = 40;

  /// Null without items.
  ItemData* SelectedItem() const { return Lib::CheckLength(units_, select_) ? units_[select_] : nullptr; }

  void InitMode() override {
    units_ = GetReinforceItemUnits();
    numMaxViewW_ = COLUMNS;
    numMaxViewH_ = ROWS;
    numElements_ = numMaxElements_ = units_.Length();
  }

  void UpdateMode() override {
    // Cell and gap are passed separately and add up to PITCH_Y, the row distance that CellY uses.
    ScrollList(CELL_H, PITCH_Y - CELL_H);
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      if (ItemData* item = SelectedItem()) Choose(*item);
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    }
  }

  void Choose(ItemData& item) {
    // Two effects have an end: an idea is either infinite or not, and its rank stops at RANK_MAX.
    // Items with other effects go straight on to the team choice.
    if (item.reinforceEffect_ == ItemData::REINFORCE_EFFECT_INFINITY && idea_->IsInfinity()) {
      Push(LT("すでに無限化されています"));
    } else if (item.reinforceEffect_ == ItemData::REINFORCE_EFFECT_RANK_UP && idea_->GetRank() >= IdeaData::RANK_MAX) {
      Push(LT("すでにランク5に到達しています"));
    } else {
      Push(CreateReinforceTeamSelect(idea_, &item));
    }
  }

  void DrawMode(Graphics& g) override {
    AppData::DrawWindow(g, AppData::WINDOW_TYPE_MENU, WIDTH, 219);
    DrawBand(g, -3, 57);
    idea_->Draw(g, 45, 1);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    Lib::DrawString2(g, LT("<0>\n強化するアイテムを\n選んで下さい。", idea_->name_), 83, -3, 144, 57,
                     Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE, 3);
    AppData::DrawMiniStatus(g, WIDTH);
    DrawGrid(g);
    DrawBand(g, 180, 39);
    if (const ItemData* item = SelectedItem()) DrawDetails(g, *item);
  }

  static void DrawBand(Graphics& g, int y, int h) {
    Lib::FillGradationRect3(g, -3, y, WIDTH + 6, h, AppData::Rgb(124, 93, 48), AppData::Rgb(222, 247, 255),
                            AppData::Rgb(255, 172, 129), AppData::Rgb(255, 215, 130));
  }

  // Cells fill row by row: index 7 is column 2 of row 1, so x is 21 + 37 * 2 = 95 and y is 65 + 40
  // = 105 before scrolling.
  static int CellX(int index) { return GRID_X + PITCH_X * (index % COLUMNS); }
  int CellY(int index) const { return GRID_Y + PITCH_Y * (index / COLUMNS) + touchScroll_; }

  void DrawGrid(Graphics& g) {
    AppData::DrawScrollBar(g, 211, GRID_Y, 5, GRID_H, GetLinesNum(), ROWS, scrollValue_, scrollBarAlpha_);
    const ClipGuard clip(g, 0, 62, WIDTH, 126);
    AddScrollListAreaTouch(g, GRID_X, GRID_Y, 181, GRID_H);
    // Includes one row above and one below the visible three, for positions between rows. With
    // scrollValue_ 2, that is rows 1 to 5, or indexes 5 to 29 if there are that many items.
    const int end = std::min((scrollValue_ + ROWS + 1) * COLUMNS, units_.Length());
    for (int index = std::max(scrollValue_ - 1, 0) * COLUMNS; index < end; ++index) {
      const int x = CellX(index), y = CellY(index);
      DrawItemBox(g, x, y, index == select_);
      units_[index]->DrawIcon(g, x - 2, y - 2);
      AddScrollListTouch(g, x, y, CELL_W, CELL_H, GRID_Y, GRID_H, index,
                         TouchOption::FLAG_THROUGH | TouchOption::FLAG_MARKER);
    }
    // Drawn after all cells, because the frame reaches beyond its own cell and a later neighbour
    // could cover it.
    if (SelectedItem()) DrawCursorRect(g, CellX(select_) - 2, CellY(select_) - 2, CELL_W + 3, CELL_H + 3);
  }

  static void DrawDetails(Graphics& g, const ItemData& item) {
    constexpr int Y = 202;
    g.DrawString(item.name_, WIDTH / 2, 185, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_DARK_BROWN);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    g.DrawText(LT("効果:") + LT(item.GetReinforceEffectStr()), 12, Y, 110);
    g.DrawString(LT("基礎確率:"), 190, Y, Graphics::ANCHOR_RIGHT);
    g.DrawString(LT("<0>％", item.reinforceRate_), 216, Y, Graphics::ANCHOR_RIGHT);
  }

  IdeaData* const idea_;
  Array<ItemData*> units_;
};

Ref<SubForm> SubFormFactories::CreateReinforceItemSelect(IdeaData* idea) {
  return New<SubFormReinforceItemSelect>(idea);
}
