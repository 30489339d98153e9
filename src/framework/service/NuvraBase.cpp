#include "framework/service/NuvraBase.h"

#include "framework/platform/NotifyManager.h"

void NuvraBase::SetGameState(bool playing) {
  if (playing == isPlaying_) return;
  isPlaying_ = playing;
  NotifyManager* const notifications = NotifyManager::GetInstance();
  if (!notifications) return;
  playing ? notifications->DoCancel() : notifications->DoNotify();
}
