#pragma once

#include <array>
#include <atomic>
#include <cstdint>
#include <deque>
#include <exception>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/Application.h"
#include "engine/Routine.h"
#include "framework/app/CommonControl.h"
#include "framework/app/GameModule.h"
#include "framework/app/Handler.h"
#include "framework/app/HostServices.h"
#include "framework/app/Stopwatch.h"
#include "framework/app/UiTasks.h"
#include "framework/app/UpdatedEvent.h"
#include "framework/app/dialogs/GuiDialog.h"
#include "framework/app/dialogs/SplashScreen.h"
#include "framework/app/dialogs/StartFailure.h"
#include "framework/app/input/PadHolds.h"
#include "framework/app/screen/Resolution.h"
#include "framework/app/services/AdvertisingId.h"
#include "framework/app/services/AsyncConnects.h"
#include "framework/app/services/Permissions.h"
#include "framework/runtime/JThread.h"
#include "framework/runtime/geometry/Point.h"

class FormManagerBase;
class ResourceManager;
class ServerPost;

/// The application object between the player and a game: it starts the framework, runs the passes of every frame, lets
/// workers hand tasks to the UI thread and answers pause, focus and quit. A game derives from it and fills the hooks.
class IApplication : public engine::Application, public HostServices {
 public:
  explicit IApplication(const GameModule& module);
  ~IApplication() override;
  /// Makes it the running one. The constructor has done so.
  static void Init(IApplication& application);
  /// The running application; throws when there is none.
  static IApplication& GetCurrentApp();
  static bool Exists();
  /// Of the game that runs.
  static const GameModule& GetEntryAssembly() { return GetCurrentApp().module_; }
  const std::string& GetSourceURL() const { return Config::URL_PACKAGE; }
  /// The folder that the game may write to.
  std::string GetDataPath() { return DataPath(); }
  /// All files below `source`, over those of `target`.
  static void CopyDirectory(const std::string& source, const std::string& target);

  // Lifecycle callbacks for the game, in calling order
  virtual void OnAwake() {}
  virtual void OnCreate() {}
  virtual void OnStart() {}
  virtual void OnRestart() {}  // focus gained
  virtual void OnUpdate() = 0;
  virtual void OnDraw() = 0;
  virtual void OnRender() {}  // no pass calls it
  virtual void OnStop() {}    // focus lost
  virtual void OnSuspend() {}
  virtual void OnResume() {}
  virtual void OnDestroy() {}
  /// Null before the game has made one.
  virtual FormManagerBase* GetFormManager();

  // Tasks of the UI thread
  bool CheckUiThread() override;
  void RunOnUiThread(std::function<void()> task, bool wait) override;
  /// For a task with a result; the result is default-constructed when the task hasn't run or failed unobserved.
  template <class Task, class Result = std::invoke_result_t<Task&>>
  requires(!std::is_void_v<Result>) Result RunOnUiThread(Task task, bool wait);
  /// The count of tasks that didn't fail.
  int ExecuteUIMethods();
  /// In the game's update: at once while that runs (true), else in the next one. On the UI thread only.
  bool RunOnUpdate(std::function<void()> task);
  /// Throws what a task threw; the others then wait for the next frame.
  int ExecuteUpdateMethods();
  bool Wait(const std::function<bool()>& condition, std::int64_t interval, std::int64_t timeout) override;
  bool IsWaiting() const override { return isWaiting_; }
  /// Keeps the screen's layout up to date meanwhile.
  static void Sleep(int millis);
  Handler& GetHandler() { return handler_; }

  // Frames
  int GetTotalFrames() const { return totalFrames_; }
  static int TotalFrames() { return instance_ ? instance_->GetTotalFrames() : 0; }
  /// Runs `handler` after every update, unless one with that target and name does already. From any thread.
  void AddUpdatedEvent(const void* target, std::string_view name, std::function<void()> handler) {
    updated_.Add(target, name, std::move(handler));
  }
  void RemoveUpdatedEvent(const void* target, std::string_view name) { updated_.Remove(target, name); }
  bool IsRendering() const override;
  /// Milliseconds that the last ones took.
  std::int64_t GetUpdateTime() const { return updateTime_; }
  std::int64_t GetRenderTime() const { return renderTime_; }
  /// While true animations advance with drawing.
  static bool commonFramesUpdate_;

