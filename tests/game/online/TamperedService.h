/*
 * Replaces the installed transport and keeps the former one, to which it passes the requests that
 * have no prepared answer. Tests change the maps while the game runs.
 */
#pragma once

#include <functional>
#include <map>
#include <string>

#include "framework/runtime/text/StringEx.h"
#include "framework/service/LocalTransport.h"

/// Stands before the game's own service, and answers some scripts in its place.
class TamperedService : public LocalTransport {
 public:
  static Ref<TamperedService> Install() {
    const Ref<TamperedService> service = New<TamperedService>();
    service->real_ = LocalTransport::Install(service);
    return service;
  }

  Reply Handle(std::string_view method, const std::string& url, const Bytes& body) override {
    const std::string path = url.substr(0, url.find('?')), script = path.substr(path.rfind('/') + 1);
    // Counted before the hook runs, so the hook sees the current request included, and broken
    // requests count too.
    ++requests[script];
    if (breaks && breaks(script)) return {.status = 0};
    return answers.contains(script) ? Reply{.body = StringEx::GetBytes(answers[script])}
                                    : real_->Handle(method, url, body);
  }

  // By the script's name, such as "friend_get.php"
  std::map<std::string, std::string> answers;
  // Reading a script that was never asked for gives 0.
  std::map<std::string, int> requests;
  std::function<bool(const std::string& script)> breaks;

 private:
  Ref<LocalTransport> real_;
};
