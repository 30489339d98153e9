/*
 * Animates the report of arrived coins from a frame counter that the calling screen owns; nothing
 * is kept here between calls. Advance counts and plays the chimes, TakePress may move the counter
 * to the end, and Draw derives every position and picture from the frame it is given.
 */
#include "game/store/service/CoinReport.h"

#include <algorithm>

#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/text/TextLayout.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "framework/runtime/math/Graph.h"
#include "game/screens/AppData.h"
#include "game/screens/Counter.h"
#include "game/screens/MyFormBase.h"
#include "game/screens/surfaces/GameView.h"
#include "game/store/service/NuvraText.h"
#include "resources/ResBilling.h"
#include "resources/ResCom.h"

namespace {

constexpr int FLASH_FRAME = 4, FLASH_STEP_FRAMES = 4, JUMP_FRAME = 20, SLIDE_FRAMES = 10;

void DrawReportScene(Graphics& g, ResourceManager& set, int left, int top, int frame, Lib::Position coin) {
  // The jump rests on its first picture until frame 20 and then loops.
  const int jump = frame < JUMP_FRAME ? 0 : frame % set.seb[RESBILLING_SEB_JUMP_ASSIST01]->GetMaxFrame();
  set.DrawSeb(g, left + 4, top + 6, RESBILLING_SEB_FOUNDATION, 0);
  set.DrawSeb(g, left + 46, top + 70, RESBILLING_SEB_JUMP_ASSIST01, jump);
  set.DrawSeb(g, left + coin.x, top + coin.y, RESBILLING_SEB_TICKET);
  set.DrawSeb(g, left + 44, top + 18, RESBILLING_SEB_GET);
  if (frame < FLASH_FRAME || frame >= JUMP_FRAME) return;
  // Frames 4 to 19 show effect pictures 0 to 3, each for four frames: frame 19 gives (19 - 4) / 4
  // = 3.
  set.DrawSeb(g, left + 32, top + 23, RESBILLING_SEB_EFFECT00, (frame - FLASH_FRAME) / FLASH_STEP_FRAMES);
}

void DrawReportGoods(Graphics& g, const std::string& goods, int top, int frame) {
  const ClipGuard clip(g, 117, top + 16, 100, 16);
  g.SetColor(0, 128, 255);
  // 167 is the middle of the clip, 117 + 100 / 2, where the text rests once the offset is 0. The
  // clip hides whatever is still outside during the slide.
  g.DrawString(goods, 167 + Graph::Easing(-80, 0, SLIDE_FRAMES, frame, -80), top + 16, Graphics::ANCHOR_CENTER);
}

/// It is revealed from the top, a row in each frame.
void DrawReportMessage(Graphics& g, int left, int top, int rows) {
  // The rows follow the frame counter, so they are limited to what is left of the 240 rows: with
  // top at 80, at most 119.
  const ClipGuard clip(g, 0, top + 41, 240, std::min(rows, 240 - (top + 41)));
  TextLayout::Draw(g, NuvraText::LT("アイテムが無事に\n届きました"), left + 98, top + 41, 100, 30,
                   Graphics::GetColorOfRGB(55, 55, 55), 4, Graphics::ANCHOR_LEFT);
}

}  // namespace

void CoinReport::Advance(int& frame) {
  AppData& world = *AppData::GetInstance();
  // Frame 0 is tested before counting and the flash frame after it; the first test would miss its
  // frame if it came later.
  if (frame == 0) world.PlayChime();
  CountUp(frame);
  if (frame == FLASH_FRAME) world.PlayChime();
}

bool CoinReport::TakePress(MyFormBase& screen, int& frame) {
  // Taken before the frame is moved: a press at frame 10 jumps to 50 and returns false, so closing
  // needs another press.
  const bool hasEnded = frame >= MAKET_ITEM_GET_END_FRAME2;
  if (!screen.TakeNextPress(hasEnded) && !AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) return false;
  frame = std::max(frame, MAKET_ITEM_GET_END_FRAME2);
  return hasEnded;
}

MyFormBase::WindowLayout CoinReport::Draw(Graphics& g, MyFormBase& form, ResourceManager& set, const std::string& goods,
                                          int frame, Lib::Position coin) {
  const MyFormBase::WindowLayout window =
      form.DrawWindow(g, 214, 118, NuvraText::LT("報告"), 6, 4, 7, MyFormBase::WNDFLAG_BOX);
  const int left = window[MyFormBase::WNDRET_BOX_LEFT], top = window[MyFormBase::WNDRET_BOX_TOP];
  DrawReportScene(g, set, left, top, frame, coin);
  DrawReportGoods(g, goods, top, frame);
  if (frame >= MAKET_ITEM_GET_END_FRAME) DrawReportMessage(g, left, top, frame - MAKET_ITEM_GET_END_FRAME);
  form.DrawNextMark(g, window[MyFormBase::WNDRET_RIGHT] - 17, window[MyFormBase::WNDRET_BOTTOM] - 14, RESCOM_SEB_PUSH);
  GameView::AddTouch(GameView::ID_DLGCMD);
  return window;
}
