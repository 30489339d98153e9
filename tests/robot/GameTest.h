#pragma once

#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <functional>

#include "game/screens/AppData.h"
#include "robot/Companies.h"
#include "robot/Robot.h"
#include "support/TestFolder.h"

using namespace std::chrono_literals;

inline AppData& World() { return *AppData::GetInstance(); }

/// A test that plays the game. Each life is a process of its own, which ends like a killed program; all lives of a
/// test share one data folder. Their reports go to robot/TEST/ beside the test program; so do their pictures when the
/// environment has ROBOT_PAINTS.
class GameTest : public testing::Test {
 protected:
  /// What the body changes in the test's variables is lost with its process; its failures fail the test.
  void Play(const std::function<void(Robot&)>& body);
  /// The next life begins so much later than the last one did.
  void Later(std::chrono::seconds time) { setup_.player.startMillis += std::chrono::milliseconds(time).count(); }
  /// The size at which pictures are worth looking at.
  void UseLargeWindow() { setup_.player.width = 720, setup_.player.height = 1280; }

  static std::string ReportFolder(int life = 1);

  const TestFolder folder_;
  Robot::Setup setup_{.paints = std::getenv("ROBOT_PAINTS") != nullptr};

 private:
  [[noreturn]] void Live(const std::function<void(Robot&)>& body);

  int lives_ = 0;
};
