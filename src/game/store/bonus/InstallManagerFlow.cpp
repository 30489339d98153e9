/*
 * Carries out one exchange with the companion app from a worker thread. Exchange closes a
 * companion screen that is still open, has the request written on the UI thread, waits for the
 * answer on the worker and returns to the UI thread to apply the bonus. It then tries to save at
 * once, inside the RunAndSave that LaunchBonusFlow wraps around it all.
 */
#include "framework/app/IApplication.h"
#include "framework/io/IntentUtil.h"
#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/JThread.h"
#include "framework/runtime/Log.h"
#include "framework/service/NuvraClub.h"
#include "game/screens/FormManager.h"
#include "game/store/bonus/InstallForm.h"
#include "game/store/bonus/InstallManager.h"
#include "game/store/service/ServiceSaves.h"

namespace {

// The tasks capture locals by reference and their results are used right after the call, so this
// must not return before the task has run.
void AwaitUiThread(const std::function<void()>& task) { IApplication::GetCurrentApp().RunOnUiThread(task, true); }

/// A screen of the companion that is still open is closed, and gets a moment to go.
void CloseCompanionScreen() {
  if (!NuvraClub::FinishActivity()) return;
  AwaitUiThread([] {
    FormManager::GetInstance()->Push(New<InstallForm>(InstallForm::TYPE_BOOT_WAIT));
    FormManager::GetInstance()->DrawAllForms();
  });
  // The pause is on the worker, so the UI thread stays free to run the boot-wait screen meanwhile.
  JThread::Sleep(1000);
  InstallForm::close_ = true;
}

/// When all attempts fail, the bonus stays applied in memory.
void SaveAppliedBonus() {
  constexpr int ATTEMPTS = 3, PAUSE_MILLIS = 500;
  // Saves first and pauses only after a failure. Three failures cost three pauses, 1.5 seconds in
  // all.
  for (int attempt = 0; attempt < ATTEMPTS && !ServiceSaves::TrySaveAll(); ++attempt) {
    try {
      JThread::Sleep(PAUSE_MILLIS);
    } catch (const ThreadInterruptedException& interruption) {
      // An interruption only shortens the pause. Let out, it would make the flow look failed
      // although the bonus has been applied.
      Log::Info("install bonus save", interruption);
    }
  }
}

}  // namespace

void InstallManager::LaunchBonusFlow() {
  ServiceSaves::RunAndSave([this] { Exchange(); });
}

void InstallManager::Exchange() {
  CloseCompanionScreen();
  Bytes payload;
  AwaitUiThread([&] { payload = WriteSendData(std::nullopt); });
  const IbHelper::Outcome outcome = IbHelper::LaunchBonusFlow(IntentUtil::PackSendData(payload), REQUEST_CODE);
  const IbResult& result = outcome.result;
  // This only adds the screen; without a bonus the throw below still follows, with a text that
  // starts with "-2,".
  if (result.response_ == IbHelper::IBHELPER_ACTIVITY_NOT_FOUND_EXCEPTION) {
    AwaitUiThread([] { FormManager::GetInstance()->Push(New<InstallForm>(InstallForm::TYPE_NO_INSTALL)); });
  }
  // A bonus counts whatever the code says: the companion has spent it.
  if (!outcome.bonus) throw IOException(std::to_string(result.response_) + "," + result.message_);
  AwaitUiThread([&] { ExecuteApplyBonus(*outcome.bonus); });
  SaveAppliedBonus();
}

// The companion reads exactly these fields. A string is an int32 count of bytes and its UTF-8.
Bytes InstallManager::WriteSendData(const std::optional<std::string>& objId) const {
  constexpr int RESERVED = 1;
  ByteArrayOutputStream stream;
  StreamUtil::WriteString(stream, objId.value_or(" "));
  StreamUtil::WriteInt(stream, Config::PID);
  StreamUtil::WriteString(stream, IApplication::GetPackageName());
  const std::optional<RateTable> rates = GetBonusItemRateTable();
  // Here too 0 means yes. Without a table nothing but the 1 is written; the default table adds 4 +
  // 2 * (4 + 8) = 28 bytes after the 0.
  StreamUtil::WriteByte(stream, rates ? 0 : 1);
  if (rates) {
    StreamUtil::WriteInt(stream, rates->Length());
    for (const Array<int>& row : *rates) {
      StreamUtil::WriteInt(stream, row.Length());
      for (const int value : row) StreamUtil::WriteInt(stream, value);
    }
  }
  StreamUtil::WriteString(stream, BONUS_NAME);
  StreamUtil::WriteByte(stream, bonuses_.hasReceivedToday ? 0 : 1);
  StreamUtil::WriteLong(stream, bonuses_.lastReceivedTimeMillis);
  StreamUtil::WriteInt(stream, LAYOUT_ID);
  StreamUtil::WriteByte(stream, RESERVED);
  StreamUtil::WriteInt(stream, bonuses_.state);
  StreamUtil::WriteInt(stream, BONUS_MAX);
  WriteInstalls(stream);
  WriteGameStates(stream);
  Bytes payload = std::move(stream).ToByteArray();
  Log::Info("[writeSendData] GameDataRecord.Data size is " + std::to_string(payload.size()) + "bytes.");
  return payload;
}
