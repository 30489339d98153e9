#pragma once

#include <array>
#include <atomic>
#include <cstdint>
#include <exception>
#include <functional>
#include <limits>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "base/Ref.h"
#include "engine/Application.h"
#include "framework/app/GameModule.h"
#include "framework/app/Handler.h"
#include "framework/app/Permissions.h"
#include "framework/app/UiTasks.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/Size.h"

class FormManagerBase;
class ResourceManager;

/// The application object between the player and a game: it starts the framework, runs the passes of every frame, lets
/// workers hand tasks to the UI thread and answers pause, focus and quit. A game derives from it and fills the hooks.
class IApplication : public engine::Application, public Host {
 public:
  IApplication(const GameModule& module);
  ~IApplication() override;
  /// The running application; throws before there is one.
  static IApplication& GetCurrentApp();
  static bool Exists();

  // What a game fills in
  virtual void OnAwake() {}
  virtual void OnCreate() {}
  virtual void OnStart() {}
  virtual void OnRestart() {}
  virtual void OnStop() {}
  virtual void OnResume() {}
  virtual void OnSuspend() {}
  virtual void OnUpdate() = 0;
  virtual void OnDraw() = 0;
  virtual void OnDestroy() {}
  virtual FormManagerBase& GetFormManager();

  // Screen
  /// The size in design units that the game is laid out for.
  void SetViewport(int width, int height) { viewport_ = {width, height}; }
  const std::array<int, 2>& GetViewport() const { return viewport_; }
  int GetWidth() const;
  int GetHeight() const;
  /// In render pixels, which differ under a resolution scale.
  int GetWidth2() const;
  int GetHeight2() const;
  void SetScaleRatio(float percent) { fixedScaleRatio_ = percent; }
  float GetScaleRatio(bool forceAuto) const;
  float ScaleRatio() override { return GetScaleRatio(false); }
  float GetResolutionScaleRatio() const { return resolutionScaleRatio_; }
  void SetResolutionScaleRatio(float percent);
  float GetHalfResolutionScaleRatio() const;

  // Tasks
  bool CheckUiThread() override;
  void RunOnUiThread(std::function<void()> task, bool wait) override;
  /// The same for a task with an answer, which is waited for.
  template <class Function>
    requires(!std::is_void_v<std::invoke_result_t<Function>>)
  auto RunOnUiThread(Function function) {
    // Shared with the task, which may outlive a caller that is torn from its wait.
    auto answer = std::make_shared<std::optional<std::invoke_result_t<Function>>>();
    RunOnUiThread([answer, function = std::move(function)]() mutable { *answer = function(); }, true);
    return std::move(answer->value());
  }
  int ExecuteUIMethods() { return uiTasks_.Execute(); }
  /// In the game's update: at once while that runs (true), else in the next one.
  bool RunOnUpdate(std::function<void()> task);
  bool Wait(const std::function<bool()>& condition, std::int64_t interval, std::int64_t timeout) override;
  bool IsWaiting() const { return isWaiting_; }
  static void Sleep(int millis);
  Handler& GetHandler() { return handler_; }

  // Frames
  int GetTotalFrames() const { return totalFrames_; }
  static int TotalFrames() { return Exists() ? GetCurrentApp().GetTotalFrames() : 0; }
  bool IsRendering() const;
  std::int64_t GetUpdateTime() const { return updateTime_; }
  std::int64_t GetRenderTime() const { return renderTime_; }
  /// Called once a frame on the UI thread, from any thread added at most once for an owner.
  void AddUpdatedEvent(const void* owner, std::function<void()> handler);
  void RemoveUpdatedEvent(const void* owner);

  // End and errors
  void Terminate();
  bool IsTermination() const { return termination_; }
  bool Terminating() override { return termination_; }
  /// Shows the failure and ends the program.
  void Error(const std::exception_ptr& failure);
  void Gameover();
  /// When false an empty form stack doesn't end the program.
  static bool terminateCheckEnable_;

  // Pause and focus
  bool Visible() const { return visible_; }
  bool Focus() const { return visible_ && isFocus_; }
  bool HasWindowFocus() const { return isFocus_; }
  void Deactivate();
  void StartAsyncConnectThread() override;

  // Device
  std::string DataPath() override { return dataPath_; }
  Permissions& GetPermissions() { return permissions_; }
  int GetOrientation() const;
  void SetOrientation(int orientation);
  void ResetOrientation();
  bool IsSide() const;
  int GetBattery() const;
  bool IsBatteryCharging() const;
  bool IsTablet() const;
  int GetSystemBarHeight() const;
  std::string GetPackageName() const;
  static std::string GetProperty(const std::string& key);
  const std::string& GetAdvertisingId() const { return advertisingId_; }
  const std::vector<std::string>& GetLaunchArguments();
  /// The framework's own pictures; null when they could not be loaded.
  ResourceManager* GetResource() const;
  const GameModule& Module() const { return module_; }

  // From the player
  void HostCreate() final;
  void HostStart() final;
  void HostUpdate() final;
  void HostLateUpdate() final;
  void HostBeforeRender() final;
  void HostGui(engine::GuiEvent event) final;
  void HostPause(bool paused) final;
  void HostFocus(bool focused) final;
  void HostPermission(const std::string& name, bool granted) final;
  void HostQuit() final;

  /// The screen height changed while the program started: touch positions are shifted.
  bool touchOffset_ = false;
  /// While true animations advance with drawing.
  static bool commonFramesUpdate_;

 private:
  void BootError(const std::exception_ptr& failure);
  /// True when the program is ending and the pass with it.
  bool TerminateCheck(bool force = false);
  void UpdateResolution();
  void RunUpdate();
  void Paint();

  const GameModule& module_;
  std::atomic<bool> termination_ = false, visible_ = false;
  bool isFocus_ = false, isPause_ = false, created_ = false;
  std::exception_ptr bootError_;
  std::int64_t bootErrorBeginTime_ = 0;

  UiTasks uiTasks_;
  std::vector<std::function<void()>> updateTasks_;
  bool update_ = false, rendering_ = false;
  std::atomic<bool> isWaiting_ = false;
  Handler handler_;
  Permissions permissions_;

  std::atomic<int> totalFrames_ = 0;
  std::int64_t updateTime_ = 0, renderTime_ = 0, renderBeginTime_ = 0;
  int delayQuitFrames_ = 0;
  std::mutex updatedLock_;
  std::vector<std::pair<const void*, std::function<void()>>> updated_;

  std::array<int, 2> viewport_{240, 240};
  float fixedScaleRatio_ = std::numeric_limits<float>::quiet_NaN();
  float resolutionScaleRatio_ = 100;
  bool changeResolution_ = false;
  int changeResolutionWidth_ = 0, changeResolutionHeight_ = 0, resolutionChangedWait_ = 0;
  float changeResolutionScaleRatio_ = 100;
  int lastScreenHeight_ = 0;
  Size portraitSize_;

  std::string dataPath_, advertisingId_;
  std::optional<std::vector<std::string>> launchArguments_;
};
