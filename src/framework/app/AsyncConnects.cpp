/*
 * Sends the client's queued requests on a thread of its own. Start does nothing without a
 * logged-in client, with an empty queue or while a send is running.
 */
#include "framework/app/AsyncConnects.h"

#include "base/Finally.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/JThread.h"
#include "framework/runtime/Log.h"
#include "framework/service/NuvraBase.h"

namespace {

void Send(std::atomic<bool>& running) {
  NuvraBase& client = *NuvraBase::GetInstance();
  {
    const Finally stop([&] { running = false; });
    try {
      client.ExecuteAsyncConnects();
    } catch (const ThreadAbortException&) {
      // The flag is still cleared on an abort, but the save below is skipped.
      throw;
    } catch (...) {
      // What could not be sent stays in the client's queue.
      Log::Info("AsyncConnects", std::current_exception());
    }
  }
  Host::Get().RunOnUiThread([&client] { client.Save(); }, true);
}

}  // namespace

void AsyncConnects::Start() {
  NuvraBase* const client = NuvraBase::GetInstance();
  if (!client || !client->login_ || client->GetAsyncConnectNum() <= 0) return;
  if (running_->exchange(true)) return;
  JThread([running = running_] { Send(*running); }).Start();
}
