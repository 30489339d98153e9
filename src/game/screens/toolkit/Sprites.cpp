/*
 * Draws animation frames, icons, outlined texts and menu commands, and works out positions for
 * them. The frame methods share one loop over the layers that have a picture and differ in how
 * they place, scale or mirror it. Blending is tried just when the quality setting and the graphics
 * both allow it. The layout helpers compute an anchored position or an even division of a width.
 */
#include "game/screens/toolkit/Sprites.h"

#include "base/Numbers.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/runtime/math/FastMath.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/CommonSet.h"
#include "game/screens/toolkit/Lib.h"
#include "resources/ResCom.h"

namespace {

/// The layers of a frame that show a picture: all of them, or that one.
void ForEachPicture(Seb& seb, int frame, int layer, auto draw) {
  const bool all = layer == Seb::ALL_LAYERS;
  // A given layer makes the loop run once. A negative TexId marks a layer without a picture in
  // this frame.
  for (int i = all ? 0 : layer; i < (all ? seb.GetLayersNum() : layer + 1); ++i) {
    if (const Sprite sprite = seb.GetSprite(frame, i); sprite.TexId >= 0) draw(sprite);
  }
}

}  // namespace

// Sprites

void Sprites::DrawSeb(Graphics& g, int x, int y, const Ref<Seb>& seb, const Ref<Image>& img, int frame, int lineNo) {
  DrawSeb(g, x, y, 100, seb, img, frame, lineNo);
}

void Sprites::DrawSeb(Graphics& g, int x, int y, int scale, const Ref<Seb>& seb, const Ref<Image>& img) {
  DrawSeb(g, x, y, scale, seb, img, seb->GetCurFrame());
}

void Sprites::DrawSeb(Graphics& g, int x, int y, int scale, const Ref<Seb>& seb, const Ref<Image>& img, int frame,
                      int lineNo) {
  ForEachPicture(*seb, frame, lineNo, [&](const Sprite& sprite) {
    // The guard lasts for one layer, so a mirrored layer doesn't affect the next. A layer that
    // isn't mirrored keeps the mode set by the caller.
    const FlipGuard flip(g, sprite.ReverseU ? Graphics::FLIP_HORIZONTAL : g.GetFlipMode());
    if (scale == 100) return g.DrawImage(img, x + sprite.X, y + sprite.Y, sprite.U, sprite.V, sprite.W, sprite.H);

    // Scaled pictures are centred on x and don't use sprite.X, unlike those at 100. At scale 50 a
    // picture 40 wide starts at x - 10; mirrored, half its drawn width is added and it starts at
    // x.
    const int left = x - scale * (sprite.W / 2) / 100 + (sprite.ReverseU ? scale * sprite.W / 200 : 0);
    const int top = y + scale * (sprite.Y / 2) / 100 - scale * (sprite.H / 2) / 100;
    g.DrawScaledImage(img, left, top, scale * sprite.W / 100, scale * sprite.H / 100, sprite.U, sprite.V, sprite.W,
                      sprite.H);
  });
}

void Sprites::DrawSebFlip(Graphics& g, int x, int y, const Ref<ResourceManager>& res, int sebId, int frame,
                          int flipmode) {
  // One mode holds for all layers here, and the sprites' own ReverseU is not consulted. The images
  // come from the resource set by TexId, while DrawSeb uses the one image it is given.
  const FlipGuard flip(g, flipmode);
  ForEachPicture(*res->seb[sebId], frame, Seb::ALL_LAYERS, [&](const Sprite& sprite) {
    g.DrawImage(res->img[sprite.TexId], x + sprite.X, y + sprite.Y, sprite.U, sprite.V, sprite.W, sprite.H);
  });
}

void Sprites::DrawSebScale(Graphics& g, int x, int y, const Ref<Seb>& seb, int frame, int width, int height) {
  DrawSebScale(g, x, y, seb, frame, Seb::ALL_LAYERS, width, height);
}

void Sprites::DrawSebScale(Graphics& g, int x, int y, const Ref<Seb>& seb, int frame, int layer, int width,
                           int height) {
  ForEachPicture(*seb, frame, layer, [&](const Sprite& sprite) {
    // A size of -1 keeps that side of the sprite as it is. The sprite's offset is not scaled with
    // the size.
    g.DrawScaledImage(seb->GetImage(sprite.TexId), x + sprite.X, y + sprite.Y, width == -1 ? sprite.W : width,
                      height == -1 ? sprite.H : height, sprite.U, sprite.V, sprite.W, sprite.H);
  });
}

