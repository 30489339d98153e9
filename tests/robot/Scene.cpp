#include "robot/Scene.h"

std::vector<Scene>& Scene::All() {
  static std::vector<Scene> scenes;
  return scenes;
}

void Scene::Reach(Robot& robot) const {
  if (company) robot.Start(company);
  way(robot);
}
