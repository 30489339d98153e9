/*
 * Leads the question for a review through its states: Start begins the wait, Update counts frames
 * and shows the screen, and that screen reports the end through ChangeState. Each change of state
 * is stored, so a finished question stays finished after a restart.
 */
#include "framework/app/services/ReviewManager.h"

#include "framework/app/IApplication.h"
#include "framework/app/dialogs/StockScreens.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/forms/touch/SurfaceManagerBase.h"
#include "framework/io/storage/PlayerPrefs.h"

void ReviewManager::Initialize() {
  state_ = PlayerPrefs::GetInt(PREF_STATE);
  frame_ = PlayerPrefs::GetInt(PREF_FRAME);
  initialized_ = true;
}

void ReviewManager::InitializeOnce() {
  if (!initialized_) Initialize();
}

void ReviewManager::Start(int wait) {
  constexpr int atOnce = -1;
  InitializeOnce();
  if (state_ != STATE_NONE) return;
  wait_ = wait;
  ChangeState(STATE_START, 0);
  // If there is no screen yet, the state stays at STATE_START and the next Update tries again.
  if (wait == atOnce && Show()) ChangeState(STATE_FINISH, 0);
}

bool ReviewManager::Update() {
  InitializeOnce();
  if (state_ == STATE_START && ++frame_ >= wait_) ChangeState(STATE_SHOW, 0);
  // The state remains STATE_SHOW until the player answers; `shown_` prevents another screen in
  // each frame meanwhile.
  return state_ == STATE_SHOW && !shown_ && Show();
}

bool ReviewManager::Show() {
  const Ref<SurfaceBase> view = Canvas::GetInstance().GetGameView();
  FormManagerBase* const manager = IApplication::GetCurrentApp().GetFormManager();
  if (!view || !manager || !StockScreens::review) return false;
  manager->Push(StockScreens::review(view->GetGameWidth(), view->GetGameHeight(), wait_ >= 0));
  shown_ = true;
  return true;
}

void ReviewManager::ChangeState(int state, int frame) {
  // Must come before the assignments, or the first load inside Save would overwrite the new values
  // with the stored ones.
  InitializeOnce();
  state_ = state;
  frame_ = frame;
  Save();
}

bool ReviewManager::IsFinish() {
  InitializeOnce();
  return state_ == STATE_FINISH;
}

void ReviewManager::Reset() {
  shown_ = false;
  ChangeState(STATE_NONE, 0);
}

void ReviewManager::Save() {
  InitializeOnce();
  PlayerPrefs::SetInt(PREF_STATE, state_);
  PlayerPrefs::SetInt(PREF_FRAME, frame_);
  PlayerPrefs::Save();
}