void Sprites::DrawSebLine(Graphics& g, int x, int y, const Ref<Seb>& seb, const Array<Ref<Image>>& img, int lineNo) {
  seb->Draw(g, x, y, img, lineNo);
}

void Sprites::DrawImageAnchor(Graphics& g, const Ref<Image>& image, int dx, int dy, int anchor) {
  // The anchors are bits and can be combined. Without any of these three bits the point is the
  // upper left corner.
  if (anchor & Graphics::ANCHOR_CENTER) dx -= image->GetDesignWidth() / 2;
  if (anchor & Graphics::ANCHOR_RIGHT) dx -= image->GetDesignWidth();
  if (anchor & Graphics::ANCHOR_MIDDLE) dy -= image->GetDesignHeight() / 2;
  g.DrawImage(image, dx, dy);
}

// Turns the picture around (dx, dy) by drawing it pixel by pixel. That takes width * height *
// (quality + 1) calls, 512 for 16 by 16 at quality 1, so it suits small pictures.
void Sprites::DrawRotateImage(Graphics& g, const Ref<Image>& image, int dx, int dy, int sx, int sy, int width,
                              int height, int angle, int quality) {
  constexpr int fanStep = 2;  // degrees between the copies of a pixel, which close the gaps
  for (int row = height - 1; row >= 0; --row) {
    for (int column = width - 1; column >= 0; --column) {
      const float x = column - width / 2, y = row - height / 2;
      // Counts down so that the copy at the exact angle comes last and lies on top. Quality 2
      // draws at angle - 4, angle - 2 and angle.
      for (int copy = quality; copy >= 0; --copy) {
        const float sin = FastMath::Sin(angle - fanStep * copy), cos = FastMath::Cos(angle - fanStep * copy);
        g.DrawImage(image, dx + ToInt(cos * x - sin * y), dy + ToInt(sin * x + cos * y), sx + row, sy + column, 1, 1);
      }
    }
  }
}

// Items and ideas

void Sprites::DrawItemIcon(Graphics& g, int itemId, int x, int y) {
  DataManager::GetInstance()->itemData_[itemId]->DrawIcon(g, x, y);
}

void Sprites::DrawIdeaIcon(Graphics& g, int ideaId, int x, int y) {
  DataManager::GetInstance()->ideaData_[ideaId]->DrawIcon(g, x, y);
}

void Sprites::DrawScaledIdeaIcon(Graphics& g, int ideaId, int x, int y, int size) {
  DataManager::GetInstance()->ideaData_[ideaId]->DrawScaledIcon(g, x, y, size, size);
}

void Sprites::DrawIdeaCard(Graphics& g, int ideaId, int x, int y, bool showsRank) {
  DataManager::GetInstance()->ideaData_[ideaId]->Draw(g, x, y, showsRank ? IdeaData::DRAW_FLAG_MINI_STAR : 0);
}

// Blending

bool Sprites::IsDrawingPriority() {
  const Ref<Property>& save = AppData::GetInstance()->save_;
  // Without a save there is no setting to read, and the better quality is assumed.
  if (!save) return true;
  const int quality = save->ints[AppData::SAVEI_QUALITY];
  return quality == DRAWQUALITY_HIGH || quality == DRAWQUALITY_NORMAL;
}

bool Sprites::CheckAlphaEnable() { return IsDrawingPriority() && Graphics::CheckAlphaRectEnable(); }

// Returns false and leaves the mode of `g` as it was when blending is not available, so a caller
// can draw in another way.
bool Sprites::SetRenderMode(Graphics& g, int op, int srcRatio, int dstRatio) {
  if (!CheckAlphaEnable() || !Graphics::IsRenderModeEnable()) return false;
  g.SetRenderMode(op, srcRatio, dstRatio);
  return true;
}

// Layout

Sprites::Position Sprites::SetOffsetPosCenter(Graphics& g, int objectW, int objectH) {
  // The menu bar is left out, so the object is centred in the space beside it.
  const int areaH = GameView::GetInstance()->GetGameHeight() - AppData::MENU_BAR_HEIGHT;
  return SetOffsetPosCenter(g, objectW, objectH, 0, areaH);
}

