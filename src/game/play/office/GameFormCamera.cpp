/*
 * Turns touches on the office map into camera moves, zoom, a moved piece of furniture or a focus
 * on a person or piece. OnTouchCamera converts points to office units and hands them to the
 * handlers for down, drag, up and click; the down handler decides whether the drag that follows
 * moves the map or the piece. The cursor kept by Camera is shared state: the lookups of floor and
 * person start from it, so it must be set before them. A first click on a focused person enters
 * STATE_CATCH, in which TickCatch brings the camera over; UpdateFocus then keeps it there.
 */
#include <algorithm>
#include <cstdlib>
#include <limits>

#include "base/Numbers.h"
#include "framework/app/screen/Canvas.h"
#include "framework/runtime/math/Graph.h"
#include "framework/runtime/math/NuvraMath.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Camera.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/surfaces/TouchEffectManager.h"
#include "game/subforms/SubForm.h"

namespace {

// In view units, tested on both axes: a move of 3 still counts as a tap, 4 starts the drag.
constexpr int DRAG_DEAD_ZONE = 3;
constexpr int CATCH_FRAMES = 5, FURNITURE_FOCUS_FRAMES = 30;
constexpr int FIGURE_WIDTH = 16, FIGURE_HEIGHT = 28;

/// A large piece is drawn by its front tile.
void Highlight(ObjChip* chip, bool on) {
  if (!chip) return;
  ObjChip* const front = chip->GetChild();
  (front ? front : chip)->paintInfo_[2] = on;
}

}  // namespace

// Zoom

int GameForm::GetGameWidth() const { return view_->GetGameWidth() * 100 / scale_; }

int GameForm::GetGameHeight() const { return view_->GetGameHeight() * 100 / scale_; }

std::array<int, 2> GameForm::GetScaleRange() const { return OfficeGeometry::ZoomRange(view_->GetGameWidth()); }

void GameForm::SetScale(int scale) { scale_ = std::clamp(scale, GetScaleMin(), GetScaleMax()); }

// Pinches add up in pinchScaleValue_, apart from scale_. The sum is clamped as well, so pinching
// beyond an end need not be undone before the zoom turns back.
void GameForm::Zoom(int pinch) {
  pinchScaleValue_ = std::clamp(pinchScaleValue_ + pinch, GetScaleMin(), OfficeGeometry::PINCH_MAX);
  SetScale(OfficeGeometry::ZoomOfPinch(pinchScaleValue_));
}

// What lies under the cursor

OfficeGeometry GameForm::GetGeometry() const {
  const ::Camera& camera = *::Camera::GetInstance();
  return {view_->GetGameWidth(), camera.GetX(), camera.GetY()};
}

int GameForm::GetCursorFloor() const {
  return GetGeometry().FloorAt(::Camera::GetInstance()->GetCursorY(), apdat_->player_->GetRoomsNum());
}

Vector2D GameForm::GetCursorIndex() const {
  const ::Camera& camera = *::Camera::GetInstance();
  return GetCursorIndex(camera.GetCursorX(), camera.GetCursorY());
}

Vector2D GameForm::GetCursorIndex(int x, int y) const {
  // The floor comes from the stored cursor even when x and y are another point, so OnCameraDown
  // compares two tiles of one floor.
  const int floor = GetCursorFloor();
  // The mark of a free place at the wall also covers a part of the tiles before it.
  if (IsPlacing() && FurnitureData::selectFurnitureData_->type_ == ObjChip::OBJ_TYPE_EQUIP) {
    // Works back from a mark to its tile: for the shift (-10, 10) the tile under (x + 10, y - 10)
    // is tried, and it counts if its own standing offset is that same shift.
    for (const Vector2D shift : {Vector2D(-10, 10), Vector2D(10, 10)}) {
      const Vector2D marked = GetGeometry().TileAt(x - shift.x, y - shift.y, floor);
      const ObjChip* const chip = FindChip({floor, marked.x, marked.y});
      if (chip && chip->GetStandingOffset() == shift) return marked;
    }
  }
  const Vector2D touched = GetGeometry().TileAt(x, y, floor);
  const auto typeAt = [&](Vector2D index) {
    const ObjChip* const chip = FindChip({floor, index.x, index.y});
    return chip ? chip->type_ : ObjChip::OBJ_TYPE_PASS;
  };
  // A tile with something on it wins over its neighbours. Around a free tile (4, 7) the tiles (4,
  // 6), (5, 7) and (3, 8) are tried in that order; if none holds a piece of equipment, the touched
  // tile stands.
  if (typeAt(touched) != ObjChip::OBJ_TYPE_PASS) return touched;
  // A small piece reaches from its tile at the wall to the one before it, and upwards.
  for (const Vector2D step : {Vector2D(0, -1), Vector2D(1, 0), Vector2D(-1, 1)}) {
    if (typeAt(touched + step) == ObjChip::OBJ_TYPE_EQUIP) return touched + step;
  }
  return touched;
}

