/*
 * Draws window frames, boxes, colour ramps, info bars and scroll bars from lines, fills and the
 * shared sheets of CommonSet. The larger pieces build on the smaller ones: a mini window is an
 * info bar with corners, an info bar is a gradation box, and that is a ramp under two outlines.
 * Centred windows and the centred info bar draw first and then move the origin to their top left
 * corner, so the caller's content uses coordinates inside them. State kept between calls is the
 * arrows' frame counter and the position of the last mini window.
 */
#include "game/screens/toolkit/Windows.h"

#include <algorithm>
#include <limits>

#include "framework/graphics/Graphics.h"
#include "framework/language/Language.h"
#include "game/play/develop/DevelopForm.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/CommonSet.h"
#include "game/screens/toolkit/Lib.h"
#include "game/screens/toolkit/Ramp.h"
#include "resources/ResCom.h"

namespace {

/// What a window with `adjustBottom` keeps free below itself.
constexpr int WINDOW_BOTTOM_ROOM = 38;

// The lines are colours, while the ground is an index into the images of CommonSet.
struct WindowStyle {
  int outerLine, innerLine, ground;
};
constexpr WindowStyle PLAIN_WINDOW{Palette::WINDOW_BORDER_COLOR1, Palette::WINDOW_BORDER_COLOR2, RESCOM_IMG_WND_BACK};
constexpr WindowStyle NEWS_WINDOW{Palette::NEWS_WINDOW_BORDER_COLOR1, Palette::NEWS_WINDOW_BORDER_COLOR2,
                                  RESCOM_IMG_NEWS_WND_BACK};

/// The ground is tiled, never stretched: a top strip, as much of the body as is needed, and a bottom strip.
void DrawWindowFrame(Graphics& g, const WindowStyle& style, int x, int y, int w, int h) {
  constexpr int strip = 18, bodyRow = 19, bottomRow = 200;
  g.DrawRect2(x, y, w, h, style.outerLine);
  g.SetColor(style.innerLine);
  g.DrawRect2(x + 1, y + 1, w - 2, h - 2);
  const Ref<Image>& ground = CommonSet()->img[style.ground];
  // Two lines on each edge take 4 rows and the strips 36. A height of 100 leaves 60 rows of body,
  // from y + 20 to y + 79, and the bottom strip starts at y + 80. At 40 rows or fewer there is no
  // body.
  const int body = h - 4 - 2 * strip;
  Lib::DrawRepeatImageW(g, ground, x + 2, y + 2, w - 4, 0, strip);
  if (body > 0) Lib::DrawRepeatImageW(g, ground, x + 2, y + 2 + strip, w - 4, bodyRow, body);
  Lib::DrawRepeatImageW(g, ground, x + 2, y + h - 2 - strip, w - 4, bottomRow, strip);
}

void DrawWindowTitle(Graphics& g, std::string_view title, float centerX, int y) {
  // The shadow lies one pixel lower and must come first, or it would cover the white text.
  g.SetColor(Palette::DEF_CHARA_SHADOW_COLOR);
  g.DrawString(title, centerX, y + 1, Graphics::ANCHOR_CENTER);
  g.SetColor(Palette::DEF_COLOR_WHITE);
  g.DrawString(title, centerX, y, Graphics::ANCHOR_CENTER);
}

/// What follows the last space, such as a page number, is kept as it is.
std::string TranslateWindowTitle(std::string_view label) {
  const std::string title = Language::TranslateSoftLabel(std::string(label));
  // The split works on the translated soft label. "Staff 2/3" sends "Staff" through the second
  // translation and gets " 2/3" back unchanged; a title without a space skips that step.
  const std::size_t space = title.rfind(' ');
  if (space == title.npos) return title;
  return Language::TranslateText(title.substr(0, space), true) + title.substr(space);
}

/// Frames 0 to 3 of a sheet of corners, clockwise from the top left.
void DrawBoxCorners(Graphics& g, int seb, int x, int y, int w, int h) {
  ResourceManager& res = *CommonSet();
  res.DrawSeb(g, x, y, seb, 0);
  res.DrawSeb(g, x + w, y, seb, 1);
  res.DrawSeb(g, x + w, y + h, seb, 2);
  res.DrawSeb(g, x, y + h, seb, 3);
}

/// The two lines of each side of a rounded box, which leave room for its corners.
void DrawBoxSides(Graphics& g, const std::array<int, 3>& colors, int x, int y, int w, int h, int cornerW, int topRoom,
                  int bottomRoom) {
  // Inset 0 is the outer line and inset 1 the inner one. For a box 100 wide at x = 0 with corners
  // of 5, both rows run from 5 to 94, and the outer columns are 0 and 99.
  for (const int inset : {0, 1}) {
    g.SetColor(colors[static_cast<std::size_t>(inset)]);
    for (const int row : {y + inset, y + h - 1 - inset}) g.DrawLine(x + cornerW, row, x + w - 1 - cornerW, row);
    for (const int column : {x + inset, x + w - 1 - inset})
      g.DrawLine(column, y + topRoom, column, y + h - 1 - bottomRoom);
  }
}

// This returns the place without moving the origin; callers do that themselves once the drawing is
// done.
Lib::Position CenterInView(int w, int h, int offsetY = 0) {
  const GameView& view = *GameView::GetInstance();
  return Lib::GetAnchorPos(w, h, 0, offsetY, view.GetGameWidth(), view.GetGameHeight(), Graphics::ANCHOR_CENTER);
}

struct ScrollThumb {
  int offset, length;
};

/// In a bar of that length, whose ends are its border. None when everything is visible.
std::optional<ScrollThumb> PlaceScrollThumb(int barLength, int max, int numView, int pos) {
  // This also keeps the division below from a zero max: with numView at least 1, a max of 0 counts
  // as everything visible.
  if (numView < 1 || numView >= max) return std::nullopt;
  // Hundredths of a pixel for each element keep some precision in integers. A bar of 102 with max
  // 30, numView 10 and pos 20 gives 333 each, so the offset is 67. The length would be 35 but is
  // cut to 34, which ends the thumb right before the border.
  const int percentsEach = (barLength - 2) * 100 / max;
  const int offset = percentsEach * pos / 100 + 1;
  return ScrollThumb{offset, std::min(percentsEach * numView / 100 + 2, barLength - 1 - offset)};
}

void DrawScrollTrack(Graphics& g, int x, int y, int w, int h, const std::optional<Lib::Area>& thumb, int alpha) {
  // An alpha of zero or less draws nothing, and 255 or more draws without touching the render
  // mode. In between, the mode is set for the bar and put back afterwards.
  if (alpha < 1) return;
  if (alpha < 255) AppData::SetRenderMode(g, Graphics::OP_ADD, alpha, 255 - alpha);
  Lib::FillBox(g, x + 1, y + 1, w - 2, h - 2, Palette::DEF_SCROLL_BAR_BG_COLOR);
  if (thumb) Lib::FillBox(g, (*thumb)[0], (*thumb)[1], (*thumb)[2], (*thumb)[3], Palette::DEF_SCROLL_BAR_COLOR);
  g.SetColor(Palette::DEF_SCROLL_BAR_BORDER_COLOR);
  g.DrawRect2(x, y, w, h);
  if (alpha < 255) AppData::SetRenderMode(g);
}

}  // namespace

