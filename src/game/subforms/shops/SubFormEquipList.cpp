/*
 * Shows the furniture of one floor at a time in a scrolling list, with what each piece raises and
 * by how much. ShowFloor loads the pieces and the desk count of a room into members, and drawing
 * works from these without asking the room again. Left and right load the neighbouring floor, and
 * the scroll state inherited from the base is then put back to the top.
 */
#include "game/data/tables/company/FurnitureData.h"
#include "game/model/company/Player.h"
#include "game/model/office/ObjChip.h"
#include "game/model/office/Room.h"
#include "game/subforms/Screen.h"
#include "game/subforms/shops/ShopParts.h"
#include "resources/ResCom.h"

/// The furniture of each floor, and what it raises.
class SubFormEquipList final : public SubForm {
 public:
  SubFormEquipList() : SubForm(TYPE_EQUIP_LIST) {}

 private:
  static constexpr int ROWS = 9, ROW_H = 16, LIST_Y = 40, LIST_H = 147, CURSOR_FRAMES = 40;

  void InitMode() override { InitEquipList(); }
  void UpdateMode() override { UpdateEquipList(); }
  void DrawMode(Graphics& g) override { DrawEquipList(g); }

  int FloorsNum() const { return apdat_->player_->GetRoomsNum(); }

  void InitEquipList() {
    numMaxViewW_ = 1;
    numMaxViewH_ = ROWS;
    ShowFloor(0);
  }

  void ShowFloor(int floor) {
    // Wraps at both ends: with three floors, right from page 2 asks for 3 and gets 0, and left
    // from page 0 asks for -1 and gets 2.
    page_ = Lib::Wrap(floor, 0, FloorsNum() - 1);
    const Room& room = *apdat_->player_->GetRoom(page_);
    pieces_ = room.GetEquipList().ToArray();
    desks_ = room.GetEquipsNum(ObjChip::OBJ_TYPE_DESK);
    numElements_ = numMaxElements_ = pieces_.Length();
  }

  void UpdateEquipList() {
    const int moved = ScrollList(ROW_H, 0);
    if (Check(moved, Canvas::KEY_RIGHT | Canvas::KEY_LEFT)) {
      ShowFloor(page_ + (Check(moved, Canvas::KEY_RIGHT) ? 1 : -1));
      // The old position may lie beyond the end of the new floor's list. With a single floor the
      // same list is loaded again, so the position can stay.
      if (FloorsNum() > 1) {
        cursorPos_.y = select_ = scrollValue_ = touchScroll_ = 0;
        touchScrollSpeed_ = touchScrollDecimal_ = 0;
      }
    }
    if (moved != 0) cursorWait_ = CURSOR_FRAMES;
    // Runs in the same update that sets the counter, so after a key press it already stands at 39
    // when the list is drawn.
    cursorWait_ = std::max(cursorWait_ - 1, 0);
    if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) Pop();
  }

  void DrawEquipList(Graphics& g) {
    AppData::DrawWindow(g, AppData::WINDOW_TYPE_MENU, 224, 196);
    AppData::DrawInfoBar(g, -3, -3, 230, 39);
    std::string numbers = std::to_string(page_ + 1);
    // The text takes its values by position from one tab-separated string. Floor 1 of 3 with 16
    // pieces, 4 of them desks, gives 1, 3, 1, 12, 4.
    for (const int number : {FloorsNum(), page_ + 1, pieces_.Length() - desks_, desks_})
      numbers += "\t" + std::to_string(number);
    DrawShopTitle(g, LT("家具の一覧 <0>/<1>階\n<2>F 家具 <3>個 机 <4>個", numbers));
    if (FloorsNum() > 1) AppData::DrawWindowLRArrow(g, 110, 5, 190);
    AppData::DrawBox(g, RESCOM_SEB_STAFF_PARAM_CONNER, 3, 38, 210, 153, true);
    AppData::DrawScrollBar(g, 216, 38, 5, 153, GetLinesNum(), ROWS, scrollValue_, scrollBarAlpha_);
    AddScrollListAreaTouch(g, 8, LIST_Y, 202, LIST_H);

    const ClipGuard clip(g, 0, LIST_Y, 224, LIST_H + 2);
    // One row more on either side covers rows that are partly scrolled in: scrollValue_ 5 draws
    // rows 4 to 14, as far as the list reaches.
    for (int row = std::max(scrollValue_ - 1, 0); row < std::min(scrollValue_ + ROWS + 1, numElements_); ++row) {
      // touchScroll_ turns negative as the list moves up: at -80, row 5 sits at 45 + 80 - 80 = 45,
      // the top place.
      const int y = 45 + row * ROW_H + touchScroll_;
      DrawPiece(g, *pieces_[row], y);
      AddScrollListTouch(g, 11, y, 202, ROW_H, LIST_Y, LIST_H, row);
    }
    if (cursorWait_ > 0 && !pieces_.empty()) DrawCursorRect(g, 7, 41 + select_ * ROW_H + touchScroll_, 204, 18);
  }

  static void DrawPiece(Graphics& g, const FurnitureData& piece, int y) {
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawText(piece.name_, 11, y, 76);
    g.SetColor(AppData::DEF_COLOR_PALE_BLUE2);
    g.DrawText(piece.GetTargetName(), 88, y, 76, Graphics::ANCHOR_CENTER);
    piece.DrawParamIcon(g, 166, y - 1);
    AppData::DrawNumImage(g, "+", RESCOM_SEB_NUM_YELLOW_2, 178, y + 1, Graphics::ANCHOR_LEFT);
    AppData::DrawNumImage(g, piece.paramValue_, RESCOM_SEB_NUM_YELLOW_2, 207, y + 1, Graphics::ANCHOR_RIGHT);
  }

  Array<FurnitureData*> pieces_;
  int desks_ = 0;
  int cursorWait_ = 0;  // frames for which the cursor still shows
};

Ref<SubForm> NewSubFormEquipList() { return New<SubFormEquipList>(); }
