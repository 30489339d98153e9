#pragma once

#include "framework/runtime/geometry/Vector3D.h"
#include "game/model/office/Vector2D.h"

/// The scroll position of the office and its key cursor. The position itself lives in the game save.
class Camera {
 public:
  static constexpr int STATE_MANUAL = 0, STATE_AUTO = 1;
  static constexpr int CURSOR_HIDE_WAIT = 40;

  static Camera* GetInstance();

  void Init(int x, int y) { SetPosition(x, y); }
  void SetPosition(int x, int y);
  /// Where STATE_AUTO glides to.
  void SetTargetPos(int x, int y) { targetPos_ = {x, y}; }
  void ChangeState(int state);
  void Update();

  // As stored
  int GetBaseX() const;
  int GetBaseY() const;
  // For drawing, at the present zoom
  int GetX() const;
  int GetY() const;

  int GetLimitLeft() const;
  int GetLimitRight() const;
  int GetLimitTopY() const;
  int GetLimitBottomY() const;
  void ClampX();
  void ClampY();

  void SetCursor(int x, int y);
  void ResetCursorPos();
  int GetCursorX() const;
  int GetCursorY() const;
  int GetCursorFloor() const;

  int state_ = STATE_MANUAL;
  Vector2D targetPos_, moveStartedPos_;
  int moveEasingFrame_ = 0;
  bool isArrived_ = false;

  Vector2D cursorPos_{0, 120};
  int cursorPressCnt_ = 0;  // ticks of unbroken movement
  int cursorHideWait_ = 0;  // the cursor shows while it is above 0

  // A flick: pixels per tick and their fractions, with z as the vertical
  Vector3D touchCameraSpeed_, touchCameraDecimal_;

 private:
  void MoveManual();
  void MoveAuto();
};