Sprites::Position Sprites::SetOffsetPosCenter(Graphics& g, int objectW, int objectH, int offsetY, int drawAreaH) {
  return SetOffsetPos(g, objectW, objectH, offsetY, drawAreaH, Graphics::ANCHOR_CENTER);
}

Sprites::Position Sprites::SetOffsetPos(Graphics& g, int objectW, int objectH, int offsetY, int drawAreaH, int anchor) {
  const int areaW = GameView::GetInstance()->GetGameWidth();
  const auto [x, y] = Lib::GetAnchorPos(objectW, objectH, 0, offsetY, areaW, drawAreaH, anchor);
  // The position is applied to `g` and also returned to the caller.
  Lib::SetOffsetPos(g, x, y);
  return {x, y};
}

Sprites::Division Sprites::GetEvenlyDivisionArea(int left, int right, int padding, int index, int max) {
  if (max == 1) return {left, right};
  // The gaps are taken off before dividing. From 0 to 100 with a padding of 10 and 3 cells, a cell
  // is 80 / 3 = 26 wide and cell 1 spans 36 to 62. The last one ends at 98, since the remainder
  // stays unused at the right.
  const int cell = Div(right - left - (max - 1) * padding, max), start = left + index * (cell + padding);
  return {start, start + cell};
}

// Texts and commands

void Sprites::DrawBorderString(Graphics& g, std::string_view str, int x, int y, int outerColor, int innerColor) {
  DrawBorderString(g, str, x, y, Graphics::ANCHOR_LEFT, outerColor, innerColor);
}

void Sprites::DrawBorderString(Graphics& g, std::string_view str, int x, int y, int anchor, int outerColor,
                               int innerColor) {
  g.SetColor(outerColor);
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      // The eight copies around the middle form the outline, so the text covers one more pixel on
      // every side and its body lies at x + 1, y + 1.
      if (row != 1 || column != 1) g.DrawString(str, x + column, y + row, anchor);
    }
  }
  // The inner text must come last, or the outline would cover it. Its colour remains set in `g`.
  g.SetColor(innerColor);
  g.DrawString(str, x + 1, y + 1, anchor);
}

std::array<int, 4> Sprites::DrawCommand(Graphics& g, std::string_view str, int x, int y, int anchor, bool active,
                                        int margin, bool cursor, const FormBase* form, int frame) {
  return DrawCommand(g, str, x, y, anchor, active, margin, cursor, form, frame, Palette::COLOR_COMMAND_TEXT);
}

std::array<int, 4> Sprites::DrawCommand(Graphics& g, std::string_view str, int x, int y, int anchor, bool active,
                                        int margin, bool cursor, const FormBase* form, int frame, int selectTextColor) {
  const int w = g.StringWidth(str), h = g.GetFont().GetHeight();
  const auto [left, top] = Graphics::GetAnchorPosition(x, y, w, h, anchor);
  // The area is returned whether or not the command is highlighted. A text of 30 by 12 with a
  // margin of 4 gives a width of 38 and a height of 14.
  const std::array area{left - margin, top - 1, w + 2 * margin, h + 2};
  // Commands of a form that lies under another get neither the highlight nor the finger.
  const bool isOnTop = AppData::IsTopForm(form);
  if (active && isOnTop) {
    g.FillRect(area[0], area[1], area[2], area[3], Palette::COLOR_COMMAND_BG);
    // The caller's colour tells whether the command is disabled, so it is read before it is
    // replaced. A grey text stays grey on the highlight.
    const bool isDisabled = g.GetColor() == Graphics::GRAY;
    if (!isDisabled) g.SetColor(selectTextColor);
  }
  // The anchor is already worked into left and top and must not be applied again.
  g.DrawString(str, left, top);
  if (cursor && isOnTop) CommonSet()->DrawSeb(g, left + w + margin + 7, top + 6, RESCOM_SEB_FINGER_L, frame);
  return area;
}

void Sprites::FillRectWithFinger(Graphics& g, int x, int y, int width, int height, int color) {
  Lib::FillBox(g, x, y, width, height, color);
  // The finger is placed by the right edge at half the height and drawn after the box, so that it
  // lies on top.
  CommonSet()->DrawSeb(g, x + width - 4, y + height / 2 - 4, RESCOM_SEB_FINGER);
}
