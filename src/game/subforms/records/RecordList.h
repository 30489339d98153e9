#pragma once

#include <ranges>

#include "game/subforms/SubForm.h"

/// The base of the screens that show a list which can only be scrolled.
class RecordList : public SubForm {
 protected:
  RecordList(int type, int columns, int visibleRows, int rowHeight, int rowSpace = 0);

  /// Starts at the top of a list of that many entries.
  void ResetList(int entries);
  /// Keys and drag. Returns the direction keys that were pressed.
  int UpdateList();
  /// The same; the back key closes the screen.
  int UpdateListOrClose();

  /// The entries that can be seen, and a row more at both ends.
  std::ranges::iota_view<int, int> GetEntriesInView() const;
  /// Of the entry's row, in a list that begins at `top`.
  int GetEntryY(int index, int top) const { return top + GetPitch() * (index / numMaxViewW_) + touchScroll_; }
  /// A direction key was pressed within the last two seconds.
  bool IsSteered() const { return steeredFrames_ > 0; }
  void DrawListScrollBar(Graphics& g, int x, int y, int height) const;

 private:
  int GetPitch() const { return listBoxHeight_ + space_; }

  int steeredFrames_ = 0;
};
