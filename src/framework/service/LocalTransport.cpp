#include "framework/service/LocalTransport.h"

#include <mutex>

#include "framework/service/client/Attempt.h"
#include "framework/service/client/ServiceUrl.h"

namespace {

struct InstalledTransport {
  static InstalledTransport& Get() {
    static InstalledTransport& installed = *new InstalledTransport;  // workers may outlive the program's statics
    return installed;
  }
  Ref<LocalTransport> Handler() {
    const std::lock_guard guard(lock);
    return handler;
  }

  std::mutex lock;
  Ref<LocalTransport> handler;
};

}  // namespace

Ref<LocalTransport> LocalTransport::Install(Ref<LocalTransport> handler) {
  InstalledTransport& installed = InstalledTransport::Get();
  const std::lock_guard lock(installed.lock);
  installed.handler.swap(handler);
  return handler;
}

void LocalTransport::OpenInstalled() {
  if (const Ref<LocalTransport> handler = InstalledTransport::Get().Handler()) handler->Open();
}

bool LocalTransport::IsLocal(std::string_view url) {
  const std::string host = ServiceUrl::HostOf(url);
  return host.ends_with(".invalid") || host.ends_with(".invalid.");
}

LocalTransport::Reply LocalTransport::Send(std::string_view method, const std::string& url, const Bytes& body) {
  const Ref<LocalTransport> handler = InstalledTransport::Get().Handler();
  Reply reply{.status = 0};
  if (handler) service::Attempt("local service", [&] { reply = handler->Handle(method, url, body); });
  return reply;
}
