/*
 * Places, blends and draws the shared parts of a screen through the Graphics that the caller
 * passes in. The box and ramp helpers build on each other, down to FillBox and FillGradationRectV.
 * Origin, colour, font and render mode live in that Graphics and outlast a call, except where a
 * guard holds them or FillRectAlpha resets the mode. DrawButton and DrawLRArrow also take their
 * sprites from apdat_, so Setup has to come before them.
 */
#include <cmath>

#include "base/Numbers.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/text/TextLayout.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/Lib.h"
#include "game/screens/toolkit/Ramp.h"
#include "resources/ResCom.h"

namespace {

/// A unit more than the view, whose right and lower edge may lie within one.
std::array<int, 2> CoverOfView() {
  const GameView& view = *GameView::GetInstance();
  return {view.GetGameWidth() + 1, view.GetGameHeight() + 1};
}

}  // namespace

// Origin, anchors and clip

void Lib::SetOffsetPos(Graphics& g, int x, int y) { g.SetOrigin(x, y); }

void Lib::AddOriginY(Graphics& g, int offset) { g.SetOrigin(g.GetOriginX(), g.GetOriginY() + offset); }

void Lib::SetCenterOrigin(Graphics& g) {
  constexpr int side = 240;
  const GameView& view = *GameView::GetInstance();
  // A view 320 wide puts the origin at x 40. A view narrower than 240 gives a negative origin, so
  // the square sticks out by the same amount on both sides.
  g.SetOrigin((view.GetGameWidth() - side) / 2, (view.GetGameHeight() - side) / 2);
}

Lib::Position Lib::GetAnchorPos(int objectW, int objectH) {
  const GameView& view = *GameView::GetInstance();
  // Leaving the menu bar out of the height moves the centre up by half of the bar.
  return GetAnchorPos(objectW, objectH, 0, 0, view.GetGameWidth(), view.GetGameHeight() - AppData::MENU_BAR_HEIGHT,
                      Graphics::ANCHOR_CENTER);
}

Lib::Position Lib::GetAnchorPos(int objectW, int objectH, int offsetX, int offsetY, int drawAreaW, int drawAreaH,
                                int anchor) {
  // Negative when the object is larger than the area; a centred object then begins before the area
  // and ends behind it.
  const int spareW = drawAreaW - objectW, spareH = drawAreaH - objectH;
  int x = 0, y = 0;
  // Later tests overrule earlier ones, so an edge wins over the centre: ANCHOR_CENTER with
  // ANCHOR_BOTTOM is centred across and sits at the bottom. An axis without a flag stays at 0.
  // With 140 to spare, the centre is 70 and the right edge 140.
  if (anchor & (Graphics::ANCHOR_CENTER | ANCHOR_WIDTH_CENTER)) x = spareW / 2;
  if (anchor & (Graphics::ANCHOR_CENTER | ANCHOR_HEIGHT_CENTER)) y = spareH / 2;
  if (anchor & Graphics::ANCHOR_TOP) y = 0;
  if (anchor & Graphics::ANCHOR_BOTTOM) y = spareH;
  if (anchor & Graphics::ANCHOR_LEFT) x = 0;
  if (anchor & Graphics::ANCHOR_RIGHT) x = spareW;
  return {x + offsetX, y + offsetY};
}

std::optional<Lib::Area> Lib::ClipArea(Graphics& g, int x, int y, int w, int h) {
  // The clip is kept in pixels of the target, on which the view need not begin at the corner.
  const RectF clip = g.GetRenderRect();
  // Where the current origin lies in pixels. Taking it off the clip makes both rectangles relative
  // to the same point as x and y.
  const engine::Vec2 origin = g.GetTransPoint(0, 0);
  // The scale is a percentage: at 200, 100 pixels are 50 units. Rounding keeps a tiny float error
  // from costing a whole unit.
  const auto units = [&g](float pixels) { return ToInt(std::round(pixels * 100 / g.GetScale())); };
  return ClipArea(units(clip.X - origin.x), units(clip.Y - origin.y), units(clip.Width), units(clip.Height), x, y, w,
                  h);
}

