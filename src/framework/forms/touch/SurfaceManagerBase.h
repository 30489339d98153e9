#pragma once

#include <array>
#include <vector>

#include "base/Ref.h"
#include "framework/forms/touch/SurfaceBase.h"

/// The touch surfaces of the screen. Later ones are drawn over earlier ones, and get touches and keys first. A game
/// derives its own, which places them.
class SurfaceManagerBase {
 public:
  using Surfaces = std::vector<Ref<SurfaceBase>>;

  SurfaceManagerBase() = default;
  virtual ~SurfaceManagerBase() = default;
  SurfaceManagerBase(const SurfaceManagerBase&) = delete;
  SurfaceManagerBase& operator=(const SurfaceManagerBase&) = delete;

  Surfaces& GetSurfaceList() { return surfaceList_; }
  /// The first is the game's view. Null when there is none.
  Ref<SurfaceBase> GetSurface(int index) const;
  /// The one that draws now; null outside of Draw.
  static SurfaceBase* GetCurrentSurface() { return currentSurface_; }

  void DoAdjustSurfaceLayout();
  /// Around all surfaces: x, y, width and height in pixels.
  std::array<int, 4> GetBoundingRect() const;

  // In every drawn frame, in this order
  void ClearTouchComponent();
  void BeginTouchRegist(Graphics& g);
  virtual void Draw(Graphics& g);
  void EndTouchRegist(Graphics& g);
  /// Shows the areas, for developers.
  virtual void DrawComponents(Graphics& g);

  /// Before the next update: the queued touches are offered to the areas of the last drawing, those of the highest
  /// priority and the newest first, until one takes them.
  void DoEvents();
  /// Whether an area for the right mouse button lies there; pixels.
  bool CheckTouchRightComponent(int x, int y) const;

  void OnKeyDown(int key);
  void OnKeyUp(int /*key*/) {}
  void OnKeyDown(int keyCode, const KeyEvent& event);
  void OnKeyUp(int keyCode, const KeyEvent& event);
  virtual void OnReceiveTouchEvent(const MotionEvent& event);

  /// Collects the drawing of each surface into meshes.
  static void SetAutoGLRender(bool use, bool clipEnable);
  static bool IsAutoGLRender() { return autoGLRender_; }

  // The band at the bottom of a screen without a frame
  static bool IsDrawAutoSafeArea();
  /// Asks the device for its size; without this call there is none.
  static void UpdateAutoSafeArea();
  /// Pixels, on the side NuvraPlugin::SAFEAREA_LEFT and so on.
  static int GetAutoSafeArea(int side);

  // The system rotates the screen.
  void CheckScreenRotation(bool /*skip*/ = false) {}
  void DisposeRotatingBuffer() {}
  bool CheckRotatingBuffer() const { return false; }
  bool CheckNativeRotation() const { return true; }
  bool IsRotating() const { return false; }

 protected:
  virtual void AdjustSurfaceLayout() = 0;

 private:
  /// The lowest priority first.
  std::vector<Ref<TouchComponent>> GatherComponents() const;
  /// The area's pad button acts as a click on it.
  static bool PressPadButton(TouchComponent& component);
  static void DrawSurface(Graphics& g, SurfaceBase& surface);
  static void DrawSafeArea(Graphics& g);

  Surfaces surfaceList_;
  inline static SurfaceBase* currentSurface_ = nullptr;
  inline static bool autoGLRender_ = false, autoGLRenderClipEnable_ = false;
  inline static std::array<int, 4> safeArea_{};  // points
};
