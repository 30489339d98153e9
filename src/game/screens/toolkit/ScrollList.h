#pragma once

#include "framework/forms/touch/TouchOption.h"
#include "game/screens/toolkit/DragStep.h"

class Graphics;
struct TouchEvent;

/// Cursor, scrolling and touch areas of a grid of items. The screen draws the items itself, GetScrollY() lower.
class ScrollList {
 public:
  static constexpr int DEFAULT_ELEMENT_FLAG = TouchOption::FLAG_THROUGH | TouchOption::FLAG_MAX_PRIORITY;

  /// `width` columns and `height` visible lines.
  ScrollList(int width, int height, int elementsNum, int elementsMaxNum, int lineHeight, int lineSpace);

  /// Once an update. Returns the keys that moved the cursor.
  int Update();
  /// For the events of the drag area.
  void OnTouchEvent(int type, int v, const TouchEvent& e);
  void ScrollDown();
  void ResetScroll();

  int GetScrollY() const { return touchScroll_; }
  int GetWidth() const { return width_; }
  int Getheight() const { return height_; }
  /// From one line to the next.
  int GetElementHeight() const { return lineHeight_ + lineSpace_; }
  int GetAreaHeight() const { return height_ * GetElementHeight() - lineSpace_; }
  int GetLinesNum() const;
  int GetLineElementsNum(int lineNo) const;
  int GetCurrentLineElementsNum() const { return GetLineElementsNum(cursorY_); }
  int GetCurrentColumnElementsNum() const;
  int GetScrollBarAlpha() const { return scrollBarAlpha_; }

  // In a screen's drawing, in this order
  void DrawScrollBar(Graphics& g, int x, int y) const;
  /// The drag area.
  void AddAreaTouch(Graphics& g, int x, int y, int w, int value = 0) const;
  void ClipRect(Graphics& g, int x, int y, int w) const;
  void ClipRect(Graphics& g, int x, int y, int w, int h) const;
  /// An item, cut to the band of `areaH` from `topY`. By default its value is a VALUE_SELECT and its id ID_LIST.
  void AddElementTouch(Graphics& g, int x, int y, int w, int h, int topY, int areaH, int index,
                       int flag = DEFAULT_ELEMENT_FLAG) const;
  void AddElementTouch(Graphics& g, int x, int y, int w, int h, int topY, int areaH, int index, int flag,
                       int value) const;
  void AddElementTouch(Graphics& g, int x, int y, int w, int h, int topY, int areaH, int index, int flag, int value,
                       int id) const;
  /// An item as tall as a line, in the list's own band.
  void AddElementtouch(Graphics& g, int x, int y, int w, int topY, int index) const;
  void PopClip(Graphics& g) const;

  int width_, height_;
  int elementsNum_;  // limits the first visible line
  int elementsMaxNum_;
  int lineHeight_, lineSpace_;
  float flingDamping_ = 1.2f;  // divides the speed of a fling in each update

  int cursorX_ = 0, cursorY_ = 0, select_ = 0;
  int touchScroll_ = 0;  // pixels, negative when scrolled down
  int scrollValue_ = 0;  // the first visible line
  float touchScrollSpeed_ = 0, touchScrollDecimal_ = 0;
  float touchDragDistance_ = 0;
  bool listTouchComponentEnable_ = true;  // off once a touch has become a drag

 private:
  static constexpr int BAR_FADE_DELAY = 10, BAR_FADE_LENGTH = 10;

  int GetLastLineElementsNum() const;
  /// Returns the first visible line for the scroll bar.
  int MoveLine(int step, int firstLine);
  void MoveColumn(int step);
  void Drag(Vector2D step);
  /// One update of a fling.
  void Glide();
  /// As far as the content reaches.
  void ScrollTo(int offset);
  void FadeScrollBar(bool isMoving);

  DragStep touchCameraPoint_;
  int scrollBarFrame_ = -BAR_FADE_DELAY, scrollBarAlpha_ = 255;
};
