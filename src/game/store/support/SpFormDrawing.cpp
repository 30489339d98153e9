/*
 * Paints the support screen: the menu of entries while nothing is transferred, otherwise the
 * progress. Draw sets up a centred square, DrawFrame derives the window from the entries and
 * returns its layout, and the other methods place everything by that layout. The screen must also
 * come up when no pictures are loaded, so the window has a plain substitute and the icons and the
 * cursor are left out. The progress comes from atomic counters, as the worker changes them while
 * this draws.
 */
#include "base/Numbers.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "framework/runtime/Log.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/store/service/NuvraText.h"
#include "game/store/service/StoreScreens.h"
#include "game/store/support/SpForm.h"
#include "resources/ResCom.h"

namespace {

constexpr int SUPPORT_WIDTH = 220, SUPPORT_INSET = 6, SUPPORT_FOOTER = 21;
constexpr int SUPPORT_LINE = 16, SUPPORT_ROW_GAP = 3;
const int SUPPORT_INK = Graphics::GetColorOfRGB(30, 30, 30), SUPPORT_FAINT_INK = Graphics::GetColorOfRGB(128, 128, 128);

// Window height, row positions and highlight all go by this one height. One slot and two plain
// entries make a window of 48 + (32 + 3) + 2 * (16 + 3) = 121.
int HeightOfSupportRow(bool isSlot) { return isSlot ? 2 * SUPPORT_LINE : SUPPORT_LINE; }

// The order of the values must match the WNDRET_ indexes by which the drawing reads them. Edges
// are inclusive, hence the + 1 in the sizes. A height of 121 gives top 75, bottom 181 and a box
// from 81 to 160.
MyFormBase::WindowLayout LayOutPlainWindow(int height) {
  const int top = 135 - height / 2, left = 10, right = left + SUPPORT_WIDTH, bottom = top + height - 15;
  const int boxTop = top + SUPPORT_INSET, boxBottom = bottom - SUPPORT_FOOTER;
  const int boxLeft = left + SUPPORT_INSET, boxRight = right - SUPPORT_INSET;
  return {top,    right,    bottom,    left,    right - left + 1,       bottom - top + 1,
          boxTop, boxRight, boxBottom, boxLeft, boxRight - boxLeft + 1, boxBottom - boxTop + 1};
}

}  // namespace

void SpForm::Draw(Graphics& g) {
  MyFormBase::Draw(g);
  if (!AppData::IsTopForm(this)) return;
  // All coordinates below are meant for a 240 by 240 area. A game view of 320 by 240 shifts it by
  // 40, 0.
  const AbsoluteOriginGuard origin(g, (view_->GetGameWidth() - 240) / 2, (view_->GetGameHeight() - 240) / 2);
  const WindowLayout window = DrawFrame(g);
  state_ == STATE_MAIN ? DrawMenu(g, window) : DrawProgress(g, window);
}

MyFormBase::WindowLayout SpForm::DrawFrame(Graphics& g) {
  int height = 48;
  for (const Entry& entry : commands_) height += HeightOfSupportRow(entry.IsSlot()) + SUPPORT_ROW_GAP;
  try {
    return DrawWindow(g, SUPPORT_WIDTH, height, LT("お問合せﾃﾞｰﾀの送信"), SUPPORT_INSET, SUPPORT_INSET, SUPPORT_FOOTER,
                      80, WNDFLAG_BOX);
  } catch (const Exception& failure) {
    // Without this condition a window that keeps failing would be logged at each draw.
    if (draw_ == 1) Log::Info("support: window", failure);
  }
  // Its pictures aren't loaded. The dark texts still need a light ground.
  const WindowLayout plain = LayOutPlainWindow(height);
  g.FillRect(plain[WNDRET_LEFT], plain[WNDRET_TOP], plain[WNDRET_WIDTH], plain[WNDRET_HEIGHT], Graphics::WHITE);
  return plain;
}

void SpForm::DrawMenu(Graphics& g, const WindowLayout& window) {
  int y = window[WNDRET_BOX_TOP] + 6;
  for (int index = 0; index < commands_.Length(); ++index) {
    DrawEntry(g, window, index, y);
    y += HeightOfSupportRow(commands_[index].IsSlot());
    // The last entry gets neither a line nor a gap below it.
    if (index + 1 == commands_.Length()) break;
    g.SetColor(206, 187, 153);
    g.DrawLine(window[WNDRET_BOX_LEFT] + 2, y - 1, window[WNDRET_BOX_RIGHT] - 3, y - 1);
    y += SUPPORT_ROW_GAP;
  }
  g.SetColor(20, 50, 130);
  g.DrawString(LT("送る内容を選んでください"), 120, GetBoxFooterY(window[WNDRET_BOX_BOTTOM]), Graphics::ANCHOR_CENTER);
}