GameForm::Tile GameForm::GetCursorTile() const {
  const Vector2D index = GetCursorIndex();
  return {GetCursorFloor(), index.x, index.y};
}

Vector2D GameForm::GetCursorPos() const {
  const Tile tile = GetTargetTile();
  const ObjChip* const chip = FindChip(tile);
  return GetGeometry().DrawingPoint({tile.ix, tile.iy}) + (chip ? chip->GetStandingOffset() : Vector2D());
}

// Gives null when the floor has no room, so callers must check the result.
ObjChip* GameForm::FindChip(const Tile& tile) const {
  Room* const room = apdat_->player_->GetRoom(tile.floor);
  return room ? room->GetObjChip(tile.ix, tile.iy) : nullptr;
}

Vector2D GameForm::GetSnapBigMapChipIndex(int floor, int ix, int iy) const {
  const ObjChip* const chip = FindChip({floor, ix, iy});
  return chip && chip->type_ == ObjChip::OBJ_TYPE_BIG && chip->parent_ ? chip->parent_->index_ : Vector2D(ix, iy);
}

Ref<Staff> GameForm::GetHuman() const {
  const ::Camera& camera = *::Camera::GetInstance();
  return GetHuman(camera.GetCursorX(), camera.GetCursorY());
}

Ref<Staff> GameForm::GetHuman(int x, int y, int px, int py) const {
  // px widens the box on both sides, while py adds height above the feet. With feet at (100, 80)
  // and no extras the box starts at (92, 52).
  const int width = FIGURE_WIDTH + px, height = FIGURE_HEIGHT + py;
  Ref<Staff> nearest;
  int leastDistance = std::numeric_limits<int>::max();
  for (const Ref<Staff>& staff : apdat_->player_->rooms_[GetCursorFloor()]->staffs_) {
    if (!staff) continue;
    const auto [feetX, feetY] = staff->lastDrawPos_;
    if (!NuvraMath::CheckHitPointRect(x, y, feetX - width / 2, feetY - height, width, height)) continue;
    // Where figures overlap, the one whose middle, 15 above the feet, is nearest wins. Squares
    // suffice for comparing, and on a tie the earlier member stays.
    const int dx = feetX - x, dy = feetY - 15 - y, distance = dx * dx + dy * dy;
    if (distance < leastDistance) nearest = staff, leastDistance = distance;
  }
  return nearest;
}

// Touches on the map

void GameForm::OnTouchCamera(const TouchEvent& e) {
  // Office units: a view x of 120 at scale_ 150 becomes 80. The event's own x and y stay in view
  // units for the dead zone.
  const Vector2D point(view_->lastTouchX * 100 / scale_, view_->lastTouchY * 100 / scale_);
  const Vector2D step(e.dx * 100 / scale_, e.dy * 100 / scale_);
  switch (e.type) {
    case TouchEvent::TYPE_DOWN:
      return OnCameraDown(e, point);
    case TouchEvent::TYPE_UP:
      return OnCameraUp();
    case TouchEvent::TYPE_CLICK:
      return OnCameraClick(e, point);
    case TouchEvent::TYPE_GRID_DRAG:
      return OnCameraDrag(e, point, step);
    case TouchEvent::TYPE_PINCH:
      // Ends both kinds of drag until the next down, so a finger left after a pinch does not pull
      // the map.
      touchBuildDrag_ = touchDragCamera_ = false;
      return Zoom(e.pinch);
    case TouchEvent::TYPE_WHEEL:
      return Zoom(e.dy * 3 / 4);  // some ten notches go through all zooms
    default:
      return;
  }
}

