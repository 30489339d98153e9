#pragma once

#include <deque>
#include <map>
#include <mutex>

#include "framework/service/BackgroundRequest.h"
#include "framework/service/LocalTransport.h"
#include "support/Server.h"

/// Puts a service behind a socket on this machine, and sends every request of the client there while it lives.
class Listener {
 public:
  enum class Fault {
    Maintenance,  // the service's error 2
    Refusal,      // its error 5
    NotFound,     // HTTP 404
    Dropped,      // before the service has seen the request
    Cut,          // the service acts, and only half of its answer arrives
    Late,         // the service acts, and answers after the client has given up
  };

  explicit Listener(Ref<LocalTransport> service) : service_(std::move(service)) {
    BackgroundRequest::ReplaceAddresses("https://", server_.Url());
  }
  ~Listener() { BackgroundRequest::ClearReplacements(); }

  void FailNext(const std::string& script, int count, Fault fault) {
    const std::lock_guard lock(lock_);
    faults_[script].insert(faults_[script].end(), count, fault);
  }
  /// The scripts that were asked for since the last call.
  std::vector<std::string> TakeScripts() {
    const std::lock_guard lock(lock_);
    return std::exchange(scripts_, {});
  }

 private:
  std::optional<Fault> Note(const std::string& url) {
    const std::string path = url.substr(0, url.find('?')), script = path.substr(path.rfind('/') + 1);
    const std::lock_guard lock(lock_);
    scripts_.push_back(script);
    std::deque<Fault>& planned = faults_[script];
    if (planned.empty()) return std::nullopt;
    const Fault fault = planned.front();
    planned.pop_front();
    return fault;
  }

  void Answer(int socket, const std::string& request) {
    const std::size_t target = request.find(' ') + 1, body = request.find("\r\n\r\n") + 4;
    const std::string url = "https:/" + request.substr(target, request.find(' ', target) - target);
    const std::optional<Fault> fault = Note(url);
    if (fault == Fault::Dropped) return;
    if (fault == Fault::Maintenance) return SendOk(socket, "NG\n2\nBack soon");
    if (fault == Fault::Refusal) return SendOk(socket, "NG\n5\nNot so|fast");

    LocalTransport::Reply reply{.status = 404};
    if (fault != Fault::NotFound) {
      reply = service_->Handle(request.substr(0, target - 1), url, Bytes(request.begin() + body, request.end()));
    }
    if (char none; fault == Fault::Late) recv(socket, &none, 1, 0);  // until the client hangs up
    const std::string content(reply.body.begin(), reply.body.end());
    Send(socket, "HTTP/1.1 " + std::to_string(reply.status) +
                     " -\r\nConnection: close\r\nContent-Length: " + std::to_string(content.size()) + "\r\n\r\n");
    Send(socket, fault == Fault::Cut ? content.substr(0, content.size() / 2) : content);
  }

  const Ref<LocalTransport> service_;
  std::mutex lock_;
  std::map<std::string, std::deque<Fault>> faults_;
  std::vector<std::string> scripts_;
  const Server server_{[this](int socket, const std::string& request) { Answer(socket, request); }};
};
