/*
 * Small helpers shared by the planning screens: two look up a table row through an index kept in
 * the proposal or the save, and the others draw the common background, title, boxes and hardware
 * figures at positions the caller gives.
 */
#include "game/subforms/planning/PlanningBoxes.h"

#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/AwardData.h"
#include "game/data/tables/games/HardwareData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/projects/Proposal.h"
#include "game/screens/toolkit/CommonSet.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/Boxes.h"
#include "resources/ResCom.h"

// The returned pointer leads into the DataManager's table. The index is used unchecked, so a
// platform must have been stored before this is called.
PlatformData* GetPlannedPlatform(const Proposal& project, bool fromStock) {
  const int last = AppData::GetInstance()->save_->ints[AppData::SAVEI_LAST_PLATFORM];
  return DataManager::GetInstance()->platformData_[fromStock ? project.platformId_ : last];
}

// Call this only while the save holds an award's index, as that index goes straight into the
// table.
std::string GetEnteredAwardName() {
  const int award = AppData::GetInstance()->save_->ints[AppData::SAVEI_CURRENT_GAME_AWARD];
  return DataManager::GetInstance()->awardData_[award]->name_;
}

void DrawPlanningBg(Graphics& g) {
  const int width = GameView::GetInstance()->GetGameWidth(), height = GameView::GetInstance()->GetGameHeight();
  // Everything below is in whole-view coordinates. A caller that wants an offset has to set it
  // after this call.
  g.SetOrigin(0, 0);
  g.DrawRect2(0, 0, width, height, AppData::DEF_COLOR_WHITE);
  // Each layer starts one pixel further in, which leaves a white line and then a blue line around
  // the fill.
  g.DrawRect2(1, 1, width - 2, height - 2, AppData::Rgb(31, 151, 255));
  AppData::FillRect(g, 2, 2, width - 4, 134, AppData::Rgb(82, 154, 255), AppData::Rgb(84, 155, 255), 2);
  // Picks up where the upper part ends, at 2 + 134 = 136, and takes the rest: in a view 240 high,
  // 102 rows down to 238.
  AppData::FillRect(g, 2, 136, width - 4, height - 138, AppData::Rgb(82, 155, 255), AppData::Rgb(192, 218, 254), 2);
}

void DrawPlanningTitle(Graphics& g, std::string_view title, int x, int y) {
  CommonSet()->DrawSebAnchor(g, x, y, RESCOM_SEB_DEVELOP_BAR, Graphics::ANCHOR_CENTER);
  g.SetColor(AppData::DEF_COLOR_WHITE);
  g.DrawStringBold(title, x, y + 15, AppData::DEF_COLOR_BLACK, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}

void DrawAwardBox(Graphics& g, std::string_view text, int x, int y, int height) {
  constexpr int WIDTH = 147;
  AppData::DrawGradationBox3(g, x, y, WIDTH, height, {{255, 255, 255}}, {3, 169, 255}, {0, 126, 186});
  g.SetColor(AppData::DEF_COLOR_WHITE);
  // The text area is 2 pixels narrower on each side, so long lines keep clear of the border.
  Lib::DrawString2(g, text, x + 2, y, WIDTH - 4, height, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}

void DrawLastTimeTag(Graphics& g, int x, int y) {
  {
    // Lives only in this block, so the render mode is back to normal before the label is drawn and
    // the text stays opaque.
    const RenderModeGuard translucent(g);
    AppData::SetRenderMode(g, Graphics::OP_ADD, 224, 31);
    DrawBox2(g, x, y, 40, 18, AppData::Rgb(19, 93, 175), AppData::Rgb(71, 180, 255), AppData::Rgb(5, 115, 255));
  }
  g.DrawString(AppData::LT("前回"), x + 20, y + 3, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_WHITE);
}

void DrawHardwareKnowHow(Graphics& g, const HardwareData& hardware, int x, int right, int y) {
  CommonSet()->DrawSeb(g, x, y, RESCOM_SEB_KNOW_HOW_STR, 0);
  AppData::DrawNumImage(g, std::to_string(hardware.GetKnowHow()) + "%", RESCOM_SEB_NUM_BLUE, right, y + 2,
                        Graphics::ANCHOR_RIGHT);
}

void DrawHardwareUsers(Graphics& g, const HardwareData& hardware, int x, int right, int y) {
  const int users = hardware.GetDisplayUsersNum();
  // Japanese text counts in units of ten thousand and drops the rest: 1,234,567 users become
  // 123万人, and fewer than 10,000 show as 0万人. Other languages get the full number.
  const std::string text = MyFormBase::Jp() ? AppData::Comma(users / 10000) + "万人" : AppData::Comma(users);
  CommonSet()->DrawSeb(g, x, y, RESCOM_SEB_KNOW_HOW_STR, 1);
  AppData::DrawNumImage(g, text, RESCOM_SEB_NUM_BLUE, right, y + 2, -1, Graphics::ANCHOR_RIGHT, AppData::WITH_COMMAS);
}
