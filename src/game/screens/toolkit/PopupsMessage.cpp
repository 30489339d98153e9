/*
 * Runs the message bar, whose queue and opening ratio live in the player rather than in Popups.
 * Adding a message lays out its text and appends it to the queue. Each update opens the bar while
 * messages wait, closes it when there are none, and advances the first message until it has
 * scrolled out. Drawing shows the bar at its current height and adds the furniture picture, the
 * text and the bonus once it is fully open.
 */
#include <algorithm>

#include "framework/graphics/Graphics.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/text/TextLayout.h"
#include "framework/runtime/text/StringUtil.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/model/company/Player.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/CommonSet.h"
#include "game/screens/toolkit/Popups.h"
#include "resources/ResCom.h"

namespace {

// The bar needs four updates to open or close.
constexpr int MESSAGE_WIPE_STEP = 25;  // percent
constexpr int MESSAGE_HOLD_LENGTH = 81;
constexpr int MESSAGE_SCROLL_STEP = 3, MESSAGE_SCROLL_END = 48;
constexpr int PICTURE_X = -113, PICTURE_W = 40;  // from the middle

/// True when it has scrolled out.
bool AdvanceMessage(PopupMessage& message) {
  // The count in `start` runs from the first update, also while the text appears and the bonus
  // rises. Scrolling waits for both the count to reach 81 and the bonus offset to reach 0. With
  // steps of 3 the message is out in the 17th, when scrollV is 51 and exceeds 48.
  message.layout->Frame();
  if (message.layout->IsEnd()) message.bonusParamOffsetY = std::max(message.bonusParamOffsetY - 1, 0);
  if (++message.start < MESSAGE_HOLD_LENGTH || message.bonusParamOffsetY > 0) return false;
  message.scrollV += MESSAGE_SCROLL_STEP;
  return message.scrollV > MESSAGE_SCROLL_END;
}

/// The lines below the first stand beside the picture and make room for the bonus, which rises into its place behind
/// them.
void DrawMessageLines(Graphics& g, const PopupMessage& message, std::string_view lineBreak, int bonus, int center,
                      int y) {
  const TextLayout& layout = *message.layout;
  const int textW = layout.GetTextWidth(), lineStep = layout.GetFont().GetHeight() + layout.GetLineSpace();
  const int bonusW =
      CommonSprite(RESCOM_SEB_UPDOWN).W + CommonSprite(RESCOM_SEB_NUM_YELLOW_2).W * AppData::GetFig(bonus);
  // The lines move left by an eighth of the total width, but not so far that they cover the
  // picture. With a text of 100 and a bonus of 30 the middle is the larger of center - 17 and
  // center - 23. With a text of 140 it is the larger of center - 22 and center - 3, so the picture
  // sets the limit.
  const int shifted = std::max(center - (textW + bonusW + 6) / 8, center + PICTURE_X + PICTURE_W + textW / 2);

  // The lines are drawn from the message's own text; the layout lends just its measures and
  // colour.
  const Array<std::string> lines = StringUtil::Split(message.text, lineBreak);
  g.SetColor(layout.GetColor());
  for (int i = 0; i < lines.Length(); ++i) {
    g.DrawString2(lines[i], i == 0 ? center : shifted, y + 5 + i * lineStep, Graphics::ANCHOR_CENTER);
  }

  // The offset counts down to 0 in AdvanceMessage, which lifts the bonus to its final row.
  const int bonusX = shifted + textW / 2 + 4, bonusY = y + 22 + message.bonusParamOffsetY;
  const int numberW = AppData::DrawNumImage(g, bonus, RESCOM_SEB_NUM_YELLOW_2, bonusX, bonusY, Graphics::ANCHOR_LEFT);
  CommonSet()->DrawSebAnchor(g, bonusX + numberW + 2, bonusY + 1, RESCOM_SEB_UPDOWN, 0, Graphics::ANCHOR_LEFT);
}

// `equip` is used as an index here, so the caller must have ruled out -1.
void DrawFurnitureMessage(Graphics& g, const PopupMessage& message, int center, int top) {
  const FurnitureData& furniture = *DataManager::GetInstance()->furnitureData_[message.equip];
  const int left = center + PICTURE_X, scrolled = top - message.scrollV;
  {
    // The block ends this clip before the text is drawn, which would otherwise be cut to the 40
    // columns of the picture.
    const ClipGuard picture(g, left, top + 4, PICTURE_W, 33);
    // In the pose of the shop, whose larger cells hold only desks in their middle. Tall pieces lose their feet.
    const bool isDesk = furniture.category_ == FurnitureData::CATEGORY_DESK;
    furniture.Draw(g, left + (isDesk ? -5 : 4), scrolled + (isDesk ? -2 : 1));
  }
  const ClipGuard text(g, left, top + 3, 228, 30);
  // The first kind of break that occurs decides: a text with both is split at "\n" and keeps its
  // "<br>".
  for (const std::string_view lineBreak : {"\n", "<br>"}) {
    if (message.text.find(lineBreak) == std::string::npos) continue;
    return DrawMessageLines(g, message, lineBreak, furniture.paramValue_, center, scrolled);
  }
  // A text without a break is drawn by its layout and shows no bonus. The layout takes the scroll
  // as an argument, so y is `top` and not `scrolled`.
  message.layout->Draw(g, left, top + 3, message.scrollV);
}

}  // namespace

