/*
 * Takes a saved state from none through start and show to finish. Start begins the wait, Update
 * counts the frames and pushes the screen that asks, and ChangeState saves each step at once.
 * Start, Update and IsFinish call Load first, which reads the prefs once in a run.
 */
#include "framework/app/ReviewManager.h"

#include "framework/app/Canvas.h"
#include "framework/app/IApplication.h"
#include "framework/app/StockScreens.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/forms/SurfaceManagerBase.h"
#include "framework/io/PlayerPrefs.h"

namespace {
constexpr const char* PREF_STATE = "@REVIEW_MANAGER_STATE";
constexpr const char* PREF_FRAME = "@REVIEW_MANAGER_WAIT";
constexpr int AT_ONCE = -1;
}  // namespace

ReviewManager::States ReviewManager::state_ = STATE_NONE;
int ReviewManager::frame_ = 0, ReviewManager::wait_ = 0;
bool ReviewManager::loaded_ = false, ReviewManager::shown_ = false;

void ReviewManager::Start(int wait) {
  Load();
  if (state_ != STATE_NONE) return;
  wait_ = wait;
  ChangeState(STATE_START);
  // If Show fails here, the state stays STATE_START, and the next Update tries again since 1 >=
  // -1.
  if (wait == AT_ONCE && Show()) ChangeState(STATE_FINISH);
}

bool ReviewManager::Update() {
  Load();
  // With a wait of 3 the third call changes the state, and the same call goes on to show the
  // question.
  if (state_ == STATE_START && ++frame_ >= wait_) ChangeState(STATE_SHOW);
  // Show is tried in each frame until it succeeds. shown_ isn't saved, so a question left
  // unanswered in STATE_SHOW comes up again in the next run.
  return state_ == STATE_SHOW && !shown_ && Show();
}

bool ReviewManager::Show() {
  const Ref<SurfaceBase> view = Canvas::GetInstance().GetGameView();
  FormManagerBase* const manager = IApplication::GetCurrentApp().GetFormManager();
  if (!view || !manager || !StockScreens::review) return false;
  manager->Push(StockScreens::review(view->GetGameWidth(), view->GetGameHeight(), wait_ != AT_ONCE));
  shown_ = true;
  return true;
}

void ReviewManager::ChangeState(States state) {
  state_ = state;
  frame_ = 0;
  PlayerPrefs::SetInt(PREF_STATE, state_);
  PlayerPrefs::SetInt(PREF_FRAME, frame_);
  PlayerPrefs::Save();
}

bool ReviewManager::IsFinish() {
  Load();
  return state_ == STATE_FINISH;
}

void ReviewManager::Reset() {
  shown_ = false;
  ChangeState(STATE_NONE);
}

void ReviewManager::Load() {
  if (loaded_) return;
  loaded_ = true;
  state_ = static_cast<States>(PlayerPrefs::GetInt(PREF_STATE));
  frame_ = PlayerPrefs::GetInt(PREF_FRAME);
}
