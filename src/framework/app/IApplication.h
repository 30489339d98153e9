#pragma once

#include <array>
#include <atomic>
#include <cstdint>
#include <deque>
#include <exception>
#include <functional>
#include <memory>

#include "engine/Application.h"
#include "framework/app/AdvertisingId.h"
#include "framework/app/AsyncConnects.h"
#include "framework/app/CommonControl.h"
#include "framework/app/GameModule.h"
#include "framework/app/GuiDialog.h"
#include "framework/app/Handler.h"
#include "framework/app/HostServices.h"
#include "framework/app/PadHolds.h"
#include "framework/app/Permissions.h"
#include "framework/app/Resolution.h"
#include "framework/app/ScreenWatch.h"
#include "framework/app/SplashScreen.h"
#include "framework/app/StartFailure.h"
#include "framework/app/UiTasks.h"
#include "framework/app/UpdatedEvent.h"
#include "framework/runtime/JThread.h"

class FormManagerBase;

/// The application object between the player and a game: it starts the framework, runs the passes of every frame, lets
/// workers hand tasks to the UI thread and answers pause, focus and quit. A game derives from it and fills the hooks.
class IApplication : public engine::Application, public HostServices {
 public:
  explicit IApplication(const GameModule& module);
  ~IApplication() override;
  /// The running application; throws when there is none.
  static IApplication& GetCurrentApp();
  static bool Exists();
  const GameModule& Module() const { return module_; }

  // What a game fills in, in the order of its life
  virtual void OnAwake() {}
  virtual void OnCreate() {}
  virtual void OnStart() {}
  virtual void OnRestart() {}  // focus gained
  virtual void OnUpdate() = 0;
  virtual void OnDraw() = 0;
  virtual void OnStop() {}  // focus lost
  virtual void OnSuspend() {}
  virtual void OnResume() {}
  virtual void OnDestroy() {}
  /// Null before the game has made one.
  virtual FormManagerBase* GetFormManager();

  // Tasks of the UI thread
  bool CheckUiThread() override { return JThread::IsCurrentThread(uiThread_); }
  void RunOnUiThread(std::function<void()> task, bool wait) override;
  int ExecuteUIMethods() { return uiTasks_.Execute(); }
  /// In the game's update: at once while that runs (true), else in the next one. On the UI thread only.
  bool RunOnUpdate(std::function<void()> task);
  bool Wait(const std::function<bool()>& condition, std::int64_t interval, std::int64_t timeout) override;
  bool IsWaiting() const override { return isWaiting_; }
  /// Keeps the screen's layout up to date meanwhile.
  static void Sleep(int millis);
  Handler& GetHandler() { return handler_; }

  // Frames
  int GetTotalFrames() const { return totalFrames_; }
  static int TotalFrames() { return instance_ ? instance_->GetTotalFrames() : 0; }
  UpdatedEvent& Updated() { return updated_; }
  bool IsRendering() const;
  /// Milliseconds that the last ones took.
  std::int64_t GetUpdateTime() const { return updateTime_; }
  std::int64_t GetRenderTime() const { return renderTime_; }
  /// While true animations advance with drawing.
  static bool commonFramesUpdate_;

  // Screen
  /// The size in design units that the game is laid out for.
  void SetViewport(int width, int height) { viewport_ = {width, height}; }
  const std::array<int, 2>& GetViewport() const { return viewport_; }
  Resolution& GetResolution() { return resolution_; }
  int GetWidth() const { return Resolution::GetWidth(); }
  int GetHeight() const { return Resolution::GetHeight(); }
  float GetScaleRatio(bool forceAuto) const { return resolution_.GetScaleRatio(forceAuto); }
  float ScaleRatio() override { return GetScaleRatio(false); }
  const ScreenWatch& GetScreenWatch() const { return screenWatch_; }

  // Pause and focus
  bool Visible() const { return visible_; }
  bool Focus() const { return visible_ && isFocus_; }
  bool HasWindowFocus() const { return isFocus_; }
  /// Before a native dialog covers the screens: the frame after it doesn't count as going on.
  void Deactivate();
  void StartAsyncConnectThread() override { asyncConnects_.Start(); }

  // End and errors
  void Terminate();
  bool IsTermination() const { return termination_; }
  bool Terminating() override { return termination_; }
  /// Shows the failure and ends the program.
  void Error(const std::exception_ptr& failure);
  void Gameover() { Terminate(); }
  /// When false an empty form stack doesn't end the program.
  static inline bool terminateCheckEnable_ = true;

  // What belongs to the application and lives by itself
  Permissions& GetPermissions() { return permissions_; }
  /// Empty until the device has told it.
  const std::string& GetAdvertisingId() const { return advertisingId_.Get(); }
  GuiDialog& GetGuiDialog() { return guiDialog_; }
  CommonControl& GetCommonControl() { return *commonControl_; }
  void SetCommonControl(std::unique_ptr<CommonControl> control) { commonControl_ = std::move(control); }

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
  void HostStopThreads(int millis) final;

 private:
  // Start
  void Create();
  void StartDevice();
  void LoadResources();
  void BootError(const std::exception_ptr& failure);

  // Passes
  /// False when the frame ended early.
  bool UpdateFrame();
  void UpdateMetrics();
  void UpdateGame();
  void ExecuteUpdateMethods();
  void HandleInput(engine::GuiEvent event);
  void Paint();
  void PaintSplash();

  // Pause and end
  void Suspend();
  void Resume();
  /// True when no screen is left: the program ends, and the pass with it.
  bool TerminateCheck();
  bool DelaysQuit();

  static inline IApplication* instance_ = nullptr;

  const GameModule& module_;
  JThread uiThread_;
  StartFailure startFailure_;
  std::unique_ptr<SplashScreen> splash_;

  UiTasks uiTasks_;
  std::deque<std::function<void()>> updateTasks_;
  std::atomic<bool> isWaiting_ = false;
  Handler handler_;

  std::atomic<int> totalFrames_ = 0;
  bool update_ = false, rendering_ = false;
  std::int64_t frameBeginTime_ = 0, renderBeginTime_ = 0, metricsTime_ = 0;
  std::int64_t updateTime_ = 0, renderTime_ = 0;
  UpdatedEvent updated_;

  std::array<int, 2> viewport_{240, 240};
  Resolution resolution_;
  ScreenWatch screenWatch_;
  PadHolds padHolds_;

  std::atomic<bool> termination_ = false, visible_ = false, isFocus_ = false;
  bool created_ = false;
  int delayQuitFrames_ = 0;  // a browser that was just opened needs some frames

  Permissions permissions_;
  AdvertisingId advertisingId_;
  GuiDialog guiDialog_;
  AsyncConnects asyncConnects_;
  std::unique_ptr<CommonControl> commonControl_ = std::make_unique<CommonControl>();
};
