#include "robot/Scene.h"

#include <algorithm>

#include "base/Exceptions.h"
#include "engine/render/Draw.h"
#include "framework/graphics/text/Balloon.h"

std::vector<Scene>& Scene::All() {
  static std::vector<Scene> scenes;
  return scenes;
}

void Scene::Reach(Robot& robot) const {
  if (company) {
    const bool paints = engine::IsPainting();
    engine::SetPainting(false);  // nobody looks at the way to the office
    robot.Start(company);
    engine::SetPainting(paints);
    if (paints) {
      Balloon::MakeTemplate();  // the one made on the way is blank
      robot.Step(2);            // screens keep the last picture of the office as their backdrop
    }
  }
  way(robot);
}

const Scene& Scene::Named(const std::string& name) {
  const auto scene = std::ranges::find(All(), name, &Scene::name);
  if (scene == All().end()) throw ArgumentException("there is no scene " + name);
  return *scene;
}
