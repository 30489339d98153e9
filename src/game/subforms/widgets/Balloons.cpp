/*
 * Builds one-line speech balloons from slices of a single image, and outlines text. Both balloon
 * functions measure the text, hand the inner width to DrawBalloonBody and then write over the body
 * in black.
 */
#include "game/subforms/widgets/Balloons.h"

#include "game/subforms/Screen.h"
#include "resources/ResCom.h"

namespace {

constexpr int BALLOON_CAP = 11;

/// `y` is where the tail ends.
void DrawBalloonBody(Graphics& g, int left, int y, int innerWidth, int tailX, int flipmode) {
  constexpr int HEIGHT = 21, TILE = 24;
  const Ref<Image>& image = AppData::GetInstance()->resCom_->img[RESCOM_IMG_DISMISSAL_FUKIDASHI];
  const int top = y - 29;
  g.DrawImage(image, left, top, 0, 0, BALLOON_CAP, HEIGHT);
  // The last tile is cut to fit: an inner width of 60 takes tiles of 24, 24 and 12.
  for (int done = 0; done < innerWidth; done += TILE) {
    g.DrawImage(image, left + BALLOON_CAP + done, top, 12, 0, std::min(TILE, innerWidth - done), HEIGHT);
  }
  g.DrawImage(image, left + BALLOON_CAP + innerWidth, top, 37, 0, BALLOON_CAP, HEIGHT);

  // The flip starts after the body, so it mirrors the tail alone.
  const Finally unflip([&] { g.SetFlipMode(Graphics::FLIP_NONE); });
  g.SetFlipMode(flipmode != 0 ? Graphics::FLIP_HORIZONTAL : Graphics::FLIP_NONE);
  g.DrawImage(image, tailX - 17, y - 14, 49, 7, 11, 14);
}

}  // namespace

void DrawFukidashi2(Graphics& g, std::string_view str, int x, int y, int anchor, int flipmode) {
  const int textWidth = g.StringWidth(str), width = textWidth + 2 * BALLOON_CAP;
  // The tail stays at x while the anchor shifts the body: a text of 40 makes the width 62, so x =
  // 100 puts the left end at 100, at 69 when centred or at 38 when right-aligned.
  const int left = anchor & Graphics::ANCHOR_RIGHT ? x - width : anchor & Graphics::ANCHOR_CENTER ? x - width / 2 : x;
  DrawBalloonBody(g, left, y, textWidth, x, flipmode);
  g.SetColor(AppData::DEF_COLOR_BLACK);
  g.DrawString(MyFormBase::LF(",-2,"), str, left + BALLOON_CAP, y - 25);
}

int DrawFukidashi3(Graphics& g, std::string_view str, int x, int y, int addWidth, int anchor, int flipmode,
                   int fukiOffsetX) {
  const int innerWidth = g.StringWidth(str) + addWidth;
  // With an inner width of 60 the tail stops at 83, which puts its 11 pixels five short of the
  // balloon's right end.
  const int lastTail = BALLOON_CAP + innerWidth + 12;  // before the round corner
  DrawBalloonBody(g, x, y, innerWidth, x + std::min(fukiOffsetX, lastTail), flipmode);
  g.SetColor(AppData::DEF_COLOR_BLACK);
  g.DrawString(str, anchor & Graphics::ANCHOR_CENTER ? x + BALLOON_CAP + innerWidth / 2 : x + 4, y - 25, anchor);
  return x + innerWidth + 2 * BALLOON_CAP;
}

void DrawBorderString(Graphics& g, std::string_view str, int x, int y, int strColor, int borderColor, int anchor) {
  // Eight copies shifted by a pixel make the outline; the text itself comes last, to lie on top.
  for (int dy = -1; dy <= 1; ++dy) {
    for (int dx = -1; dx <= 1; ++dx) {
      if (dx != 0 || dy != 0) g.DrawString(str, x + dx, y + dy, anchor, borderColor);
    }
  }
  g.DrawString(str, x, y, anchor, strColor);
}
