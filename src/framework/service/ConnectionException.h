#pragma once

#include "base/Exceptions.h"

/// A connection failed. Error reports show its status behind its name.
class ConnectionException : public Exception {
 public:
  using Exception::Exception;
  std::string_view TypeName() const override { return "ConnectionException"; }
  int GetStatus() const { return -1; }
};