  // Screen
  /// The size in design units that the game is laid out for.
  void SetViewport(int width, int height) { viewport_ = {width, height}; }
  const std::array<int, 2>& GetViewport() const { return viewport_; }
  /// In drawn pixels.
  int GetWidth() const { return Resolution::GetWidth(); }
  int GetHeight() const { return Resolution::GetHeight(); }
  /// The same at full resolution.
  int GetWidth2() const { return resolution_.GetWidth2(); }
  int GetHeight2() const { return resolution_.GetHeight2(); }
  /// Percent by which the design screen, 240 units wide, is enlarged. Fixed by SetScaleRatio, else what fits.
  float GetScaleRatio(bool forceAuto) const { return resolution_.GetScaleRatio(forceAuto); }
  void SetScaleRatio(float percent) { resolution_.SetScaleRatio(percent); }
  /// Percent of the screen's own pixels that are drawn. From any thread; returns when the screen was asked.
  void SetResolutionScaleRatio(float percent) { resolution_.SetRatio(percent); }
  float GetResolutionScaleRatio() const { return resolution_.GetRatio(); }
  /// About half, so that the shorter side is a multiple of 240.
  float GetHalfResolutionScaleRatio() const { return resolution_.GetHalfRatio(); }
  /// Limits later requests. Set before the start, it is also the ratio that the game begins with.
  void SetResolutionScaleMax(float percent) { resolution_.SetMaximum(percent); }

  // Pause and focus
  bool Visibe() const { return visible_; }
  bool Focus() const { return visible_ && isFocus_; }
  bool HasWindowFocus() const { return isFocus_; }
  /// Call before a native dialog covers the screens: the next frame doesn't catch up on the time.
  void Deactivate();
  /// Call instead before one that holds up the frames until it is answered: it also needs a painted screen below it.
  void PrepareBlockingDialog();
  void StartAsyncConnectThread() override { asyncConnects_.Start(); }

  // End and errors
  void Terminate();
  bool IsTermination() const { return termination_; }
  /// Ends the program, and then is true, when no screen is left or with `force`.
  bool TerminateCheck(bool force);
  /// While false TerminateCheck does nothing.
  static inline bool TerminateCheckEnable = true;
  /// For a failure that ends the program: writes it to the log, so that the terminal names it, and makes the exit
  /// status tell it.
  static void ReportFatal(const std::exception_ptr& failure);
  /// Shows the failure and ends the program.
  void Error(const std::exception_ptr& failure);
  /// The same for a failure of the start, after which no screen runs.
  void BootError(const std::exception_ptr& failure);
  /// Terminate, but a console asks the player to restart: a program may not end itself there.
  void Gameover();

  // Services that the application owns
  /// Empty until the device has told it.
  const std::string& GetAdvertisingId() const { return advertisingId_.Get(); }
  CommonControl& GetCommonControl() { return *commonControl_; }
  void SetCommonControl(std::unique_ptr<CommonControl> control) { commonControl_ = std::move(control); }

  // Permissions
  using OnRequestPermissionResult = Permissions::OnResult;
  static std::string GetPermissionName(Permissions::Kind kind) { return Permissions::NameOf(kind); }
  /// `message` is shown before the device asks; with `reboot` a grant ends the program. From any thread.
  void RequestPermission(const std::string& permissionName, const std::optional<std::string>& message, bool reboot,
                         OnRequestPermissionResult method);
  void RequestPermission(Permissions::Kind kind, const std::optional<std::string>& message, bool reboot,
                         OnRequestPermissionResult method);
  void OnPermit(const std::string& permissionName) { permissions_.OnPermit(permissionName); }
  void OnNotPermit(const std::string& permissionName) { permissions_.OnNotPermit(permissionName); }
  static void ShowPermissionError(const std::string& permissionName, const std::optional<std::string>& message);
  const std::string& GetLastPermitPermissionName() const { return permissions_.GetLastPermitted(); }
  const std::string& GetLastNotPermitPermissionName() const { return permissions_.GetLastNotPermitted(); }

  // Orientation: 0 portrait, 1 landscape right, 2 upside down, 3 landscape left
  static int GetOrientation();
  /// Takes degrees as well; any other value turns with the device.
  static void SetOrientation(int orientation);
  static void ResetOrientation();
  static bool IsSide();
  static bool IsAutoOrientation();
  static bool GetRotateCheck() { return false; }
  static void SetRotateCheck(bool /*check*/) {}

  // Questions to the device
  static int GetBattery();
  static bool IsBatteryCharging();
  static bool IsTablet();
  static int GetSystemBarHeight();
  static std::string GetPackageName();
  static std::optional<std::string> GetProperty(std::string_view key);
  static std::vector<std::string> GetLaunchArguments();
  /// The framework's own pictures; null when they could not be loaded.
  static Ref<ResourceManager> GetResource();
  static Bytes LoadBytes(const std::string& path);
  static void SetReadyAd(bool ready) { readyAd_ = ready; }
  static bool GetReadyAd() { return readyAd_; }

  // On a PC
  /// A window wider than 2.5 : 1 is used in its middle only.
  static void SetScreenLimit(bool enable);
  static inline std::atomic<bool> screenLimit_ = false;
  /// Point::Null unless the mouse was used last.
  Point GetMouseCursor() const;
  void SetMouseCursor(const Point& cursor) { mouseCursor_ = cursor; }

  // Switches of the editor
  static bool IsPaintModeEnable();
  static bool IsMetaKeyEnable();
  static bool IsTimeSkipEnable();

