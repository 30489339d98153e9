/*
 * Lets the player pick the sort key of one list and keeps the choice in the save. The list type
 * selects a row of LISTS, which holds the save slot and the key names; the index of a name is what
 * is saved and returned. The select key stores and returns it, while the back key returns
 * CANCELLED and leaves the save as it was.
 */
#include "game/subforms/Screen.h"

/// The orders in which a list can be sorted. The chosen one is kept in the save.
class SubFormSortMenu final : public SubForm {
 public:
  explicit SubFormSortMenu(int listType) : SubForm(TYPE_SORT_MENU), list_(LISTS[listType]) {}

 private:
  struct List {
    int saveSlot;
    Array<std::string> keys;
  };
  /// By SortMenuType.
  static inline const Array<List> LISTS{
      {AppData::SAVEI_PROPOSAL_LIST_SORT_ORDER, {"ジャンル", "仕上り", "スタミナ", "順位", "ブーム", "ノウハウ"}},
      {AppData::SAVEI_IDEA_LIST_SORT_ORDER, {"ランク", "難度", "ノウハウ"}},
      {AppData::SAVEI_ITEM_LIST_SORT_ORDER, {"費用", "ランク", "EXP"}},
  };
  static constexpr int CANCELLED = -1;
  static constexpr int LIST_X = 15, LIST_Y = 25, LIST_W = 80, ROW_H = 20, ROW_SPACE = 4;
  static constexpr int CENTER_X = 55;

  void InitMode() override { InitSortMenu(); }
  void UpdateMode() override { UpdateSortMenu(); }
  void DrawMode(Graphics& g) override { DrawSortMenu(g); }

  // No space follows the last row: six keys take 24 * 6 - 4 = 140 pixels, three take 68.
  int ListHeight() const { return (ROW_H + ROW_SPACE) * numElements_ - ROW_SPACE; }
  int& SavedKey() const { return apdat_->save_->ints[list_.saveSlot]; }

  void InitSortMenu() {
    wipeRatio_ = wipeFrame_ = 0;
    numMaxViewW_ = 1;
    numMaxViewH_ = 6;
    numElements_ = numMaxElements_ = list_.keys.Length();
    // The saved index may lie outside this list, so it is pulled into range; the save itself
    // changes only on a choice.
    select_ = cursorPos_.y = std::clamp(SavedKey(), 0, numElements_ - 1);
    ScrollList(ROW_H, ROW_SPACE);
  }

  void UpdateSortMenu() {
    EaseWipe(wipeFrame_, 0);
    ScrollList(ROW_H, ROW_SPACE);
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      SavedKey() = select_;
      Pop(select_);
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop(CANCELLED);
    }
  }

  void DrawSortMenu(Graphics& g) {
    AppData::DrawMiniWindow(g, 110, LIST_Y + ListHeight() + 15, wipeRatio_);
    // Pops the clip that DrawMiniWindow leaves behind. It is declared before `clip`, so it runs
    // after that one is released.
    const Finally endWindow([&] { g.PopClip(); });
    g.DrawString(LT("並び替え"), CENTER_X, 7, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_WHITE);
    const ClipGuard clip(g, 0, LIST_Y - 1, 110, ListHeight() + 2);
    AddScrollListAreaTouch(g, LIST_X, LIST_Y, LIST_W, ListHeight());
    for (int key = 0; key < numElements_; ++key) DrawKey(g, key, LIST_Y + (ROW_H + ROW_SPACE) * key + touchScroll_);
  }

  void DrawKey(Graphics& g, int key, int top) {
    constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
    g.FillRect(LIST_X, top, LIST_W, ROW_H, AppData::Rgb(17, 85, 168));
    if (key == select_) g.FillRect(LIST_X + 2, top + 2, LIST_W - 4, ROW_H - 4, AppData::COLOR_COMMAND_BG);

    // Yellow marks the order in force, but the selected row's colour wins over it.
    const int plain = key == SavedKey() ? AppData::Rgb(235, 235, 0) : AppData::DEF_COLOR_WHITE;
    g.DrawString(LT(list_.keys[key]), CENTER_X, top + ROW_H / 2, CENTERED,
                 key == select_ ? AppData::COLOR_COMMAND_TEXT : plain);
    AddScrollListTouch(g, LIST_X, top, LIST_W, ROW_H, LIST_Y, ListHeight(), key, TouchOption::FLAG_THROUGH);
  }

  const List& list_;
  int wipeFrame_ = 0;
};

Ref<SubForm> SubFormFactories::CreateSortMenu(int type) { return New<SubFormSortMenu>(type); }
