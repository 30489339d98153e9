/*
 * Draws the team on the battle board, box by box, and lays touch areas over the members whose
 * skill can be used now. DrawStaffArea finds the place of a box, and DrawStaffBox paints it from
 * back to front: tile, workstation, gauges, marks, level. A fallen member takes the shorter, faded
 * path of DrawDownedStaff instead. The drawing helpers share the top left of the box as their
 * origin, while state_, step_ and frame_ decide which marks appear and how they move. The order of
 * the calls matters, since later pictures cover earlier ones.
 */
#include <algorithm>

#include "base/Numbers.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "framework/runtime/math/FastMath.h"
#include "framework/runtime/math/Graph.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/people/SkillData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/office/ObjChip.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"
#include "game/play/develop/DevelopForm.h"
#include "game/play/develop/TeamSeats.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "resources/ResCom.h"
#include "resources/ResDevelop.h"
#include "resources/ResGame.h"

// The members on the board. x and y are the top left of a member's box.

namespace {

constexpr int BOX_MIDDLE = DevelopForm::STAFF_BOX_WIDTH / 2;
// The feet are the anchor of both the member's picture and the balloon. The desk begins 7 pixels
// left of the box, so it can reach into a neighbour's box.
constexpr Vector2D FEET_IN_BOX{13, 33}, DESK_IN_BOX{-7, 25};
// Frames of the desk's subSeb_. The seat is painted before the member and the back after, so that
// the member sits inside the chair.
constexpr int CHAIR_SEAT = 1, CHAIR_BACK = 2;

/// Null for a member without a desk.
const FurnitureData* DeskOf(Room& room, const Staff& staff) {
  const ObjChip* const chip = room.GetObjChip(staff.deskId_);
  return chip ? chip->furnitureData_ : nullptr;
}

/// The member's own lean and jump are included.
Vector2D FeetOf(const Staff& staff, int x, int y) {
  return {x + FEET_IN_BOX.x + ToInt(staff.ofx_), y + FEET_IN_BOX.y + ToInt(staff.ofy_)};
}

}  // namespace

void DevelopForm::DrawStaffArea(Graphics& g) {
  apdat_->resDevelop_->DrawSeb(g, 0, GetBaseY(LAYER_STAFF_AREA), RESDEVELOP_SEB_STAFF_AREA);
  const auto drawBalloon = [&](int index) {
    const Vector2D box = GetStaffBoxPos(index), feet = FeetOf(*staffs_[index], box.x, box.y);
    staffs_[index]->DrawFukidashiAt(g, feet.x, feet.y);
  };
  // In a single row the balloons wait until the boxes are done, so no neighbour's box covers them.
  // With more rows a balloon directly follows its own box, and boxes with a higher index are
  // painted over it.
  const bool isOneRow = staffs_.Length() <= TeamSeats::ROW_LENGTH;
  for (int index = 0; index < staffs_.Length(); ++index) {
    const auto [x, y] = GetStaffBoxPos(index);
    DrawStaffBox(g, *staffs_[index], x, y, index);
    if (!isOneRow) drawBalloon(index);
  }
  for (int index = 0; isOneRow && index < staffs_.Length(); ++index) drawBalloon(index);
}

