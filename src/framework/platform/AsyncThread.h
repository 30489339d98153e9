#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/device/Device.h"

/// Waits for work that the device does in the background:
///   AsyncThread::CallStatic([=](engine::Device& device) { return device.LaunchBonusFlow(data, code); });
class AsyncThread {
 public:
  using Start = std::function<Ref<engine::DeviceWork>(engine::Device&)>;
  /// The work's result, none when the device started none. On the UI thread no frame runs meanwhile.
  static std::optional<std::string> CallStatic(const Start& start);
};
