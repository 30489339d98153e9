// How a request is addressed and sent, and what is sent after it.
#include <algorithm>

#include "framework/app/IApplication.h"
#include "framework/io/codecs/MD5.h"
#include "framework/language/Language.h"
#include "framework/platform/NotifyManager.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/runtime/text/URLEncoder.h"
#include "framework/runtime/time/ClockTime.h"
#include "framework/service/ErrorCode.h"
#include "framework/service/Http.h"
#include "framework/service/NuvraBase.h"
#include "framework/service/client/Attempt.h"
#include "framework/service/client/RequestBatch.h"
#include "framework/service/client/ServiceUrl.h"
#include "framework/service/client/Wire.h"

namespace {

constexpr int USUAL_LOG_LEVEL = 222;
/// What requests to other hosts give as the application's version.
constexpr int FOREIGN_VERSION = 100;
/// Of attempts and of days: the state record keeps each in a signed byte.
constexpr int MOST_TASK_LIMIT = 100;

std::string ProductFolder() {
  const bool isPhone =
      Config::APPLI_TYPE == Config::APPLITYPE_ANDROID || Config::APPLI_TYPE == Config::APPLITYPE_IPHONE;
  return (isPhone ? "android/gm" : "/gm") + std::to_string(Config::PID) + "/cgi/";
}

RetryQueue::Outcome SendTask(const ConnectTask& task, const std::string& userId) {
  // The address may be older than the user id.
  std::string url = task.url_;
  if (url.find("&userid=") == url.npos) url += "&userid=" + userId;
  if (service::Attempt("queued request", [&] { NuvraBase::HttpConnect(url, task.send_, true); })) {
    return RetryQueue::Outcome::Sent;
  }
  const ConnectObject* const scope = ConnectObject::Current();
  const int code = scope ? scope->GetErrorCode() : Http::GetErrorCode();
  return code == ErrorCode::ERROR_MAINTENANCE ? RetryQueue::Outcome::Maintenance : RetryQueue::Outcome::Failed;
}

}  // namespace

// Addresses

std::string NuvraBase::MakeQuery(const std::string& name, const std::string& value) {
  if (value.empty()) return {};
  // A backspace only marks a text that the player typed.
  const std::string encoded = URLEncoder::Encode(StringUtil::Replace(value, "\b", ""));
  return (name.starts_with('&') ? "" : "&") + name + (name.ends_with('=') ? "" : "=") + encoded;
}

std::string NuvraBase::MakeUrl(const std::string& cgi, const std::optional<Bytes>& send) {
  return MakeUrl(this, appliVersion_, userId_, host_, cgi, send);
}

std::string NuvraBase::MakeUrl(NuvraBase* client, int appliVersion, const std::string& userId, const std::string& host,
                               const std::string& cgi, const std::optional<Bytes>& send) {
  const std::string package = IApplication::GetPackageName();
  const std::pair<std::string, std::string> commonFields[] = {{"pid", std::to_string(Config::PID)},
                                                              {"ver", std::to_string(appliVersion)},
                                                              {"userid", userId},
                                                              {"pkg", package}};
  ServiceUrl::Cgi request(cgi);
  for (const auto& [name, value] : commonFields) {
    if (!request.HasField(name)) request.fields += MakeQuery(name, value);
  }

  const std::string script = request.ScriptAndQuery();
  std::string url = request.folder + script;
  if (request.folder.empty() && request.script.find(PAYMENT_CGI) != script.npos) {
    url = (client ? *client : GetInstance()).GetPaymentHost() + "vc/cgi/" + script;
  } else if (request.folder.empty()) {
    const std::string server = client && request.script == MIGRATION_CGI ? client->GetTransferHost() : host;
    url = server + (request.HasProductFolder() ? "" : ProductFolder()) + script;
    if (client) url = client->Proc_changeUrl(url, script);
  }

  const std::size_t question = url.find('?');
  std::string query =
      question == url.npos ? "" : ServiceUrl::Scramble(url.substr(question + 1), ServiceUrl::QueryKey());
  if (send) query += "&_3=" + MD5::GetValue(*send);
  query += Language::Japanese() ? "&hl=ja" : "&hl=en";
  query += "&log=" + std::to_string(client ? client->GetLogLevel(request.ScriptName()) : USUAL_LOG_LEVEL);
  query += "&pkg=" + package;
  if (script.find(PAY_ASYNC_TAG) != script.npos) query += std::string("&") + PAY_ASYNC_TAG_S + "=1";
  return url.substr(0, question) + "?" + query.substr(1);
}

int NuvraBase::GetLogLevel(const std::string& script) const {
  const std::lock_guard lock(lock_);
  const auto level = cgiLogLevel_.find(script);
  return level == cgiLogLevel_.end() ? USUAL_LOG_LEVEL : level->second;
}

std::string NuvraBase::DecodeUrl(const std::string& url) { return ServiceUrl::Decode(url); }

// Sending

Bytes NuvraBase::Connect(const std::string& cgi, const std::optional<Bytes>& send) {
  return Connect(cgi, send, false, true).front();
}

