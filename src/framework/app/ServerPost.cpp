/*
 * Posts words as form fields in the background and looks once a frame whether the answer is there.
 * The answer lands in one string shared by all posts, so read it before the next post starts.
 */
#include "framework/app/ServerPost.h"

#include "engine/Player.h"
#include "framework/runtime/Log.h"
#include "framework/service/BackgroundRequest.h"
#include "framework/service/Http.h"

namespace {

constexpr float TIMEOUT_SEC = 10;

engine::HttpRequest MakeRequest(const std::string& url, const std::vector<std::string>& keys) {
  engine::HttpFields fields;
  // The size is read before the field is added, so the first name is "keyword1".
  for (const std::string& key : keys) fields.emplace_back("keyword" + std::to_string(fields.size() + 1), key);
  return {.url = Http::GetHttpsUrl(url),
          .post = true,
          .body = engine::EncodeForm(fields),
          .headers = {{"Content-Type", "application/x-www-form-urlencoded"}}};
}

}  // namespace

engine::Routine ServerPost::DoProcOnSrv(std::string url, std::vector<std::string> keys) {
  // Cleared first, so that a failure or timeout doesn't leave the previous answer.
  ret_.clear();
  const BackgroundRequest request(MakeRequest(url, keys));
  const float begin = engine::Player::Get().SecondsSinceStart();
  while (!request.IsFinished() && engine::Player::Get().SecondsSinceStart() - begin < TIMEOUT_SEC) {
    co_await engine::NextFrame{};
  }
  // Asks the request, not the clock: an answer that arrives just as time runs out still counts.
  if (!request.IsFinished()) {
    Log::Info("TimeOut");
    co_return;
  }
  if (request.Succeeded()) ret_.assign(request.Response().body.begin(), request.Response().body.end());
}
