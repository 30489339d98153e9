#pragma once

#include <optional>
#include <string>

#include "base/Array.h"
#include "localservice/ServiceState.h"

namespace localservice {

/// The service's state and the file that keeps it. A damaged file and a failed write are logged and never fail a
/// request, since the game can't start without its service.
class StateFile {
 public:
  static constexpr const char *NAME = "localservice.dat", *DAMAGED_NAME = "localservice.damaged";

  explicit StateFile(std::string folder) : folder_(std::move(folder)) {}

  /// Reads the file the first time. A damaged one is moved aside, and the state is empty. Throws when it can't be read:
  /// it may be whole, and must not be written over.
  const ServiceState& Get();
  /// Writes the file when the state has changed, or when the last write failed.
  void Set(ServiceState state);

 private:
  static ServiceState Parse(const Bytes& file);

  const std::string folder_;
  std::optional<ServiceState> state_;
  bool isWritten_ = true;
};

}  // namespace localservice