std::vector<Bytes> NuvraBase::Connect(const std::string& cgi, const std::optional<Bytes>& send, bool split,
                                      bool autoLogin) {
  NuvraBase& client = GetInstance();
  const bool isSession = autoLogin && !OfflineMode;
  if (isSession && !client.login_) client.ConnectLogin(false, false);
  std::vector<Bytes> parts = HttpConnect(client.MakeUrl(cgi, send), send, true, split);
  if (isSession) client.Connected(cgi, send, split);
  return parts;
}

Bytes NuvraBase::HttpConnect(const std::string& url, const std::optional<Bytes>& send, bool check) {
  return HttpConnect(url, send, check, false).front();
}

std::vector<Bytes> NuvraBase::HttpConnect(const std::string& url, const std::optional<Bytes>& send, bool check,
                                          bool split) {
  if (auto held = RegistConnectBatching(url, send, check, split)) return *std::move(held);
  ConnectObject* const scope = ConnectObject::Current();
  return scope ? scope->Connect(url, send, check, split) : Http::Connect(url, send, check, split);
}

Bytes NuvraBase::SConnect(const std::string& host, const std::string& cgi, const std::optional<Bytes>& send) {
  return Http::Connect(MakeUrl(nullptr, FOREIGN_VERSION, "", WithScheme(host), cgi, send), send, true);
}

// After a request

void NuvraBase::Connected(const std::string& /*cgi*/, const std::optional<Bytes>& /*send*/, bool /*split*/) {
  service::Attempt("push token", [this] { RegisterPushToken(); });
  service::Attempt("counters", [this] { ConnectAccessCounter(); });
  service::Attempt("queue", [this] { ExecuteConnectTask(); });
}

void NuvraBase::RegisterPushToken() {
  const NotifyManager* const notifications = NotifyManager::GetInstance();
  if (!notifications || !notifications->IsPushEnable()) return;
  const std::string token = NuvraPlugin::GetGCMRegistrationId().value_or("");
  if (token.empty() || token == gcmId_.Get()) return;
  ConnectNotificationRegist(token);
  gcmId_ = token;
}

// Counters

void NuvraBase::AccessCounter(int type, const std::string& name, int up, bool save) {
  (type == ACCESSCOUNT_COMMON ? accessCounter_ : userCounter_).Add(name, up);
  if (save) service::Attempt("AccessCounter", [this] { Save(); });
}

void NuvraBase::ConnectAccessCounter() {
  if (!login_ || OfflineMode) return;
  SendCounters(accessCounter_, "counter.php", MakeQuery("pkg", IApplication::GetPackageName()));
  SendCounters(userCounter_, "user_counter.php", "");
}

void NuvraBase::SendCounters(AccessCounters& counters, const std::string& script, const std::string& moreFields) {
  Array<AccessCount> sent = counters.Exchange({});
  if (sent.empty()) return;
  try {
    HttpConnect(MakeUrl(script + MakeQuery("values", StringUtil::Join(",", sent)) + moreFields), std::nullopt, true);
  } catch (...) {
    counters.PutBack(std::move(sent));
    throw;
  }
  Save();
}

// Queue

void NuvraBase::ConnectAsync(const std::string& cgi, const std::optional<Bytes>& send, int count, int day) {
  NuvraBase& client = GetInstance();
  client.connectTaskList_.Add({.url_ = client.MakeUrl(cgi, send),
                               .send_ = send,
                               .time_ = ClockTime::GetTime(),
                               .dayMax_ = std::min(day, MOST_TASK_LIMIT),
                               .countMax_ = std::min(count, MOST_TASK_LIMIT)});
}

void NuvraBase::ExecuteConnectTask() {
  if (login_) connectTaskList_.RunPass([this](const ConnectTask& task) { return SendTask(task, GetUserId()); });
}

void NuvraBase::ExecuteAsyncConnects() {
  service::Attempt("queue", [] { GetInstance().ExecuteConnectTask(); });
}

// Batching

void NuvraBase::StartConnectBatching(const Array<std::string>& extCgiList) {
  if (OfflineMode) return;
  RequestBatch::Get().Start(extCgiList,
                            [this](const Bytes& body) { return CgiBatch(body).value_or(std::vector<Bytes>()); });
}

void NuvraBase::EndConnectBatching() { RequestBatch::Get().End(); }

std::optional<std::vector<Bytes>> NuvraBase::CgiBatch(const Bytes& post) {
  if (OfflineMode) return std::nullopt;
  return HttpConnect(MakeUrl("batch.php", post), post, true, true);
}

std::optional<std::vector<Bytes>> NuvraBase::RegistConnectBatching(const std::string& url,
                                                                   const std::optional<Bytes>& send, bool check,
                                                                   bool split) {
  if (OfflineMode) return std::nullopt;
  std::optional<Bytes> answer = RequestBatch::Get().Offer(url, send);
  // A refusal is asked for again, so that Http has its code and text.
  if (answer && check) answer = service::PayloadOf(*answer);
  return answer ? std::optional(service::PartsOf(*answer, split)) : std::nullopt;
}
