/*
 * Lets the player pick items for a member, keeps a running bill, and on confirmation pays and
 * hands the items to the throw scene. A press goes through Toggle, which checks it, to Mark, which
 * changes the selection and the totals together. Confirm then opens a dialog, and a later update
 * picks up the answer and calls PayAndThrow. Until that point neither money nor stock is touched,
 * so backing out needs no undoing.
 */
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "game/subforms/staff/SubFormStaffStatus.h"
#include "game/subforms/training/Bills.h"
#include "game/subforms/widgets/Arrows.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/PowerUps.h"
#include "game/subforms/widgets/StaffCards.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"

/// The choice of up to five items for a member; without FLAG_SELECTABLE it only shows the item box.
class SubFormPowerUpItemList final : public SubForm {
 public:
  SubFormPowerUpItemList(int flag, Ref<Staff> staff)
      : SubForm(TYPE_POWER_UP_ITEM_LIST), isPowerUp_(Check(flag, FLAG_SELECTABLE)), staff_(std::move(staff)) {}

 private:
  /// One piece of an item.
  struct Cell {
    // Cells of the same item share this pointer, so the selection belongs to the cell and not to
    // the item.
    ItemData* item;
    bool isSelected = false;
  };
  enum Order : int { ORDER_COST, ORDER_RANK, ORDER_EXP };
  static constexpr int SELECTION_MAX = 5;
  static constexpr int DIALOG_THROW = 98, DIALOG_USELESS = 99;
  static constexpr int DECIDE = 1;  // as `select2_`
  static constexpr int COUNT_FRAMES = 5;
  static constexpr int COLUMNS = 5, VISIBLE_ROWS = 3, PITCH = 37, BOX_W = 33, BOX_H = 32, GRID_X = 21, GRID_Y = 44;
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

  void InitMode() override { InitPowerUpItemList(); }
  void UpdateMode() override { UpdatePowerUpItemList(); }
  void DrawMode(Graphics& g) override { DrawPowerUpItemList(g); }

  // Reads staff_ unchecked, although InitPowerUpItemList allows for a missing member, so call it
  // only where there is one.
  int CostOf(const ItemData* item) const { return item->GetPowerUpCost(staff_->level_); }
  // Zero at the last job level, so the total stays at 0 there while DrawDetails still shows the
  // item's own experience.
  int GainOf(const ItemData* item) const { return staff_->IsJobLvMax() ? 0 : item->GetExp(skill_); }
  bool CanPay(int amount) const { return apdat_->player_->CheckMoney(amount); }
  // A selected piece is in totalCost_ already and is never dimmed. With 1000 in hand and 800
  // selected, an unselected item for 300 would make 1100 and counts as unaffordable.
  bool IsUnaffordable(const Cell& cell) const { return !cell.isSelected && !CanPay(totalCost_ + CostOf(cell.item)); }

  Array<ItemData*> GetSelectedItem() const {
    Array<ItemData*> items;
    for (const Cell& cell : cells_) {
      if (cell.isSelected) items.push_back(cell.item);
    }
    return items;
  }
  int GetSelectedItemNum() const { return static_cast<int>(std::ranges::count_if(cells_, &Cell::isSelected)); }

  // A slot counts only while its item has not been thrown yet. If two slots ask for the same item,
  // one open slot is enough.
  bool IsNeededToEvolve(const ItemData* item) const {
    if (staff_->GetRemaingEvolveCount() < 1) return false;
    for (int slot = 0; slot < Staff::EVOLUTION_ITEMS_NUM; ++slot) {
      if (staff_->GetEvolutionItemDataId(slot) == item->id_ && !staff_->IsEvolutionItemThrown(slot)) return true;
    }
    return false;
  }

