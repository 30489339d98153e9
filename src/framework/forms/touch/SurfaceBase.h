#pragma once

#include <array>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "framework/forms/touch/MotionEvent.h"
#include "framework/forms/touch/PinchTracker.h"
#include "framework/forms/touch/TouchEvent.h"
#include "framework/forms/touch/TouchPoints.h"
#include "framework/runtime/geometry/Alignment.h"
#include "framework/runtime/geometry/Padding.h"
#include "framework/runtime/geometry/Rect.h"

class FormBase;
class Graphics;
class KeyEvent;

/// A part of the screen with a scale of its own, into which screens draw and on which they register what can be
/// touched. Once a frame the queued touches are hit-tested against the areas of the last drawing and become events.
///
/// Places on the screen are pixels; areas and events are in the surface's own units.
class SurfaceBase {
 public:
  /// False keeps an event from the surface.
  using OnTouchEventDelegate = std::function<bool(const TouchEvent&)>;
  using Events = std::vector<TouchEvent>;
  /// A touch that moves less than this, in units, is a click.
  static constexpr int CLICK_DISTANCE = 15;

  SurfaceBase() = default;
  virtual ~SurfaceBase() = default;
  SurfaceBase(const SurfaceBase&) = delete;
  SurfaceBase& operator=(const SurfaceBase&) = delete;

  // Identity
  virtual std::string GetTypeName() const = 0;
  /// Its areas belong to the forms: they go when a form does.
  virtual bool IsGameSurface() const = 0;
  virtual void OnTouchEvent(const TouchEvent& event) = 0;
  virtual void OnKeyDown(int /*key*/) {}
  void OnKeyUp(int /*key*/) {}
  // Keys of a device, by their codes
  virtual void OnKeyDown(int /*keyCode*/, const KeyEvent& /*event*/) {}
  virtual void OnKeyUp(int /*keyCode*/, const KeyEvent& /*event*/) {}
  /// The screen has turned: what was kept for its old shape goes.
  virtual void RotateClear() {}
  virtual bool CanRegistComponent() { return true; }
  virtual bool CanRegistComponent(const FormBase& /*form*/) { return false; }
  virtual bool CanRegistTouch(const FormBase& /*form*/) { return true; }
  /// Whether a form below the top one may register areas.
  virtual bool CanForceRegistTouch(const FormBase& /*form*/) { return false; }
  /// 0: the canvas decides; 1: the wheel acts as arrow keys; 2: it zooms.
  virtual int GetMouseWheelMode() { return 0; }
  /// 0: the canvas decides; 1: up and down; else left and right.
  virtual int GetMouseWheelOrientation() { return 0; }

  // Place
  void SetLocation(int x, int y) { rect_.X = x, rect_.Y = y; }
  void SetSize(int width, int height) { rect_.Width = width, rect_.Height = height; }
  void SetX(int x) { rect_.X = x; }
  void SetY(int y) { rect_.Y = y; }
  void SetWidth(int width) { rect_.Width = width; }
  void SetHeight(int height) { rect_.Height = height; }
  const Rect& GetRect() const { return rect_; }
  int GetX() const { return rect_.X; }
  int GetY() const { return rect_.Y; }
  int GetWidth() const { return rect_.Width; }
  int GetHeight() const { return rect_.Height; }
  /// Percent.
  void SetScaleRatio(float scaleRatio) { scaleRatio_ = scaleRatio; }
  float GetScaleRatio() const { return scaleRatio_; }
  // Its size in its own units
  virtual int GetGameWidth() const;
  virtual int GetGameHeight() const;
  /// A place on the screen in the surface's own units, and the way back.
  Point ToLocal(float x, float y) const;
  std::array<int, 2> LocalTouchToScreen(int x, int y) const;
  /// Whether a place on the screen lies in the area.
  bool CheckTouchComponent(const TouchComponent& component, float x, float y) const;
  static bool CheckHitPointRect(int x, int y, int left, int top, int width, int height);
  /// In the surface's units; empty unless the player uses a mouse.
  Point GetMouseCursor() const;
  /// The mouse in a world that is shown at viewX, viewY through a camera with `zoom` percent. Without a mouse it stays
  /// at cursorX, cursorY; empty while its left button is held.
  Point GetMouseCursor(int viewX, int viewY, int cursorX, int cursorY, int cameraX, int cameraY, int zoom) const;

