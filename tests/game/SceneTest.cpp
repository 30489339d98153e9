#include <algorithm>

#include "game/screens/surfaces/GameView.h"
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

/// Clicks on the entry under the cursor, if there is one that a finger would have to tap twice.
bool ClickHighlighted(Robot& robot) {
  const Ref<MyFormBase> screen = RefCast<MyFormBase>(robot.Top());
  const GameView& view = *GameView::GetInstance();
  const std::vector<Ref<TouchComponent>> areas = view.GetComponents();
  robot.UseMouse();
  for (const Ref<TouchComponent>& area : areas) {
    if (!screen || !area->Check(TouchOption::FLAG_MARKER) || !screen->IsHighlighted(area->value)) continue;
    if (!robot.TryTap(area->id, area->value)) continue;
    // A click that acts presses a key, which ends the marking.
    EXPECT_FALSE(view.CheckMarker(area->id, area->value)) << "the click has only drawn a ring";
    return true;
  }
  return false;
}

class SceneTest : public GameTest, public testing::WithParamInterface<Visit> {};

TEST_P(SceneTest, OpensAndIsLeftByTouchOrObeysTheFirstClick) {
  const Scene& scene = *GetParam().scene;
  setup_.language = GetParam().language;
  Play([&](Robot& robot) {
    scene.Reach(robot);
    robot.Step(15);
    robot.Picture(scene.name);
    if (setup_.language == "ja" || !ClickHighlighted(robot)) scene.exit(robot);
  });
}

INSTANTIATE_TEST_SUITE_P(All, SceneTest, testing::ValuesIn(AllVisits()), VisitName);

}  // namespace
