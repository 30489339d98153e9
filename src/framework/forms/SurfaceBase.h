#pragma once

#include <array>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "framework/forms/MotionEvent.h"
#include "framework/forms/PinchTracker.h"
#include "framework/forms/TouchEvent.h"
#include "framework/forms/TouchPoints.h"
#include "framework/runtime/Padding.h"
#include "framework/runtime/Rect.h"

class FormBase;
class Graphics;
class KeyEvent;

/// A part of the screen with a scale of its own, into which screens draw and on which they register what can be
/// touched. Once a frame the touches that came in meet the areas that the player saw, and become their events.
///
/// Places on the screen are pixels; areas and events are in the surface's own units.
class SurfaceBase {
 public:
  /// False keeps an event from the surface.
  using OnTouchEventDelegate = std::function<bool(const TouchEvent&)>;

  SurfaceBase() = default;
  virtual ~SurfaceBase() = default;
  SurfaceBase(const SurfaceBase&) = delete;
  SurfaceBase& operator=(const SurfaceBase&) = delete;

  // What a surface is
  virtual std::string GetTypeName() const = 0;
  /// Its areas belong to the forms: they go when a form does.
  virtual bool IsGameSurface() const = 0;
  virtual void OnTouchEvent(const TouchEvent& event) = 0;
  virtual void OnKeyDown(int /*key*/) {}
  virtual void OnKeyDown(int /*keyCode*/, const KeyEvent& /*event*/) {}
  virtual bool CanRegistComponent() { return true; }
  /// Whether a form below the top one may register areas.
  virtual bool CanForceRegistTouch(const FormBase& /*form*/) { return false; }
  /// 0: the canvas decides; 1: the wheel acts as arrow keys; 2: it zooms.
  virtual int GetMouseWheelMode() { return 0; }
  /// 0: the canvas decides; 1: up and down; else left and right.
  virtual int GetMouseWheelOrientation() { return 0; }

  // Place
  void SetLocation(int x, int y) { rect_.X = x, rect_.Y = y; }
  void SetSize(int width, int height) { rect_.Width = width, rect_.Height = height; }
  const Rect& GetRect() const { return rect_; }
  /// Percent.
  void SetScaleRatio(float scaleRatio) { scaleRatio_ = scaleRatio; }
  float GetScaleRatio() const { return scaleRatio_; }
  // Its size in its own units
  virtual int GetGameWidth() const;
  virtual int GetGameHeight() const;
  /// A place on the screen in the surface's own units.
  Point ToLocal(float x, float y) const;
  /// The same for the place at which a finger points.
  std::array<int, 2> ScreenTouchToLocal(int x, int y) const;
  std::array<int, 2> LocalTouchToScreen(int x, int y) const;
  /// How much lower than its finger a touch acts, in pixels; negative: higher.
  int GetTouchOffset() const;
  void SetTouchOffset(int pixels) { touchOffset_ = pixels; }
  /// What the rounded corners and the camera of a screen without a frame leave free.
  Padding GetBezellessSafeArea() const;

  // Drawing
  void OnDraw(Graphics& g);
  /// What is laid out for a larger view is drawn smaller until EndWindow.
  void BeginWindow(Graphics& g, int viewWidth, int viewHeight);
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
  /// The first one; null when there is none.
  Ref<TouchComponent> GetComponent(int id, int value) const;
  Ref<TouchComponent> GetComponentId(int id) const;
  bool ExistTouchComponent(const TouchComponent& component) const;
  /// Which ids are the background of a scroll bar and the bars themselves. A touch on the background moves the bar.
  void SetScrollComponent(int backgroundId, std::vector<int> barIds);

  // State of the touches, for pressed buttons
  bool IsTouch() const { return touch_; }
  bool CheckTouch(int id, int value) const;
  bool CheckTouch(int id) const;
  /// The touch also began there.
  bool CheckFirstTouch(int id, int value) const;
  bool CheckFirstTouch(int id) const;
  /// The newest touch.
  int lastTouchX = 0, lastTouchY = 0;
  /// Drops events until a touch begins or leaves.
  bool touchCancelOnce = false;

  /// While `form` is on top, events go through `method` first.
  void RegistTouchEventHook(const FormBase& form, OnTouchEventDelegate method);
  void UnregistTouchEventHook(const FormBase& form);

  // Touches, from the canvas
  virtual void OnReceiveTouchEvent(const MotionEvent& event);
  /// Ends what is touched now and ignores what comes until the next screen is there.
  virtual void ClearTouchEvent();
  /// Forgets without any event.
  void ForgetTouches();

  // The touch pass, led by the surface manager: DoBegin of all surfaces, DoEvent of the areas until one takes the
  // touch, DoEnd of all surfaces.
  virtual void DoBegin();
  void ProcessTouchDown();
  virtual bool DoEvent(const Ref<TouchComponent>& component);
  virtual void DoEnd();

 protected:
  virtual void Draw(Graphics& g) = 0;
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
  using Events = std::vector<TouchEvent>;

  // Place
  Point Last() const { return ToLocal(last_->first.x, last_->first.y); }
  int GameLength(int pixels) const;

  // Registration
  Ref<TouchComponent> FindScrollBar() const;
  bool PlaceScrollBackground(TouchComponent& background) const;

  // Touch pass: what one area gets from the newest record (SurfaceTouchPass.cpp)
  void Receive(const MotionEvent& event);
  void CancelVanished(TouchPoints& points);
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
  int touchOffset_ = -18;  // at 320 dpi
  Graphics* graphics_ = nullptr;
  std::vector<Window> windows_;

  std::vector<Ref<TouchComponent>> components_;  // of the last drawing
  bool registTouch_ = false;
  std::vector<int> scrollBarIds_;
  int scrollBackgroundId_ = -1;
  std::vector<Hook> touchEventHooks_;

  // Records since the last pass, and the newest of the pass before
  std::optional<MotionEventRecord> start_, last_, last2_;
  std::vector<MotionEvent> delayed_;  // came during a pass
  bool inPass_ = false;
  PinchTracker pinch_;

  // What is touched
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
