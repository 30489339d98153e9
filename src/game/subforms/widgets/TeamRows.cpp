/*
 * Draws one floor's row in a team list: a button picture, then the members with their condition,
 * or a darkened row with a caption when the floor is missing, empty or labelled. The row's
 * position follows from the floor number alone, and the touch area is added last over the whole
 * row. Floors count from 0 here and from 1 in the texts.
 */
#include "game/subforms/widgets/TeamRows.h"

#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/Balloons.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"

namespace {

constexpr int TEAM_ROW_W = 169, TEAM_ROW_H = 27, TEAM_ROW_CENTER = TEAM_ROW_X + TEAM_ROW_W / 2;

void DrawTeamMembers(Graphics& g, const Room& room, int y) {
  constexpr int CENTER = 80, PITCH = 8, WIDTH = 64;  // beyond it the last head would cover the floor's number
  // Crowded floors squeeze together: 10 members get a pitch of 6 and start at 50. The max avoids
  // dividing by zero on an empty floor.
  const int count = room.GetStaffsNum(), pitch = std::min(PITCH, WIDTH / std::max(count, 1));
  // The feet, at y + 29, lie below the row, so the clip cuts the figures off at its lower edge. It
  // holds until the function returns.
  const ClipGuard clip(g, TEAM_ROW_X, y + 1, TEAM_ROW_W, TEAM_ROW_H - 3);
  int x = CENTER - pitch * count / 2;
  for (const Ref<Staff>& staff : room.GetStaffsVector()) {
    Staff::DrawStaff(g, x, y + 29, RESHUMAN_SEB_WAIT_RIGHT, staff->staffData_->id_);
    x += pitch;
  }
}

/// "1F TEAM HP" and the meter, laid out from right to left.
void DrawTeamCondition(Graphics& g, const Room& room, int floor, int y) {
  int x = 165;
  const auto prepend = [&](int sebId, int top) {
    Seb& word = *AppData::GetInstance()->resCom_->seb[sebId];
    x -= word.GetSprite(0, 0).W;
    // Steps one pixel further left after drawing, as a gap: a word 20 wide drawn from x 165 stands
    // at 145 and leaves x at 144.
    word.Draw(g, x--, top);
  };
  AppData::DrawHorizontalMeter(g, RESCOM_SEB_HP_GAUGE, 166, y + 8, room.GetAllStaffsHpRatio());
  // The calls run in reverse reading order, since each word is put before the last one.
  prepend(RESCOM_SEB_STAMINA_STR, y + 8);
  prepend(RESCOM_SEB_TEAM, y + 10);
  prepend(RESCOM_SEB_F, y + 10);
  AppData::DrawNumImage(g, floor + 1, RESCOM_SEB_NUM_MINI, x, y + 10, Graphics::ANCHOR_RIGHT);
}

}  // namespace

void DrawTeamRow(Graphics& g, int floor, std::optional<std::string_view> occupation, bool touch) {
  const AppData& world = *AppData::GetInstance();
  const Room* room = world.player_->GetRoom(floor);
  const bool hasStaff = room && room->GetStaffsNum() > 0;
  const bool isLabelled = occupation && !occupation->empty();
  const int y = TeamRowY(floor);
  g.DrawImage(world.resCom_->img[RESCOM_IMG_MENU_BUTTON], TEAM_ROW_X, y);
  if (hasStaff) {
    DrawTeamMembers(g, *room, y);
    if (!isLabelled) DrawTeamCondition(g, *room, floor, y);  // the label takes its place
  }
  // An occupation that is present but empty darkens the row yet keeps the team's condition
  // visible, as it has no label to show.
  if (!hasStaff || occupation) Lib::FillRectAlpha(g, TEAM_ROW_X, y, TEAM_ROW_W - 1, TEAM_ROW_H);
  if (!hasStaff) {
    // A null room means the floor doesn't exist; a room without staff is merely vacant.
    g.DrawString(AppData::LT(room ? "<0>階は空き部屋です" : "<0>階はありません", floor + 1), TEAM_ROW_CENTER, y + 7,
                 Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_WHITE);
  } else if (isLabelled) {
    DrawBorderString(g, AppData::LT(*occupation), TEAM_ROW_CENTER, y + 7, AppData::DEF_COLOR_WHITE,
                     AppData::Rgb(89, 105, 147), Graphics::ANCHOR_CENTER);
  }
  if (!touch) return;
  // The floor shares the value with VALUE_SELECT. Empty and missing floors are registered too, so
  // whoever handles the tap must check the floor.
  GameView::AddTouch(g, GameView::ID_LIST, TEAM_ROW_X, y, TEAM_ROW_W, TEAM_ROW_H, GameView::VALUE_SELECT | floor,
                     TouchOption::Create(TouchOption::FLAG_MARKER).Margin(0, 0, 0, 0));
}
