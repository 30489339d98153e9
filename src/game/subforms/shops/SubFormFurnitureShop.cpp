/*
 * Offers furniture in tabs and turns the player's choice into a mode of the office. Each init
 * builds one page of entries per category, where numbers from 0 up are rows of the furniture table
 * and negative ones are commands. Choosing an entry sets the game form's state and removes the sub
 * forms; for furniture, the money is checked first and the piece is left in a static field.
 * Drawing the grid also records which pieces have been shown, and Leave uses that to end their
 * time as new.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/events/TalkData.h"
#include "game/model/company/Player.h"
#include "game/play/office/GameForm.h"
#include "game/subforms/PagedSubForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/shops/ShopParts.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResCom.h"
#include "resources/ResGame.h"

/// The furniture shop. A choice hands over to the office, which brings this screen back afterwards.
class SubFormFurnitureShop final : public PagedSubForm {
 public:
  SubFormFurnitureShop() : PagedSubForm(TYPE_FURNITURE_SHOP) {}

 private:
  static constexpr int TABS_NUM = 5, COLUMNS = 4, ROWS = 2, CELL_W = 50, CELL_H = 48, PITCH_X = 53, PITCH_Y = 51;
  // Two cells and the gap between them: 2 * 51 - 3 = 99, without the gap below the last row.
  static constexpr int GRID_X = 5, GRID_Y = 63, GRID_H = ROWS * PITCH_Y - 3;
  // The position is the category number, which AddPage compares with category_ and which also
  // picks the page.
  static constexpr std::string_view FURNITURE_SHOP_TAB_STR[TABS_NUM]{"ﾃﾞｽｸ", "収納", "ﾊｲﾃｸ", "環境", "ｵｽｽﾒ"};

  void InitMode() override { InitFurnitureShop(); }
  void UpdateMode() override { UpdateFurnitureShop(); }
  void DrawMode(Graphics& g) override { DrawFurnitureShop(g); }

  /// Null for a command.
  FurnitureData* FurnitureOf(int entry) const { return entry >= 0 ? dataMan_->furnitureData_[entry] : nullptr; }
  // Empty when the cursor stands on no entry, as on an empty page or past the end of a part-filled
  // row: with 6 entries, places 6 and 7 of the second row hold nothing. Callers must check this
  // before using the entry.
  std::optional<int> SelectedEntry() const {
    if (!Lib::CheckLength(doubleIntAry_[page_], select_)) return std::nullopt;
    return doubleIntAry_[page_][select_];
  }

  void InitFurnitureShop() {
    numMaxViewW_ = COLUMNS;
    numMaxViewH_ = ROWS;
    numMaxPages_ = TABS_NUM;
    // Pages are appended, so a second init would otherwise add five more behind the old ones.
    // Building them anew also asks CheckTerms again after each return from the office.
    doubleIntAry_.clear();
    for (int category = 0; category < TABS_NUM; ++category) AddPage(category);
    numElements_ = numMaxElements_ = doubleIntAry_[page_].Length();
    // On the return from the office the cursor is where it was, but the list's offset has been reset.
    scrollValue_ = std::max(cursorPos_.y - ROWS + 1, 0);
    // With the cursor in row 4, scrollValue_ becomes 4 - 2 + 1 = 3 and the offset -153, which puts
    // that row on the lower of the two visible lines.
    touchScroll_ = -scrollValue_ * PITCH_Y;
    // The flag outlives a repeated init, so the greeting is not played again on the way back from
    // the office.
    if (!std::exchange(hasGreeted_, true)) StartEvent(EventIds::EV_FURNITURE_SHOP_SELECT);
  }

  /// Its entries are rows of the furniture table; the desks have the commands before them.
  void AddPage(int category) {
    Array<int> entries;
    hasNew_[category] = false;
    for (const FurnitureData* furniture : dataMan_->furnitureData_) {
      if (furniture->category_ != category || !furniture->CheckTerms()) continue;
      // FurnitureOf uses this id as an index into the table, so the ids have to match the
      // positions there.
      entries.push_back(furniture->id_);
      if (furniture->IsNew()) hasNew_[category] = true;
    }
    // Equal base prices keep their table order. The sort must come before the commands are
    // inserted, because FurnitureOf gives null for those and the price lookup would go through it.
    std::ranges::stable_sort(entries, {}, [this](int entry) { return FurnitureOf(entry)->GetBasePrice(); });
    if (category == FurnitureData::CATEGORY_DESK)
      entries.insert(entries.begin(), {AppData::FURNITURE_COMMAND_DESTROY, AppData::FURNITURE_COMMAND_REPLACEMENT});
    doubleIntAry_.push_back(std::move(entries));
  }

  void UpdateFurnitureShop() {
    CommonSeb(RESCOM_SEB_FINGER).Frame();
    // The two arguments add up to the row pitch, 48 + 3 = 51. Any movement has all forms drawn
    // again.
    if (UpdateScrollPageList(CELL_H, PITCH_Y - CELL_H) != 0) formMan_->DrawAllForms();
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      // Pressing select on a place without an entry does nothing.
      if (const std::optional<int> entry = SelectedEntry()) Choose(*entry);
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Leave();
    } else {
      CommonSeb(RESCOM_SEB_NEW).Frame();
    }
  }

  void Choose(int entry) {
    // Commands are dealt with first because everything after them needs a real piece from
    // FurnitureOf.
    if (entry == AppData::FURNITURE_COMMAND_REPLACEMENT)
      return HandOver(GameForm::STATE_REPLACE, GameForm::FLAG_SOFT_COMPLETE);
    if (entry == AppData::FURNITURE_COMMAND_DESTROY) return HandOver(GameForm::STATE_DESTROY, 0);
    FurnitureData::selectFurnitureData_ = FurnitureOf(entry);
    const std::int64_t price = FurnitureOf(entry)->GetPrice();
    // Too little money starts an event and leaves the shop open, without touching the office
    // state.
    if (!apdat_->player_->CheckMoney(price)) return StartEventNoMoney(price);
    HandOver(GameForm::STATE_INSTALL, GameForm::FLAG_SOFT_COMPLETE);
  }

  void HandOver(int state, int flag) {
    apdat_->frmGame_->ChangeState(state, flag);
    // Comes last because it takes this screen away together with the others.
    apdat_->RemoveAllSubForms(true);
  }

  void Leave() {
    StartEvent(EventIds::EV_FURNITURE_SHOP_CLOSE);
    for (FurnitureData* furniture : dataMan_->furnitureData_) {
      // newDelete_ is set by DrawGrid, so pieces on a tab that was never opened stay new. HandOver
      // does not pass through here, and a trip to the office therefore ends no marks.
      if (furniture->newDelete_) furniture->new_ = false;
    }
    Pop();
  }

  void DrawFurnitureShop(Graphics& g) {
    const std::optional<int> entry = SelectedEntry();
    // Null both for an empty place and for a command. A command still gets its info bar below, but
    // no count of placed pieces.
    const FurnitureData* furniture = entry ? FurnitureOf(*entry) : nullptr;
    DrawShopWindow(g, 201, AppData::INFO_BAR_COLOR_GREEN, -9);
    DrawGreeting(g, furniture);
    for (int tab = 0; tab < TABS_NUM; ++tab) DrawTab(g, tab);
    DrawPageArrows(g, 1, 218, 43);
    DrawGrid(g);

    AppData::DrawInfoBar(g, -3, 163, 230, 39, AppData::INFO_BAR_COLOR_GREEN);
    if (entry) AppData::DrawFurnitureInfo(g, -3, 163, 230, *entry, false);
    if (furniture) DrawPlacedCount(g, apdat_->player_->GetFurnituresNum(FurnitureOf(*entry)));
  }

  static void DrawGreeting(Graphics& g, const FurnitureData* furniture) {
    DrawTalkChara(g, 21, 26, TalkData::TYPE_MORBAS, 0, Graphics::FLIP_HORIZONTAL);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    g.DrawString(LT("オフィス家具工務店です"), 112, 3, Graphics::ANCHOR_CENTER);
    // The second line is for goods sold for a limited time only; commands and empty places stop
    // here as well.
    if (!furniture || !furniture->IsTimeLimited()) return;
    const std::string term = LT(AppData::DATE_TERM_STRS.at(furniture->terms_[FurnitureData::TERM_DATE]));
    g.DrawString2(LT("ｺﾁﾗ<co=fe5756><0>限定</co>の商品です", term), 112, 19, Graphics::ANCHOR_CENTER);
  }

  void DrawTab(Graphics& g, int tab) const {
    constexpr int Y = 37, W = 44, H = 23;
    const int x = 2 + W * tab;
    const bool isOpen = tab == page_;
    const std::string caption = LT(FURNITURE_SHOP_TAB_STR[tab]);
    apdat_->resCom_->DrawSeb(g, x, Y, RESCOM_SEB_FURNITURE_TAB, isOpen ? 0 : 1);
    g.SetColor(isOpen ? AppData::DEF_COLOR_DARK_BROWN : AppData::DEF_COLOR_WHITE);
    g.DrawText(caption, x + 3, Y + H / 2, W - 6, SHOP_TEXT_CENTERED);

    // An empty tab is covered and gets no touch area, so a tap cannot open it.
    if (doubleIntAry_[tab].empty()) return Lib::FillRectAlpha(g, x, Y, W, H);
    GameView::AddTouch(g, GameView::ID_OVER, x, Y, W, H, GameView::VALUE_PAGE | tab,
                       TouchOption::Create().Margin(0, 0, 30, 0));
    if (hasNew_[tab]) CommonSeb(RESCOM_SEB_NEW).Draw(g, x + 12, Y - 4);
  }

  int CellX(int index) const { return GRID_X + index % COLUMNS * PITCH_X; }
  // Cells fill row by row. Index 9 is column 1, row 2, so x is 5 + 53 = 58, and with touchScroll_
  // at -51 y is 63 - 51 + 102 = 114.
  int CellY(int index) const { return GRID_Y + touchScroll_ + index / COLUMNS * PITCH_Y; }

  void DrawGrid(Graphics& g) {
    const Array<int>& entries = doubleIntAry_[page_];
    AppData::DrawScrollBar(g, 216, GRID_Y, 5, GRID_H, GetLinesNum(), ROWS, scrollValue_, scrollBarAlpha_);
    AddScrollListAreaTouch(g, GRID_X, GRID_Y, COLUMNS * PITCH_X, GRID_H);

    const ClipGuard clip(g, 0, GRID_Y - 3, 224, GRID_H + 6);
    // Covers one row beyond the visible two on each side, for cells that are partly scrolled in.
    // scrollValue_ 3 runs from index 8 up to 24, or to the end of a shorter list.
    const int end = std::min((scrollValue_ + ROWS + 1) * COLUMNS, entries.Length());
    for (int index = std::max(scrollValue_ - 1, 0) * COLUMNS; index < end; ++index) {
      const int x = CellX(index), y = CellY(index);
      apdat_->resCom_->DrawSeb(g, x, y, RESCOM_SEB_FURNITURE_BOX, index == select_ ? 1 : 0);
      DrawPicture(g, entries[index], x, y);
      if (FurnitureData* furniture = FurnitureOf(entries[index])) {
        // Drawing changes the data here: this is the record that Leave reads.
        furniture->newDelete_ = true;
        DrawMarks(g, *furniture, x, y);
      }
      AddScrollListTouch(g, x, y, CELL_W, CELL_H, GRID_Y, GRID_H, index,
                         TouchOption::FLAG_THROUGH | TouchOption::FLAG_MARKER);
    }
    if (SelectedEntry()) DrawCursorRect(g, CellX(select_) - 1, CellY(select_) - 1, CELL_W + 1, CELL_H + 1);
  }

  void DrawPicture(Graphics& g, int entry, int x, int y) const {
    // Keeps large pictures 2 pixels inside the cell, so they do not cover its border.
    const ClipGuard clip(g, x + 2, y + 2, CELL_W - 4, CELL_H - 4);
    if (entry == AppData::FURNITURE_COMMAND_REPLACEMENT)
      return apdat_->resCom_->DrawSeb(g, x + 3, y + 22, RESCOM_SEB_REPLACEMENT);
    if (entry == AppData::FURNITURE_COMMAND_DESTROY)
      return apdat_->resGame_->DrawSeb(g, x + 5, y + 16, RESGAME_SEB_FRAME);
    FurnitureOf(entry)->Draw(g, x, y);
  }

  void DrawMarks(Graphics& g, const FurnitureData& furniture, int x, int y) const {
    ResourceManager& common = *apdat_->resCom_;
    const auto drawRaise = [&](int value, int label, int labelX) {
      if (value < 1) return;
      common.DrawSeb(g, labelX, y + 37, label);
      AppData::DrawNumImage(g, "+" + std::to_string(value), RESCOM_SEB_NUM_BLUE, x + 47, y + 36,
                            Graphics::ANCHOR_RIGHT);
    };
    // Goes first so that only the picture is shaded, and the values and marks drawn afterwards
    // stay clear.
    if (!apdat_->player_->CheckMoney(furniture.GetPrice())) Lib::FillRectAlpha(g, x + 1, y + 1, CELL_W - 2, CELL_H - 2);
    drawRaise(furniture.costMaxUpValue_, RESCOM_SEB_COST, x + 4);
    drawRaise(furniture.stockMaxUpValue_, RESCOM_SEB_STOCK, x + 2);
    if (furniture.IsTimeLimited()) common.DrawSeb(g, x - 1, y - 1, RESCOM_SEB_TIME_LIMIT);
    if (furniture.IsNew()) common.DrawSebAnchor(g, x + CELL_W, y + 2, RESCOM_SEB_NEW, Graphics::ANCHOR_RIGHT);
  }

  static void DrawPlacedCount(Graphics& g, int count) {
    constexpr int Y = 212, GAP = 4;
    const std::string before = LT("社内に"), after = LT("個設置");
    const int beforeW = g.StringWidth(before) + GAP, countW = AppData::NumImageWidth(count, RESCOM_SEB_NUM4) + GAP;
    // Centres three parts on x 112. Widths of 44, 14 and 30, the first two with their gap, give x
    // = 112 - 44 = 68, the number at 112 and the last word at 126.
    const int x = 112 - (beforeW + countW + g.StringWidth(after)) / 2;
    DrawBottomTextBox(g, 202, 224);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    g.DrawString(before, x, Y, Graphics::ANCHOR_MIDDLE);
    g.DrawString(after, x + beforeW + countW, Y, Graphics::ANCHOR_MIDDLE);
    AppData::DrawNumImage(g, count, RESCOM_SEB_NUM4, x + beforeW, Y - 5, Graphics::ANCHOR_LEFT);
  }

  // Filled by AddPage for each category and read by DrawTab, so a tab can show its mark without
  // being open.
  std::array<bool, TABS_NUM> hasNew_{};
  bool hasGreeted_ = false;
};

Ref<SubForm> NewSubFormFurnitureShop() { return New<SubFormFurnitureShop>(); }
