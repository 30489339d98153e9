/*
 * Draws what two floor lists have in common, the window with its heading and the start of a row.
 * The window comes first, since it sets the origin from which the rows are measured.
 */
#include "game/subforms/staff/FloorRoster.h"

#include "game/data/tables/people/StaffData.h"
#include "game/model/staff/Staff.h"
#include "game/screens/toolkit/CommonSet.h"
#include "game/subforms/Screen.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"

void DrawRosterWindow(Graphics& g, int height, int floor, std::string_view title, bool isEmpty) {
  constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
  AppData::DrawWindow(g, AppData::WINDOW_TYPE_MENU, std::nullopt, 224, height, 0, true, false, 0, true);
  AppData::DrawInfoBar(g, -3, -3, 230, 39);
  CommonSet()->DrawSeb(g, 22, 12, RESCOM_SEB_STAFF_LIST_FLOOR, floor);
  g.SetColor(AppData::DEF_COLOR_WHITE);
  g.DrawString(title, 112, 16, CENTERED);
  if (isEmpty) g.DrawString(AppData::LT("スタッフはいません"), 112, 98, CENTERED, AppData::DEF_COLOR_BLACK);
}

void DrawRosterFigure(Graphics& g, const Staff& staff, int x, int y, int frame) {
  CommonSet()->DrawSeb(g, x + 9, y + 12, RESCOM_SEB_ICON_PARAM, staff.GetJobIcon());
  // The clip is 24 high, 2 less than a row, so the figure anchored at y + 32 is cut off before the
  // next row begins.
  const ClipGuard bust(g, x, y, 50, ROSTER_ROW_H - 2);
  Staff::DrawStaff(g, x + 25, y + 32, RESHUMAN_SEB_WAIT_RIGHT, staff.staffData_->id_, frame);
}
