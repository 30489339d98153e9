#include <algorithm>

#include "robot/GameTest.h"
#include "robot/Scene.h"

namespace {

struct Visit {
  const Scene* scene;
  std::string language;
};

void PrintTo(const Visit& visit, std::ostream* out) { *out << visit.scene->name << " in " << visit.language; }

std::vector<Visit> AllVisits() {
  std::vector<Visit> visits;
  for (const Scene& scene : Scene::All()) visits.insert(visits.end(), {{&scene, "ja"}, {&scene, "en"}});
  return visits;
}

std::string VisitName(const testing::TestParamInfo<Visit>& info) {
  std::string name = info.param.scene->name + "_" + info.param.language;
  std::ranges::replace(name, '-', '_');
  return name;
}

class SceneTest : public GameTest, public testing::WithParamInterface<Visit> {};

TEST_P(SceneTest, OpensAndIsLeftByTouch) {
  const Scene& scene = *GetParam().scene;
  setup_.language = GetParam().language;
  Play([&](Robot& robot) {
    scene.Reach(robot);
    robot.Step(15);
    robot.Picture(scene.name);
    scene.exit(robot);
  });
}

INSTANTIATE_TEST_SUITE_P(All, SceneTest, testing::ValuesIn(AllVisits()), VisitName);

}  // namespace
