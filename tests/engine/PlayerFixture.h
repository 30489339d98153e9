/*
 * Gives player tests a data folder of their own, headless options, and applications that report to
 * the fixture.
 */
#pragma once

#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <vector>

#include "engine/Player.h"
#include "engine/system/Files.h"
#include "support/RecordingApplication.h"
#include "support/TestFolder.h"

/// A headless player for an application that writes down its calls.
class PlayerFixture : public testing::Test {
 protected:
  PlayerFixture() {
    options_.headless = true;
    options_.dataFolder = folder_.Path();
  }

  engine::ApplicationFactory Factory() {
    // The application works on the fixture's own lists, so a test can change its plans while the
    // player runs.
    return [this] { return std::make_unique<RecordingApplication>(calls_, plans_); };
  }

  int RunScript(const std::string& script) {
    options_.script = folder_ / "script";
    engine::Files::Replace(options_.script, {reinterpret_cast<const std::uint8_t*>(script.data()), script.size()});
    // The player is a temporary: when this returns, calls_ also holds the application's end.
    return engine::Player(options_, Factory()).Run();
  }

  const TestFolder folder_;
  engine::PlayerOptions options_;
  std::vector<std::string> calls_;
  RecordingApplication::Plans plans_;
};
