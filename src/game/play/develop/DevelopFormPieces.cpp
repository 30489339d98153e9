/*
 * Draws single pieces of the battle's screen from the current state of the form, the player and
 * the project. The bug counter and the number of helpers take their pictures from the shared
 * AppData instance, the rest from the form's apdat_. The inspiration pieces show the same two
 * values, once as numbers and once as a gauge. DrawMain puts a whole board together, and its order
 * of calls decides what lies on top.
 */
#include "base/Numbers.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "framework/runtime/math/FastMath.h"
#include "framework/runtime/math/Graph.h"
#include "game/data/tables/games/HardwareData.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/play/develop/DevelopForm.h"
#include "game/screens/AppData.h"
#include "game/screens/toolkit/Lib.h"
#include "resources/ResCom.h"
#include "resources/ResDevelop.h"
#include "resources/ResGame.h"

// Pieces that other screens draw too

void DevelopForm::DrawBugScale(Graphics& g, int x, int y, int frame) {
  // The more bugs, the larger the counter: 100 percent without bugs, growing to 200 percent at 100
  // bugs.
  DrawBugScale(g, x, y, frame, Graph::Easing(100, 200, 100, bug_.now, 80));
}

void DevelopForm::DrawBugScale(Graphics& g, int x, int y, int frame, int scale) {
  // Half of the scaled size is taken off the middle, so the picture grows evenly around x + 12. At
  // scale 200 a width of 25 is drawn 50 wide, starting 25 to the left of that point.
  const auto drawCentred = [&](int seb, int sebFrame, int middleY, int width, int height) {
    AppData::DrawSebScale(g, x + 12 - scale * width / 200, middleY - scale * height / 200,
                          AppData::GetInstance()->resDevelop_->seb[seb], sebFrame, scale * width / 100,
                          scale * height / 100);
  };
  drawCentred(RESDEVELOP_SEB_BUG_BACK, 0, y + 11, 25, 23);
  drawCentred(RESDEVELOP_SEB_BUG, frame, y + 5, 15, 20);
  // The number swings up and down after a hit. OnBugHit sets the swing to 13, so the offset stays
  // within 6 pixels, and a swing of 0 holds the number still.
  const int wobble = ToInt(FastMath::Sin(bug_.frame * 25) * bug_.swing * 0.5f);
  AppData::DrawNumScaledImage(g, bug_.now, RESCOM_SEB_NUM_RED, x + 13, y + 12 + wobble, scale, scale,
                              Graphics::ANCHOR_CENTER);
}

void DevelopForm::DrawHelpersNum(Graphics& g, int x, int y) {
  const AppData& world = *AppData::GetInstance();
  const int count = world.player_->GetHelpersNum();
  // Without helpers not even the frame is drawn.
  if (count < 1) return;

  world.resCom_->DrawSeb(g, x, y, RESCOM_SEB_HELPER_NUM_FRAME);
  const Ref<Seb>& label = world.resCom_->seb[RESCOM_SEB_IDEA_NUM_STR];
  int right = x;
  // Adds up the widths of the label's layers except the last two, to find the right edge against
  // which the count is set.
  for (int layer = 0; layer < label->GetLayersNum() - 2; ++layer) right += Lib::GetSpriteWidth(label, 0, layer);
  AppData::DrawNumImage(g, LT("<0>人", count), RESCOM_SEB_NUM_YELLOW_2, right, y + 5, Graphics::ANCHOR_RIGHT);
}

// A board of fixed size and its pieces, which no screen shows at present

