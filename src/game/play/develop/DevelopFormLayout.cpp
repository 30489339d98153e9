/*
 * Answers where things lie on the battle's board. The other coordinates are built on GetBaseY,
 * which gives the top of a band, or on the seats that TeamSeats works out for the current team
 * size, so positions of members shift when the team changes.
 */
#include <algorithm>
#include <numeric>

#include "game/model/staff/Staff.h"
#include "game/play/develop/DevelopForm.h"
#include "game/play/develop/TeamSeats.h"
#include "game/screens/surfaces/GameView.h"

// The bands are stacked from the bottom edge, so a taller view adds room at the top.
int DevelopForm::GetBaseY(int layer) {
  // Sums the heights from the asked layer down to the last. Layer 4 starts at VIEW_H - 20, and
  // layer 3 lies STAFF_BOX_HEIGHT above that. The layer constants must follow the order of this
  // array.
  static constexpr std::array LAYER_HEIGHTS{30, 61, 88, STAFF_BOX_HEIGHT, 20};
  return VIEW_H - std::accumulate(LAYER_HEIGHTS.begin() + layer, LAYER_HEIGHTS.end(), 0);
}

// The left edge that centres a board of width VIEW_W in the view.
int DevelopForm::GetBoardX() const { return view_->GetGameWidth() / 2 - VIEW_W / 2; }

int DevelopForm::GetEnemyX() { return GetEnemyCenterX() - 16; }

int DevelopForm::GetEnemyY() { return GetBaseY(LAYER_WORK_PLACE) + 8; }

int DevelopForm::GetEnemyCenterX() { return VIEW_W / 2; }

int DevelopForm::GetEnemyCenterY() { return GetBaseY(LAYER_WORK_PLACE) + 32; }

int DevelopForm::GetStaffDrawX(int index) const { return TeamSeats::Origin(index, staffs_.Length()).x; }

int DevelopForm::GetStaffDrawY(int index) const {
  return GetBaseY(LAYER_STAFF_AREA) + TeamSeats::Origin(index, staffs_.Length()).y;
}

Vector2D DevelopForm::GetStaffBoxPos(int index) const {
  return TeamSeats::Box(index, staffs_.Length()) + Vector2D(0, GetBaseY(LAYER_STAFF_AREA));
}

int DevelopForm::GetTargetStaffX(const Staff& staff) const {
  return GetStaffDrawX(staff.developStaffId_) + STAFF_BOX_WIDTH / 2;
}

int DevelopForm::GetTargetStaffY(const Staff& staff) const {
  return GetStaffDrawY(staff.developStaffId_) + STAFF_OFFSET_Y;
}

// Two columns of three cells; the first cell holds the game's name.
int DevelopForm::GetGameParamDrawX(int type, int ofx) { return ofx + (type + 1) / 3 * 120 - 2; }

// Type 1 is the third cell of the left column, at ofy + 40; type 2 opens the right column, at ofy
// + 4.
int DevelopForm::GetGameParamDrawY(int type, int ofy) { return ofy + (type + 1) % 3 * 18 + 4; }

int DevelopForm::GetTreasureBoxDrawX(int ofx) { return ofx + 4; }

int DevelopForm::GetTreasureBoxDrawY(int ofy) { return ofy + 67; }

int DevelopForm::GetBugDrawCenterX(int ofx) { return ofx + 16; }

int DevelopForm::GetBugDrawCenterY(int ofy) { return ofy + 24; }

Vector2D DevelopForm::GetTreasurePlace(int index) const {
  // Places 0 to 6 run from x 29 to 203. Place 7 lies at x 43 in the upper row, half a step to the
  // right, and place 14 falls on place 0 again. The upper row never goes above y 45.
  constexpr int pitch = 29, places = 7, boxHeight = 26, belowTopBar = 45;
  const int x = (1 + index % places) * pitch, y = GetBaseY(LAYER_HEADER) + 10;
  if (index / places % 2 == 0) return {x, y};
  return {x + pitch / 2, std::max(y - boxHeight, belowTopBar)};  // when the row is full, the next boxes lie on it
}
