/*
 * Writes the saves through NuvraBase, either on request or after a piece of work.
 */
#include "game/store/service/ServiceSaves.h"

#include <atomic>

#include "base/Finally.h"
#include "framework/service/NuvraBase.h"
#include "framework/service/client/Attempt.h"

bool ServiceSaves::TrySave() {
  return service::Attempt("system save", [] { NuvraBase::GetInstance().Save(); });
}

bool ServiceSaves::TrySaveAll() {
  return service::Attempt("saves", [] { NuvraBase::GetInstance().SaveAll(); });
}

void ServiceSaves::RunAndSave(const std::function<void()>& work) {
  static std::atomic<int> running = 0;
  NuvraBase& client = NuvraBase::GetInstance();
  ++running;
  client.SetReserveSaveEnable(false);
  // The count is shared by all calls: when the first of two ends, 1 is left and reserved saves
  // stay off.
  const Finally resume([&] { client.SetReserveSaveEnable(--running == 0); });
  try {
    work();
  } catch (const ThreadAbortException&) {
    throw;
  } catch (...) {
    // Doesn't replace the exception from `work` with one of its own.
    TrySave();
    throw;
  }
  client.Save();
}