void DevelopForm::DrawStaffBox(Graphics& g, Staff& staff, int x, int y, int index) {
  // The fallen are drawn 10 pixels lower, and the shifted y carries through to their marks and
  // level. This returns before the gauges, the charge and the touch area.
  if (!staff.IsAlive()) return DrawDownedStaff(g, staff, x, y + 10);

  const bool sleeps = staff.Check(Staff::FLAG_SLEEPING);
  apdat_->resDevelop_->DrawSebAnchor(g, x + BOX_MIDDLE, y + 25, RESDEVELOP_SEB_DESK_TILE, Graphics::ANCHOR_CENTER);
  DrawWorkstation(g, staff, x, y);
  if (!sleeps) DrawChargeGauge(g, staff, x, y);
  if (!IsDebug()) AppData::DrawAuraGauge(g, x + 12, y + 34, staff.auraGauge_);
  DrawHpGauge(g, staff, x, y);
  if (state_ == STATE_ENEMY_APPEAR) DrawLikeAndDislike(g, staff, x, y);
  DrawSkillHintAndFlash(g, staff, x, y);
  DrawMatchMark(g, staff, x, y);
  if (sleeps) {
    apdat_->resCom_->DrawSeb(g, x + BOX_MIDDLE, y - 5, RESCOM_SEB_SLEEP);
  } else {
    DrawCharge(g, staff, x, y);
  }
  DrawLevel(g, staff, x, y);
  if (OffersSkill(staff)) {
    // The touch area adds GetBoardX(), whereas the pictures here are drawn at plain x. The index
    // of the member travels in the low bits of the value, so it must not overlap the bits of
    // VALUE_SELECT.
    GameView::AddTouchDelay(g, GameView::ID_LIST, GetBoardX() + x + 2, y + 10, 35, 35, GameView::VALUE_SELECT | index,
                            TouchOption::Create(TouchOption::FLAG_MARKER).Margin(0, 0, 0, 0), false);
  }
}

void DevelopForm::DrawDownedStaff(Graphics& g, Staff& staff, int x, int y) {
  apdat_->resDevelop_->DrawSebAnchor(g, x + BOX_MIDDLE, y + 25, RESDEVELOP_SEB_DESK_TILE, Graphics::ANCHOR_CENTER);
  {
    // The guard lives until the end of the inner block: desk and member are drawn faint, the marks
    // and the level after it are not.
    const RenderModeGuard faint(g, Graphics::OP_REPL, 128, 255);
    DrawWorkstation(g, staff, x, y);
  }
  DrawSkillHintAndFlash(g, staff, x, y);
  apdat_->resGame_->DrawSeb(g, x + BOX_MIDDLE, y + 7, RESGAME_SEB_PLANNING_FUKIDASHI, 0);
  apdat_->resCom_->DrawSeb(g, x + BOX_MIDDLE + 1, y - 11, RESCOM_SEB_DOWN_MARK);
  DrawLevel(g, staff, x, y);
}

// CanAdvanceTimeGauge narrows this to the waiting state with a living enemy and someone standing,
// so no skill is offered while the enemy attacks.
bool DevelopForm::OffersSkill(const Staff& staff) const {
  return remainingTime_ > 0 && CanAdvanceTimeGauge() && staff.IsAlive() && staff.IsAuraGaugeMax() &&
         !staff.Check(Staff::FLAG_SLEEPING);
}

// Desk, chair and member

void DevelopForm::DrawWorkstation(Graphics& g, Staff& staff, int x, int y) {
  ResourceManager& furniture = *apdat_->resChip_;
  // room_ must be set before the first drawing. A member without a desk is still drawn, just
  // without furniture.
  const FurnitureData* const desk = DeskOf(*room_, staff);
  const int deskX = x + DESK_IN_BOX.x, deskY = y + DESK_IN_BOX.y;
  if (desk) {
    AppData::DrawSeb(g, deskX, deskY, furniture.seb[desk->seb_], furniture.img[desk->img_], ObjChip::DIR_RIGHT);
    if (!staff.Check(Staff::FLAG_SLEEPING)) furniture.DrawSeb(g, deskX, deskY, desk->subSeb_, CHAIR_SEAT);
  }
  DrawStaff(g, staff, x, y);
  // Someone who is still entering isn't in the chair yet, and its back would cut across the
  // picture.
  if (desk && staff.developState_ != Staff::DEVELOP_STATE_ENTRY) {
    furniture.DrawSeb(g, deskX, deskY, desk->subSeb_, CHAIR_BACK);
  }
}

void DevelopForm::DrawStaff(Graphics& g, Staff& staff, int x, int y) {
  const Vector2D feet = FeetOf(staff, x, y);
  if (staff.Check(Staff::FLAG_SLEEPING)) {
    return apdat_->resDevelop_->DrawSeb(g, feet.x, feet.y + 3, RESDEVELOP_SEB_SLEEP_STAFF);
  }
  Staff::DrawStaffScale(g, feet.x, feet.y, staff.sebId_, 100, staff.staffData_->id_, staff.sebFrame_);
  if (!staff.IsAlive() || !staff.IsAura()) return;
  // Ends the additive blending on return, so that it doesn't spread to whatever is drawn next.
  const RenderModeGuard mode(g);
  AppData::SetRenderMode(g, Graphics::OP_ADD, 192, 63);
  staff.DrawAura(g, feet.x, feet.y);
}

