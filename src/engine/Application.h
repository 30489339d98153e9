#pragma once

#include <functional>
#include <memory>
#include <string>

namespace engine {

enum class GuiEvent { PointerDown, PointerDrag, PointerUp, Repaint };

/// The player's callbacks: on the main thread, never nested. An exception from one is logged.
class Application {
 public:
  virtual ~Application() = default;

  virtual void HostCreate() {}
  virtual void HostStart() {}

  // Each frame, in this order. At most one pointer event and exactly one repaint; all drawing belongs to the repaint.
  virtual void HostUpdate() {}
  virtual void HostLateUpdate() {}
  virtual void HostBeforeRender() {}
  virtual void HostGui(GuiEvent) {}

  /// In the background the window keeps its picture unless this is true.
  virtual bool HostHasChanged() { return false; }

  // Between frames.
  virtual void HostPause(bool /*paused*/) {}
  virtual void HostFocus(bool /*focused*/) {}
  virtual void HostPermission(const std::string& /*name*/, bool /*granted*/) {}

  /// Called once; only HostStopThreads follows.
  virtual void HostQuit() {}
  /// The program ends: tells all threads to stop and waits for them, `millis` at the most.
  virtual void HostStopThreads(int /*millis*/) {}
};

using ApplicationFactory = std::function<std::unique_ptr<Application>()>;

}  // namespace engine