  // Posts a form to a server without holding up frames:
  //   co_await IApplication::DoProcOnSrv(url, keys);
  //   const std::string answer = IApplication::GetRetOfSrvProc();
  static constexpr float TIMEOUT_SEC = 10;
  static engine::Routine DoProcOnSrv(std::string url, std::vector<std::string> keys);
  /// Empty when the last post failed or got no answer in time.
  static std::string GetRetOfSrvProc() { return GetCurrentApp().ret_; }
  /// Ends a frame after the request has finished or was given up; `timeout` in seconds.
  static engine::Routine CheckTimeOut(Ref<ServerPost> request, float timeout);

  // The application's own dialogs, see GuiDialog
  void StartGUI_Input(const std::string& title, const std::string& text, int mode, const std::string& positive,
                      const std::string& negative);
  void StartGUI_Dialog(int kind, const std::string& title, const std::string& text,
                       const std::optional<std::string>& buttons);
  bool IsGUIOpen() const { return guiDialog_.IsOpen(); }
  /// True when the keys of this frame have ended it.
  bool UpdateGUI() { return guiDialog_.Update(); }
  bool IsEndGUI() { return !guiDialog_.IsOpen() || UpdateGUI(); }
  void EndGUI_DialogButton(int result) { guiDialog_.End(result); }
  void EndGUI_InputOK();
  void EndGUI_InputCancel();
  void CancelGUI_Dialog() { guiDialog_.Cancel(); }
  int GetGUI_Result() const { return guiDialog_.GetResult(); }
  const std::string& GetGUI_InputText() const { return guiDialog_.GetInputText(); }
  std::vector<std::string> GetGUI_ResultTexts() const { return {}; }
  virtual void InitGUI(float scale) { guiDialog_.Init(scale); }
  void DrawGUI() { guiDialog_.Draw(); }
  /// An input method is composing and consumes the keys.
  static inline bool ImeComposition = false;

  // From the player
  void HostCreate() final;
  void HostStart() final;
  void HostUpdate() final;
  void HostLateUpdate() final;
  void HostBeforeRender() final;
  void HostGui(engine::GuiEvent event) final;
  bool HostHasChanged() final { return hasChanged_; }
  void HostPause(bool paused) final;
  void HostFocus(bool focused) final;
  void HostPermission(const std::string& name, bool granted) final;
  void HostQuit() final;
  void HostStopThreads(int millis) final;

 private:
  // For the layers below
  float ScaleRatio() override { return GetScaleRatio(false); }
  PointF CanvasMargin() override;
  int BackColor() override;
  bool IsMainWindowOnTop() override;
  bool Terminating() override { return termination_; }

  /// RunOnUiThread, with a line in the log for every failure.
  void RunForResult(std::function<void()> task, bool wait);

  // Start
  void Create();
  void Configure();
  void StartDevice();
  void RenewStaticFields();
  void LoadResources();

  // Passes
  /// False when the frame ended early.
  bool UpdateFrame();
  void UpdateMetrics();
  void UpdateGame();
  /// Places the surfaces on the screen as it is now.
  static void AdjustLayout();
  void HandleInput(engine::GuiEvent event);
  void Paint();
  void PaintSplash();
  void ServeLoaders();

  // Pause and end
  void Suspend();
  void Resume();
  bool TickQuitDelay();

  static inline IApplication* instance_ = nullptr;

  const GameModule& module_;
  JThread uiThread_;
  std::atomic<bool> configured_ = false;
  StartFailure startFailure_;
  std::unique_ptr<SplashScreen> splash_;

  UiTasks uiTasks_;
  std::deque<std::function<void()>> updateTasks_;
  std::atomic<bool> isWaiting_ = false;
  Handler handler_;

  std::atomic<int> totalFrames_ = 0;
  bool update_ = false, rendering_ = false, painting_ = false;
  bool hasChanged_ = false;  // by a task, since it was painted last
  Stopwatch frameWatch_;
  std::int64_t frameBeginTime_ = 0, renderBeginTime_ = 0, metricsTime_ = 0;
  std::int64_t updateTime_ = 0, renderTime_ = 0;
  UpdatedEvent updated_;

  std::array<int, 2> viewport_{240, 240};
  Resolution resolution_;
  PadHolds padHolds_;

  std::atomic<bool> termination_ = false, visible_ = false, isFocus_ = false;
  bool created_ = false;
  int delayQuitFrames_ = 0;  // a browser that was just opened needs some frames

  static inline std::atomic<bool> readyAd_ = true;
  Point mouseCursor_ = Point::Null;
  std::string ret_;  // the answer to the last post

  Permissions permissions_;
  AdvertisingId advertisingId_;
  GuiDialog guiDialog_;
  AsyncConnects asyncConnects_;
  std::unique_ptr<CommonControl> commonControl_ = std::make_unique<CommonControl>();
};

template <class Task, class Result>
requires(!std::is_void_v<Result>) Result IApplication::RunOnUiThread(Task task, bool wait) {
  const auto result = std::make_shared<Result>();
  RunForResult([result, task = std::move(task)]() mutable { *result = task(); }, wait);
  return wait || CheckUiThread() ? std::move(*result) : Result();
}
