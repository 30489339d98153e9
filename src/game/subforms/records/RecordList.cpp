/*
 * Keeps the scroll state shared by the record screens: ResetList sets the length and returns to
 * the top, UpdateList moves the list, and the drawing helpers turn the scroll offset into rows.
 */
#include "game/subforms/records/RecordList.h"

#include "game/subforms/Screen.h"

RecordList::RecordList(int type, int columns, int visibleRows, int rowHeight, int rowSpace) : SubForm(type) {
  numMaxViewW_ = columns;
  numMaxViewH_ = visibleRows;
  listBoxHeight_ = rowHeight;
  space_ = rowSpace;
}

void RecordList::ResetList(int entries) {
  numElements_ = numMaxElements_ = entries;
  select_ = scrollValue_ = touchScroll_ = 0;
  cursorPos_ = {};
}

int RecordList::UpdateList() {
  constexpr int STEERED_FRAMES = 39;
  const int keys = ScrollList(listBoxHeight_, space_);
  steeredFrames_ = keys != 0 ? STEERED_FRAMES : std::max(steeredFrames_ - 1, 0);
  return keys;
}

int RecordList::UpdateListOrClose() {
  const int keys = UpdateList();
  if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) Pop();
  return keys;
}

std::ranges::iota_view<int, int> RecordList::GetEntriesInView() const {
  const int topRow = -touchScroll_ / GetPitch();
  // Clamping keeps the range inside the list, and empty for an empty list. With one column, a
  // pitch of 18, 8 visible rows and an offset of -40, topRow is 2 and entries 1 to 10 are
  // returned.
  const auto firstOf = [this](int row) { return std::clamp(row * numMaxViewW_, 0, numMaxElements_); };
  return std::views::iota(firstOf(topRow - 1), firstOf(topRow + numMaxViewH_ + 1));
}

void RecordList::DrawListScrollBar(Graphics& g, int x, int y, int height) const {
  AppData::DrawScrollBar(g, x, y, 5, height, GetLinesNum(), numMaxViewH_, -touchScroll_ / GetPitch(), scrollBarAlpha_);
}