// Windows

void Windows::DrawWindow(Graphics& g, WindowType type, WindowTitle title, int w, int h, int /*buttonNum*/, bool center,
                         bool addLR, int addY, bool adjustBottom) {
  const GameView& view = *GameView::GetInstance();
  const int viewW = view.GetGameWidth(), viewH = view.GetGameHeight();
  int x = 0, y = 0;
  if (center) {
    x = viewW / 2 - w / 2;
    // WINDOW_TYPE_OVER ignores addY and sits 2 pixels above the middle.
    y = (type == WINDOW_TYPE_OVER ? -2 : addY) + viewH / 2 - h / 2;
    // This can move a window up but not down. With a view 240 high and a window of 200, y goes
    // from 20 to 2, which leaves 38 rows below.
    if (adjustBottom) y = std::min(y, viewH - h - WINDOW_BOTTOM_ROOM);
  }

  // The talk window is a finished picture, so w and h do not change its size; they still count for
  // centring, title and arrows.
  if (type == WINDOW_TYPE_TALK) {
    CommonSet()->DrawSeb(g, x, y, RESCOM_SEB_TALK_WINDOW);
  } else {
    DrawWindowFrame(g, type == WINDOW_TYPE_NEWS ? NEWS_WINDOW : PLAIN_WINDOW, x, y, w, h);
  }
  if (title) DrawWindowTitle(g, *title, x + w / 2, y + 4);
  if (addLR) DrawWindowLRArrow(g, viewW / 2, y + 3, w - 40);
  // The origin moves last because everything above is placed relative to the old one.
  if (center) Lib::SetOffsetPos(g, x, y);
}

