/*
 * Moves the view over the office once per Update, either gliding to a target or following keys, a
 * dragged piece at the edge, or a flick. The position is kept in the save's integers, so these
 * methods need a loaded world. In manual mode a step is applied first, then the pull back between
 * the limits while nothing is touched, and last the hard clamp. The cursor is stored relative to
 * the middle of the view's upper edge and converted to picture coordinates on reading.
 */
#include "game/model/office/Camera.h"

#include <algorithm>
#include <cstdlib>

#include "framework/app/screen/Canvas.h"
#include "framework/runtime/math/Graph.h"
#include "game/model/company/Player.h"
#include "game/model/office/CameraMotion.h"
#include "game/model/office/OfficeScene.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"

namespace {

/// How far beyond its limits the camera can be pulled.
constexpr int RUBBER_BAND_LENGTH = 100;
constexpr int GLIDE_TICKS = 20, GLIDE_EDGING = 80;
/// A piece that is dragged this close to an edge of the view scrolls the office. The menu covers more of the bottom.
constexpr int SCROLL_EDGE = 24, SCROLL_EDGE_BOTTOM = 46;
constexpr int CURSOR_WIDTH = 11;

int& StoredCameraX() { return office::World().save_->ints[AppData::SAVEI_CURSOR_X]; }
int& StoredCameraY() { return office::World().save_->ints[AppData::SAVEI_CURSOR_Y]; }

Vector2D SurfaceSize() {
  const GameView& view = *GameView::GetInstance();
  return {view.GetGameWidth(), view.GetGameHeight()};
}

/// Half of what the zoom adds to the width.
int ZoomMargin() { return (office::ViewSize().x - SurfaceSize().x) / 2; }
/// Half of what the office picture is wider than 240.
int SideMargin() { return (SurfaceSize().x - 240) / 2 + ZoomMargin(); }

/// The top left of the office picture, in the cursor's coordinates: from the middle of the view's upper edge, as the
/// office is placed.
Vector2D CursorCorner() {
  const Vector2D picture = office::ViewSize();
  // With a surface of 240 by 320 and a picture of 300 by 400 the corner is (-150, -40), so the
  // picture's middle (150, 200) is stored as (0, 160).
  return {-picture.x / 2, SurfaceSize().y / 2 - picture.y / 2};
}

int ClampCursorX(int x) {
  const int left = CursorCorner().x;
  return AppData::Clamp(x, left, left + office::ViewSize().x - CURSOR_WIDTH);
}

/// Around an office that is smaller than the view the limits cross. It then rests in the middle.
camera_motion::Limits Between(int low, int high) {
  // If low is -70 and high is -90, both limits become -80 and PullBack settles the camera there.
  const int middle = (low + high) / 2;
  return {std::min(low, middle), std::max(high, middle)};
}

// The position grows towards the left of the office, so the right limit is the low one.
camera_motion::Limits LimitsX(const Camera& camera) { return Between(camera.GetLimitRight(), camera.GetLimitLeft()); }
camera_motion::Limits LimitsY(const Camera& camera) {
  return Between(office::ViewSize().y / 2 - 121, camera.GetLimitTopY());
}

int ClampToRubberBand(int position, camera_motion::Limits limits) {
  return AppData::Clamp(position, limits.low - RUBBER_BAND_LENGTH, limits.high + RUBBER_BAND_LENGTH);
}

bool IsInFurnitureMode(const GameForm& form) {
  const int state = form.GetState();
  return state == GameForm::STATE_INSTALL || state == GameForm::STATE_DESTROY || state == GameForm::STATE_REPLACE;
}

/// Outside the furniture modes, left and right belong to the menu.
camera_motion::Directions HeldKeys(const GameForm& form) {
  Canvas& canvas = Canvas::GetInstance();
  const bool sideways = IsInFurnitureMode(form);
  return {.up = canvas.CheckKeyState(Canvas::KEY_UP),
          .down = canvas.CheckKeyState(Canvas::KEY_DOWN),
          .left = sideways && canvas.CheckKeyState(Canvas::KEY_LEFT),
          .right = sideways && canvas.CheckKeyState(Canvas::KEY_RIGHT)};
}

camera_motion::Directions TouchedEdges(const GameForm& form) {
  const GameView& view = *GameView::GetInstance();
  // An edge scrolls only while a piece is being dragged in a furniture mode and isBuildTrack_ is
  // off. Otherwise no direction is held.
  if (!IsInFurnitureMode(form) || form.isBuildTrack_ || !form.touchBuildDrag_) return {};
  if (!view.CheckFirstTouch(GameView::ID_CAMERA)) return {};
  return {.up = (view.lastTouchY < SCROLL_EDGE),
          .down = (view.lastTouchY > GameForm::VIEW_H - SCROLL_EDGE_BOTTOM),
          .left = (view.lastTouchX < SCROLL_EDGE),
          .right = (view.lastTouchX > GameForm::VIEW_W - SCROLL_EDGE)};
}

void MoveCameraBy(Vector2D step) {
  StoredCameraX() += step.x;
  StoredCameraY() += step.y;
}

void MoveCameraByKey(Camera& camera, GameForm& form, Vector2D step) {
  // The exchange clears the flag, so the cursor is centred only at the first key step after it was
  // set.
  if (std::exchange(form.touchCursorRevision_, false)) camera.ResetCursorPos();
  MoveCameraBy({step.x, camera_motion::Soften(step.y, camera.GetBaseY(), LimitsY(camera))});
  const int cursorStep = camera_motion::Soften(step.x, camera.GetBaseX(), LimitsX(camera));
  // The cursor runs against the camera: the left key raises the camera's x and lowers the
  // cursor's.
  camera.cursorPos_.x = ClampCursorX(camera.cursorPos_.x - cursorStep);
}

}  // namespace

