#pragma once

#include <atomic>
#include <cstdint>
#include <exception>
#include <functional>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

#include "framework/app/AppEvent.h"
#include "framework/forms/FormBase.h"
#include "framework/forms/FormStack.h"
#include "framework/forms/UpdateGate.h"
#include "framework/forms/UpdatePace.h"
#include "framework/runtime/JThread.h"

class Graphics;
class SurfaceBase;
class SurfaceManagerBase;

/// Owns the stack of forms, calls all their hooks and drives the frame. Only the top form is updated; all are drawn,
/// from the bottom up. A game derives its own and makes exactly one.
class FormManagerBase {
 public:
  using enum FormBase::ProcessMode;
  enum class CallMethodType { Init, Update, Draw, Resume, Suspend, Finish };
  /// Draws the screen while forms change on a worker, `elapsed` ms after that began.
  using AsyncMethod = std::function<void(Graphics& g, std::int64_t elapsed)>;
  /// Gets the names of the saved pictures, on the capture's worker.
  using OnCaptureCompleted = std::function<void(const std::vector<std::string>& files)>;

  FormManagerBase();
  virtual ~FormManagerBase();
  FormManagerBase(const FormManagerBase&) = delete;
  FormManagerBase& operator=(const FormManagerBase&) = delete;
  /// Null before the game has made one.
  static FormManagerBase* GetInstance() { return instance_; }
  /// Of that one; null as well while there is none.
  static Ref<FormBase> FindTopForm() { return instance_ ? instance_->GetTopForm() : nullptr; }

  // The stack. Null and -1 for what isn't there.
  Ref<FormBase> GetTopForm() const { return formStack_.Top(); }
  Ref<FormBase> GetDownForm() const { return formStack_.At(0); }
  Ref<FormBase> GetForm(int index) const { return formStack_.At(index); }
  int GetFormsNum() const { return formStack_.Count(); }
  int GetFormIndex(const FormBase& form) const { return formStack_.IndexOf(&form); }
  /// The form whose hook runs, else the top one.
  Ref<FormBase> GetCurrentForm() const;
  static bool CheckUsable(const FormBase& form) { return form.GetProcessMode() != MODE_FINISH; }
  // The same in short
  Ref<FormBase> Top() const { return GetTopForm(); }
  Ref<FormBase> Front() const { return GetTopForm(); }
  Ref<FormBase> Down() const { return GetDownForm(); }
  Ref<FormBase> Back() const { return GetDownForm(); }
  Ref<FormBase> Current() const { return GetCurrentForm(); }
  Ref<FormBase> operator[](int index) const { return GetForm(index); }
  int Count() const { return GetFormsNum(); }

  // Its changes, from any thread. A new form gets Init, and one that leaves Finish, before the next update. The
  // answer is always true, so that a hook can end with one of them.
  bool Push(const Ref<FormBase>& form) { return Push(nullptr, form); }
  /// Next to `position`, above it or, with `before`, below. When that isn't alive: on top, or at the bottom.
  bool Push(const FormBase* position, const Ref<FormBase>& form, bool before = false);
  bool Pop() { return Pop(nullptr); }
  /// Null: the top one.
  bool Pop(const Ref<FormBase>& form);
  /// All other forms leave. With `async` that runs on a worker, and a loading screen is shown.
  bool ChangeCurrentForm(const Ref<FormBase>& form, bool async = false);
  void MoveToTop(const Ref<FormBase>& form);
  void MoveToDown(const Ref<FormBase>& form);
  /// Stock dialogs stay.
  bool RemoveAllForms();
  /// From the top down to the first main window.
  void RemoveAllDialogs();
  /// Some form waits for its Init or Finish.
  bool CheckInitOrFinish() const;
  /// Runs those hooks now, or starts the worker that does.
  void ExecuteInitAndFinish();

