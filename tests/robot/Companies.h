#pragma once

class Robot;

/// Prepared companies for Robot::Start. Each changes a new company through the model's own operations.
struct Companies {
  /// As the game begins: three people on one floor.
  static void New(Robot&) {}
};