std::optional<Lib::Area> Lib::ClipArea(int clipX, int clipY, int clipW, int clipH, int x, int y, int w, int h) {
  // Intersects the two rectangles. A clip of 0, 0, 100, 100 and an area of 80, 90, 50, 50 leave
  // 80, 90, 20, 10. Rectangles that merely touch have a width or height of 0 and give none.
  const int left = std::max(x, clipX), top = std::max(y, clipY);
  const int width = std::min(x + w, clipX + clipW) - left, height = std::min(y + h, clipY + clipH) - top;
  if (width < 1 || height < 1) return std::nullopt;
  return Area{left, top, width, height};
}

// Blending and fonts

void Lib::SetAlpha(Graphics& g, int alpha) {
  // The two weights add up to 255: alpha 64 mixes 64 of the new with 191 of the old. The mode
  // stays set until ClearAlpha or another change of mode.
  alpha = std::min(alpha, 255);
  if (alpha > 0) g.SetRenderMode(Graphics::OP_ADD, alpha, 255 - alpha);
}

void Lib::SetHalfDarkAlpha(Graphics& g) { g.SetRenderMode(Graphics::OP_REPL, 128, 0); }

void Lib::ClearAlpha(Graphics& g) { g.SetRenderMode(); }

void Lib::SetFontSize(Graphics& g, Font& f, int size) {
  // A negative size leaves both the font and g untouched. Otherwise the caller's own Font object
  // is resized and stays selected in g.
  if (size < 0) return;
  f.SetSize(size, true);
  g.SetFont(f);
}

void Lib::DrawStringBold(Graphics& g, const Font& f, std::string_view text, int x, int y, int color) {
  const FontGuard font(g, f);
  g.DrawStringBold(text, x, y, color);
}

// Fills and boxes

void Lib::FillRectAlpha(Graphics& g, int x, int y, int w, int h, int color, int alpha) {
  alpha = std::min(alpha, 255);
  // Afterwards the mode goes back to the default, not to the one found here, so a caller in the
  // middle of SetAlpha must set it again. The fill colour also stays current in g.
  g.SetRenderMode(Graphics::OP_ADD, alpha, 255 - alpha);
  FillBox(g, x, y, w, h, color);
  g.SetRenderMode();
}

void Lib::FillAlpha(Graphics& g, int color, int x, int y, int w, int h, int alpha) {
  // Fills in the alpha byte, so a bare 0x102030 becomes 0xFF102030 and the opacity comes from the
  // alpha argument alone.
  FillRectAlpha(g, x, y, w, h, color | BLACK, alpha);
}

void Lib::FillView(Graphics& g, int color, int alpha) {
  alpha = std::clamp(alpha, 0, 255);
  const auto [width, height] = CoverOfView();
  // Both guards last to the end of the function, so the fill ignores the caller's origin and
  // render mode without replacing them for later drawing.
  const AbsoluteOriginGuard corner(g, 0, 0);
  const RenderModeGuard mode(g, Graphics::OP_ADD, alpha, 255 - alpha);
  g.FillRect(0, 0, width, height, color);
}

void Lib::StretchOverView(Graphics& g, const Ref<Image>& picture) {
  const auto [width, height] = CoverOfView();
  const AbsoluteOriginGuard corner(g, 0, 0);
  // Width and height are scaled separately, so the picture's proportions give way to those of the
  // view. The picture must not be null.
  g.DrawScaledImage(picture, 0, 0, width, height, 0, 0, picture->GetDesignWidth(), picture->GetDesignHeight());
}

void Lib::FillBox(Graphics& g, int x, int y, int w, int h, int bgColor) {
  g.SetColor(bgColor);
  g.FillRect(x, y, w, h);
}

void Lib::FillBox2(Graphics& g, int x, int y, int w, int h, int borderColor, int bgColor) {
  AppData::DrawBox3(g, x, y, w, h, {borderColor}, bgColor);
}

void Lib::FillBox3(Graphics& g, int x, int y, int w, int h, int borderColor1, int borderColor2, int bgColor) {
  AppData::DrawBox3(g, x, y, w, h, {borderColor1, borderColor2}, bgColor);
}

void Lib::DrawShadowRect2(Graphics& g, int x, int y, int w, int h, int borderColor, int shadowColor) {
  // The shadow goes first at full size. The border, one unit smaller, then covers its top and left
  // lines, which leaves the shadow visible along the right and lower edges.
  g.DrawRect2(x, y, w, h, shadowColor);
  g.SetColor(borderColor);
  g.DrawRect2(x, y, w - 1, h - 1);
}