// Gauges

void DevelopForm::DrawChargeGauge(Graphics& g, const Staff& staff, int x, int y) {
  // Red marks a charge that will end as a bug, matching the bug picture in DrawCharge.
  DrawVerticalGauge(g, x + 34, y + 25, 4, 12, staff.attackCharge_,
                    staff.isProduceBug_ ? Graphics::RED : Graphics::YELLOW);
}

// The bar grows from the bottom inside a border of one pixel. With height 12 there are 10 pixels
// to fill: ratio 45 gives 4, ratio 3 would give 0 but is raised to 1, and 150 is cut to 10. The
// height must be at least 3, or the limits of the clamp cross.
void DevelopForm::DrawVerticalGauge(Graphics& g, int x, int y, int width, int height, int ratio, int barColor) {
  g.DrawRect2(x, y, width, height, AppData::Rgb(60, 60, 60));
  g.FillRect(x + 1, y + 1, width - 2, height - 2, AppData::Rgb(43, 15, 9));
  if (ratio < 1) return;
  const int length = std::clamp(ratio * (height - 2) / 100, 1, height - 2);
  g.FillRect(x + 1, y + height - 1 - length, width - 2, length, barColor);
}

void DevelopForm::DrawHpGauge(Graphics& g, const Staff& staff, int x, int y) {
  constexpr int lowBelow = 30;
  // More HP makes a longer gauge, up to 16 pixels: 120 gives 2 + 10 = 12, and from 300 on the
  // width stays at 16.
  const int width = std::min(staff.GetParam(Staff::PARAM_HP) / 50 + 10, 16), ratio = staff.GetHpRatio();
  // Changes between bright and dark red every 10 frames.
  const int blinkingRed = AppData::Rgb(frame_ / 10 % 2 == 0 ? 255 : 160, 0, 0);
  const int color = ratio < lowBelow ? blinkingRed : AppData::Rgb(38, 235, 235);
  AppData::DrawGauge(g, x + BOX_MIDDLE - width / 2, y + 37, width, 4, ratio, color, color);
}

// Marks and captions

void DevelopForm::DrawLikeAndDislike(Graphics& g, const Staff& staff, int x, int y) {
  if (!enemy_.currentIdea_) return;
  // The bob is 0 or 1 and flips every 5 frames. It is added for a strong match and subtracted for
  // a weak one, so the two marks move in opposite directions.
  const int match = GetHelpedMatch(staff), bob = frame_ / 5 % 2;
  if (match == MATCH_STRONG)
    apdat_->resDevelop_->DrawSeb(g, x + BOX_MIDDLE, y + 3 + bob, RESDEVELOP_SEB_LIKE_DISLIKE, 0);
  if (match == MATCH_WEAK)
    apdat_->resDevelop_->DrawSeb(g, x + BOX_MIDDLE, y + 25 - bob, RESDEVELOP_SEB_LIKE_DISLIKE, 1);
}