void Windows::DrawWindow(Graphics& g, int width, int height, int top, std::string_view title, int center) {
  // The frame is drawn 2 rows higher than `height`. With height 200 and top 0 it covers rows 18 to
  // 219. Unlike the centred windows, this one leaves the origin alone.
  const int y = top - height / 2 + 118;
  DrawWindowFrame(g, PLAIN_WINDOW, 119 - width / 2, y, width, height + 2);
  DrawWindowTitle(g, TranslateWindowTitle(title), center, y + 4);
}

void Windows::DrawWindowLRArrow(Graphics& g, int x, int y, int space) {
  constexpr int leftFrame = 3, rightFrame = 1;
  // The counter advances on each call, not by time, and wraps before it could overflow.
  arwFrame = (arwFrame + 1) % std::numeric_limits<int>::max();
  // The arrows swing outwards by 0 to 3 pixels, each step lasting 5 calls. With space 160 and a
  // counter of 12 the reach is 80 + 2 = 82.
  const int reach = space / 2 + arwFrame % 20 / 5;
  const Ref<Seb>& arrows = CommonSet()->seb[RESCOM_SEB_SCROLL_ARW];
  const TouchOption option = TouchOption::Create(TouchOption::FLAG_MAX_PRIORITY).Margin(120, 120, 120, 10);
  GameView::AddTouch(g, GameView::ID_ARROWPRESS, x - reach, y + 7, arrows, leftFrame, GameView::KEYID_LEFT, option);
  GameView::AddTouch(g, GameView::ID_ARROWPRESS, x + reach, y + 7, arrows, rightFrame, GameView::KEYID_RIGHT, option);
}

void Windows::DrawMiniWindow(Graphics& g, int w, int h, int wipeRatio, bool center, int addOffsetY) {
  const auto [x, y] = center ? CenterInView(w, h, addOffsetY) : Lib::Position{0, 0};
  miniWindowPos = {x, y};
  // The clip grows from the top left corner and includes one pixel around the window. At 50
  // percent a window 200 wide shows 101 columns. It has to be set before the drawing, and before
  // the origin moves, as x and y refer to the old origin.
  g.ClipRect(x - 1, y - 1, wipeRatio * (w + 2) / 100, wipeRatio * (h + 2) / 100, true);
  DrawInfoBar(g, x, y, w, h);
  DrawBoxCorners(g, RESCOM_SEB_WND_CONNER2, x, y, w, h);
  if (center) Lib::SetOffsetPos(g, x, y);
}

// Boxes

void Windows::DrawBox(Graphics& g, int x, int y, int w, int h) {
  const std::array<int, 3> colors = GetBoxColors(RESCOM_SEB_WNDCORNER);
  DrawBoxSides(g, colors, x, y, w, h, 5, 4, 5);
  // The fill runs under the corners, so they have to be drawn after it.
  Lib::FillBox(g, x + 2, y + 2, w - 4, h - 4, colors[2]);
  DrawBoxCorners(g, RESCOM_SEB_WNDCORNER, x, y, w, h);
}

