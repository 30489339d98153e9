/*
 * Sends queued requests on a worker thread, one worker at a time, and afterwards saves the client
 * on the UI thread.
 */
#include "framework/app/services/AsyncConnects.h"

#include "base/Finally.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/JThread.h"
#include "framework/service/NuvraBase.h"

namespace {

void Send(std::atomic<bool>& running) {
  NuvraBase& client = NuvraBase::GetInstance();
  {
    // Declared before the connection, so it is destroyed after it: a new worker can start only
    // once this connection is released, even after a throw.
    const Finally stop([&] { running = false; });
    const ConnectObject scope = NuvraBase::ReadyConnection();
    NuvraBase::ExecuteAsyncConnects();
  }
  Host::Get().RunOnUiThread([&client] { client.Save(); }, true);
}

}  // namespace

void AsyncConnects::Start() {
  if (!NuvraBase::Exists()) return;
  const NuvraBase& client = NuvraBase::GetInstance();
  if (!client.IsLogin() || client.GetAsyncConnectNum() <= 0) return;
  if (running_->exchange(true)) return;
  JThread([running = running_] { Send(*running); }).Start();
}