void GameForm::OnCameraDown(const TouchEvent& e, Vector2D point) {
  ::Camera& camera = *::Camera::GetInstance();
  camera.touchCameraSpeed_ = {};
  camera.cursorHideWait_ = ::Camera::CURSOR_HIDE_WAIT;
  touchCameraPoint_.Clear();
  buildDownX_ = e.x;
  buildDownY_ = e.y;
  buildLock_ = true;
  isBuildTrack_ = false;
  touchBuildDragFrame_ = 0;

  // A press on the marked tile, or within one tile of it for a large piece, takes hold of the
  // piece; elsewhere the map is dragged. One of the two flags is set, not both.
  const Vector2D touched = GetCursorIndex(point.x, point.y), held = GetCursorIndex();
  const int reach = IsPlacingLargePiece() ? 1 : 0;
  touchBuildDrag_ = IsFurnitureMode() && std::abs(touched.x - held.x) <= reach && std::abs(touched.y - held.y) <= reach;
  touchDragCamera_ = !touchBuildDrag_;

  // In the furniture modes the mark stays put on a mere press; OnCameraClick or OnCameraDrag moves
  // it.
  if (state_ != STATE_NORMAL) return;
  camera.SetCursor(point.x, point.y);
  touchCursorRevision_ = true;
  FocusUnderCursor(e);
}

void GameForm::OnCameraUp() {
  if (!touchDragCamera_ || !touchCameraPoint_.HasMoved()) return;
  ::Camera& camera = *::Camera::GetInstance();
  const Vector2D speed = touchCameraPoint_.GetSpeed();
  camera.touchCameraSpeed_ = Vector3D(-speed.x, 0, -speed.y);
  camera.touchCameraDecimal_ = {};
}

void GameForm::OnCameraClick(const TouchEvent& e, Vector2D point) {
  if (touchCameraPoint_.HasMoved()) return;
  if (state_ == STATE_NORMAL) ClickFocus();
  touchCursorRevision_ = true;
  // In the furniture modes a tap away from the mark moves it there; a second tap on it then counts
  // as a hold and confirms with the select key.
  if (!touchBuildDrag_) {
    if (IsFurnitureMode()) ::Camera::GetInstance()->SetCursor(point.x, point.y);
    return;
  }
  canvas_->KeyClick(Canvas::KEY_SELECT);
  if (state_ != STATE_INSTALL && state_ != STATE_REPLACE) return;
  const auto [floor, ix, iy] = GetCursorTile();
  TouchEffectManager::GetInstance()->AddEffect(view_, TouchEffect::ID_MAPCHIP, 0, 0, e.component,
                                               TouchEffect::Piece{floor, ix, iy, FurnitureData::selectFurnitureData_});
}

void GameForm::OnCameraDrag(const TouchEvent& e, Vector2D point, Vector2D step) {
  if (view_->GetLast() && view_->GetLast()->GetPointerCount() > 1) return;
  const bool isNear = std::abs(e.x - buildDownX_) <= DRAG_DEAD_ZONE && std::abs(e.y - buildDownY_) <= DRAG_DEAD_ZONE;
  // Once the finger leaves the dead zone, the lock stays open until the next down. Movement inside
  // the zone is not noted, so a trembling tap still reaches OnCameraClick as unmoved.
  if (buildLock_ && isNear) return;
  buildLock_ = false;
  touchCameraPoint_.Note(step);

  ::Camera& camera = *::Camera::GetInstance();
  if (touchDragCamera_) {
    // Runs once for a cursor set by touch: the first step of a map drag resets it, later steps
    // leave it.
    if (std::exchange(touchCursorRevision_, false)) camera.ResetCursorPos();
    camera.cursorHideWait_ = ::Camera::CURSOR_HIDE_WAIT;
    camera.SetPosition(camera.GetBaseX() + step.x, camera.GetBaseY() + step.y);
  }
  if (touchBuildDrag_) {
    camera.SetCursor(point.x, point.y);
    touchCursorRevision_ = true;
  }
}

// Focus

Ref<Staff> GameForm::GetFocusedStaff() const {
  // The focus is a weak reference, and a member who is no longer in the room's list does not count
  // either.
  const Ref<Staff> staff = focus_.lock();
  return staff && staff->room_ && staff->room_->SearchStaff(staff.get()) != -1 ? staff : nullptr;
}

void GameForm::FocusUnderCursor(const TouchEvent& e) {
  const Ref<Staff> staff = GetHuman();
  if (staff != focus_.lock()) {
    focus_ = staff;
    trackingFocus_ = false;
    if (staff) TouchEffectManager::GetInstance()->AddEffect(view_, TouchEffect::ID_HUMAN, 0, 0, e.component, staff);
  }

  const Tile tile = GetCursorTile();
  const ObjChip* const chip = FindChip(tile);
  if (staff || !chip || !chip->HasObj() || chip->type_ == ObjChip::OBJ_TYPE_DOOR) return FocusFurniture(std::nullopt);
  // A tile already in focus is left alone, so touching it again neither restarts its countdown nor
  // clears the tracking.
  if (chip->HasInstalled() && focusObjChip_ != tile) FocusFurniture(tile);
}

