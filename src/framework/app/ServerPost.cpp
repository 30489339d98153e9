#include "framework/app/ServerPost.h"

#include <atomic>
#include <memory>

#include "engine/Http.h"
#include "engine/Player.h"
#include "framework/runtime/JThread.h"
#include "framework/runtime/Log.h"
#include "framework/service/Http.h"

namespace {

constexpr float TIMEOUT_SEC = 10;

/// Shared with the thread that sends it, which may go on when nobody waits any more.
struct Request {
  engine::HttpRequest http;
  engine::HttpResponse response;
  std::atomic<bool> finished = false;
};

std::shared_ptr<Request> Send(const std::string& url, const std::vector<std::string>& keys) {
  std::vector<std::pair<std::string, std::string>> fields;
  for (const std::string& key : keys) fields.emplace_back("keyword" + std::to_string(fields.size() + 1), key);
  const auto request = std::make_shared<Request>();
  request->http.url = Http::GetHttpsUrl(url);
  request->http.post = true;
  request->http.body = engine::EncodeForm(fields);
  request->http.headers = {{"Content-Type", "application/x-www-form-urlencoded"}};
  JThread([request] {
    request->response = engine::SendHttp(request->http);
    request->finished = true;
  }).Start();
  return request;
}

bool Succeeded(const engine::HttpResponse& response) { return response.status >= 200 && response.status < 300; }

}  // namespace

engine::Routine ServerPost::DoProcOnSrv(std::string url, std::vector<std::string> keys) {
  ret_.clear();
  const std::shared_ptr<Request> request = Send(url, keys);
  const float begin = engine::Player::Get().SecondsSinceStart();
  while (!request->finished && engine::Player::Get().SecondsSinceStart() - begin < TIMEOUT_SEC) {
    co_await engine::NextFrame{};
  }
  if (!request->finished) {
    *request->http.cancelled = true;
    Log::Info("TimeOut");
    co_return;
  }
  if (Succeeded(request->response)) ret_.assign(request->response.body.begin(), request->response.body.end());
}
