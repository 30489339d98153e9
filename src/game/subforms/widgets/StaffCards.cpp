#include "game/subforms/widgets/StaffCards.h"

#include "game/model/company/Player.h"
#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "resources/ResCom.h"

void DrawStaffHpGauge(Graphics& g, Staff& staff, int x, int y, int flag, int anchor) {
  constexpr int SHORTEST = 9, LONGEST = 39, HP_OF_LONGEST = 2000;
  const int width = Graph::Easing(SHORTEST, LONGEST, HP_OF_LONGEST, staff.GetParam(Staff::PARAM_HP), 0);
  const int border = flag & AppData::GAUGE_FLAG_BORDER;
  AppData::DrawGauge(g, anchor & Graphics::ANCHOR_RIGHT ? x - width : x, y, width, border ? 4 : 2, staff.GetHpRatio(),
                     AppData::Rgb(251, 141, 86), AppData::Rgb(238, 113, 62), border);
}

void DrawStaffMotivation(Graphics& g, Staff& staff, int x, int y) {
  const AppData& world = *AppData::GetInstance();
  const int motivation = staff.GetMotivation();
  world.resCom_->DrawSebAnchor(g, x, y, RESCOM_SEB_MOTIVATION_FUKIDASHI, Graphics::ANCHOR_RIGHT);
  const int right = motivation < 10 ? x - 1 : x;
  if (motivation < world.player_->GetRank()) {
    AppData::DrawNumImage(g, motivation, RESCOM_SEB_NUM4, right, y + 1, -1, Graphics::ANCHOR_RIGHT);
  } else {
    world.resCom_->DrawSebAnchor(g, right - 1, y + 3, RESCOM_SEB_MAX00, Graphics::ANCHOR_RIGHT);
  }
}