void SpForm::DrawEntry(Graphics& g, const WindowLayout& window, int index, int y) {
  const Entry& entry = commands_[index];
  const int left = window[WNDRET_BOX_LEFT], width = window[WNDRET_BOX_WIDTH] - 8;
  const int height = HeightOfSupportRow(entry.IsSlot());
  if (index == select_) g.FillRect(left + 4, y - 2, width, height, Graphics::GetColorOfRGB(200, 200, 255));
  // The touch area itself is one line high, and the bottom margin stretches it over the rest of
  // the row: 10 for a plain entry, 10 + 32 - 16 = 26 for a slot.
  GameView::AddTouch(g, GameView::ID_DLGSEL, left + 4, y - 2, width, SUPPORT_LINE, Tv(GameView::VALUE_SELECT, index),
                     TouchOption::Create().Margin(0, 0, 10, 10 + height - SUPPORT_LINE));

  const int ink = entry.enabled ? SUPPORT_INK : SUPPORT_FAINT_INK;
  if (entry.IsSlot()) {
    DrawSlot(g, window, entry, y);
  } else {
    g.DrawString(entry.label, left + 10, y, Graphics::ANCHOR_LEFT, ink);
  }
  if (entry.size != -1) {
    // Rounded up, so that a save of a few bytes doesn't show as 0k: 1 byte gives 1k, 2049 bytes
    // give 3k.
    const std::string size = std::to_string((entry.size + 1023) / 1024) + "k";
    g.DrawString(size, window[WNDRET_BOX_RIGHT] - 10, y, Graphics::ANCHOR_RIGHT, ink);
  }
  // Just the selected row gets past this, so the cursor's Frame is called at most once per draw.
  if (index != select_ || !Active() || !apdat_->resCom_) return;
  Seb& cursor = *apdat_->resCom_->seb[RESCOM_SEB_ROW_CURSOR];
  cursor.Draw(g, left + 2, y + height / 2 - 1);
  cursor.Frame();
}

void SpForm::DrawSlot(Graphics& g, const WindowLayout& window, const Entry& entry, int y) {
  const int left = window[WNDRET_BOX_LEFT];
  // Ids 0 to 9 give 0 and 10 to 19 give 1, which tells the ordinary slots from the automatic ones.
  if (apdat_->resCom_) apdat_->resCom_->DrawSeb(g, left + 9, y + 8, RESCOM_SEB_SAVE_ICON, entry.id / 10);
  // A disabled slot has one text instead of two, set half a line lower to sit in the middle of the
  // row.
  if (!entry.enabled) return g.DrawString(entry.label, left + 30, y + 8, Graphics::ANCHOR_LEFT, SUPPORT_FAINT_INK);
  const int nameCentre = left + (window[WNDRET_BOX_WIDTH] - 124) / 2 + 90;
  g.DrawString(entry.saveName, nameCentre, y, Graphics::ANCHOR_CENTER, SUPPORT_INK);
  g.DrawString(LT("※社長ﾌﾟﾛﾌｨｰﾙは含まれません"), left + 30, y + SUPPORT_LINE, Graphics::ANCHOR_LEFT, SUPPORT_INK);
}

void SpForm::DrawProgress(Graphics& g, const WindowLayout& window) {
  const int y = window[WNDRET_BOX_TOP] + (window[WNDRET_BOX_HEIGHT] - 28) / 2;
  const std::string text = state_ == STATE_SEND ? NuvraText::LT("データの送信中") : LT("データの受信中");
  // The dots and the percentage start from the right edge of the centred text, so the text stays
  // in place while the dots change.
  const int width = g.GetFont().StringWidth(text), right = 105 + width / 2;
  g.SetColor(SUPPORT_INK);
  g.DrawString(text, 105, y, Graphics::ANCHOR_CENTER);
  g.DrawString(StoreScreens::WaitingDots(frame_), right, y, Graphics::ANCHOR_LEFT);
  // taskMax_ is 0 from StartReceiving until Download knows the size, so a plain division won't do
  // here.
  g.DrawString(std::to_string(Div(taskDone_ * 100, taskMax_.load())) + "%", right + 19, y, Graphics::ANCHOR_LEFT);
  g.DrawString(LT("電源キーを押さないでください。"), 120, y + SUPPORT_LINE, Graphics::ANCHOR_CENTER);
}
