#include "framework/service/BackgroundRequest.h"

#include "framework/runtime/JThread.h"

BackgroundRequest::BackgroundRequest(engine::HttpRequest request) {
  state_->request = std::move(request);
  JThread([state = state_] {
    state->response = engine::SendHttp(state->request);
    state->finished = true;
  }).Start();
}

bool BackgroundRequest::Succeeded() const {
  const int status = state_->response.status;
  return status >= 200 && status < 300;
}
