#include <algorithm>

#include "robot/GameTest.h"
#include "robot/Monkey.h"

namespace {

class MonkeyTest : public GameTest, public testing::WithParamInterface<std::string> {};

TEST_P(MonkeyTest, FindsNothing) {
  const auto scene = std::ranges::find(Scene::All(), GetParam(), &Scene::name);
  ASSERT_NE(scene, Scene::All().end());
  setup_.language = "en";
  setup_.player.dataFolder = folder_.Path();
  setup_.reportFolder = ReportFolder();
  EXPECT_TRUE(Monkey::Run(*scene, setup_, 6'000));
}

INSTANTIATE_TEST_SUITE_P(From, MonkeyTest, testing::Values("office", "office-sale", "office-full", "battle-attack"),
                         [](const auto& info) { return std::to_string(info.index); });

}  // namespace
