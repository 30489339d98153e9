#pragma once

#include <array>
#include <string>

#include "game/screens/MyFormBase.h"

/// The five tabs at the bottom of the office and the slide between their screens. An overlay of the form manager: it is
/// never on the stack, but the screen of the open tab is.
class MenuForm : public MyFormBase {
 public:
  static constexpr int MENU_DEVELOP = 0, MENU_STAFF = 1, MENU_MEETING = 2, MENU_SHOP = 3, MENU_SYSTEM = 4, MENU_END = 5;
  static constexpr int MENU_IMAGE_WIDTH = 48, MENU_W = 48, MENU_H = 28;

  MenuForm();
  std::string GetTypeName() const override { return "MenuForm"; }

  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;
  int GetTouchValue(int type, int index) override;
  void SetTouchValue(int type, int value) override;

  /// The slide starts with the next update. Ignored during a slide.
  void SelectMenu(int index);
  /// Takes the choice of that tab back unless it already slides in.
  void DeselectMenu(int index);
  /// Closes the menu at once.
  void SelectDevelopMenu();
  void StartSliding();
  bool IsOpen() const { return selMenu_ != MENU_END; }
  bool IsSliding() const { return isSliding_; }
  /// The left and right keys switch tabs. Only a staff list that is in use takes them over.
  bool HasExclusiveCursor() const;
  /// Null while the menu is closed.
  Ref<SubForm> GetCurrentSubForm() const;

  /// Whether the menu may show over the top form.
  bool Drawing() const;
  /// The tab bar.
  void DrawMainMenu(Graphics& g);
  void DrawSideArrow(Graphics& /*g*/) {}
  int GetMenuX(int menuIndex) const;
  int GetMenuY(int menuIndex) const;

  int selMenu_ = MENU_END, oldSelMenu_ = MENU_END;
  int menuOffsetY_ = 0;
  std::array<Ref<SubForm>, MENU_END + 1> subMenus_;  // by tab; the last one is null
  bool isSliding_ = false;

 private:
  bool TakesInput() const;
  void _update();
  void SelectByKeys();
  void Slide();

  /// The develop tab is to be opened next: a ring pulses round it.
  bool IsDevelopAnnounced() const;
  bool TabsTakeTouches() const;
  void DrawTab(Graphics& g, int tab);
  void DrawNewMarks(Graphics& g);
  void DrawSystemMarks(Graphics& g);

  int frame_ = 0;
  int frame2_ = 0;  // of the slide
  int newSebFrame_ = 0;
  bool touch_ = false;  // a chosen tab waits for the next update
};
