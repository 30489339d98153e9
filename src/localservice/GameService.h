#pragma once

#include <mutex>
#include <string>

#include "framework/service/LocalTransport.h"
#include "localservice/Settings.h"
#include "localservice/StateFile.h"
#include "localservice/scripts/SupportDesk.h"

/// The game service inside the program. It answers all that the client asks of its servers, and plays the other
/// players (world/). GameService.cpp lists the scripts; a script that refuses a request changes nothing.
class GameService : public LocalTransport {
 public:
  /// Its files lie in `folder`. Nothing is read before Open or the first request.
  GameService(const std::string& folder, localservice::Settings settings);

  void Open() override;
  Reply Handle(std::string_view method, const std::string& url, const Bytes& body) override;

 private:
  /// The whole answer, a refusal included. Throws NotFound.
  std::string Answer(localservice::Request request);
  std::string Run(const localservice::Request& request);
  std::string RunBatch(const localservice::Request& request);

  const localservice::Settings settings_;

  std::mutex lock_;  // one request at a time
  localservice::StateFile file_;
  localservice::SupportDesk support_;
};