  void InitPowerUpItemList() {
    cells_.clear();
    // Adds one cell for each piece held: an item with a `num_` of 3 fills three cells, one with 0
    // none.
    for (ItemData* item : GetItemList(ITEM_LIST_TYPE_HAVE)) cells_.insert(cells_.end(), item->num_, Cell{item});
    numMaxViewW_ = COLUMNS;
    numMaxViewH_ = VISIBLE_ROWS;
    numElements_ = numMaxElements_ = cells_.Length();
    totalCost_ = totalExp_ = countedFrom_ = 0;
    // Starts at the end of the count, so that DrawTotals does not run the experience up when the
    // screen opens.
    countFrame_ = COUNT_FRAMES;
    untilActiveHide_ = false;  // it shows behind the talk that explains it
    // Without a member or a booster skill_ stays null, and GetExp is called with that null.
    const Ref<Staff> booster = staff_ ? FindPowerUpBoost(staff_->room_) : nullptr;
    skill_ = booster ? booster->GetSkill() : nullptr;
    if (!isPowerUp_) return SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_MODORU);

    SortItemList(apdat_->save_->ints[AppData::SAVEI_ITEM_LIST_SORT_ORDER]);
    StartEvent(EventIds::EV_FIRST_POWER_UP_SELECT);
  }

  void SortItemList(int order) {
    // Cost sorts upward; rank and experience are negated to sort downward. An unknown order gives
    // every cell the key 0, and the stable sort then leaves the list as it was. The marks move
    // with their cells, but the cursor keeps its index.
    std::ranges::stable_sort(cells_, {}, [&](const Cell& cell) {
      if (order == ORDER_COST) return CostOf(cell.item);
      if (order == ORDER_RANK) return -cell.item->rank_;
      return order == ORDER_EXP ? -cell.item->GetExp(skill_) : 0;
    });
  }

  void UpdatePowerUpItemList() {
    CommonSeb(RESCOM_SEB_FINGER).Frame();
    if (const std::optional<int> order = TakeSortOrder()) SortItemList(*order);
    // Taking the dialog out of `dialog_` makes its answer count once. Any answer but YES drops it,
    // and the update goes on as usual. The warning's YES marks the cell under the cursor, which
    // relies on the cursor still being where it was when Toggle asked.
    if (const Ref<SubForm> dialog = std::exchange(dialog_, nullptr); dialog && dialog->GetResult() == AppData::YES) {
      return dialog->dialogId_ == DIALOG_THROW ? PayAndThrow() : Mark(cells_[select_], true);
    }

    if (isPowerUp_) {
      ScrollListAndButton(BOX_H, PITCH - BOX_H);
    } else {
      ScrollList(BOX_H, PITCH - BOX_H);
    }
    countFrame_ = std::min(countFrame_ + 1, COUNT_FRAMES);
    const bool isPressed = canvas_->CheckKeyPulse(Canvas::KEY_SELECT);
    if (isPressed && !isOnButton_) {
      // The bounds check matters for an empty list, where the cursor has no cell to point at.
      if (isPowerUp_ && select_ < cells_.Length()) Toggle(cells_[select_]);
    } else if (isPressed || std::exchange(select2_, 0) == DECIDE) {
      if (GetSelectedItemNum() > 0) Confirm();
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_SORT)) {
      form_ = CreateSortMenu(SORT_MEUE_TYPE_ITEM);
      Push(form_);
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    }
  }

  /// Null when the item does more for the member than the selected ones do already.
  const char* WhyUseless(const ItemData& item) const {
    const bool lowersCost = item.effectType_ == ItemData::EFFECT_TYPE_COST_DOWN;
    if (!lowersCost && item.effectType_ != ItemData::EFFECT_TYPE_EVOLUTION_NUM_UP) return nullptr;
    // What the member can still use. A cost of 3 can fall by 2, down to 1, so need is 2. One
    // selected item with a value of 1 leaves room for another; once the selected values reach 2, a
    // further item gets the warning.
    const int need = lowersCost ? staff_->GetCost() - 1 : staff_->GetMissingEvolveCount();
    if (need < 1) {
      return lowersCost ? "ｺｽﾄ1のｽﾀｯﾌには\n効果がありませんが\nよろしいですか?"
                        : "進化の回数は\nもう足りていますが\nよろしいですか?";
    }
    // Only items with the same effect add up. When a selected piece is being taken back, its own
    // value is in this sum too, which has no effect because Toggle ignores the warning in that
    // case.
    int selected = 0;
    for (const ItemData* other : GetSelectedItem()) {
      if (other->effectType_ == item.effectType_) selected += other->effectValue_;
    }
    return selected < need ? nullptr : "これは選んだぶんで\nもう足りていますが\nよろしいですか?";
  }

  void Toggle(Cell& cell) {
    // A new piece must be payable together with the rest: 500 selected plus a cost of 200 asks for
    // 700. A selected piece is part of the total already, so only its own cost is looked at.
    const int needed = CostOf(cell.item) + (cell.isSelected ? 0 : totalCost_);
    if (!CanPay(needed)) return StartEventNoMoney(needed);
    // Reached when the player has declined the dialog that Mark opens at the fifth piece and then
    // presses a sixth.
    if (!cell.isSelected && GetSelectedItemNum() >= SELECTION_MAX) {
      Push(LT("アイテムは\n５つまで選ぶことができます"));
      return;
    }
    StartEvent(EventIds::EV_FIRST_POWER_UP_ITEM_SELECT);
    const char* const warning = WhyUseless(*cell.item);
    // Taking a piece back needs no question; only adding one can raise the warning.
    if (cell.isSelected || !warning) return Mark(cell, !cell.isSelected);
    Push(LT(warning), LT("はい\tいいえ"), AppData::NO);
    dialog_->dialogId_ = DIALOG_USELESS;
  }

  // The one place where a mark and the totals change, and it must be called only to flip the
  // state: marking a selected cell again would add its cost and experience twice.
  void Mark(Cell& cell, bool isSelected) {
    const int sign = isSelected ? 1 : -1;
    cell.isSelected = isSelected;
    // Has to come before the new total is worked out, since the shown number runs from the old
    // total to the new one.
    countedFrom_ = totalExp_;
    countFrame_ = 0;
    totalCost_ += sign * CostOf(cell.item);
    totalExp_ += sign * GainOf(cell.item);
    // Draws the new state before Confirm can put a dialog on top of it.
    formMan_->DrawAllForms();
    // Taking a piece back leaves four at most, so this fires only when the fifth is added.
    if (GetSelectedItemNum() == SELECTION_MAX) Confirm();
  }

  void Confirm() {
    // Ends the count-up, so the full experience shows behind the dialog.
    countFrame_ = COUNT_FRAMES;
    const Array<ItemData*> items = GetSelectedItem();
    // A single precious item is enough for the attention dialog, which then takes the place of the
    // skill dialog.
    if (std::ranges::any_of(items, [](const ItemData* item) { return item->rank_ >= ItemData::PRECIOUS_RANK; })) {
      dialog_ = CreateAttentionDialog(ATTENTION_DIALOG_TYPE_POWER_UP, LT("パワーアップ"),
                                      LT("<co=ff0000>☆３以上のアイテムが\n含まれています。\nよろしいですか？</co>"),
                                      items, totalCost_, totalExp_, staff_);
    } else {
      dialog_ = CreateSkillChangeDialog(items, totalCost_, totalExp_, staff_);
    }
    // The plain dialog is the fallback when the step before gave none. Whichever dialog it is gets
    // the same id, so a YES always leads to PayAndThrow.
    if (!dialog_) dialog_ = CreateItemThrowDialog(items, totalCost_, totalExp_);
    dialog_->dialogId_ = DIALOG_THROW;
    Push(dialog_);
  }

  void PayAndThrow() {
    // Paying comes first: if it fails, no item has been taken and the selection stands.
    if (!apdat_->player_->UseMoney(totalCost_)) return StartEventNoMoney(totalCost_);
    const Array<ItemData*> items = GetSelectedItem();
    // An item selected twice is in the list twice and so loses two pieces.
    for (ItemData* item : items) item->Sub(1);
    // staff_ and skill_ are still read after this, so the form must outlive its removal from the
    // stack.
    Pop();
    RemoveStatusScreens();
    Push(CreateItemThrow(staff_, items, skill_));
  }

  // The throw ends in a new one. An applicant still waits for the answer.
  void RemoveStatusScreens() const {
    for (const Ref<SubForm>& form : OnStack()) {
      const Ref<SubFormStaffStatus> status = RefCast<SubFormStaffStatus>(form);
      if (!status || status->IsHiring()) continue;
      formMan_->RemoveForm(status);
      Log::Info("スタッフステータス画面を削除");
    }
  }

  void DrawPowerUpItemList(Graphics& g) {
    AppData::DrawWindow(g, AppData::WINDOW_TYPE_MENU, 224, 196);
    DrawSelection(g);
    AppData::DrawMiniStatus(g, 224);
    AppData::DrawInfoBar(g, -3, -3, 230, 39);
    if (isPowerUp_) {
      DrawTotals(g);
      DrawReceiver(g);
      DrawFooter(g);
    } else {
      g.DrawString(LT("持ち物一覧"), 112, 16, CENTERED, AppData::DEF_COLOR_WHITE);
    }
    DrawGrid(g);
    DrawDetails(g);
  }

  void DrawSelection(Graphics& g) const {
    // Undoes the window's offset, so that the strip spans the whole view and not just the window.
    const int viewLeft = -g.GetOriginX();
    g.FillRect(viewLeft, -23, VIEW_W, 18, AppData::Rgb(150, 123, 91));
    g.FillRect(viewLeft, -21, VIEW_W, 14, AppData::Rgb(135, 96, 64));
    const Array<ItemData*> items = GetSelectedItem();
    for (int i = 0; i < items.Length(); ++i) {
      // Centers the row. The icons are 18 wide but 17 apart, so neighbours share a pixel. Three
      // icons start at -26, -9 and +8 from the middle, and the last one ends at +26.
      const int x = viewLeft + VIEW_W / 2 + i * 17 - (items.Length() * 17 + 1) / 2;
      items[i]->DrawScaledIcon(g, x, -23, 18, 18);
      DrawFitMark(g, items[i], {x + 9, -32}, {x + 4, -29});
    }
  }

  /// Tells that the evolution needs the item, or that the member likes it.
  void DrawFitMark(Graphics& g, const ItemData* item, Vector2D need, Vector2D heart) const {
    if (IsNeededToEvolve(item)) {
      apdat_->resCom_->DrawSebAnchor(g, need.x, need.y, RESCOM_SEB_JOIN_EXCLAMATION_MARK, Graphics::ANCHOR_CENTER);
    } else if (staff_->IsFavorite(item)) {
      DrawMiniHearts(g, 1, 1, heart.x, heart.y);
    }
  }

  void DrawTotals(Graphics& g) const {
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawString(LT("合計費用"), 80, 3);
    g.DrawString(LT("獲得EXP"), 83, 20);
    DrawCheckedBill(g, totalCost_, 221, 4);
    // Runs from the total before the last change to the present one within COUNT_FRAMES updates,
    // downward too when a piece is taken back.
    const int shownExp = Graph::Easing(countedFrom_, totalExp_, COUNT_FRAMES, countFrame_, 80);
    AppData::DrawNumImage(g, shownExp, RESCOM_SEB_NUM3, 221, 20, Graphics::ANCHOR_RIGHT);
  }

  void DrawReceiver(Graphics& g) const {
    g.FillRect(-1, -1, 76, 35, AppData::Rgb(255, 185, 107));
    g.FillRect(75, -1, 1, 35, AppData::Rgb(255, 250, 232));
    Staff::DrawStaff(g, 18, 34, RESHUMAN_SEB_WAIT_RIGHT, staff_->staffData_->id_, frame_);
    apdat_->resCom_->DrawSeb(g, 7, 7, RESCOM_SEB_ICON_PARAM, staff_->GetJobIcon());
    DrawStaffHp(g, *staff_, 75, 22);
    DrawStaffHpGauge(g, *staff_, 75, 30, AppData::GAUGE_FLAG_BORDER, Graphics::ANCHOR_RIGHT);
    if (const char* remark = Remark()) {
      g.SetColor(AppData::Rgb(44, 148, 255));
      AppData::DrawFukidashiStr(g, LT(remark), 34, 6 + frame_ / 10 % 2);
    }
  }

  /// Null: the member says nothing about the item under the cursor.
  const char* Remark() const {
    // The first remark that fits wins, and the last level hides all remarks about items. The check
    // for an empty list must stay ahead of the access through the cursor.
    if (staff_->IsJobLvMax()) return "Lv最大です。";
    if (cells_.empty()) return nullptr;
    const ItemData* item = cells_[select_].item;
    if (IsNeededToEvolve(item)) return "進化しちゃう?";
    if (staff_->IsFavorite(item, false)) return "大好物かも";
    return staff_->IsHobby(item) ? "趣味に合う" : nullptr;
  }

  Vector2D CellPosition(int index) const {
    // Index 7 is column 2 of row 1: x is 21 + 74 = 95, y is 44 + 37 = 81 plus the scroll, which is
    // negative once the list has moved up.
    return {GRID_X + PITCH * (index % COLUMNS), GRID_Y + PITCH * (index / COLUMNS) + touchScroll_};
  }

  void DrawGrid(Graphics& g) {
    constexpr int GRID_H = VISIBLE_ROWS * PITCH;
    AppData::DrawScrollBar(g, 211, 39, 5, 115, GetLinesNum(), VISIBLE_ROWS, scrollValue_, scrollBarAlpha_);
    if (cells_.empty()) return;
    const auto [cursorX, cursorY] = CellPosition(select_);
    {
      const ClipGuard clip(g, 0, 41, 224, GRID_H + 1);
      AddScrollListAreaTouch(g, GRID_X, GRID_Y, COLUMNS * PITCH, GRID_H);
      const int topRow = -touchScroll_ / PITCH;
      // One row more than the view holds, because a half-scrolled grid shows parts of four rows. A
      // scroll of -74 gives top row 2 and cells 10 to 29, as far as they exist.
      const int end = std::min((topRow + VISIBLE_ROWS + 1) * COLUMNS, cells_.Length());
      // Goes backward so that whatever hangs below a box, such as the selection mark at y + 30,
      // lies over the row beneath it.
      for (int index = end - 1; index >= topRow * COLUMNS; --index) {
        const auto [x, y] = CellPosition(index);
        DrawCell(g, cells_[index], x, y, index == select_);
        AddScrollListTouch(g, x, y, BOX_W, BOX_H, GRID_Y, GRID_H - 5, index);
      }
      if (!isOnButton_) DrawCursorRect(g, cursorX - 2, cursorY - 2, 36, 35);
    }
    // The star reaches above the box and is drawn outside the clip, so a cell that is partly
    // scrolled out must not show it.
    if (!cells_[select_].isSelected || cursorY < GRID_Y || cursorY + BOX_H > GRID_Y + GRID_H) return;
    AppData::DrawStar(g, cursorX + 16, cursorY - 7, cells_[select_].item->rank_, -1, Graphics::ANCHOR_CENTER);
  }

  void DrawCell(Graphics& g, const Cell& cell, int x, int y, bool isUnderCursor) const {
    DrawItemBox(g, x, y, isUnderCursor, cell.isSelected);
    cell.item->DrawIcon(g, x - 2, y - 2);
    DrawItemMiniStar(g, x + 2, y + 25, cell.item->rank_);
    // The marks below need the member and the bill, which the mere display goes without.
    if (!isPowerUp_) return;
    DrawFitMark(g, cell.item, {x + 16, y - 2}, {x + 12, y - 3});
    if (IsUnaffordable(cell)) Lib::FillRectAlpha(g, x, y, BOX_W, BOX_H);
    if (cell.isSelected) apdat_->resCom_->DrawSeb(g, x + 16, y + 30, RESCOM_SEB_SELECT);
  }

  void DrawDetails(Graphics& g) const {
    AppData::DrawInfoBar(g, -3, 158, 230, 39);
    if (cells_.empty()) return g.DrawString(LT("アイテムはありません"), 112, 177, CENTERED, AppData::DEF_COLOR_WHITE);
    const Cell& cell = cells_[select_];
    const ItemData& item = *cell.item;
    AppData::DrawStar(g, 0, 149, item.rank_);
    g.DrawString(item.name_, 6, 165, Graphics::ANCHOR_LEFT,
                 cell.isSelected ? AppData::Rgb(255, 251, 1) : AppData::DEF_COLOR_WHITE);
    if (isPowerUp_) DrawBill(g, CostOf(&item), 221, 165, IsUnaffordable(cell));

    g.SetColor(AppData::DEF_COLOR_WHITE);
    if (item.effectType_ != ItemData::EFFECT_TYPE_NONE) {
      g.DrawText(LT("効能:<0>", LT(ItemData::EFFECT_TYPE_STRS[item.effectType_])), 6, 181, 140);
    } else if (item.Check(ItemData::FLAG_REINFORCE)) {
      g.DrawString(LT("ｱｲﾃﾞｱ強化に使用"), 6, 181);
    }
    g.DrawString("EXP", 151, 181);
    AppData::DrawNumImage(g, item.GetExp(skill_), RESCOM_SEB_NUM4, 221, 181, Graphics::ANCHOR_RIGHT);
  }

  void DrawFooter(Graphics& g) const {
    constexpr int Y = 197, HEIGHT = 19, BUTTON_X = 167, BUTTON_W = 60;
    apdat_->resCom_->DrawSeb(g, -3, Y, RESCOM_SEB_BOTTOM_BOX, 0);
    apdat_->resCom_->DrawSeb(g, BUTTON_X, Y, RESCOM_SEB_BOTTOM_BOX, 1);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    const std::string outlook =
        staff_->IsJobLvMax() ? LT("ﾚﾍﾞﾙは最大です。") : LT("あとEXP <0>でﾚﾍﾞﾙｱｯﾌﾟ", staff_->GetRemaingExpNextLv());
    Lib::DrawString2(g, outlook, -3, Y, 170, HEIGHT, CENTERED);
    Lib::DrawString2(g, LT("決定"), BUTTON_X, Y, BUTTON_W, HEIGHT, CENTERED);
    if (isOnButton_) DrawFinger(g, BUTTON_X - 12, Y + 4, Graphics::FLIP_NONE);
    // Without a selection the button is dimmed and gets no touch area, in line with the check
    // before Confirm.
    if (GetSelectedItemNum() == 0) return Lib::FillRectAlpha(g, BUTTON_X, Y, BUTTON_W, HEIGHT);
    GameView::AddTouch(g, GameView::ID_KEYCLICK, BUTTON_X, Y, BUTTON_W, HEIGHT, VALUE_SELECT2 | DECIDE,
                       TouchOption::Create().Margin(10, 10, 10, 10));
  }

  const bool isPowerUp_;
  const Ref<Staff> staff_;
  SkillData* skill_ = nullptr;  // raises the experience of every item

  Array<Cell> cells_;
  // Sums over the marked cells, kept in step by Mark alone. PayAndThrow charges totalCost_ as it
  // stands.
  int totalCost_ = 0, totalExp_ = 0;
  int countedFrom_ = 0, countFrame_ = 0;  // the shown experience runs up to the total
};

Ref<SubForm> SubFormFactories::CreatePowerUpItemList(int flag, const Ref<Staff>& staff) {
  return New<SubFormPowerUpItemList>(flag, staff);
}
