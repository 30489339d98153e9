/*
 * Takes the place of the network in a test: requests made through LocalTransport land in a list
 * that the test reads, and the answer is a field that it may change between two calls.
 */
#pragma once

#include <string>
#include <vector>

#include "framework/service/LocalTransport.h"
#include "framework/service/NuvraBase.h"

/// While it lives, all requests get one answer and are written down.
class ServiceStub {
 public:
  struct Request {
    std::string url, body;
  };

  ServiceStub() { LocalTransport::Install(New<Transport>(*this)); }
  ~ServiceStub() { LocalTransport::Install(nullptr); }

  std::vector<Request> requests;
  LocalTransport::Reply reply{200, {'O', 'K', '\n'}};

 private:
  struct Transport : LocalTransport {
    explicit Transport(ServiceStub& stub) : stub(stub) {}
    Reply Handle(std::string_view /*method*/, const std::string& url, const Bytes& body) override {
      stub.requests.push_back({url, std::string(body.begin(), body.end())});
      // Returns a copy, so a later change of reply affects later requests only.
      return stub.reply;
    }
    ServiceStub& stub;
  };
};
