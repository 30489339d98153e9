/*
 * Sends a request on a new thread, or answers it within the constructor when LocalTransport takes
 * the address. The constructor first rewrites the address by a shared table of prefixes, so a
 * replacement must be entered before the request is made. Object and thread share one State: the
 * response is written first, then `finished` is set, and readers wait for that flag.
 */
#include "framework/service/BackgroundRequest.h"

#include <map>
#include <mutex>

#include "framework/runtime/JThread.h"
#include "framework/service/LocalTransport.h"

namespace {

struct AddressReplacements {
  static AddressReplacements& Get() {
    static AddressReplacements& replacements = *new AddressReplacements;  // workers may outlive the program's statics
    return replacements;
  }
  std::string Apply(const std::string& url) {
    const std::lock_guard guard(lock);
    // The map is sorted and the first match ends the search, so of two prefixes that both fit, the
    // shorter one applies.
    for (const auto& [from, to] : prefixes) {
      if (url.starts_with(from)) return to + url.substr(from.size());
    }
    return url;
  }

  std::mutex lock;
  std::map<std::string, std::string> prefixes;
};

engine::HttpResponse AnswerLocally(const engine::HttpRequest& request) {
  LocalTransport::Reply reply = LocalTransport::Send(request.post ? "POST" : "GET", request.url, request.body);
  if (reply.status == 0) return {.error = "no connection"};
  return {.status = reply.status, .body = std::move(reply.body), .finalUrl = request.url};
}

}  // namespace

BackgroundRequest::BackgroundRequest(engine::HttpRequest request) {
  request.url = AddressReplacements::Get().Apply(request.url);
  state_->request = std::move(request);
  if (LocalTransport::IsLocal(state_->request.url)) {
    state_->response = AnswerLocally(state_->request);
    state_->finished = true;
    return;
  }
  // The thread holds the State and not this object, whose destructor raises the cancel flag
  // without waiting for the thread.
  JThread([state = state_] {
    state->response = engine::SendHttp(state->request);
    // Must stay last: whoever reads true from this atomic also sees the complete response.
    state->finished = true;
  }).Start();
}

bool BackgroundRequest::Succeeded() const {
  const int status = state_->response.status;
  return status >= 200 && status < 300;
}

std::string BackgroundRequest::Failure() const {
  const engine::HttpResponse& response = state_->response;
  if (response.status == 0) return response.error;
  return response.status == 404 ? "404 Not Found" : std::to_string(response.status) + " HTTP error";
}

void BackgroundRequest::ReplaceAddresses(const std::string& prefix, const std::string& replacement) {
  AddressReplacements& replacements = AddressReplacements::Get();
  const std::lock_guard lock(replacements.lock);
  replacements.prefixes[prefix] = replacement;
}

void BackgroundRequest::ClearReplacements() {
  AddressReplacements& replacements = AddressReplacements::Get();
  const std::lock_guard lock(replacements.lock);
  replacements.prefixes.clear();
}