  // Screens without a frame
  /// The surface reaches the edge of such a screen.
  bool IsBezelless() const;
  /// The side on which the camera lies.
  Alignment GetSensorHousing() const;
  /// What the rounded corners and the camera leave free.
  Padding GetBezellessSafeArea() const;

  // Drawing
  void OnDraw(Graphics& g);
  /// What is laid out for a larger view is drawn smaller until EndWindow.
  void BeginWindow(Graphics& g, int viewWidth, int viewHeight);
  /// For the application's viewport.
  void BeginWindow(Graphics& g);
  void EndWindow();
  bool IsWindowMode() const { return !windows_.empty(); }

  // Registration of areas, while the screens draw
  virtual void BeginTouchRegist(Graphics& g);
  virtual void EndTouchRegist(Graphics& g);
  virtual void SetTouchRegistEnable(bool enable) { registTouch_ = enable; }
  /// Off-screen pictures may always register.
  bool IsRegistTouch() const;
  /// Null when areas can't be registered now.
  Ref<TouchComponent> AddTouchComponent(int id, int x, int y, int width, int height, int value = 0,
                                        TouchOption option = {});
  Ref<TouchComponent> AddTouchComponent(const Ref<TouchComponent>& component);
  void ClearTouchComponent() { components_.clear(); }
  const std::vector<Ref<TouchComponent>>& GetComponents() const { return components_; }
  int GetComponentLength() const { return static_cast<int>(components_.size()); }
  Ref<TouchComponent> GetComponent(int index) const { return components_[index]; }
  /// The first one; null when there is none.
  Ref<TouchComponent> GetComponent(int id, int value) const;
  Ref<TouchComponent> GetComponentId(int id) const;
  bool ExistTouchComponent(const TouchComponent& component) const;
  /// Which ids are the background of a scroll bar and the bars themselves. A touch on the background moves the bar.
  void SetScrollComponent(int backgroundId, std::vector<int> barIds);
  Ref<TouchComponent> GetScrollBarComponent() const;
  Ref<TouchComponent> GetScrollBgComponent() const { return GetComponentId(scrollBackgroundId_); }

  // State of the touches, for pressed buttons
  bool IsTouch() const { return touch_; }
  bool CheckTouch(int id, int value) const;
  bool CheckTouch(int id) const;
  /// The touch also began there, or a touch on the scroll background has just handed over to it.
  bool CheckFirstTouch(int id, int value) const;
  bool CheckFirstTouch(int id) const;
  static bool IsMultiTouchEnable();
  /// The newest motion event since the last touch pass.
  const std::optional<MotionEvent>& GetLast() const { return last_; }
  /// The newest touch.
  int lastTouchX = 0, lastTouchY = 0;
  /// Drops events until a touch begins or leaves.
  bool touchCancelOnce = false;

  // The first point on an area with this key, or with this id that the current component drew; -1 when there is none
  static int SearchTouchKey(const TouchPoints& points, std::int64_t key) { return points.IndexOf(key); }
  static int SearchTouchId(const TouchPoints& points, int id);
  static bool CheckTouchKey(const TouchPoints& points, std::int64_t key) { return points.Has(key); }
  static bool CheckTouchId(const TouchPoints& points, int id) { return SearchTouchId(points, id) >= 0; }

  // While an event is handled: those that wait behind it, by the id, key or flag of their area
  static constexpr int ANY_TYPE = -1;
  Events GetTouchEventsId(int id, int type = ANY_TYPE) const;
  Events GetTouchEventsKey(std::int64_t key, int type = ANY_TYPE) const;
  Events GetTouchEventsFlag(int flag, int type = ANY_TYPE) const;
  // The first of them
  std::optional<TouchEvent> GetTouchEventId(int id, int type = ANY_TYPE) const;
  std::optional<TouchEvent> GetTouchEventKey(std::int64_t key, int type = ANY_TYPE) const;
  std::optional<TouchEvent> GetTouchEventFlag(int flag, int type = ANY_TYPE) const;
  static TouchEvent CreateTouchEvent(TouchEvent::Type type, Ref<TouchComponent> area = {}) { return {type, area}; }

  /// While `form` is on top, events go through `method` first.
  void RegistTouchEventHook(const FormBase& form, OnTouchEventDelegate method);
  void UnregistTouchEventHook(const FormBase& form);