void Windows::DrawBox(Graphics& g, int sebId, int x, int y, int w, int h, bool alpha) {
  // Two lines and a band of 4 make 6 pixels, so the five fills meet without gap or overlap when
  // the corner frames are 6 by 6. Overlaps would show when blending. The corner squares themselves
  // are left to the sheet.
  constexpr int band = 4;  // of the fill, between the lines and the middle
  const Sprite corner = CommonSprite(sebId);
  const int innerW = w - 2 * corner.W, innerH = h - 2 * corner.H;
  const std::array<int, 3> colors = GetBoxColors(sebId);
  // The mode may be refused; the box is then drawn solid, and there is nothing to reset at the
  // end.
  const bool blends = alpha && AppData::SetRenderMode(g, Graphics::OP_ADD, 170, 85);

  DrawBoxSides(g, colors, x, y, w, h, corner.W, corner.H, corner.H);
  g.SetColor(colors[2]);
  g.FillRect(x + corner.W, y + 2, innerW, band);
  g.FillRect(x + corner.W, y + h - corner.H, innerW, band);
  g.FillRect(x + 2, y + corner.H, band, innerH);
  g.FillRect(x + w - corner.W, y + corner.H, band, innerH);
  g.FillRect(x + corner.W, y + corner.H, innerW, innerH);
  DrawBoxCorners(g, sebId, x, y, w, h);
  if (blends) g.SetRenderMode();
}

std::array<int, 3> Windows::GetBoxColors(int seb) {
  // The sheets and the colours are parallel tables, so a new sheet needs its colours in the same
  // row. A sheet that is not listed gets the last row.
  for (std::size_t row = 0; row < Palette::BOX_CONNER_SEBS.size(); ++row) {
    if (Palette::BOX_CONNER_SEBS[row] == seb) return Palette::BOX_COLORS[row];
  }
  return Palette::BOX_COLORS.back();
}

void Windows::DrawShadedBox(Graphics& g, int x, int y, int w, int h, int borderColor, int bgColor, int shadeColor) {
  // The shade's outline is one pixel larger and drawn first. The box covers its top and left,
  // which leaves the shade at the right and the bottom.
  g.DrawRect2(x, y, w + 1, h + 1, shadeColor);
  DrawBox3(g, x, y, w, h, {borderColor}, bgColor);
}

void Windows::DrawBox3(Graphics& g, int x, int y, int width, int height, std::span<const int> borderColors,
                       int bgColor) {
  int inset = 0;
  // Each colour makes a ring one pixel further in. Two colours on a box of 100 x 40 leave a fill
  // of 96 x 36; with no colours the fill takes it all.
  for (const int color : borderColors) {
    g.DrawRect2(x + inset, y + inset, width - 2 * inset, height - 2 * inset, color);
    ++inset;
  }
  Lib::FillBox(g, x + inset, y + inset, width - 2 * inset, height - 2 * inset, bgColor);
}

void Windows::DrawTextBox(Graphics& g, std::string_view str, int textColor, int centerX, int y, int width,
                          std::span<const int> borderColors, int bgColor) {
  const int x = centerX - width / 2;
  DrawBox3(g, x, y, width, 19, borderColors, bgColor);
  const Ref<DevelopForm>& battle = AppData::GetInstance()->frmDevelop_;
  // While the develop form is among the open forms, the box is drawn here but its text is handed
  // to that form. This path passes no width, whereas DrawText below is given one.
  if (battle && FormManager::GetInstance()->GetFormIndex(*battle) != -1) {
    return battle->AddString(str, textColor, centerX, y + 4, Graphics::ANCHOR_CENTER);
  }
  g.SetColor(textColor);
  g.DrawText(str, x + 1, y + 4, width - 2, Graphics::ANCHOR_CENTER);
}

// Ramps

void Windows::FillRect(Graphics& g, int x, int y, int w, int h, int startColor, int endColor, int step) {
  // A step below 1 is raised to 1, which also avoids a division by zero. The number of bands is
  // rounded up here and down in the overload for channels: 10 rows in steps of 4 count as 3 bands
  // here and 2 there.
  const Ramp ramp{Ramp::ChannelsOf(startColor), Ramp::ChannelsOf(endColor), std::max(step, 1)};
  ramp.Fill(g, x, y, w, h, (h + ramp.step - 1) / ramp.step);
}

void Windows::FillRect(Graphics& g, int x, int y, int w, int h, const Channels& startColor, const Channels& endColor,
                       int step) {
  const Ramp ramp{startColor, endColor, std::max(step, 1)};
  ramp.Fill(g, x, y, w, h, h / ramp.step);
}

