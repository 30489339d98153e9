/*
 * Draws the titled window and registers areas that answer touches. The shorter forms of DrawWindow
 * fill in defaults and end in the longest one, which draws the frame, adds the arrows, computes
 * the layout and may draw an inner box. One vertical shift is worked out first and handed to all
 * of these, so that they stay together. Contents should be placed by the returned layout, which
 * includes that shift.
 */
#include <algorithm>

#include "framework/graphics/Graphics.h"
#include "framework/resources/ResourceManager.h"
#include "game/screens/AppData.h"
#include "game/screens/Counter.h"
#include "game/screens/MyFormBase.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/Lib.h"
#include "resources/ResCom.h"
#include "resources/ResWindow.h"

// The titled window, and areas that answer a touch command.

namespace {

constexpr int WINDOW_CENTER = 120;  // in both directions
constexpr int ARROW_FRAME_LEFT = 3, ARROW_FRAME_RIGHT = 1;

// `top` lies below the title, so the window with its title is centred, not the body alone. With
// 200 x 160 and no shift the title starts at 40, top is 16 - 80 + 120 = 56, bottom 200, left 20
// and right 220. Both edges belong to the window, hence a width of 201 and a height of 145.
MyFormBase::WindowLayout LayOutWindow(int width, int height, int shift, int sideSpace, int topSpace, int bottomSpace) {
  const int top = shift + MyFormBase::TITLE_HEIGHT - height / 2 + WINDOW_CENTER;
  const int bottom = top + height - MyFormBase::TITLE_HEIGHT;
  const int left = WINDOW_CENTER - width / 2, right = left + width;
  const int boxTop = top + topSpace, boxBottom = bottom - bottomSpace;
  const int boxLeft = left + sideSpace, boxRight = right - sideSpace;
  return {top,    right,    bottom,    left,    right - left + 1,       bottom - top + 1,
          boxTop, boxRight, boxBottom, boxLeft, boxRight - boxLeft + 1, boxBottom - boxTop + 1};
}

/// None for a command that registers nothing.
std::optional<TouchOption> OptionOfCommand(const MyFormBase::TouchCommand& command) {
  // A marker other than 0 strips the flag. ID_KEYCLICK does not ask for it and keeps its flag.
  const auto unlessPlain = [&](int flag) { return command.marker == 0 ? flag : 0; };
  switch (command.id) {
    case GameView::ID_DLGSEL:
      return TouchOption::Create(unlessPlain(TouchOption::FLAG_TOUCH_F_RECT)).Margin(20, 20, 10, 10);
    case GameView::ID_KEYCLICK:
      return TouchOption::Create(TouchOption::FLAG_TOUCH_F_RECT).Margin(20, 20, 10, 10);
    case GameView::ID_SLIST:
      return TouchOption::Create(unlessPlain(TouchOption::FLAG_MARKER));
    case GameView::ID_ENTER:
      return TouchOption();
    case GameView::ID_DRUG_CLICK:
      return TouchOption::Create(TouchOption::FLAG_THROUGH | unlessPlain(TouchOption::FLAG_MARKER));
  }
  // The default id of -1 ends here, so such a command takes no touch.
  return std::nullopt;
}

}  // namespace

// Touch commands

MyFormBase::Area MyFormBase::AddTouch(Graphics& g, int x, int y, int w, int h, const TouchCommand& command) {
  if (const std::optional<TouchOption> option = OptionOfCommand(command)) {
    // A key click is registered with 0, whatever value the command holds. The area is returned
    // even when nothing is registered.
    GameView::AddTouch(g, command.id, x, y, w, h, command.id == GameView::ID_KEYCLICK ? 0 : command.value, *option);
  }
  return {x, y, w, h};
}

MyFormBase::Area MyFormBase::AddTouch(Graphics& g, const Area& area, const TouchCommand& command) {
  return AddTouch(g, area[0], area[1], area[2], area[3], command);
}

MyFormBase::TouchCommand MyFormBase::Camera(int value, int marker) { return {GameView::ID_DRUG_CLICK, value, marker}; }

void MyFormBase::FillCommandArea(Graphics& g, bool focus, int x, int y, int w, int h, const TouchCommand& touch) {
  FillCommandArea(g, focus, x, y, w, h, true, touch);
}

void MyFormBase::FillCommandArea(Graphics& g, bool focus, int x, int y, int w, int h, bool finger,
                                 const TouchCommand& touch) {
  // Just the visible part answers, so a row scrolled half out of a list takes no touches beyond
  // the edge. The cursor below is still drawn from the full area.
  if (const auto visible = Lib::ClipArea(g, x, y, w, h)) AddTouch(g, *visible, touch);
  if (!focus) return;
  g.SetColor(AppData::DEF_CURSOR_COLOR);
  g.FillRect(x, y, w, h);
  if (finger) AppData::GetInstance()->resCom_->DrawSeb(g, x + w + 3, y + h / 2, RESCOM_SEB_FINGER_L);
}

