/*
 * Sets the monkey loose on named scenes, either for a number of frames or for a number of kills.
 * Outings turns scene names into test parameters, and the fixture derives the robot's setup from
 * them, so that a failed outing can be repeated by its scene and seed.
 */
#include <algorithm>

#include "robot/GameTest.h"
#include "robot/Monkey.h"

namespace {

struct Outing {
  std::string scene;
  int seed;
  int amount;  // frames or kills
};

void PrintTo(const Outing& outing, std::ostream* out) { *out << outing.scene << ", seed " << outing.seed; }

std::string NameOf(const testing::TestParamInfo<Outing>& info) {
  std::string name = info.param.scene + "_" + std::to_string(info.param.seed);
  // GoogleTest allows only letters, digits and underscores here: "office-sale" with seed 3001
  // becomes "office_sale_3001".
  std::ranges::replace(name, '-', '_');
  return name;
}

std::vector<Outing> Outings(std::initializer_list<const char*> scenes, int amount) {
  std::vector<Outing> outings;
  // The seed is the amount plus the place in the list: for 3000 frames the scenes get 3000, 3001
  // and so on. Reordering a list therefore changes the seeds.
  for (const char* scene : scenes) outings.push_back({scene, amount + static_cast<int>(outings.size()), amount});
  return outings;
}

class MonkeyTest : public GameTest, public testing::WithParamInterface<Outing> {
 protected:
  MonkeyTest() {
    setup_.seed = GetParam().seed;
    // Neighbouring scenes alternate in language, as 3000 is even and gives "en", 3001 is odd and
    // gives "ja".
    setup_.language = setup_.seed % 2 ? "ja" : "en";
    setup_.player.dataFolder = folder_.Path();
    setup_.reportFolder = ReportFolder();
  }
};
// A suite of its own, since its amounts count kills and not frames.
class KillTest : public MonkeyTest {};

TEST_P(MonkeyTest, FindsNothing) {
  EXPECT_TRUE(Monkey::Run(Scene::Named(GetParam().scene), setup_, GetParam().amount));
}

TEST_P(KillTest, LosesNoSave) { EXPECT_TRUE(Monkey::Kill(Scene::Named(GetParam().scene), setup_, GetParam().amount)); }

const std::initializer_list<const char*> FEW = {"office", "office-sale", "office-full", "battle-twelve"};
const std::initializer_list<const char*> MANY = {
    "office",        "office-sale",    "office-full",       "office-planning",    "plan-list",         "battle-twelve",
    "friend-list",   "shop-menu-full", "own-platform-menu", "outsourcing-friend", "meeting-menu-full", "mail-box-full",
    "hiring-street", "president-home", "reinforce-items",   "award-list"};

INSTANTIATE_TEST_SUITE_P(Short, MonkeyTest, testing::ValuesIn(Outings(FEW, 3'000)), NameOf);
INSTANTIATE_TEST_SUITE_P(Long, MonkeyTest, testing::ValuesIn(Outings(MANY, 20'000)), NameOf);
INSTANTIATE_TEST_SUITE_P(Short, KillTest, testing::ValuesIn(Outings({"office-full"}, 5)), NameOf);
INSTANTIATE_TEST_SUITE_P(Long, KillTest, testing::ValuesIn(Outings(MANY, 63)), NameOf);

}  // namespace
