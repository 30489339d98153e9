/*
 * Lists the idea pieces in a scrolling grid, shows the name and rewards of the selected one below
 * it, and opens the request for it on a press. InitMode takes the list once and gives its length
 * and the grid's size to the base class, whose scrolling state then places the cells. An empty
 * list is allowed: nothing counts as selected, and a press on the select key does nothing.
 */
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/events/TalkData.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/people/FriendGameData.h"
#include "game/subforms/Screen.h"
#include "game/subforms/outsourcing/OutsourcingScreen.h"
#include "game/subforms/widgets/Balloons.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/Figures.h"

/// The idea pieces that the company holds, a cell for each unit.
class SubFormIdeaPieceSelect final : public SubForm {
 public:
  SubFormIdeaPieceSelect() : SubForm(TYPE_IDEA_PIECE_SELECT) {}

 private:
  static constexpr int WIDTH = 224, COLUMNS = 5, ROWS = 3;
  static constexpr int CELL_W = 33, CELL_H = 32, GAP = 4;
  static constexpr int GRID_X = 21, GRID_Y = 48, GRID_H = ROWS * (CELL_H + GAP) - GAP;

  void InitMode() override {
    pieces_ = apdat_->GetItemVector(ItemData::TYPE_IDEA_PIECE);
    friendCompany_ = apdat_->friendCompany_;
    numElements_ = numMaxElements_ = pieces_.Length();
    numMaxViewW_ = COLUMNS;
    numMaxViewH_ = ROWS;
  }

  bool Covers(const SubForm& lower) const override { return lower.type_ == TYPE_OUTSOURCING_FRIEND_SELECT; }

  ItemData* SelectedPiece() const { return Lib::CheckLength(pieces_, select_) ? pieces_[select_] : nullptr; }

  void UpdateMode() override {
    // Has to get the same cell height and gap that CellY uses, or the cells and the scroll
    // position would drift apart.
    ScrollList(CELL_H, GAP);
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      if (ItemData* piece = SelectedPiece()) Push(CreateOutsourcingRequest(piece));
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    }
  }

  void DrawMode(Graphics& g) override {
    PlaceTitledWindow(g, WIDTH, 223, 31);
    AppData::DrawWindow(g, AppData::WINDOW_TYPE_MENU, std::nullopt, WIDTH, 195, 0, false, false);
    AppData::DrawBox(g, 8, -31, 208, 28);
    g.DrawString(LT("<0>さんに依頼", friendCompany_->friend_->name_), WIDTH / 2, -17,
                 Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, Graphics::BLACK);
    AppData::DrawInfoBar(g, -3, -3, 230, 39, AppData::INFO_BAR_COLOR_PURPLE);
    DrawFukidashi3(g, LT("ｱｲﾃﾞｱのｶｹﾗを選んで下さい"), 12, 33, 0, Graphics::ANCHOR_CENTER, Graphics::FLIP_NONE, 160);
    DrawTalkChara(g, 204, 31, TalkData::TYPE_OPERATOR, 0, Graphics::FLIP_NONE);
    DrawGrid(g);
    DrawDetails(g);
  }

  // Index 7 is column 2 of row 1, so it stands at x = 21 + 2 * 37 = 95 and y = 48 + 36 = 84.
  // touchScroll_ brings in the scrolling in pixels: at -36 the same cell moves up to 48.
  int CellX(int index) const { return GRID_X + index % COLUMNS * (CELL_W + GAP); }
  int CellY(int index) const { return GRID_Y + index / COLUMNS * (CELL_H + GAP) + touchScroll_; }

  void DrawGrid(Graphics& g) {
    AppData::DrawScrollBar(g, 211, GRID_Y, 5, GRID_H, GetLinesNum(), ROWS, scrollValue_, scrollBarAlpha_);
    AddScrollListAreaTouch(g, GRID_X, GRID_Y, COLUMNS * (CELL_W + GAP), GRID_H);

    // Leaves 3 pixels above and below the grid, which runs from 48 to 152, because the cursor
    // begins 2 pixels above its cell.
    const ClipGuard clip(g, 0, 45, WIDTH, 110);
    const int end = std::min((scrollValue_ + ROWS + 1) * COLUMNS, pieces_.Length());
    // Takes one spare row on each side for cells that are partly in view during a scroll. At a
    // scrollValue_ of 2 these are rows 1 to 5, indices 5 to 29, as far as there are pieces.
    for (int index = std::max(scrollValue_ - 1, 0) * COLUMNS; index < end; ++index) {
      const int x = CellX(index), y = CellY(index);
      DrawItemBox(g, x, y, index == select_);
      pieces_[index]->DrawIcon(g, x - 2, y - 2);
      // Drawing a piece is what marks it as found, so pieces in rows that were not reached stay as
      // they were.
      pieces_[index]->find_ = true;
      AddScrollListTouch(g, x, y, CELL_W, CELL_H, GRID_Y, GRID_H, index,
                         TouchOption::FLAG_THROUGH | TouchOption::FLAG_MARKER);
    }
    if (SelectedPiece()) DrawCursorRect(g, CellX(select_) - 2, CellY(select_) - 2, CELL_W + 3, CELL_H + 3);
  }

  void DrawDetails(Graphics& g) const {
    constexpr int TEXT_X = 3, TEXT_W = WIDTH - 2 * TEXT_X, CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
    AppData::DrawInfoBar(g, -3, 158, 230, 39, AppData::INFO_BAR_COLOR_PURPLE);
    const ItemData* piece = SelectedPiece();
    if (!piece) return;
    g.DrawString(piece->name_, WIDTH / 2, 170, CENTERED, 0xFFFFE80A);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawTextBold(piece->GetRewardStr(), TEXT_X, 186, TEXT_W, 0xFF4A4A4A, CENTERED);
  }

  Array<ItemData*> pieces_;
  Ref<FriendCompany> friendCompany_;
};

Ref<SubForm> NewSubFormIdeaPieceSelect() { return New<SubFormIdeaPieceSelect>(); }
