/*
 * Forwards the init, update and draw hooks of SubForm to the tab's own methods, where the number
 * of an entry ties together its row in ROWS, its unlock check and its drawing.
 */
#pragma once

#include "game/subforms/SubForm.h"

/// The shop tab of the main menu.
class SubFormShopMenu final : public SubForm {
 public:
  SubFormShopMenu() : SubForm(TYPE_SHOP_MENU) {}

  /// The next opening has the cursor on the president's training.
  void PreselectPresident();

 private:
  // ENTRIES_NUM sizes ROWS, so it has to stay last, and a new entry needs a row of its own.
  enum Entry : int { ENTRY_COINS, ENTRY_ROOM, ENTRY_ITEMS, ENTRY_PRESIDENT, ENTRIES_NUM };
  struct Row;
  static const Row ROWS[ENTRIES_NUM];

  void InitMode() override { InitShopMenu(); }
  void UpdateMode() override { UpdateShopMenu(); }
  void DrawMode(Graphics& g) override { DrawShopMenu(g); }

  void InitShopMenu();
  bool IsPresidentEventWaiting() const;
  bool IsUnlocked(int entry) const;

  void UpdateShopMenu();
  void TurnPresident();
  void OpenEntry();

  void DrawShopMenu(Graphics& g);
  void DrawEntry(Graphics& g, int entry);
  void DrawPresident(Graphics& g);
  void DrawShutter(Graphics& g);

  bool keepsSelection_ = false;
  bool presidentWantsTalk_ = false;
};