void Windows::DrawGradationBox(Graphics& g, int x, int y, int w, int h, const Channels& topColor,
                               const Channels& bottomColor) {
  DrawGradationBox(g, x, y, w, h, Palette::INFO_BAR_COLOR_BLUE, topColor, bottomColor);
}

void Windows::DrawGradationBox(Graphics& g, int x, int y, int w, int h, int colorType, const Channels& topColor,
                               const Channels& bottomColor) {
  // The ramp is inset by 2 to leave room for the two outlines.
  FillRect(g, x + 2, y + 2, w - 4, h - 4, topColor, bottomColor, 2);
  g.DrawRect2(x, y, w, h, Palette::DEF_INFO_BAR_BORDER_COLORS.at(static_cast<std::size_t>(colorType)));
  g.SetColor(223, 245, 255);
  g.DrawRect2(x + 1, y + 1, w - 2, h - 2);
}

void Windows::DrawGradationBox2(Graphics& g, int x, int y, int w, int h, int borderColor, const Channels& topColor,
                                const Channels& bottomColor) {
  FillRect(g, x + 1, y + 1, w - 2, h - 2, topColor, bottomColor, 3);
  g.SetColor(borderColor);
  g.DrawRect2(x, y, w, h);
}

void Windows::DrawGradationBox3(Graphics& g, int x, int y, int w, int h, std::initializer_list<Channels> rings,
                                const Channels& topColor, const Channels& bottomColor) {
  int inset = 0;
  for (const auto& [red, green, blue] : rings) {
    g.DrawRect2(x + inset, y + inset, w - 2 * inset, h - 2 * inset, Palette::Rgb(red, green, blue));
    ++inset;
  }
  FillRect(g, x + 1, y + 1, w - 2, h - 2, topColor, bottomColor, 3);
}

// Bars

void Windows::DrawInfoBar(Graphics& g, int x, int y, int w, int h, int colorType) {
  // The same index picks start colour, end colour and, in DrawGradationBox, the border, so a new
  // colour type needs an entry in all three tables.
  const auto scheme = static_cast<std::size_t>(colorType);
  DrawGradationBox(g, x, y, w, h, colorType, Palette::DEF_GRADATION_START_COLORS.at(scheme),
                   Palette::DEF_GRADATION_END_COLORS.at(scheme));
}

void Windows::DrawInfoBar(Graphics& g, int w, int h, int colorType) {
  const auto [x, y] = CenterInView(w, h);
  DrawInfoBar(g, x, y, w, h, colorType);
  Lib::SetOffsetPos(g, x, y);
}

void Windows::DrawNoticeBar(Graphics& g, int x, int y, int width, int height) {
  // With a height of 20 the ramp fills rows 2 to 17, the white lines are rows 1 and 18, and the
  // orange ones rows 0 and 19. The sides stay open.
  FillRect(g, x, y + 2, width, height - 4, Channels{255, 236, 200}, Channels{255, 220, 157}, 2);
  g.SetColor(Palette::DEF_COLOR_WHITE);
  for (const int row : {y + 1, y + height - 2}) g.DrawLine(x, row, x + width, row);
  g.SetColor(255, 172, 102);
  for (const int row : {y, y + height - 1}) g.DrawLine(x, row, x + width, row);
}

void Windows::DrawScrollBar(Graphics& g, int x, int y, int width, int height, int max, int numView, int pos,
                            int alpha) {
  std::optional<Lib::Area> area;
  if (const auto thumb = PlaceScrollThumb(height, max, numView, pos)) {
    // The thumb keeps at least one row, even when pos is at the end of the list and the computed
    // length drops to zero.
    area = {x + 1, y + thumb->offset, width - 2, std::max(thumb->length, 1)};
  }
  DrawScrollTrack(g, x, y, width, height, area, alpha);
}

void Windows::DrawHorizontalScrollBar(Graphics& g, int x, int y, int width, int height, int max, int numView, int pos,
                                      int alpha) {
  std::optional<Lib::Area> area;
  if (const auto thumb = PlaceScrollThumb(width, max, numView, pos)) {
    // Here the length may shrink to nothing, but it does not turn negative.
    area = {x + thumb->offset, y + 1, std::max(thumb->length, 0), height - 2};
  }
  DrawScrollTrack(g, x, y, width, height, area, alpha);
}