void DevelopForm::DrawMain(Graphics& g) {
  ResourceManager &common = *apdat_->resCom_, &board = *apdat_->resDevelop_;
  DrawBg(g, VIEW_W);
  // Comes after DrawBg, so a shake moves the pieces and leaves the background where it is.
  const AbsoluteOriginGuard origin(g, drawOffsetX_, drawOffsetY_ + GetOffsetY());
  common.DrawSeb(g, 6, 5, RESCOM_SEB_DEVELOP_BAR);
  board.DrawSeb(g, 16, 12, RESDEVELOP_SEB_BOARD_HEADING);
  if (!IsDebug()) {
    // The frame of the sign is the step itself, so it needs one frame per step. During debugging
    // there is no step to show.
    board.DrawSeb(g, 81, 8, RESDEVELOP_SEB_STEP_SIGN, step_);
    board.DrawSeb(g, 77, 18, RESDEVELOP_SEB_BOARD_FRAME);
  }
  board.DrawSeb(g, 7, 53, RESDEVELOP_SEB_WORK_PLACE);
  board.DrawSeb(g, 10, 55, RESDEVELOP_SEB_TARGET_STR);
  common.DrawSebAnchor(g, 52, 45, RESCOM_SEB_HARD, apdat_->proposal_->hardware_->id_, Graphics::ANCHOR_CENTER);
  board.DrawSeb(g, 14, 89, RESDEVELOP_SEB_MONITOR, 0);
  // Drawn during debugging too, so stepIdeaNames_ needs an entry for step_ in that phase as well.
  g.DrawString(stepIdeaNames_.at(step_), 52, 162, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, Graphics::WHITE);
  Lib::DrawGradationBox(g, 100, 53, 133, 118, AppData::Rgb(105, 234, 251), AppData::DEF_COLOR_WHITE,
                        AppData::Rgb(181, 251, 235), AppData::Rgb(102, 219, 245), 2);
  if (!IsDebug()) {
    common.DrawSeb(g, 103, 63, RESCOM_SEB_GAME_PARAM_FRAME);
    for (int type = 0; type < PARAM_END; ++type)
      common.DrawSeb(g, 105, 70 + 20 * type, RESCOM_SEB_GAME_PARAM_ICON, type);
  }
  DrawGameName(g, 106, 47);
}

void DevelopForm::DrawCursorRect(Graphics& g, int x, int y, int w, int h) {
  constexpr int CURSOR_COLORS[2][2] = {{AppData::Rgb(0, 238, 91), AppData::Rgb(175, 255, 186)},
                                       {AppData::Rgb(163, 249, 196), AppData::Rgb(224, 255, 232)}};
  // Picks a row of CURSOR_COLORS and also moves the arrows, so it has to be 0 or 1.
  const int phase = GetBobY();
  for (int ring = 0; ring < 3; ++ring) {
    // Each ring lies one pixel inside the last. The outer and the inner one share a colour, with
    // the other between them.
    g.DrawRect(x + ring, y + ring, w - 2 * ring, h - 2 * ring, CURSOR_COLORS[phase][ring % 2]);
  }
  apdat_->resCom_->DrawSeb(g, x - 1 - phase, y + 19, RESCOM_SEB_SCROLL_ARW, 0, 0);
  // Halving and doubling drops the odd pixel: a width of 101 puts the arrow as if it were 100.
  // Both arrows move outwards by the same phase.
  apdat_->resCom_->DrawSeb(g, x + w / 2 * 2 + 1 + phase, y + 19, RESCOM_SEB_SCROLL_ARW, 0, 1);
}

// x is the right edge of the current points, so that number grows to the left. The maximum ends at
// x + 33, behind the frame.
void DevelopForm::DrawInspirationPointRatio(Graphics& g, int x, int y) {
  const Player& player = *apdat_->player_;
  AppData::DrawNumImage(g, player.GetInspirationPoint(), RESCOM_SEB_NUM01, x, y, Graphics::ANCHOR_RIGHT);
  apdat_->resCom_->DrawSeb(g, x + 1, y + 1, RESCOM_SEB_POINT_FRAME, 0);
  AppData::DrawNumImage(g, player.GetInspirationPointMax(), RESCOM_SEB_NUM01, x + 33, y, Graphics::ANCHOR_RIGHT);
}

void DevelopForm::DrawInspirationPointGauge(Graphics& g, int x, int y) {
  const Player& player = *apdat_->player_;
  // The meter takes a percentage: 30 of 120 points give 25. Multiplying before dividing keeps the
  // fraction from being lost.
  AppData::DrawHorizontalMeter(g, apdat_->resGame_, RESGAME_SEB_MEETING_POINT_GAUGE, x, y,
                               Div(player.GetInspirationPoint() * 100, player.GetInspirationPointMax()));
}
