/*
 * Answers a failed record write by disposing the loaded resource managers in a fixed order,
 * flushing the stream again after each, until a flush succeeds or the list ends.
 */
#include "game/screens/RecordStoreResume.h"

#include <string>

#include "framework/resources/ResourceManager.h"
#include "framework/runtime/Log.h"
#include "game/screens/AppData.h"

bool RecordStoreResume::OnWriteRecordError(DataOutputStream& dos, const Exception& /*err*/) {
  const AppData& world = *AppData::GetInstance();
  int step = 0;
  for (const Ref<ResourceManager>& set :
       {world.resCom_, world.resAvatarBody_, world.resAvatarHead_, world.resChip_, world.resDevelop_, world.resEffect_,
        world.resGame_, world.resMeeting_, world.resHuman_}) {
    Log::Info("書き込み失敗:step-" + std::to_string(step++));
    // An empty entry is passed over without a flush, but its step number is used up.
    if (!set) continue;
    Log::Info("kita1");
    set->Dispose();
    try {
      dos.Flush();
      return true;
    } catch (const Exception& failure) {
      Log::Info(failure);
    }
  }
  return false;
}