void Lib::FillGradationRectV(Graphics& g, int x, int y, int w, int h, int startColor, int endColor, int step) {
  // The step divides below, so it is raised to at least 1.
  const Ramp ramp{Ramp::ChannelsOf(startColor), Ramp::ChannelsOf(endColor), std::max(step, 1)};
  // The last argument is the band of the lowest row, counted from 0: a height of 20 with step 5
  // gives 3, a height of 21 gives 4.
  ramp.Fill(g, x, y, w, h, (h - 1) / ramp.step);
}

void Lib::FillGradationRect2(Graphics& g, int x, int y, int w, int h, int color1, int startColor, int endColor) {
  g.DrawRect2(x, y, w, h, color1);
  // The outline takes one unit on each side, hence the shift by 1 and the size less 2.
  FillGradationRectV(g, x + 1, y + 1, w - 2, h - 2, startColor, endColor, 5);
}

void Lib::FillGradationRect3(Graphics& g, int x, int y, int w, int h, int color1, int color2, int startColor,
                             int endColor) {
  DrawGradationBox(g, x, y, w, h, color1, color2, startColor, endColor, 5);
}

void Lib::DrawGradationBox(Graphics& g, int x, int y, int w, int h, int borderColor1, int borderColor2, int startColor,
                           int endColor, int step) {
  g.DrawRect2(x, y, w, h, borderColor1);
  g.DrawRect2(x + 1, y + 1, w - 2, h - 2, borderColor2);
  // Two outlines lie around the ramp, so a box 20 wide keeps 16 for it.
  FillGradationRectV(g, x + 2, y + 2, w - 4, h - 4, startColor, endColor, step);
}

// Texts

void Lib::DrawString2(Graphics& g, std::string_view str, int x, int y, int w, int h, int anchor, int lineSpace) {
  TextLayout::Draw(g, str, x, y, w, h, g.GetColor(), lineSpace, anchor, false);
}

void Lib::DrawString2(Graphics& g, std::string_view str, int x, int y, int anchor, int lineSpace) {
  // The size of -1 by -1 stands for text without a box.
  DrawString2(g, str, x, y, -1, -1, anchor, lineSpace);
}

// Sprites and pictures

void Lib::DrawSebLine(Graphics& g, const Ref<ResourceManager>& res, int x, int y, int seb, int lineNo) {
  res->seb[seb]->Draw(g, x, y, res->img, lineNo);
}

void Lib::DrawSebLine(Graphics& g, const Ref<ResourceManager>& res, int x, int y, int seb, int frame, int lineNo) {
  // Here the sixth number is the frame and the seventh the line; in the shorter overload the sixth
  // is the line.
  res->seb[seb]->DrawFrame(g, x, y, res->img, frame, lineNo);
}

int Lib::GetSpriteWidth(const Ref<Seb>& seb, int frame, int layer) { return seb->GetSprite(frame, layer).W; }

int Lib::GetSpriteHeight(const Ref<Seb>& seb, int frame, int layer) { return seb->GetSprite(frame, layer).H; }

int Lib::GetNumImageWidth(std::string_view value, int seb, int padding) {
  std::string withoutCommas(value);
  std::erase(withoutCommas, ',');
  return AppData::NumImageWidth(withoutCommas, seb, padding);
}

void Lib::DrawRepeatImageW(Graphics& g, const Ref<Image>& img, int x, int y, int width, int sy) {
  DrawRepeatImageW(g, img, x, y, width, sy, img->GetDesignHeight());
}

void Lib::DrawRepeatImageW(Graphics& g, const Ref<Image>& img, int x, int y, int width, int sy, int maxHeight) {
  const int tile = img->GetDesignWidth();
  // A tile without width would never advance the loop below.
  if (tile < 1) return;
  for (int done = 0; done < width; done += tile) {
    // The last tile is cut, not squeezed: a width of 100 with tiles of 30 gives 30, 30, 30 and 10.
    g.DrawImage(img, x + done, y, 0, sy, std::min(width - done, tile), maxHeight);
  }
}