  // The frame
  void Execute();
  /// The touches alone, for a frame without Execute.
  void DoTouchEvents();
  virtual void OnDraw();
  /// Paints the stack: called by the surface that shows the game.
  void Draw(Graphics& g);
  /// The next frame paints forms that are covered as well.
  void DrawAllForms() { drawall_ = true; }
  bool IsDrawAll() const { return drawall_; }
  void DrawAllForms(bool /*flush*/) { drawall_ = true; }
  /// The same from the next frame that is painted.
  void SurfaceChanged() { surfaceChanged_ = true; }
  /// A form that is drawn above all surfaces and never updated; null: none. The old one gets Finish, the new one Init.
  void SetPrintForm(const Ref<FormBase>& form);
  void DrawPrintForm(Graphics& g);
  /// The next frame paints nothing.
  void DrawSkip() { drawskip_ = true; }
  bool IsDrawSkip() const { return drawskip_; }
  void SetTargetFps(int fps) { tagFps_ = fps; }
  /// What the top form asks for; more while forms change, so that the loading screen runs smoothly.
  int GetTargetFps() const;
  /// Frames of the last full second.
  int GetFps() const { return fps_; }
  /// This update makes up for a frame that came late.
  bool IsFrameSkipped() const { return frameSkipped_; }
  /// In ms; each pass has a later one than the pass before.
  std::int64_t GetUpdateStartTime() const { return updateStartTime_; }
  /// One short pulse at the end of the update, however long it is asked for.
  void StartVibrator(int /*millis*/) { vibrates_ = true; }
  void StopVibrator() { vibrates_ = false; }

  // Pause: touches and keys go on, forms aren't updated.
  void SetPause(bool pause);
  bool IsPause() const { return pause_; }
  /// In a pause: one frame runs.
  void FrameAdvance();
  /// For developers: forms are updated in every 20th pass only.
  void SetSlow(bool slow);
  bool IsSlow() const { return slow_; }
  /// The time until the next frame doesn't count as lost.
  void Deactivate() { pace_.Interrupt(); }
  /// No form is updated for the rest of this number of passes.
  virtual void SetWait(int frames);
  bool IsWait() const { return wait_ > 0; }
  /// The form that asked for the wait; null without one.
  Ref<FormBase> GetWaitForm() const;
  /// Counts one pass of the wait.
  void ProcWait();

  // For workers that need the game to stand still, see UpdateGate
  void LockUpdate() { gate_.Lock(); }
  std::int64_t UnlockUpdate() { return gate_.Unlock(); }
  bool WaitLateUpdate() { return gate_.WaitLateUpdate(); }
  void BeginSynchronize() { gate_.BeginSynchronize(); }
  void EndSynchronize() { gate_.EndSynchronize(); }

  // Long changes
  bool IsFormChanging() const { return asyncChange_ || asyncRunning_; }
  void SetAsyncMethod(AsyncMethod method) { asyncMethod_ = std::move(method); }
  void StopAsyncThread();
  /// The loading sign at the lower right; `screenAlpha` 0 to 255 covers the screen with a colour.
  void DrawLoading(Graphics& g, int screenAlpha, int screenColor, const std::string& text);

  // Events of the application, from the top form down until one takes it
  static void ProcessEvent(AppEventType type, const std::string& link = {});
  void ProcessEvent(const AppEvent& event);
  /// With `terminate` the player is asked whether to end the program when no form takes the key.
  void ProcessBackKey(bool terminate = true);
  void ShowTerminationDialog();
  bool CheckShowTerminationDialog() const { return showTerminationDialog_; }

  /// The only way in which a form's hooks are called.
  virtual bool DoMethod(FormBase& form, CallMethodType method, Graphics* g);
  /// The application comes back: the top form gets Resume.
  virtual void Resume();

  // Pictures of the screen (FormManagerCapture.cpp). The game pauses while they are taken.
  /// Saves one for each entry "width:height,suffix"; an entry without a size shows `view` in design units. No entries:
  /// the sizes that stores ask for. Nothing without the permission to write files, or while a capture runs.
  void Capture(const Ref<SurfaceBase>& view, const std::vector<std::string>& captureTables, OnCaptureCompleted method,
               bool saveToTmpDirectory, bool fullscreen);
  /// The same without asking for the permission.
  void Capture2(const Ref<SurfaceBase>& view, const std::vector<std::string>& captureTables, OnCaptureCompleted method,
                bool saveToTmpDirectory, bool fullscreen);
  bool IsCapturing() const { return capturing_; }

 protected:
  /// Gives it Finish now, and takes it off the stack when that is done. No form counts as the current one afterwards.
  void FinishAtOnce(const Ref<FormBase>& form);

