/*
 * Shows the upgrades in a scrolling grid, with a panel below for the one under the cursor. The
 * start fills upgrades_ from the master table, and its index is shared by the cursor, the cells
 * and the touch areas. The inherited scrolling code moves the cursor and the grid; the update then
 * marks the selected entry as seen and handles the keys. A choice leads to the level-up screen, to
 * the world map or to a message at the highest level.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ManagementData.h"
#include "game/data/tables/events/EventIds.h"
#include "game/model/company/Player.h"
#include "game/subforms/Screen.h"
#include "game/subforms/management/ManagementBox.h"
#include "game/subforms/widgets/MenuEntries.h"
#include "resources/ResCom.h"

/// The grid of the company's upgrades. One entry leads to the world map.
class SubFormManagementList final : public SubForm {
 public:
  SubFormManagementList() : SubForm(TYPE_MANAGEMENT_LIST) {}

 private:
  static constexpr int LEFT = Graphics::ANCHOR_LEFT, RIGHT = Graphics::ANCHOR_RIGHT;
  static constexpr int MIDDLE = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
  static constexpr int WINDOW_W = 224, BAR_W = 230, BAR_H = 39, PANEL_Y = 158;
  static constexpr int COLUMNS = 5, ROWS = 3, GAP = 4, GRID_X = 21, GRID_Y = 44, GRID_W = 181, GRID_H = 104;

  void InitMode() override { InitManagementList(); }
  void UpdateMode() override { UpdateManagementList(); }
  void DrawMode(Graphics& g) override { DrawManagementList(g); }

  static bool IsOverseas(const ManagementData& upgrade) { return upgrade.Check(ManagementData::FLAG_OVERSEAS); }
  static int CellX(int index) { return GRID_X + (MANAGEMENT_BOX_W + GAP) * (index % COLUMNS); }
  // Index 7 is column 2 of row 1: x is 21 + 37 * 2 = 95 and y, unscrolled, 44 + 36 = 80.
  // touchScroll_ moves the whole grid.
  int CellY(int index) const { return GRID_Y + (MANAGEMENT_BOX_H + GAP) * (index / COLUMNS) + touchScroll_; }
  /// Null when the cursor is on a locked one.
  ManagementData* GetSelected() const {
    return Lib::CheckLength(upgrades_, select_) && upgrades_[select_]->IsUnlocked() ? upgrades_[select_] : nullptr;
  }

  void InitManagementList() {
    // Keeps a repeated start from listing the upgrades twice.
    upgrades_.clear();
    for (ManagementData* upgrade : dataMan_->managementData_) {
      // Ordinary upgrades are listed even when locked, with a lock; an overseas entry stays out
      // until it is unlocked.
      if (!IsOverseas(*upgrade) || upgrade->IsUnlocked()) upgrades_.push_back(upgrade);
    }
    numMaxViewW_ = COLUMNS;
    numMaxViewH_ = ROWS;
    numElements_ = numMaxElements_ = upgrades_.Length();
    StartEvent(EventIds::EV_FIRST_MANAGEMENT_LV_UP_SELECT);
  }

  void UpdateManagementList() {
    CommonSeb(RESCOM_SEB_FINGER).Frame();
    ScrollList(MANAGEMENT_BOX_H, GAP);
    ManagementData* selected = GetSelected();
    // Only notes that the entry was seen. new_ itself is cleared in Leave(), so the NEW sign
    // remains while the list is in use.
    if (selected) selected->newDelete_ = true;
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      if (selected) Open(*selected);
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Leave();
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_FAN)) {
      Push(CreateSubForm(TYPE_FAN_LIST));
    } else {
      CommonSeb(RESCOM_SEB_NEW).Frame();
    }
  }

  void Open(ManagementData& upgrade) {
    if (IsOverseas(upgrade)) {
      formMan_->Push(CreateSubForm(TYPE_WORLD_MAP));
      return;
    }
    if (upgrade.IsLvMax()) {
      Push(LT("最大レベルに達しています。"));
    } else {
      // The level-up screen uses the second argument as an index into the master table. The place
      // in upgrades_ wouldn't do, as it shifts when an overseas entry is left out. This relies on
      // id_ being equal to the table index.
      Push(CreateManagementLvUp(&upgrade, upgrade.id_));
    }
  }

  void Leave() {
    // Entries that the cursor never reached keep their NEW sign for the next visit.
    for (ManagementData* upgrade : upgrades_) {
      if (upgrade->newDelete_) upgrade->new_ = false;
    }
    apdat_->player_->NoteMenuLeft(Player::MENU_MANAGEMENT_LV_UP);
    Pop();
  }

  void DrawManagementList(Graphics& g) {
    AppData::DrawWindow(g, AppData::WINDOW_TYPE_MENU, WINDOW_W, 196);
    AppData::DrawMiniStatus(g, WINDOW_W);
    DrawBar(g, -3, LT("経営のレベルアップ"));
    AppData::DrawScrollBar(g, 211, 39, 5, 115, GetLinesNum(), ROWS, scrollValue_, scrollBarAlpha_);
    DrawGrid(g);
    if (const ManagementData* selected = GetSelected()) {
      DrawDetails(g, *selected);
    } else {
      DrawBar(g, PANEL_Y, LT(UNKNOWN_MENU_STR));
    }
  }

  static void DrawBar(Graphics& g, int y, std::string_view text) {
    AppData::DrawInfoBar(g, -3, y, BAR_W, BAR_H);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    Lib::DrawString2(g, text, -3, y, BAR_W, BAR_H, MIDDLE, 5);
  }

  void DrawGrid(Graphics& g) {
    // The clip is 3 pixels taller than the grid at top and bottom, which leaves room for the
    // cursor frame that starts 2 pixels outside a cell.
    const ClipGuard clip(g, 0, 41, WINDOW_W, 110);
    AddScrollListAreaTouch(g, GRID_X, GRID_Y, GRID_W, GRID_H);
    // Covers one row more than the visible ones on either side, for rows partly in view while
    // scrolling. With scrollValue_ 2 the loop runs from index 5 up to 29, or to the last upgrade
    // if that comes first.
    const int end = std::min((scrollValue_ + ROWS + 1) * COLUMNS, upgrades_.Length());
    for (int index = std::max(scrollValue_ - 1, 0) * COLUMNS; index < end; ++index) {
      DrawCell(g, CellX(index), CellY(index), *upgrades_[index], index == select_);
      AddScrollListTouch(g, CellX(index), CellY(index), MANAGEMENT_BOX_W, MANAGEMENT_BOX_H, GRID_Y, GRID_H, index);
    }
    // Drawn after all the cells, or the neighbours would cover its edges.
    DrawCursorRect(g, CellX(select_) - 2, CellY(select_) - 2, MANAGEMENT_BOX_W + 3, MANAGEMENT_BOX_H + 3);
  }

  void DrawCell(Graphics& g, int x, int y, const ManagementData& upgrade, bool isSelected) {
    DrawManagementBox(g, upgrade, x, y, isSelected);
    if (!upgrade.IsUnlocked()) {
      // A locked cell tells the rank it needs only under the cursor, and gets no level, shade or
      // NEW sign.
      if (isSelected) DrawUnlockRank(g, x, y, upgrade.unlockRank_);
      return;
    }
    if (!IsOverseas(upgrade)) DrawManagementLevel(g, upgrade, x, y);
    // The shade means that money or items are short. The entry can still be opened, and the
    // level-up screen then says what is lacking.
    if (!apdat_->player_->CheckMoney(upgrade.GetCost()) || !upgrade.CheckTermRequireItem()) {
      Lib::FillRectAlpha(g, x, y, MANAGEMENT_BOX_W, MANAGEMENT_BOX_H);
    }
    if (upgrade.new_) CommonSeb(RESCOM_SEB_NEW).Draw(g, x, y);
  }

  void DrawUnlockRank(Graphics& g, int x, int y, int rank) {
    Seb& label = CommonSeb(RESCOM_SEB_RANK);
    // Half the joint width centres label and number as a pair. With widths of 20 and 8, half is
    // 14: the label takes x + 2 to x + 22 and the number x + 24 to x + 32.
    const int half = (label.GetSprite(0, 0).W + AppData::NumImageWidth(rank, RESCOM_SEB_NUM_YELLOW_2)) / 2;
    label.Draw(g, x + 16 - half, y + 21);
    AppData::DrawNumImage(g, rank, RESCOM_SEB_NUM_YELLOW_2, x + 18 + half, y + 20, RIGHT);
  }

  void DrawDetails(Graphics& g, const ManagementData& upgrade) {
    constexpr int LINE_Y = 165, WHITE = AppData::DEF_COLOR_WHITE;
    AppData::DrawInfoBar(g, -3, PANEL_Y, BAR_W, BAR_H);
    g.DrawString(upgrade.name_, 6, LINE_Y, LEFT, WHITE);
    if (!IsOverseas(upgrade)) {
      const std::string level = upgrade.IsLvMax() ? "MAX" : std::to_string(upgrade.lv_);
      // The name starts at 6, so adding 19 to its width leaves a gap of 13 before the level.
      g.DrawString(LT("Lv <0>", level), g.StringWidth(upgrade.name_) + 19, LINE_Y, LEFT, WHITE);
    }
    if (!IsOverseas(upgrade) && !upgrade.IsLvMax()) {
      const int priceWidth = AppData::DrawPrice(g, upgrade.GetCost(), 221, LINE_Y, RIGHT);
      // The price ends at 221 and priceWidth is its width, so the coin ends 3 pixels to its left.
      CommonSeb(RESCOM_SEB_ROLL_MONEY).DrawAnchor(g, 218 - priceWidth, LINE_Y - 2, RIGHT);
    }
    g.DrawString(upgrade.explain_, WINDOW_W / 2, 181, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_PALE_BLUE2);
  }

  Array<ManagementData*> upgrades_;
};

Ref<SubForm> NewSubFormManagementList() { return New<SubFormManagementList>(); }
