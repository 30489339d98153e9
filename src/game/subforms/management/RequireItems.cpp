/*
 * Takes the items that a level-up costs out of stock and draws them as a bar of slots. Ids and
 * counts are parallel arrays indexed by slot, and empty slots are passed over both when paying and
 * when drawing. A tap reports the slot number, from which the screen can look up the item id and
 * give it to the popup, which shows the name until its frame counter runs out.
 */
#include "game/subforms/management/RequireItems.h"

#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/Boxes.h"
#include "resources/ResCom.h"

namespace {

constexpr int REQUIRE_SLOT_W = 33, REQUIRE_SLOT_H = 32;

/// "× held/needed"; the held count ends at `right`.
void DrawRequireCounts(Graphics& g, int held, int needed, int right, int y, int frame) {
  constexpr int DIGITS = RESCOM_SEB_NUM_YELLOW_2, PADDING = -1, RIGHT = Graphics::ANCHOR_RIGHT, BLINK_FRAMES = 18;
  Seb& signs = *AppData::GetInstance()->resCom_->seb[DIGITS];
  signs.DrawAnchor(g, right - 25, y + 1, static_cast<int>(AppData::UnitTypes::Cross), 0, Graphics::ANCHOR_LEFT);
  AppData::DrawNumImage(g, held, held < needed ? RESCOM_SEB_NUM_RED : DIGITS, right, y, PADDING, RIGHT);
  if (held < needed) {
    // The base of 128 keeps the glow pulsing around a middle value; a curve value of 128 would
    // make 256, so the sum is capped at 255.
    const int glow = std::min(128 + Lib::SinCurve(128, BLINK_FRAMES, frame % BLINK_FRAMES), 255);
    // The guard ends with this block, so the additive mode doesn't reach the slash and the needed
    // count.
    const RenderModeGuard mode(g);
    AppData::SetRenderMode(g, Graphics::OP_ADD, 255, glow);
    AppData::DrawNumImage(g, held, RESCOM_SEB_NUM_RED, right, y, PADDING, RIGHT);
  }
  signs.DrawAnchor(g, right + 7, y, static_cast<int>(AppData::UnitTypes::Slash), 0, RIGHT);
  AppData::DrawNumImage(g, needed, DIGITS, right + 21, y, PADDING, RIGHT);
}

}  // namespace

// Doesn't test the stock itself, so the caller must have done so before; the counts must be those
// of the level being bought.
void UseRequireItems(const Array<int>& requireItems, const Array<int>& requireItemsNum) {
  for (int slot = 0; slot < requireItems.Length(); ++slot) {
    if (requireItems[slot] == NO_REQUIRE_ITEM) continue;
    DataManager::GetInstance()->itemData_[requireItems[slot]]->Sub(requireItemsNum[slot]);
  }
}

void DrawRequireItems(Graphics& g, const Array<int>& requireItems, const Array<int>& requireItemsNum, int x, int y,
                      int w, int frame, bool touch) {
  AppData::DrawInfoBar(g, x, y, w, 55);
  g.DrawString(AppData::LT("必要なアイテム"), x + w / 2, y + 4, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_WHITE);
  for (int slot = 0; slot < requireItems.Length(); ++slot) {
    if (requireItems[slot] == NO_REQUIRE_ITEM) continue;
    const ItemData& item = *DataManager::GetInstance()->itemData_[requireItems[slot]];
    // Slots 0, 1 and 2 start at x + 18, x + 86 and x + 154. An empty slot leaves its gap, as the
    // position depends on the slot number alone.
    const int left = x + 18 + 68 * slot, top = y + 19;
    DrawItemBox(g, left, top, false);
    item.DrawIcon(g, left - 2, top - 2);
    if (item.GetNum() < requireItemsNum[slot]) Lib::FillRectAlpha(g, left, top, REQUIRE_SLOT_W, REQUIRE_SLOT_H);
    DrawRequireCounts(g, item.GetNum(), requireItemsNum[slot], left + 45, y + 41, frame);
    if (!touch) continue;
    GameView::AddTouch(g, GameView::ID_LIST, left, top, REQUIRE_SLOT_W, REQUIRE_SLOT_H, SubForm::VALUE_SELECT2 | slot);
  }
}

// Needs a real item id, since it indexes the table directly. A second call replaces the name and
// restarts its time.
void ItemNamePopup::Show(int item) {
  item_ = DataManager::GetInstance()->itemData_[item];
  frame_ = 0;
}

void ItemNamePopup::Update() {
  constexpr int FRAMES = 60;
  // The 61st update after Show() hides the name. The counter runs on while nothing is shown, which
  // does no harm because Show() resets it.
  if (++frame_ > FRAMES) Hide();
}

void ItemNamePopup::Draw(Graphics& g, int x, int y) const {
  if (!item_) return;
  const int size = Graph::Easing(0, 100, 3, frame_, 80);
  // Size and opacity grow together: at 50 percent the box is 51 by 8 with alpha 127, and it stays
  // centred on x, y.
  const int w = 103 * size / 100, h = 17 * size / 100, alpha = 255 * size / 100;
  const RenderModeGuard mode(g);
  AppData::SetRenderMode(g, Graphics::OP_ADD, alpha, 255 - alpha);
  DrawBox(g, x - w / 2, y - h / 2, w, h, AppData::Rgb(218, 218, 218), AppData::Rgb(194, 194, 194));
  // The name waits for the third frame, when the box has had time to open.
  if (frame_ < 2) return;
  g.DrawString(item_->name_, x, y + 1, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, AppData::Rgb(64, 64, 64));
}
