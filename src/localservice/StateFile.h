#pragma once

#include <optional>
#include <string>

#include "localservice/ServiceState.h"

namespace localservice {

/// The service's state and the file that keeps it. Trouble with the file is logged and never fails a request, since the
/// game can't start without its service.
class StateFile {
 public:
  static constexpr const char *NAME = "localservice.dat", *DAMAGED_NAME = "localservice.damaged";

  explicit StateFile(std::string folder) : folder_(std::move(folder)) {}

  /// Reads the file the first time. One that can't be read is moved aside, and the state is empty.
  const ServiceState& Get();
  /// Writes the file when the state has changed, or when the last write failed.
  void Set(ServiceState state);

 private:
  ServiceState Read() const;

  const std::string folder_;
  std::optional<ServiceState> state_;
  bool isWritten_ = true;
};

}  // namespace localservice