  // Touches, from the canvas
  virtual void OnReceiveTouchEvent(const MotionEvent& event);
  void OnReceiveTrackballEvent(const MotionEvent& /*event*/) {}
  /// Ends what is touched now and ignores what comes until the next screen is there. The keys of a pad stay held.
  void ClearTouchEvent();

  // The touch pass, led by the surface manager: DoBegin of all surfaces, DoEvent of the areas until one takes the
  // touch, DoEnd of all surfaces.
  virtual void DoBegin();
  void ProcessTouchDown();
  virtual bool DoEvent(const Ref<TouchComponent>& component);
  virtual void DoEnd();

 protected:
  virtual void Draw(Graphics& g) = 0;
  /// Whether a touch at a place of the surface means that area.
  virtual bool IsHit(const TouchComponent& component, const Point& at) const { return component.Contains(at.X, at.Y); }
  Graphics* GetGraphics() const { return graphics_; }

 private:
  struct Hook {
    std::weak_ptr<const FormBase> form;
    OnTouchEventDelegate method;
  };
  struct Window {
    Graphics* graphics;
    float scale;
  };

  // Place
  Point LastPlace() const { return ToLocal(last_->GetX(), last_->GetY()); }
  int GameLength(int pixels) const;

  // Registration
  bool PlaceScrollBackground(TouchComponent& background) const;

  // Touch pass: what one area gets from the newest event (SurfaceTouchPass.cpp)
  void CancelVanished(TouchPoints& points);
  /// Without any event.
  void ForgetTouches();
  bool StartsIn(const TouchComponent& component) const;
  bool IsOtherTouch(const TouchComponent& component) const;
  TouchEvent& Add(TouchEvent::Type type, const Ref<TouchComponent>& component);
  void AddDown(const Ref<TouchComponent>& component);
  void OnDown(const Ref<TouchComponent>& component);
  void OnMove(const Ref<TouchComponent>& component);
  void OnUp(const Ref<TouchComponent>& component);
  void OnPinch(const Ref<TouchComponent>& component, std::size_t firstEvent);

  // Drags (SurfaceDrag.cpp)
  void Drag(const Ref<TouchComponent>& component, TouchPoint& start);
  bool DragGrid(const Ref<TouchComponent>& component, TouchPoint& start);
  void DragCell(const Ref<TouchComponent>& component);

  // End of the pass and delivery (SurfaceDelivery.cpp)
  void EndTouches();
  void AddLeaveEvents();
  void EndRecord();
  void RenewHeldPoints();
  void TakeOverEvents();
  void AddOnEvents(std::size_t firstEvent);
  void PlaceEvents();
  OnTouchEventDelegate FindHook();
  void Deliver(const TouchEvent& event, const OnTouchEventDelegate& hook);
  void EndPass();
  void EndTouchDown();

  // Touches on the background of a scroll bar (SurfaceScroll.cpp)
  void OnScrollBg(const TouchEvent& event);
  /// Of the component that drew the area, else of the top form.
  static int GetValue(const TouchComponent& area, int type);
  static void SetValue(const TouchComponent& area, int type, int value);

  Rect rect_;
  float scaleRatio_ = 100;
  Graphics* graphics_ = nullptr;
  std::vector<Window> windows_;

  Array<Ref<TouchComponent>> components_;  // of the last drawing
  bool registTouch_ = false;
  std::vector<int> scrollBarIds_;
  int scrollBackgroundId_ = -1;
  std::vector<Hook> touchEventHooks_;

  // The first and the newest motion event since the last pass, and the newest of the pass before
  std::optional<MotionEvent> start_, last_, last2_;
  std::vector<MotionEvent> delayed_;  // came during a pass
  bool inPass_ = false;
  PinchTracker pinch_;

  // Touch state
  TouchPoints startTouchList_;  // areas on which the touch began
  TouchPoints lastTouchList_;   // areas that held it at the end of the last pass
  bool touch_ = false;
  std::optional<int> touchDownComponentId_;
  bool erasesTouchDownId_ = false;
  Ref<TouchComponent> touchDownComponent_;  // touched by the program: the next pass begins with it

  Events taskBuffer_;   // of this pass, by area
  Events touchEvents_;  // to be delivered
  int invalidTouchFrames_ = 0;
  bool clearTouchEvent_ = false;
};
