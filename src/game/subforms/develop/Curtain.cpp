/*
 * Draws the curtain from the height of its hem, which the falling and the rising version ease in
 * opposite directions, and runs the banner, whose frame_ is advanced by Update and turned into a
 * position by Draw.
 */
#include "game/subforms/develop/Curtain.h"

#include "game/data/tables/events/TalkData.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResWindow.h"

namespace {

constexpr int CURTAIN_TILE_W = 40, CURTAIN_H = 400, CLOTH_H = 468;

/// `hem` is the y of its lower edge. In tall windows several lengths of cloth hang there, each over the hem above it.
void DrawCurtainDownTo(Graphics& g, int hem) {
  // Starts with the topmost length and ends exactly at the hem: for a hem of 600 the lengths end
  // at 132 and 600.
  for (int y = hem % CLOTH_H; y <= hem; y += CLOTH_H) {
    for (int x = 0; x < GameView::GetInstance()->GetGameWidth(); x += CURTAIN_TILE_W) {
      AppData::GetInstance()->resWindow_->DrawSeb(g, x, y - CURTAIN_H, RESWINDOW_SEB_CURTAIN);
    }
  }
}

}  // namespace

void DrawFallingCurtain(Graphics& g, int frame) {
  DrawCurtainDownTo(g, Graph::Easing(0, GameView::GetInstance()->GetGameHeight(), CURTAIN_FRAMES, frame, 80));
}

void DrawRisingCurtain(Graphics& g, int frame) {
  DrawCurtainDownTo(g, Graph::Easing(GameView::GetInstance()->GetGameHeight(), 0, CURTAIN_FRAMES, frame, 80));
}

bool CurtainBanner::Update(bool pressed) {
  frame_ = std::min(frame_ + 1, SLIDE_FRAMES);
  // The exchange happens only on a press. At frame 3 it jumps to 5 and returns false, so the next
  // press is the one that dismisses.
  return pressed && std::exchange(frame_, SLIDE_FRAMES) == SLIDE_FRAMES;
}

void CurtainBanner::Draw(Graphics& g, std::string_view text, const MyFormBase& screen) const {
  constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, LINE_SPACE = 5;
  constexpr int SPEAKER_ROOM = 29;
  const int width = GameView::GetInstance()->GetGameWidth(), middle = GameView::GetInstance()->GetGameHeight() / 2;
  // Everything below is placed from x, so bar, text, speaker and mark slide in together from the
  // right.
  const int x = Graph::Easing(width, 0, SLIDE_FRAMES, frame_, 80);
  g.FillRect(x, middle - 25, width, 50, AppData::Rgb(255, 113, 87));
  g.FillRect(x, middle - 22, width, 44, AppData::Rgb(186, 0, 69));
  g.SetColor(AppData::DEF_COLOR_WHITE);
  // English text keeps 29 pixels free on both sides, which holds it clear of the speaker and still
  // centred.
  if (AppData::IsEn()) {
    Lib::DrawString2(g, text, x + SPEAKER_ROOM, middle - 22, width - 2 * SPEAKER_ROOM, 44, CENTERED, LINE_SPACE);
  } else {
    Lib::DrawString2(g, text, x, middle - 25, width, 50, CENTERED, LINE_SPACE);
  }
  DrawTalkChara(g, x + width - 19, middle + 19, TalkData::TYPE_OPERATOR, 0, 0);
  screen.DrawNextMark(g, x + width - 24, middle + 25);
}