void DevelopForm::DrawMatchMark(Graphics& g, const Staff& staff, int x, int y) {
  // The range test relies on the numeric order of the states: one inserted between appearing and
  // destroyed would show the mark too.
  if (!enemy_.currentIdea_ || state_ < STATE_ENEMY_APPEAR || state_ > STATE_ENEMY_DESTROYED) return;
  const int match = GetHelpedMatch(staff);
  if (match == MATCH_EVEN) return;
  apdat_->resDevelop_->DrawSebAnchor(g, x + 8, y + 14, RESDEVELOP_SEB_COMPATIBILITY, match == MATCH_STRONG ? 1 : 0,
                                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}

void DevelopForm::DrawSkillHintAndFlash(Graphics& g, const Staff& staff, int x, int y) {
  constexpr int skillIsOn = 0;
  ResourceManager& pictures = *apdat_->resDevelop_;
  const auto hint = [&](int caption, int below) {
    pictures.DrawSebAnchor(g, x + BOX_MIDDLE, y + below - frame_ / 5 % 2, RESDEVELOP_SEB_SKILL_STR, caption,
                           Graphics::ANCHOR_CENTER);
  };
  // Outside the enemy's appearance the skill stays null, which switches off the hints below with a
  // single test. The flash doesn't depend on it.
  const SkillData* const skill = state_ == STATE_ENEMY_APPEAR ? staff.GetSkill() : nullptr;
  if (skill && step_ == STEP_DEBUG && skill->type_ == SkillData::TYPE_DEBUG_BOOST) hint(STR_SEB_FRAME_DEBUG_UP, 42);
  if (skill && step_ == STEP_GENRE) {
    const bool worksAlone = skill->IsPassive() && skill->scene_ == SkillData::SCENE_DEVELOPING;
    if (worksAlone && skill->Check(SkillData::FLAG_DISPLAY_START_DEVELOP)) hint(skillIsOn, 33);
    if (skill->type_ == SkillData::TYPE_DEVELOP_SPEED_UP) hint(STR_SEB_FRAME_SPEED_UP, 44);
  }
  // A negative frame means that no flash is running.
  if (staff.attack_frame_frame_ >= 0) {
    pictures.DrawSeb(g, x + BOX_MIDDLE, y + 9, RESDEVELOP_SEB_ATTACK_FLASH, staff.attack_frame_frame_);
  }
}

int DevelopForm::GetBlowIcon(const Staff& staff) const {
  constexpr int debugging = 5;
  return IsDebug() ? debugging : staff.GetJobIcon();
}

/// What the member is about to throw, and its power so far. A bug shows from the start.
void DevelopForm::DrawCharge(Graphics& g, const Staff& staff, int x, int y) {
  constexpr int blowShowsFrom = 80, whiteDigits = 1;
  // The number grows with the charge: power 60 at charge 85 shows 51. A result below 1 hides icon
  // and number alike, so a bug of power 20 appears at charge 5, not before.
  const int charge = staff.attackCharge_, power = staff.power_ * charge / 100;
  if (power < 1 || charge >= 100 || (!staff.isProduceBug_ && charge < blowShowsFrom)) return;

  const int tremble = ToInt(2 * FastMath::Sin(frame_ % 3 * 120));
  if (staff.isProduceBug_) {
    apdat_->resDevelop_->DrawSeb(g, x + 13, y + tremble, RESDEVELOP_SEB_BUG, 0);
  } else {
    apdat_->resCom_->DrawSeb(g, x + BOX_MIDDLE, y + tremble, RESCOM_SEB_ICON_PARAM, GetBlowIcon(staff));
  }
  AppData::DrawNumImage(g, power, RESCOM_SEB_NUM01, x + BOX_MIDDLE, y + 6 + Graph::Easing(100, 0, 100, charge, 80), 0,
                        Graphics::ANCHOR_CENTER, 1, whiteDigits);
}

void DevelopForm::DrawLevel(Graphics& g, const Staff& staff, int x, int y) {
  // While the team enters, a level appears once its member has reached one of these states, so the
  // captions don't travel along with those still walking.
  const bool isAtDesk = staff.developState_ == Staff::DEVELOP_STATE_EIEIO ||
                        staff.developState_ == Staff::DEVELOP_STATE_SIT_DOWN ||
                        staff.developState_ == Staff::DEVELOP_STATE_WAIT;
  if (!ShowsLevels() || (state_ == STATE_STAFF_ENTRY && !isAtDesk)) return;

  // Centres icon and number as one unit, with 16 pixels reckoned for the icon. A number 14 wide
  // gives half = 15: the icon starts 15 left of the middle and the number ends 15 right of it.
  const int half = (AppData::NumImageWidth(staff.level_, RESCOM_SEB_NUM_BLUE) + 16) / 2, top = y + GetBobY() - 8;
  apdat_->resCom_->DrawSeb(g, x + BOX_MIDDLE - half, top, RESCOM_SEB_LV);
  AppData::DrawNumImage(g, staff.level_, RESCOM_SEB_NUM_BLUE, x + BOX_MIDDLE + half, top, Graphics::ANCHOR_RIGHT);
}
