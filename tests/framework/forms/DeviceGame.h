#pragma once

#include "framework/forms/SmallGame.h"
#include "support/FakeDevice.h"
#include "support/Picture.h"

/// A base of its own, so that the device is there before the game and goes after it.
struct WithFakeDevice {
  ~WithFakeDevice() { engine::Device::Set({}); }
  FakeDevice& device_ = *FakeDevice::Install();
};

/// The small game on a fake device, with workers in lockstep.
class DeviceGameTest : protected WithFakeDevice, public SmallGameTest {
 protected:
  DeviceGameTest() : SmallGameTest(true) { TakeCalls(); }

  Log TakeCalls() { return std::exchange(device_.calls, {}); }
  Picture Screenshot() { return Picture(player_->Screenshot()); }
  /// Runs frames until `work` has ended on a worker.
  void RunOnWorker(const std::function<void()>& work) {
    bool done = false;
    JThread([&] {
      EXPECT_NO_THROW(work());
      done = true;
    }).Start();
    StepUntil([&] { return done; });
  }
};
