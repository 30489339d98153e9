/*
 * Runs the passes of each frame: update, late update, the layout before rendering, and one GUI
 * pass per event, of which Repaint draws. UpdateFrame refreshes input and services first, then
 * UpdateGame runs queued tasks, OnUpdate and the updated handlers. Update, late update and GUI
 * passes call TerminateCheck, because work in any of them can close the last form. While splash_
 * exists, UI tasks, OnUpdate and OnDraw wait; after a failed start those three passes only show
 * the failure and quit.
 */
#include "base/Finally.h"
#include "base/Numbers.h"
#include "engine/Player.h"
#include "engine/input/Input.h"
#include "framework/app/IApplication.h"
#include "framework/app/InterfaceBase.h"
#include "framework/app/debug/DrawLog.h"
#include "framework/app/input/KInput.h"
#include "framework/app/screen/Canvas.h"
#include "framework/app/services/XboxManager.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/forms/touch/SurfaceManagerBase.h"
#include "framework/graphics/images/Image.h"
#include "framework/graphics/text/Balloon.h"
#include "framework/language/Language.h"
#include "framework/platform/DisplayMetrics.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/platform/social/Trophy.h"
#include "framework/resources/sound/SoundPlayer.h"
#include "framework/resources/sprites/Seb.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/Profiler.h"
#include "framework/runtime/Turns.h"

using engine::GuiEvent;

void IApplication::HostUpdate() {
  // This branch never reaches TerminateCheck, so it has to ask for the quit itself.
  if (startFailure_) {
    if (!startFailure_.IsTimeToQuit()) return;
    Terminate();
    return engine::Player::Get().RequestQuit();
  }
  Profiler::FrameUpdate();
  if (UpdateFrame()) TerminateCheck(false);
}

bool IApplication::UpdateFrame() {
  const auto sample = Profiler::BeginSample("Update");
  InterfaceObject::StartAll();
  XboxManager::Update();
  Canvas::GetInstance().Update();
  KInput::Update();
  Trophy::Update();
  // A frame that ends here isn't counted in totalFrames_, and the game gets no update in it.
  if (!splash_ && padHolds_.Update()) return false;
  frameBeginTime_ = JSystem::CurrentTimeMillis();
  frameWatch_ = {};
  if (!splash_) advertisingId_.Update();
  if (TickQuitDelay() || TerminateCheck(false)) return false;
  const bool togglesTranslation = Config::DEBUG && engine::Input::KeyDown('q');
  if (togglesTranslation) Language::SetTranslateEnable(!Language::GetTranslateEnable());

  Image::asyncImageTime_ = 0;
  resolution_.Update();
  ++totalFrames_;
  commonFramesUpdate_ = true;
  UpdateMetrics();
  UpdateGame();
  updateTime_ = JSystem::CurrentTimeMillis() - frameBeginTime_;
  return true;
}

// Set to 3, the delay falls to 2 and 1 in two frames, and the third asks for the quit. It then
// stays at 1, so the game's update doesn't resume while the player is still closing.
bool IApplication::TickQuitDelay() {
  if (delayQuitFrames_ == 0) return false;
  if (delayQuitFrames_ == 1) {
    engine::Player::Get().RequestQuit();
  } else {
    --delayQuitFrames_;
  }
  return true;
}

void IApplication::UpdateMetrics() {
  constexpr int interval = 1001;
  // An open input panel only puts the update off: metricsTime_ stays as it is, so an overdue
  // update follows in the first frame after the panel closes.
  if (frameBeginTime_ - metricsTime_ < interval || NuvraPlugin::IsFepPanelOpen()) return;
  metricsTime_ = frameBeginTime_;
  DisplayMetrics::Update();
}

void IApplication::UpdateGame() {
  constexpr int firstTemplateFrame = 5;
  const Finally end([this] { update_ = false; });
  update_ = true;
  // Taken before any work, since Error below may itself terminate. Only a failure in an update
  // that began after the termination forces the quit.
  const bool ending = termination_;
  try {
    // UI tasks run after every turn, because a thread that had its turn may have queued one and be
    // waiting for it.
    while (Turns::Give()) {
      if (!splash_) ExecuteUIMethods();
    }
    if (!splash_) {
      if (TotalFrames() >= firstTemplateFrame && !Balloon::HasTemplate()) Balloon::MakeTemplate();
      SoundPlayer::GetInstance().UpdateJingle();
      ExecuteUIMethods();
      // Comes before OnUpdate, so the game sees the effects of tasks queued since its last update.
      // If one throws, OnUpdate and the updated handlers are skipped for this frame.
      ExecuteUpdateMethods();
      OnUpdate();
    }
    updated_.Raise();
  } catch (...) {
    Error(std::current_exception());
    // An update that keeps failing would never finish the screens.
    if (ending) TerminateCheck(true);
  }
}