  /// Before the top form's first update in a frame: decides the keys.
  virtual void PreUpdate();
  virtual void Updated() {}
  virtual void PreDraw() {}
  virtual void Drawn() {}
  virtual void OnProcessEvent(const AppEvent& /*event*/) {}
  virtual void OnWaitFinished() {}
  virtual bool DoTerminationDialog();
  /// Every push ends here, on the UI thread.
  virtual void Insert(const FormBase* position, const Ref<FormBase>& form, bool before);

  std::atomic<bool> drawall_ = true;

 private:
  /// Names the form whose hook runs.
  class CurrentForm;
  class CaptureRun;
  enum class Loop { Again, NextPass, Done };

  // Stack
  /// False when it was not on the stack or had been popped: it then counts as new.
  bool TakeOff(const FormBase& form);
  void Leave(const Ref<FormBase>& form);
  void Change(const Ref<FormBase>& form, bool async);
  void RestoreGameState(const Ref<FormBase>& form);
  static void ShowSoftLabels(const Ref<FormBase>& form);

  // Begin and end of forms (FormManagerChange.cpp)
  void InitAndFinish();
  void FinishForms();
  void InitForms();
  void StartAsyncChange();
  static void ForgetInput();
  void WarnOnce(const FormBase& form, const std::string& hook);

  // Update (FormManagerUpdate.cpp)
  bool UpdatePass();
  /// False while the application is hidden.
  bool BeginPass();
  void LayOutOnce();
  bool ShutDownIfTerminating();
  void ResumeTopForm();
  bool AskTermination();
  void EndProgram();
  void DispatchTouches();
  bool SkipsForSlowMode();
  /// False when another pass is needed.
  bool UpdateGame();
  /// Once a frame. False when it has changed the top form.
  bool UpdateService();
  /// True when the text-entry panel keeps the forms from being updated.
  bool UpdatePanel();
  bool UpdateForms();
  Loop UpdateTopForm();
  Loop PrepareTopForm(const Ref<FormBase>& form);
  void UpdateRepeatedly(const Ref<FormBase>& form, int count);
  void EndPass();
  void CountFrame();

  // Drawing (FormManagerDraw.cpp)
  void Paint(SurfaceManagerBase* surfaces);
  void PaintSurfaces(Graphics& g, SurfaceManagerBase* surfaces);
  /// From the bottom; null for those that are left out.
  std::vector<Ref<FormBase>> FormsToDraw() const;
  void DrawForms(Graphics& g);
  void DrawForm(Graphics& g, const Ref<FormBase>& form);
  void DrawFloatingComponents(Graphics& g);
  void DrawChange(Graphics& g);
  void DrawLoadingSign(Graphics& g, float right, float bottom, const std::string& text);
  std::int64_t AsyncElapsed();

  inline static FormManagerBase* instance_ = nullptr;

  FormStack formStack_;
  mutable std::mutex currentFormLock_;
  Ref<FormBase> currentForm_;
  /// Whether a game was being played when the form first became the only one.
  std::vector<std::pair<std::weak_ptr<FormBase>, bool>> formIsGame_;
  Ref<FormBase> printForm_;
  UpdatePace pace_;
  UpdateGate gate_;

  bool resume_ = false, frameSkipped_ = false, vibrates_ = false;
  bool serviceUpdate_ = false;  // the service has had its update in this frame
  bool pause_ = false, frameAdvance_ = false, slow_ = false;
  int slowCount_ = 0;
  std::atomic<bool> capturing_ = false;
  bool drawskip_ = false, softlabel_ = true, surfaceInitialized_ = false, surfaceChanged_ = false;
  std::atomic<bool> warning_ = false;
  bool showTerminationDialog_ = false, notifiedExitEvent_ = false;
  std::atomic<bool> termination_ = false;

  int tagFps_ = 0, fps_ = 1, frameCount_ = 0;
  std::int64_t fpsTime_ = 0, updateStartTime_ = 0;

  std::atomic<int> wait_ = 0;         // passes
  std::weak_ptr<FormBase> waitForm_;  // under currentFormLock_

  std::atomic<bool> asyncChange_ = false, asyncRunning_ = false;
  JThread asyncThread_;
  std::exception_ptr asyncException_;  // written before asyncRunning_ is cleared
  std::int64_t asyncBeginTime_ = 0;    // 0: the loading screen wasn't drawn yet
  AsyncMethod asyncMethod_;
};
