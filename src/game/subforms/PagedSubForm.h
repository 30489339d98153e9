#pragma once

#include "game/subforms/SubForm.h"

/// A grid in several pages. Left and right at a row's end, the page arrows and the tabs turn to the next page that
/// has entries.
class PagedSubForm : public SubForm {
 public:
  using SubForm::SubForm;

  void SetTouchValue(int type, int value) override;
  bool OnTouchEvent(const TouchEvent& e) override;

 protected:
  /// ScrollList for pages. Returns the keys that moved the cursor.
  int UpdateScrollPageList(int h, int space);
  int MovePageList(ListKeys keys);
  /// The page arrows at these places, with their touch.
  void DrawPageArrows(Graphics& g, int leftX, int rightX, int y) const;

  /// The ids on each of the `numMaxPages_` pages.
  Array<Array<int>> doubleIntAry_;

 private:
  /// `step` is 1 or -1.
  void TurnPage(int step);
  void CountPageElements();
};
