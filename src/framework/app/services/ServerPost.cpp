/*
 * Sends a list of words to a server as a form and hands out the answer once it has arrived.
 */
#include "framework/app/services/ServerPost.h"

#include "framework/service/Http.h"

namespace {

engine::HttpRequest MakeRequest(const std::string& url, const std::vector<std::string>& keys) {
  engine::HttpFields fields;
  // The number is taken before the field is added, so {"a", "b"} becomes keyword1=a and
  // keyword2=b.
  for (const std::string& key : keys) fields.emplace_back("keyword" + std::to_string(fields.size() + 1), key);
  return {.url = Http::GetHttpsUrl(url),
          .post = true,
          .body = engine::EncodeForm(fields),
          .headers = {{"Content-Type", "application/x-www-form-urlencoded"}}};
}

}  // namespace

ServerPost::ServerPost(const std::string& url, const std::vector<std::string>& keys)
    : request_(MakeRequest(url, keys)) {}

// An empty answer of the server looks the same as a failure.
std::string ServerPost::Answer() const {
  if (givenUp_ || !IsFinished() || !request_.Succeeded()) return {};
  return {request_.Response().body.begin(), request_.Response().body.end()};
}
