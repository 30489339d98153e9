#include "framework/platform/NotifyManager.h"

#include "framework/platform/NuvraPlugin.h"
#include "framework/service/NuvraBase.h"

namespace {

bool IsGamePlaying() { return NuvraBase::Exists() && NuvraBase::GetInstance().IsGamePlaying(); }

}  // namespace

void NotifyManager::DoNotify() {
  if (!IsGamePlaying()) return;
  NuvraPlugin::CancelNotifications(false, true);
  OnNotify();
}

void NotifyManager::DoCancel() { NuvraPlugin::CancelNotifications(true, IsGamePlaying()); }

void NotifyManager::EnterBackground() {
  if (instance_) instance_->DoNotify();
  NuvraPlugin::SetNotificationBackground(true);
}

void NotifyManager::EnterForeground() {
  if (instance_) instance_->DoCancel();
  NuvraPlugin::SetNotificationBackground(false);
}