Camera* Camera::GetInstance() {
  static Camera instance;
  return &instance;
}

void Camera::SetPosition(int x, int y) {
  StoredCameraX() = x;
  StoredCameraY() = y;
}

void Camera::ChangeState(int state) {
  state_ = state;
  // The rest prepares a glide from the present position. Entering STATE_AUTO again restarts it,
  // even halfway.
  if (state != STATE_AUTO) return;
  isArrived_ = false;
  moveEasingFrame_ = 0;
  moveStartedPos_ = {GetBaseX(), GetBaseY()};
}

void Camera::Update() { state_ == STATE_AUTO ? MoveAuto() : MoveManual(); }

void Camera::MoveManual() {
  GameForm& form = *AppData::GetInstance()->frmGame_;
  const Vector2D oldPosition(GetBaseX(), GetBaseY()), oldCursor = cursorPos_;
  // Keys take precedence; the edges are consulted only when no key counts as held.
  const camera_motion::Directions keys = HeldKeys(form), held = keys.Any() ? keys : TouchedEdges(form);
  if (held.Any()) {
    const Vector2D step = camera_motion::KeyStep(held, cursorPressCnt_++);
    keys.Any() ? MoveCameraByKey(*this, form, step) : MoveCameraBy(step);
    // A key or edge step cancels a running flick, which would otherwise go on after release.
    touchCameraSpeed_ = {};
  } else {
    cursorPressCnt_ = 0;
    MoveCameraBy(camera_motion::FlickStep(touchCameraSpeed_, touchCameraDecimal_));
  }

  // A finger may hold the office beyond its limits; the way back begins on release.
  if (!GameView::GetInstance()->IsTouch()) {
    SetPosition(camera_motion::PullBack(GetBaseX(), LimitsX(*this)),
                camera_motion::PullBack(GetBaseY(), LimitsY(*this)));
    const Vector2D picture = office::ViewSize();
    const bool isInSight = GameView::CheckHitPointRect(GetCursorX(), GetCursorY(), 0, 0, picture.x, picture.y);
    if (!isInSight) ResetCursorPos();  // the view has shrunk
  }
  ClampX();
  ClampY();
  // Compared with the start of the tick, so a step that the clamps undo counts as stillness. After
  // the last movement the cursor shows for 40 ticks, less the final one that brings the wait to 0.
  const bool isStill = Vector2D(GetBaseX(), GetBaseY()) == oldPosition && cursorPos_ == oldCursor;
  cursorHideWait_ = isStill ? std::max(cursorHideWait_ - 1, 0) : CURSOR_HIDE_WAIT;
}

void Camera::MoveAuto() {
  if (isArrived_) return;
  SetPosition(Graph::Easing(moveStartedPos_.x, targetPos_.x, GLIDE_TICKS, moveEasingFrame_, GLIDE_EDGING),
              Graph::Easing(moveStartedPos_.y, targetPos_.y, GLIDE_TICKS, moveEasingFrame_, GLIDE_EDGING));
  // Frames 0 to 20 are each applied once, so the glide takes 21 updates and the last one uses the
  // full GLIDE_TICKS.
  if (++moveEasingFrame_ <= GLIDE_TICKS) return;
  // Set before the callback, so that a new glide started from there is not marked as arrived.
  // Until the next ChangeState, further updates do nothing.
  isArrived_ = true;
  AppData::GetInstance()->frmGame_->OnCameraArrived();
}

int Camera::GetBaseX() const { return StoredCameraX(); }
int Camera::GetBaseY() const { return StoredCameraY(); }
int Camera::GetX() const { return GetBaseX() + ZoomMargin(); }
// On purpose the margin of the width here too.
int Camera::GetY() const { return GetBaseY() + ZoomMargin(); }

int Camera::GetLimitLeft() const { return 180 - SideMargin(); }
int Camera::GetLimitRight() const { return SideMargin() - 340; }
int Camera::GetLimitTopY() const { return office::Company().GetRoomsNum() * Room::FLOOR_HEGIHT + 27; }
int Camera::GetLimitBottomY() const { return 29; }

void Camera::ClampX() { StoredCameraX() = ClampToRubberBand(GetBaseX(), LimitsX(*this)); }
void Camera::ClampY() { StoredCameraY() = ClampToRubberBand(GetBaseY(), LimitsY(*this)); }

void Camera::SetCursor(int x, int y) {
  const Vector2D cursor = CursorCorner() + Vector2D(x, y);
  cursorPos_ = {ClampCursorX(cursor.x), cursor.y};
}

void Camera::ResetCursorPos() {
  const Vector2D picture = office::ViewSize();
  SetCursor(picture.x / 2, picture.y / 2);
}

int Camera::GetCursorX() const { return cursorPos_.x - CursorCorner().x; }
int Camera::GetCursorY() const { return cursorPos_.y - CursorCorner().y; }
int Camera::GetCursorFloor() const {
  // The absolute value keeps the result from turning negative when the sum before it falls below
  // 0.
  return (std::abs(GetY() + cursorPos_.y - MapChip::HEIGHT) + 15) / Room::FLOOR_HEGIHT;
}
