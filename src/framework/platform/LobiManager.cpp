#include "framework/platform/LobiManager.h"

#include "framework/io/IntentUtil.h"
#include "framework/io/streams/StreamUtil.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/JLocale.h"
#include "framework/service/NuvraBase.h"

LobiManager::LobiManager() : country_(JLocale::GetDefault().GetCountry()) {}

bool LobiManager::IsEnabled() { return IsGlobal() || country_.Get() == "JP"; }

void LobiManager::Open(int type, int number) {
  if (!IsEnabled()) return;
  NuvraBase::GetInstance().SaveAll();
  const SecureString data = IntentUtil::PackSendData(WriteSendData(type, number));
  try {
    NuvraPlugin::LaunchLobi(data.Get(), type, number);
  } catch (const ThreadAbortException&) {
    throw;
  } catch (const Exception&) {
    Log::Info("LobiManager: Open Lobi failed.", std::current_exception());
  }
}

Bytes LobiManager::WriteSendData(int type, int number) {
  ByteArrayOutputStream stream;
  StreamUtil::WriteInt(stream, Config::PID);
  StreamUtil::WriteLong(stream, number);
  if (type != TYPE_RANKING) return stream.Data();
  const ScoreLists lists = GetScoreList();
  StreamUtil::WriteInt(stream, lists.Length());
  for (const Array<std::int64_t>& scores : lists) {
    StreamUtil::WriteInt(stream, scores.Length());
    for (const std::int64_t score : scores) StreamUtil::WriteLong(stream, score);
  }
  return stream.Data();
}