void GameForm::FocusFurniture(std::optional<Tile> tile) {
  // Off before on: two tiles of one large piece can share the front tile, and the other order
  // would leave it dark. The tracking is cleared here as well, so a new focus needs a click before
  // OpenEquipMenu accepts it.
  if (focusObjChip_) Highlight(FindChip(*focusObjChip_), false);
  if (tile) Highlight(FindChip(*tile), true);
  focusObjChip_ = tile;
  focusObjChipWait_ = FURNITURE_FOCUS_FRAMES;
  trackingObjChipFocus_ = false;
}

void GameForm::ClickFocus() {
  const Ref<Staff> staff = GetFocusedStaff();
  if (!staff) {
    trackingObjChipFocus_ = focusObjChip_.has_value();
    return;
  }
  if (trackingFocus_) {
    if (GetHuman() == staff) canvas_->KeyClick(Canvas::KEY_SELECT);
    return;
  }
  StartCatch(staff);
  if (apdat_->Check(AppData::FLAG_EXPL_CUSTOMER_FOLLOW)) return;
  apdat_->BitOn(AppData::FLAG_EXPL_CUSTOMER_FOLLOW);
  Push(SubForm::CreateTalk(LT("人の追跡を開始します。<br>このあと、もう一回人をタッチすると詳しい情報も見れます。"),
                           std::nullopt));
}

void GameForm::OpenEquipMenu() {
  if (!focusObjChip_ || !trackingObjChipFocus_) return;
  Push(SubForm::CreateEquipMenu(FindChip(*focusObjChip_)));
  FocusFurniture(std::nullopt);
}

void GameForm::UpdateFocus() {
  const Ref<Staff> staff = GetFocusedStaff();
  if (!staff) {
    focus_.reset();
    trackingFocus_ = false;
  }
  if (trackingFocus_) {
    const Vector2D position = GetCameraOn(*staff);
    ::Camera::GetInstance()->SetPosition(position.x, position.y);
  }
  // With 30 frames set, the 30th call drops the focus.
  if (focusObjChip_ && --focusObjChipWait_ <= 0) FocusFurniture(std::nullopt);
}

// Following

void GameForm::StartCatch(const Ref<Staff>& human) {
  const ::Camera& camera = *::Camera::GetInstance();
  focus_ = human;
  trackingFocus_ = true;
  catchFrame_ = 0;
  catchStartCursorX_ = camera.GetBaseX();
  catchStartCursorY_ = camera.GetBaseY();
  ChangeState(STATE_CATCH);
}

/// The stored position of the camera at which the member is in the middle.
Vector2D GameForm::GetCameraOn(const Staff& staff) const {
  // Solves for the stored position, as SetPosition takes that one: the difference between stored
  // and drawn position is added at the end. With a view width of 240, scale_ 100, no difference
  // and staff.x_ 50, x is 50 and the result 70. staff.room_ must not be null.
  const ::Camera& camera = *::Camera::GetInstance();
  const int x = ToInt(staff.x_) + view_->GetGameWidth() / 2 - 120;
  const int y = ToInt(staff.y_) + staff.room_->GetFloorHeightOffset();
  return {GetGameWidth() / 2 - x + camera.GetBaseX() - camera.GetX(),
          GetGameHeight() / 2 - y + camera.GetBaseY() - camera.GetY()};
}

GameForm::Tick GameForm::TickCatch() {
  const Ref<Staff> staff = GetFocusedStaff();
  // Aimed anew at each tick, as the member may walk on. catchFrame_ runs from 0 to 5, so six ticks
  // pass before normal play returns.
  const Vector2D target = staff ? GetCameraOn(*staff) : Vector2D();
  ::Camera::GetInstance()->SetPosition(Graph::Easing(catchStartCursorX_, target.x, CATCH_FRAMES, catchFrame_, 0),
                                       Graph::Easing(catchStartCursorY_, target.y, CATCH_FRAMES, catchFrame_, 0));
  if (++catchFrame_ > CATCH_FRAMES) ChangeState(STATE_NORMAL);
  return Tick::GO_ON;
}