void IApplication::HostLateUpdate() {
  if (startFailure_ || TerminateCheck(false)) return;
  resolution_.Update();
  if (!splash_) ExecuteUIMethods();
  // Asked again because the UI tasks may have closed the last form.
  if (TerminateCheck(false)) return;
  constexpr int keypadPlus = 270;
  FormManagerBase* const manager = GetFormManager();
  if (Config::FENRO_EDITOR && manager && engine::Input::KeyDown(keypadPlus)) manager->FrameAdvance();
}

void IApplication::HostBeforeRender() {
  renderBeginTime_ = JSystem::CurrentTimeMillis();
  AdjustLayout();  // off-screen pictures ask the surfaces for their size
}

void IApplication::AdjustLayout() {
  if (SurfaceManagerBase* const surfaces = Canvas::GetInstance().GetSurfaceManager()) surfaces->DoAdjustSurfaceLayout();
}

void IApplication::HostGui(GuiEvent event) {
  const bool repaint = event == GuiEvent::Repaint;
  if (startFailure_) {
    if (Config::GUI_DIALOG && repaint) startFailure_.Draw();
    return;
  }
  if (TerminateCheck(false)) return;
  resolution_.Update();
  // Leaves before input, UI tasks and the dialog too, not just before painting.
  if (resolution_.SkipsDrawing()) return;

  {
    const Finally end([this] { rendering_ = false; });
    rendering_ = true;
    if (!splash_) ExecuteUIMethods();
    // An open dialog keeps the input from the screens.
    const bool dialogStays = guiDialog_.IsOpen() && !guiDialog_.Update();
    if (!dialogStays) HandleInput(event);
    // Below a dialog that stays open the screens are painted even after Terminate; without one
    // they no longer are.
    if (repaint && (dialogStays || !termination_)) Paint();
  }
  guiDialog_.Draw();
  if (!repaint) return;
  renderTime_ = JSystem::CurrentTimeMillis() - renderBeginTime_;
  DrawLog::Print();
  // With turns enabled, UpdateGame has already given the threads their time.
  if (Config::FAST_LOADER && !Turns::IsEnabled()) ServeLoaders();
}

void IApplication::HandleInput(GuiEvent event) {
  Canvas& canvas = Canvas::GetInstance();
  // A cancelled touch stays cancelled until every finger has left the screen.
  if (engine::Input::Touches().empty()) canvas.touchCancel_ = false;
  if (event != GuiEvent::Repaint) canvas.OnInputUpdate();
}

// From a UI task or input in the GUI pass, this paints at once. Called out of OnDraw, it finds
// painting_ set and doesn't start a second Paint inside the first.
void IApplication::PrepareBlockingDialog() {
  Deactivate();
  if (rendering_ && !painting_) Paint();  // the frame has been cleared, and nothing drawn yet
}

void IApplication::Paint() {
  const Finally end([this] { painting_ = false; });
  painting_ = true;
  // Cleared before drawing, so that a change made during OnDraw still counts as new afterwards.
  hasChanged_ = false;
  const auto sample = Profiler::BeginSample("OnDraw");
  if (commonFramesUpdate_) Seb::ThisFrameRenderAnimation();
  Seb::ResetThisFrameRender();
  if (splash_) return PaintSplash();
  try {
    OnDraw();
  } catch (...) {
    if (termination_) return;
    Error(std::current_exception());
    // Keeps the screen that failed from being drawn, and failing, again in the next frame.
    if (FormManagerBase* const manager = GetFormManager()) manager->RemoveAllForms();
  }
}

void IApplication::PaintSplash() {
  try {
    splash_->Draw();
    if (!splash_->IsDisposed()) return;
  } catch (...) {
    Log::Info("splash", std::current_exception());
  }
  // Reached after a failure as well: a broken splash counts as finished and doesn't hold up the
  // game.
  splash_.reset();
}

void IApplication::ServeLoaders() {
  const FormManagerBase* const manager = GetFormManager();
  // At 25 frames per second the frame has 40 ms, counted from its update, and the loop ends early
  // after 20 ms without a task. Without a manager the budget is 0 and the loop never runs.
  const int frameMillis = manager ? Div(1000, manager->GetTargetFps()) : 0;
  // The rest of the frame belongs to their tasks, unless none has come for half a frame.
  Stopwatch idle;
  while (!termination_ && frameWatch_.Millis() < frameMillis && idle.Millis() < frameMillis / 2) {
    JThread::Sleep(1);
    if (ExecuteUIMethods() > 0) idle = {};
  }
}
