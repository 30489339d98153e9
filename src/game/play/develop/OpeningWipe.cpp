/*
 * Animates the curtain that opens a battle and the title that follows it. Start gives each row of
 * the view its own edge, Update moves the edges and steps through the phases once per call, and
 * Draw paints the current state without changing it. A filled battleIn_ marks the wipe as running.
 * Draw is meant for a running wipe: a finished one is back in CLOSING, where the view is painted
 * black.
 */
#include "game/play/develop/OpeningWipe.h"

#include <algorithm>
#include <array>

#include "base/Finally.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/ResourceManager.h"
#include "framework/runtime/math/Graph.h"
#include "game/screens/AppData.h"
#include "game/screens/MyFormBase.h"
#include "game/screens/toolkit/Lib.h"
#include "resources/ResDevelop.h"

namespace {

// Indexed by the Phase value, so both must keep the same order and length.
constexpr std::array WIPE_FRAME_LENGTHS{15, 5, 10, 20};  // by phase
constexpr int WIPE_LINE_LENGTH_RANDOM_RANGE = 80;

}  // namespace

void OpeningWipe::Start(int viewWidth, int viewHeight) {
  phase_ = CLOSING;
  wipeFrame_ = 0;
  battleIn_ = Array<int>(viewHeight);
  for (int& edge : battleIn_) {
    // Rows start at different distances beyond the right border, which makes the edge ragged.
    edge = viewWidth + WIPE_LINE_LENGTH_RANDOM_RANGE - Lib::Random(WIPE_LINE_LENGTH_RANDOM_RANGE);
  }
}

bool OpeningWipe::Update(int viewWidth) {
  const int length = WIPE_FRAME_LENGTHS[phase_];
  if (phase_ == CLOSING || phase_ == OPENING) {
    // At a width of 240, closing moves each edge by 320 / 15 = 21 pixels. The phase makes 17 such
    // moves, 357 pixels in all, so even the farthest row gets across despite the rounding.
    for (int& edge : battleIn_) edge -= (viewWidth + WIPE_LINE_LENGTH_RANDOM_RANGE) / length;
  }
  if (wipeFrame_++ <= length) return true;

  // Resetting the whole object empties battleIn_, and IsRunning turns false with it.
  if (phase_ == TITLE_ONLY) {
    *this = {};
    return false;
  }
  phase_ = static_cast<Phase>(phase_ + 1);
  wipeFrame_ = 1;
  if (phase_ == OPENING) {
    // From now on an edge is the right end of its row's curtain instead of the left, so it starts
    // again beyond the right border.
    for (int& edge : battleIn_) edge = viewWidth + Lib::Random(WIPE_LINE_LENGTH_RANDOM_RANGE);
  }
  return true;
}

void OpeningWipe::Draw(Graphics& g, int viewWidth, int viewHeight, Title title) const {
  if (phase_ == CLOSING) Lib::FillView(g, Lib::BLACK);
  // The running check also keeps DrawCurtain from taking a remainder by the length of an empty
  // array.
  if (phase_ != TITLE_ONLY && IsRunning()) DrawCurtain(g, viewWidth, viewHeight);
  if (phase_ >= OPENING) DrawTitle(g, viewWidth, viewHeight, title);
}

void OpeningWipe::DrawCurtain(Graphics& g, int viewWidth, int viewHeight) const {
  const GLRenderGuard batch(g, false);
  for (int row = 0; row < viewHeight; ++row) {
    // The window may have grown since the start.
    const int edge = std::clamp(battleIn_[row % battleIn_.Length()], 0, viewWidth + 1);
    // Closing fills from the edge to the right, opening from the left up to the edge, and the
    // closed phase fills the whole row.
    const int left = phase_ == CLOSING ? edge : 0, right = phase_ == OPENING ? edge : viewWidth + 1;
    const int depth = row * 100 / viewHeight;
    // Darkens downwards from (0, 128, 155) to (0, 22, 31) at depth 99.
    g.SetColor(0, 128 - depth * 108 / 100, 155 - depth * 126 / 100);
    if (left < right) g.FillRect(left, row, right - left, 1);
  }
}

void OpeningWipe::DrawTitle(Graphics& g, int viewWidth, int viewHeight, Title title) const {
  constexpr int letters = 9, lettersInLine = 5, letterWidth = 45, lineHeight = 48;
  ResourceManager& pictures = *AppData::GetInstance()->resDevelop_;
  const bool isSpecial = title == Title::Special;
  const int restX = viewWidth / 2 - (isSpecial ? 120 : 122), y = viewHeight / 2 - (isSpecial ? 40 : 48);
  const int x = phase_ == OPENING ? Graph::Easing(viewWidth, restX, 10, wipeFrame_, 80) : restX;

  if (title != Title::Ordinary) {
    pictures.DrawSeb(g, x, y, isSpecial ? RESDEVELOP_SEB_SPECIAL_START : RESDEVELOP_SEB_FESTIVAL_START, 0);
  } else if (MyFormBase::Jp()) {
    for (int letter = 0; letter < letters; ++letter) {
      const int line = letter / lettersInLine;
      // Letter 7 is the third of the second line, at x + 90 + 22 and y + 48.
      pictures.DrawSeb(g, x + letter % lettersInLine * letterWidth + line * 22, y + line * lineHeight,
                       RESDEVELOP_SEB_START_STR, letter);
    }
  } else {
    const LocalizeSettingGuard fullSize(false);
    const FontGuard font(g, 30);
    // The outline width is static and outlives this call, so the old value is captured before the
    // next line changes it.
    const Finally restore([width = Graphics::GetOutlineWidth()] { Graphics::SetOutlineWidth(width); });
    Graphics::SetOutlineWidth(2);
    g.DrawStringBold2(MyFormBase::LT("<co=c8fdff>ゲーム開発</co><br><co=8bffcd>スタート"), x + 120, viewHeight / 2,
                      AppData::DEF_COLOR_BLACK, Graphics::ANCHOR_CENTER);
  }
}