// `start` is the initial value of the display count: a higher one makes the message leave sooner,
// a negative one later.
void Popups::AddPopupMessage(int id, std::string_view msg, int start, int equip) {
  const Ref<TextLayout> layout = New<TextLayout>();
  layout->SetSize(PMSG_WIDTH - 6, PMSG_HEIGHT - 6);
  layout->SetLineSpace(3);
  layout->SetAnchor(Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
  layout->SetColor(Palette::DEF_COLOR_WHITE);
  layout->SetSpeed(2000);
  layout->SetText(msg);
  AppData::GetInstance()->player_->popupMessages_.Add(
      {.text = std::string(msg), .layout = layout, .start = start, .id = id, .equip = equip});
}

void Popups::UpdatePopupMessage() {
  Player& player = *AppData::GetInstance()->player_;
  FastVector<PopupMessage>& queue = player.popupMessages_;
  const int wipe = queue.IsEmpty() ? -MESSAGE_WIPE_STEP : MESSAGE_WIPE_STEP;
  // The clamp lets the ratio rest at 0 or 100, however long the queue stays empty or filled.
  player.popupMessageWipeRatio_ = std::clamp(player.popupMessageWipeRatio_ + wipe, 0, 100);
  if (!queue.IsEmpty() && AdvanceMessage(queue.ElementAt(0))) queue.RemoveElementAt(0);
}

void Popups::DrawPopupMessage(Graphics& g, int bottom) {
  const Player& player = *AppData::GetInstance()->player_;
  const int wipe = player.popupMessageWipeRatio_, center = GameView::GetInstance()->GetGameWidth() / 2;
  if (wipe < 1) return;
  AppData::SetRenderMode(g, Graphics::OP_ADD, 224, 31);
  // The height grows through 9, 19 and 29 to the full 39.
  AppData::DrawInfoBar(g, center - PMSG_WIDTH / 2, bottom, PMSG_WIDTH, wipe * PMSG_HEIGHT / 100);
  AppData::SetRenderMode(g);

  // While the bar closes the queue is already empty, so it shrinks without contents.
  if (wipe < 100 || player.popupMessages_.IsEmpty()) return;
  const PopupMessage& message = player.popupMessages_.FirstElement();
  if (message.id == POPUP_EQUIP && message.equip != -1) DrawFurnitureMessage(g, message, center, bottom);
}
