/*
 * Draws an upgrade's slot in two separate calls: the frame with its icon or lock, and the level in
 * its corner. The level overlaps the box, so callers draw the box first. Nothing is kept between
 * calls.
 */
#include "game/subforms/management/ManagementBox.h"

#include "game/data/tables/company/ManagementData.h"
#include "game/subforms/Screen.h"
#include "resources/ResCom.h"

namespace {

void DrawManagementIcon(Graphics& g, const ManagementData& upgrade, int x, int y) {
  ResourceManager& common = *AppData::GetInstance()->resCom_;
  // The lock test comes first, so a locked overseas entry shows the lock and not the world icon.
  if (!upgrade.IsUnlocked()) {
    AppData::DrawImageAnchor(g, common.img[RESCOM_IMG_LOCK], x + 9, y + 9,
                             Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
  } else if (upgrade.Check(ManagementData::FLAG_OVERSEAS)) {
    common.DrawSeb(g, x - 4, y - 2, RESCOM_SEB_WORLD_ICON);
  } else {
    upgrade.DrawIcon(g, x, y);
  }
}

}  // namespace

void DrawManagementBox(Graphics& g, const ManagementData& upgrade, int x, int y, bool highlight) {
  constexpr int OPEN = 0, LOCKED = 1, HIGHLIGHTED = 2;
  // Locked wins over highlight: a locked slot under the cursor gets frame 1, not 2.
  const int frame = !upgrade.IsUnlocked() ? LOCKED : highlight ? HIGHLIGHTED : OPEN;
  AppData::GetInstance()->resCom_->DrawSeb(g, x, y, RESCOM_SEB_MANAGEMENT_BOX, frame);
  DrawManagementIcon(g, upgrade, x + 7, y + 3);
}

void DrawManagementLevel(Graphics& g, const ManagementData& upgrade, int x, int y) {
  constexpr int LV_FRAME = 12, RIGHT = Graphics::ANCHOR_RIGHT;
  ResourceManager& common = *AppData::GetInstance()->resCom_;
  int width = common.seb[RESCOM_SEB_MAX00]->GetSprite(0, 0).W;
  if (upgrade.IsLvMax()) {
    common.DrawSebAnchor(g, x + 32, y + 23, RESCOM_SEB_MAX00, RIGHT);
  } else {
    width = AppData::DrawNumImage(g, upgrade.lv_, RESCOM_SEB_NUM4, x + 33, y + 20, RIGHT);
  }
  // The label ends just left of whatever was drawn: if the MAX sprite is 20 wide, it starts at x +
  // 12 and the label ends at x + 11.
  common.DrawSebAnchor(g, x + 31 - width, y + 23, RESCOM_SEB_NUM_MINI, LV_FRAME, 0, RIGHT);
}
