/*
 * Runs four small screens on one step counter, with type_ choosing what a step does. Update
 * advances the counter only while no worker runs, so the step after a worker's start is the one
 * that sees its result. In the bonus type, step 0 saves, step 1 starts RunFlow on a worker and
 * step 2 reads isBonusApplied_ and leaves. Draw shows the loading notice while the worker is busy.
 */
#include "game/store/bonus/InstallForm.h"

#include "framework/app/screen/Canvas.h"
#include "framework/forms/stock/WebBox.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/runtime/JThread.h"
#include "framework/runtime/Log.h"
#include "framework/service/NuvraClub.h"
#include "framework/service/client/Attempt.h"
#include "game/screens/AppData.h"
#include "game/screens/Counter.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/DirectionKeys.h"
#include "game/store/bonus/InstallManager.h"
#include "game/store/service/NuvraText.h"
#include "game/store/service/ServiceSaves.h"
#include "game/subforms/SubForm.h"

Ref<InstallForm> InstallForm::CreateWeb(std::string url) {
  const Ref<InstallForm> form = New<InstallForm>(TYPE_WEB_VIEW);
  // Setting it after construction is early enough, as the address is first read at step 1.
  form->url_ = std::move(url);
  return form;
}

bool InstallForm::Init() {
  MyFormBase::Init();
  // The flag is static and stays true after an earlier wait; left so, it would end a new boot-wait
  // screen at its first step.
  if (type_ == TYPE_BOOT_WAIT) close_ = false;
  return true;
}

bool InstallForm::Update() {
  MyFormBase::Update();
  if (th_) {
    CountUp(threadFrame_);
  } else {
    UpdateStep();
  }
  // Checked after the step, which may have popped this form or pushed another over it.
  if (!FormManager::CheckUsable(*this)) return true;
  const bool canClose = !th_ && (type_ == TYPE_INSTALL_BONUS || type_ == TYPE_WEB_VIEW);
  SetSoftLabel(AppData::SOFT_NONE, canClose ? AppData::SOFT_MODORU : AppData::SOFT_NONE);
  return !canClose || !AppData::IsPushSoftLabel(AppData::SOFT_MODORU) || Pop();
}

void InstallForm::UpdateStep() {
  DropClashingDirections(*canvas_);
  // The step gets the old value, so the first call sees 0.
  const int step = processStep_++;
  switch (type_) {
    case TYPE_INSTALL_BONUS:
      return UpdateInstallBonus(step);
    case TYPE_NO_INSTALL:
      return UpdateNoInstall(step);
    case TYPE_BOOT_WAIT:
      return UpdateBootWait(step);
    case TYPE_WEB_VIEW:
      return UpdateWeb(step);
  }
}

void InstallForm::UpdateInstallBonus(int step) {
  if (step == 0) {
    ServiceSaves::TrySaveAll();
  } else if (step == 1) {
    StartWorker(shared_from_this(), [this] { RunFlow(); });
  } else {
    if (isBonusApplied_ && InstallManager::GetInstance()->EnableTodayBonus()) {
      formMan_->Push(this, New<InstallForm>(TYPE_BOOT_WAIT));
    }
    Pop();
  }
}

void InstallForm::RunFlow() {
  try {
    InstallManager::GetInstance()->LaunchBonusFlow();
    // Reached only if the flow didn't throw, so a refusal leaves it false.
    isBonusApplied_ = true;
  } catch (const IOException& refusal) {
    // An everyday outcome, of which the companion or the no-install screen has told the player.
    Log::Info("no install bonus: " + Throwable(refusal).TextWithPlace());
  }
}

void InstallForm::UpdateNoInstall(int step) {
  if (step == 1 && !canvas_->OpenBrowser(NuvraClub::SITE_URL())) {
    formMan_->Push(SubForm::MakeDialog(NuvraText::LT("通信に失敗しました")));
  }
  if (step > 1) Pop();
}

void InstallForm::UpdateBootWait(int step) {
  if (step == 0 && !close_) return;
  if (!close_) ServiceSaves::TrySaveAll();
  Pop();
}

void InstallForm::UpdateWeb(int step) {
  if (step == 1) {
    const int viewWidth = view_->GetGameWidth(), viewHeight = view_->GetGameHeight();
    // A view of 480 by 800 gives a page of 456 by 640, placed at 12, 80 to centre it.
    const int width = viewWidth * 95 / 100, height = viewHeight * 80 / 100;
    web_ = New<WebBox>(nullptr);
    service::Attempt("web page", [this] { web_->LoadUrl(url_); });
    web_->SetViewRect(canvas_->GetGameView(), (viewWidth - width) / 2, (viewHeight - height) / 2, width, height);
  } else if (step > 1) {
    web_ = nullptr;
    Pop();
  }
}

void InstallForm::Draw(Graphics& g) {
  constexpr int HEAD_START_MILLIS = 50;
  MyFormBase::Draw(g);
  if (!th_ || !Active()) return;
  if (threadFrame_ == 1) formMan_->DrawAllForms();
  // Sleeps only while the count is 0 or 1, so later frames of the notice aren't slowed down.
  if (threadFrame_ <= 1) JThread::Sleep(HEAD_START_MILLIS);
  const AbsoluteOriginGuard origin(g, 0, 0);
  formMan_->DrawLoading(g, 128, Graphics::BLACK, "Loading");
}
