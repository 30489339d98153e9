#pragma once

#include <string>

#include "game/subforms/SubForm.h"

/// What the staff list and the waiting room share: a window with a grid of cards, four wide, and the list mode.
class StaffGrid : public SubForm {
 public:
  /// Goes on with what the other of the two was doing: its StaffListMode, and the member who is being moved.
  void TakeOver(int mode, const Ref<Staff>& staff);

  bool OnTouchEvent(const TouchEvent& e) override;

  /// It only shows as a tab of the menu, whose keys are still active.
  bool isPreview_ = false;

 protected:
  static constexpr int COLUMNS = 4, VISIBLE_ROWS = 3, CARD_H = 51, CARD_SPACE = 1, ROW_PITCH = CARD_H + CARD_SPACE;
  static constexpr int LIST_Y = 37, LIST_H = 155;
  static constexpr int DIALOG_MOVED = 99;

  struct Style {
    int barColor;
    int background, innerEdge, outerEdge;
    int firstCardFrame;  // then the selected card and the empty one
    bool costIconIsFixed;
  };

  StaffGrid(int type, const Style& style, int mode, Ref<Staff> staff)
      : SubForm(type), mode_(mode), staff_(std::move(staff)), style_(style) {}

  /// Null for an empty card.
  virtual Ref<Staff> StaffAt(int index) const = 0;
  virtual bool HasDesk(int /*index*/) const { return true; }
  /// The button under the window was clicked.
  virtual void SwitchList() = 0;

  // Updating
  void InitGrid(int cards);
  /// The tag of a dialog that has closed, or -1.
  int TakeDialogId();
  void Animate();
  /// Moves the cursor, ends the preview or switches the list. True when the selected card was chosen.
  bool UpdateGrid();
  /// What a member who was chosen leads to, except while another one is being moved.
  void OpenMember(const Ref<Staff>& staff);
  /// Takes the mark from the newcomers among them on whom the cursor has rested.
  static void DropSeenMarks(const Array<Ref<Staff>>& staffs);
  void SwapWith(const Ref<Staff>& other);
  /// Also reserves the save.
  void ReportMove(const std::string& text);
  void WarnOfCrowdedBench();

  // Drawing, in this order
  /// Leaves the origin at the window's corner.
  void DrawFrame(Graphics& g) const;
  void DrawItemStock(Graphics& g) const;
  /// White, or a pulsing red.
  int CountColor(bool isOver) const;
  void DrawStaffListBg(Graphics& g) const;
  void DrawCards(Graphics& g, int cards);
  void DrawCardCursor(Graphics& g) const;
  /// Without its caption.
  void DrawSwitchButton(Graphics& g, int x) const;

  int mode_;
  Ref<Staff> staff_;  // who is being moved, or for whom room is needed

 private:
  /// What the cards show, in turn.
  enum Phase : int { PHASE_LEVEL, PHASE_AFTER_LEVEL, PHASE_NAME, PHASE_AFTER_NAME, PHASES_NUM };

  Vector2D CardPosition(int index) const;
  void DrawEmptyCard(Graphics& g, int index) const;
  void DrawCard(Graphics& g, int index, Staff& staff) const;
  void DrawFigure(Graphics& g, const Staff& staff, int centerX, int top, bool isSelected) const;
  void DrawLevelAndCost(Graphics& g, const Staff& staff, int centerX, int top) const;
  void DrawDetailPlate(Graphics& g, Staff& staff, int x, int y) const;

  const Style style_;
  int phase_ = PHASE_LEVEL, phaseFrame_ = 0;
};
