#pragma once

#include <functional>
#include <initializer_list>
#include <string>
#include <vector>

#include "robot/Companies.h"
#include "robot/Robot.h"

/// A name, a company and the way from its office to a screen. `visit` plays a scene, and a test plays all of them in
/// both languages and leaves each by touch.
struct Scene {
  /// How long the screen that a way has reached may take to open.
  static constexpr int OPENING_FRAMES = 15;

  std::string name;
  CompanyMaker company;  // null: the way begins at the launch
  std::function<void(Robot&)> way;
  std::function<void(Robot&)> exit = &Robot::Leave;

  void Reach(Robot& robot) const;
  static std::vector<Scene>& All();
  /// Throws when there is none.
  static const Scene& Named(const std::string& name);
};

/// Each file of scenes/ has one of these, for one family of screens.
struct Scenes {
  Scenes(std::initializer_list<Scene> scenes) { Scene::All().insert(Scene::All().end(), scenes); }
};