// The window

MyFormBase::WindowLayout MyFormBase::DrawWindow(Graphics& g, int width, int height, std::string_view title,
                                                int sideSpace, int topSpace, int bottomSpace, int flag) {
  // The first -1 puts the arrows at the window's edges; a pageMax of -1 adds no page number.
  return DrawWindow(g, width, height, title, sideSpace, topSpace, bottomSpace, -1, flag, 0, -1);
}

// The overloads differ in the number of integers alone. The eighth argument is barArwSpace here
// but `flag` in the shortest form, so an added argument changes the meaning without a compile
// error.
MyFormBase::WindowLayout MyFormBase::DrawWindow(Graphics& g, int width, int height, std::string_view title,
                                                int sideSpace, int topSpace, int bottomSpace, int barArwSpace,
                                                int flag) {
  return DrawWindow(g, width, height, title, sideSpace, topSpace, bottomSpace, barArwSpace, flag, 0, -1);
}

MyFormBase::WindowLayout MyFormBase::DrawWindow(Graphics& g, int width, int height, std::string_view title,
                                                int sideSpace, int topSpace, int bottomSpace, int flag, int page,
                                                int pageMax) {
  return DrawWindow(g, width, height, title, sideSpace, topSpace, bottomSpace, -1, flag, page, pageMax);
}

MyFormBase::WindowLayout MyFormBase::DrawWindow(Graphics& g, int width, int height, std::string_view title,
                                                int sideSpace, int topSpace, int bottomSpace, int barArwSpace, int flag,
                                                int page, int pageMax) {
  std::string caption(title);
  // `page` counts from 0: page 0 of 3 reads "1/3". With a single page the title and the flags stay
  // as given.
  if (pageMax > 1) {
    // No table knows the title with a page number behind it.
    caption = LT(title) + " " + std::to_string(page + 1) + "/" + std::to_string(pageMax);
    // -1 is a sign for the edges and not a distance, so it must not be widened.
    if (barArwSpace != -1 && !Jp()) barArwSpace += 10;
    flag |= WNDFLAG_LEFT_ARW | WNDFLAG_RIGHT_ARW;
  }
  const int bottomEdge = g.GetOriginY() + height + TITLE_HEIGHT + 6;
  // Moves the window up, never down. At origin 0 a height of 220 needs 242, so a view of 240 gives
  // -2.
  const int shift = std::min(view_->GetGameHeight() - bottomEdge, 0);
  AppData::DrawWindow(g, width, height, shift, caption);
  // A window under another screen gets no arrows, as they would take touches while it is covered.
  if (AppData::IsTopForm(this))
    AddPageArrows(g, width, shift + (2 * WINDOW_CENTER - height) / 2 + 7, barArwSpace, flag);

  const WindowLayout layout = LayOutWindow(width, height, shift, sideSpace, topSpace, bottomSpace);
  if (Check(flag, WNDFLAG_BOX)) {
    AppData::DrawBox(g, layout[WNDRET_BOX_LEFT], layout[WNDRET_BOX_TOP], layout[WNDRET_BOX_WIDTH] - 2,
                     layout[WNDRET_BOX_HEIGHT] - 2);
  }
  return layout;
}

void MyFormBase::AddPageArrows(Graphics& g, int width, int y, int barArwSpace, int flag) {
  CountUp(arwFrame_);
  const bool atEdges = barArwSpace == -1;
  // Steps from 0 to 3, five counts each, and starts again. At the edges it follows draw_, so the
  // arrows stand still in a screen that does not call the base Draw.
  const int bob = (atEdges ? draw_ : arwFrame_) % 20 / 5;
  // A width of 200 puts the arrows at 35 and 200, a barArwSpace of 40 at 74 and 163; the bob then
  // moves both outwards.
  const int left = (atEdges ? 135 - width / 2 : 114 - barArwSpace) - bob;
  const int right = (atEdges ? 100 + width / 2 : 123 + barArwSpace) + bob;

  const auto add = [&](int x, int frame, int key) {
    GameView::AddTouch(g, GameView::ID_DLGPAGE, x, y, apdat_->resCom_->seb[RESCOM_SEB_SCROLL_ARW], frame, key,
                       TouchOption::Create(TouchOption::FLAG_MAX_PRIORITY));
  };
  if (Check(flag, WNDFLAG_LEFT_ARW)) add(left, ARROW_FRAME_LEFT, GameView::KEYID_LEFT);
  if (Check(flag, WNDFLAG_RIGHT_ARW)) add(right, ARROW_FRAME_RIGHT, GameView::KEYID_RIGHT);
}

void MyFormBase::DrawMiniBox(Graphics& g, int x, int y, int width) {
  Lib::DrawWide(g, AppData::GetInstance()->resWindow_, RESWINDOW_SEB_MINI_BOX, x, y, width);
}