void Lib::DrawWide(Graphics& g, const Ref<ResourceManager>& res, int seb, int x, int y, int width, int anchor) {
  Seb& sheet = *res->seb[seb];
  const Sprite left = sheet.GetSprite(0, 0), middle = sheet.GetSprite(1, 0), right = sheet.GetSprite(2, 0);
  // The caps keep their size, so the result can be wider than asked: caps of 8 and 8 in a width of
  // 10 make a total of 16. The anchor works with this real total, and it affects x but not y.
  const int inner = std::max(width - left.W - right.W, 0), total = left.W + inner + right.W;
  if (anchor & Graphics::ANCHOR_CENTER) {
    x -= total / 2;
  } else if (anchor & Graphics::ANCHOR_RIGHT) {
    x -= total;
  }

  const auto draw = [&](const Sprite& part, int offset, int partWidth) {
    if (partWidth < 1) return;
    g.DrawImage(res->img[part.TexId], x + offset + part.X, y + part.Y, part.U, part.V, partWidth, part.H);
  };
  draw(left, 0, left.W);
  // The test of middle.W prevents an endless loop when the middle frame is empty. With 78 to fill
  // and a middle of 20, three whole pieces and one of 18 are drawn.
  for (int done = 0; middle.W > 0 && done < inner; done += middle.W) {
    draw(middle, left.W + done, std::min(inner - done, middle.W));
  }
  draw(right, left.W + inner, right.W);
}

void Lib::DrawButton(Graphics& g, std::string_view str, int x, int y, int w) {
  ResourceManager& res = *apdat_->resCom_;
  const Ref<Seb>& button = res.seb[RESCOM_SEB_BUTTON_00];
  const int left = GetSpriteWidth(button, 0, 0), right = GetSpriteWidth(button, 2, 0);
  const int h = GetSpriteHeight(button, 0, 0);
  res.DrawSeb(g, x, y, RESCOM_SEB_BUTTON_00, 0);
  // The middle is one stretched frame here, whereas DrawWide repeats it.
  AppData::DrawSebScale(g, x + left, y, button, 1, w - left - right, -1);
  res.DrawSeb(g, x + w - right, y, RESCOM_SEB_BUTTON_00, 2);
  res.DrawSeb(g, x + w - 8, y + 14, RESCOM_SEB_FINGER_L);
  g.DrawString(str, x + w / 2, y + h / 2, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
  // The touch area is the button's own rectangle with no margin, and it is registered by the same
  // call that draws the button.
  GameView::AddTouch(g, GameView::ID_DLGCMD, x, y, w, h, 0, TouchOption::Create().Margin(0, 0, 0, 0));
}

void Lib::DrawLRArrow(Graphics& g, int x, int y, int space, bool addTouch, int bottomMargin) {
  constexpr int leftFrame = 3, rightFrame = 1;
  const Ref<ResourceManager>& res = apdat_->resCom_;
  // Runs through 0, 1 and 2, ten frames each, so the arrows drift apart and jump back every 30
  // frames.
  const int outward = frame_ / 10 % 3;
  if (!addTouch) {
    // The layers of frame 0 are the two arrows.
    DrawSebLine(g, res, x - outward, y, RESCOM_SEB_SCROLL_ARW, 0, 0);
    // Without touch, x is the place of the left arrow; with touch it is the middle between both.
    // For a space of 100 and outward 0, the arrows are at x and x + 100 here, but at x - 50 and x
    // + 50 below.
    DrawSebLine(g, res, x + space + outward, y, RESCOM_SEB_SCROLL_ARW, 0, 1);
    return;
  }
  const Ref<Seb>& arrows = res->seb[RESCOM_SEB_SCROLL_ARW];
  // The touch areas reach far beyond the arrows; the bottom margin is separate so that a caller
  // can keep them off what lies below.
  const TouchOption option = TouchOption::Create().Margin(120, 120, 120, bottomMargin);
  const int reach = space / 2 + outward;
  GameView::AddTouch(g, GameView::ID_ARROWPRESS, x - reach, y + 7, arrows, leftFrame, GameView::KEYID_LEFT, option);
  GameView::AddTouch(g, GameView::ID_ARROWPRESS, x + reach, y + 7, arrows, rightFrame, GameView::KEYID_RIGHT, option);
}
