/*
 * Draws the fingers that point at a selection and the arrows that stand for the direction keys.
 * The bobbing finger works out its shift from a frame and leaves the drawing to DrawStillFinger.
 * The left and right arrows take one of two paths: plain pictures, or touch areas that
 * DrawArrowPair ties to the left and right keys.
 */
#include "game/subforms/widgets/Arrows.h"

#include "game/subforms/Screen.h"
#include "resources/ResCom.h"

namespace {

// Frames of the arrows' sprite. The pair has the left arrow on layer 0 and the right one on layer 1.
constexpr int ARROW_PAIR = 0, ARROW_RIGHT = 1, ARROW_UP = 2, ARROW_LEFT = 3;

const Ref<Seb>& ArrowSprite() { return AppData::GetInstance()->resCom_->seb[RESCOM_SEB_SCROLL_ARW]; }

}  // namespace

void DrawFinger(Graphics& g, int dx, int dy, int flip) { DrawFinger(g, dx, dy, flip, SubForm::cursorFrame_); }

void DrawFinger(Graphics& g, int dx, int dy, int flip, int frame) {
  // Two pixels in every other stretch of six frames: frame 5 gives 0, frame 7 gives 2 and frame 13
  // gives 0 again.
  const int bob = frame / 6 % 2 * 2;
  DrawStillFinger(g, dx + 2 + (flip == Graphics::FLIP_HORIZONTAL ? -bob : bob), dy, flip);
}

void DrawStillFinger(Graphics& g, int x, int y, int flip) {
  // Undoes the flip on leaving, or images drawn later would come out mirrored.
  const Finally unflip([&] { g.SetFlipMode(Graphics::FLIP_NONE); });
  g.SetFlipMode(flip);
  g.DrawImage(AppData::GetInstance()->resCom_->img[RESCOM_IMG_FINGER], x, y);
}

void DrawSideArrow(Graphics& g, int centerX, int y, int space, int frame) {
  // Grows by a pixel every five frames and snaps back after 20: a `space` of 30 gives 15 at frame
  // 0 and 18 at frame 17.
  const int distance = space / 2 + frame % 20 / 5;
  ArrowSprite()->Draw(g, centerX - distance, y, ARROW_PAIR, 0);
  ArrowSprite()->Draw(g, centerX + distance, y, ARROW_PAIR, 1);
}

void DrawLRArrow(Graphics& g, int x, int y, int w, int draws, bool addTouch) {
  const int outward = draws / 12 % 3;
  if (!addTouch) {
    ArrowSprite()->Draw(g, x - outward, y, ARROW_LEFT, Seb::ALL_LAYERS);
    ArrowSprite()->Draw(g, x + w + outward, y, ARROW_RIGHT, Seb::ALL_LAYERS);
    return;
  }
  // The wide margin of 120 lies on the outer side of each arrow, so a tap well beside the pair
  // still counts.
  DrawArrowPair(g, GameView::ID_ARROWPRESS, x - outward, x + w + outward - 2, y,
                TouchOption::Create().Margin(120, 0, 10, 10), TouchOption::Create().Margin(0, 120, 10, 10));
}

void DrawArrowPair(Graphics& g, int id, int leftX, int rightX, int y, const TouchOption& left,
                   const TouchOption& right) {
  GameView::AddTouch(g, id, leftX, y, ArrowSprite(), ARROW_LEFT, GameView::KEYID_LEFT, left);
  GameView::AddTouch(g, id, rightX, y, ArrowSprite(), ARROW_RIGHT, GameView::KEYID_RIGHT, right);
}

void DrawArrowUD(Graphics& g, int x, int y, int frame) {
  const int outward = frame / 10 % 2;
  GameView::AddTouch(g, GameView::ID_ARROW_UD_PRESS, x, y - 11 - outward, ArrowSprite(), ARROW_UP, GameView::KEYID_UP,
                     TouchOption::Create().Margin(5, 5, 40, 0));
  GameView::AddTouch(g, GameView::ID_ARROW_UD_PRESS, x, y + 22 + outward, ArrowSprite(), ARROW_PAIR,
                     GameView::KEYID_DOWN, TouchOption::Create().Margin(5, 5, 10, 40));
}
