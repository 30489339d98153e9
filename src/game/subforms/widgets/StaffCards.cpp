/*
 * Draws the parts of a staff card: hit points as a gauge or digits, the motivation badge and the
 * parameter labels. Values are read from the Staff at each call, and right-aligned parts are
 * placed by the measured width of what stands beside them.
 */
#include "game/subforms/widgets/StaffCards.h"

#include "game/model/company/Player.h"
#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "resources/ResCom.h"

void DrawStaffHpGauge(Graphics& g, Staff& staff, int x, int y, int flag, int anchor) {
  constexpr int SHORTEST = 9, LONGEST = 39, HP_OF_LONGEST = 2000;
  // The length shows the maximum, starting from 9 and meant to reach 39 at 2000 points; the filled
  // share shows the current ratio.
  const int width = Graph::Easing(SHORTEST, LONGEST, HP_OF_LONGEST, staff.GetParam(Staff::PARAM_HP), 0);
  const int border = flag & AppData::GAUGE_FLAG_BORDER;
  AppData::DrawGauge(g, anchor & Graphics::ANCHOR_RIGHT ? x - width : x, y, width, border ? 4 : 2, staff.GetHpRatio(),
                     AppData::Rgb(251, 141, 86), AppData::Rgb(238, 113, 62), border);
}

void DrawStaffMotivation(Graphics& g, Staff& staff, int x, int y) {
  const AppData& world = *AppData::GetInstance();
  const int motivation = staff.GetMotivation();
  world.resCom_->DrawSebAnchor(g, x, y, RESCOM_SEB_MOTIVATION_FUKIDASHI, Graphics::ANCHOR_RIGHT);
  // A single digit moves one pixel left to sit better in the badge.
  const int right = motivation < 10 ? x - 1 : x;
  // The company's rank is the ceiling: at rank 5 a motivation of 4 shows its digit, 5 shows MAX.
  if (motivation < world.player_->GetRank()) {
    AppData::DrawNumImage(g, motivation, RESCOM_SEB_NUM4, right, y + 1, -1, Graphics::ANCHOR_RIGHT);
  } else {
    world.resCom_->DrawSebAnchor(g, right - 1, y + 3, RESCOM_SEB_MAX00, Graphics::ANCHOR_RIGHT);
  }
}

int DrawStaffHp(Graphics& g, const Staff& staff, int right, int y) {
  const int maxHp = staff.GetParam(Staff::PARAM_HP);
  // Current points can exceed the maximum, so 130 of 120 reads "120/120".
  const std::string text = std::to_string(std::min(staff.hp_, maxHp)) + "/" + std::to_string(maxHp);
  return AppData::DrawNumImage(g, text, RESCOM_SEB_NUM_MINI, right, y, Graphics::ANCHOR_RIGHT);
}

void DrawLabelledStaffHp(Graphics& g, const Staff& staff, int right, int y) {
  // The digits come first because their width places the label: 30 wide and ending at 100, they
  // put its right edge at 69.
  const int width = DrawStaffHp(g, staff, right, y);
  AppData::GetInstance()->resCom_->DrawSebAnchor(g, right - width - 1, y + 4, RESCOM_SEB_STAMINA_STR,
                                                 Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE);
}

void DrawStaffParamLabel(Graphics& g, int param, int x, int y) {
  ResourceManager& common = *AppData::GetInstance()->resCom_;
  // Must leave before the icon is drawn; for the others `param` is the frame in both sprites.
  if (param == Staff::PARAM_HP) return common.DrawSeb(g, x + 18, y, RESCOM_SEB_STAMINA_STR);
  common.DrawSeb(g, x, y - 3, RESCOM_SEB_CHARA_PARAM_ICON, param);
  common.DrawSeb(g, x + 17, y - 3, RESCOM_SEB_CHARA_PARAM_STR, param);
}
