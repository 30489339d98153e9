/*
 * Visits the scenes that Scene::All lists and leaves each again, once per language. Every visit
 * reaches the scene, lets it open, takes a picture and goes out by the scene's own exit. A second
 * suite begins the company in one run and carries it on in another under a language pack, which
 * shows whether texts of the first language have got into the save.
 */
#include <algorithm>

#include "framework/language/Language.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"
#include "game/data/tables/Balance.h"
#include "game/model/company/Player.h"
#include "game/model/people/FriendGameData.h"
#include "game/screens/surfaces/GameView.h"
#include "robot/GameTest.h"
#include "robot/Scene.h"

namespace {

struct Visit {
  // Points into what Scene::All returns, which has to outlive the tests.
  const Scene* scene;
  std::string language;
};

void PrintTo(const Visit& visit, std::ostream* out) { *out << visit.scene->name << " in " << visit.language; }

std::vector<Visit> AllVisits(std::initializer_list<const char*> languages) {
  std::vector<Visit> visits;
  for (const Scene& scene : Scene::All()) {
    for (const char* language : languages) visits.push_back({&scene, language});
  }
  return visits;
}

std::string VisitName(const testing::TestParamInfo<Visit>& info) {
  std::string name = info.param.scene->name + "_" + info.param.language;
  std::ranges::replace(name, '-', '_');
  return name;
}

// In frames; twice the robot's usual patience.
constexpr int LONGEST_ANIMATION = 2 * Robot::USUAL_LIMIT;

/// Nothing can be touched but the whole view, and no mark invites it: only an animation may be so.
bool IsSilent(const Robot& robot) {
  const Ref<MyFormBase> screen = RefCast<MyFormBase>(robot.Top());
  if (!screen || screen->WaitsForPress()) return false;
  // A label may be missing or present but empty; neither invites a touch.
  const auto isLabelled = [](const SoftLabels::Label& label) { return label && !label->empty(); };
  if (isLabelled(screen->GetLeftSoftLabel()) || isLabelled(screen->GetRightSoftLabel())) return false;
  const GameView& view = *GameView::GetInstance();
  const auto isWholeView = [&](const Ref<TouchComponent>& area) {
    return area->id == GameView::ID_CAMERA || view.FillsView(*area);
  };
  // all_of is true for an empty list, so a view without any components has to be ruled out first.
  return !view.GetComponents().empty() && std::ranges::all_of(view.GetComponents(), isWholeView);
}

/// The sheet for translators as it is: English texts in the name of another language.
void ChoosePack() {
  const std::string sheet = Language::MakeLangPackTemplate(false, 251).orgData;
  const Bytes pack = StringEx::GetBytes(StringUtil::Replace(sheet, "en-US", "nl-NL"));
  ASSERT_TRUE(Language::SetLanguagePack("https://example.invalid/nl", pack, true));
  // Makes sure that the pack has really been taken, or the runs that follow would prove nothing
  // about it.
  ASSERT_EQ(Language::GetLanguageCode(), "nl-NL");
}

class SceneTest : public GameTest, public testing::WithParamInterface<Visit> {};

TEST_P(SceneTest, OpensAndIsLeftByTouch) {
  const Scene& scene = *GetParam().scene;
  setup_.language = GetParam().language;
  Play([&](Robot& robot) {
    scene.Reach(robot);
    robot.Step(Scene::OPENING_FRAMES);
    robot.Picture(scene.name);
    // One language is enough to show that the scene doesn't stay silent for good, as the wait may
    // be long.
    if (setup_.language == "ja") robot.WaitUntil([&] { return !IsSilent(robot); }, LONGEST_ANIMATION);
    scene.exit(robot);
  });
}

using PackTest = SceneTest;

// The robot fails on any Japanese that it sees: neither the game nor what the company has saved may bring some.
TEST_P(PackTest, ACompanyBegunInJapaneseGoesOnInAnotherLanguage) {
  const Scene& scene = *GetParam().scene;
  // The second run has only the save to go by, so these two can't be reached in it.
  if (scene.name == "platform-festival" || scene.name == "clock-adjustment") {
    GTEST_SKIP() << "its company is prepared by more than a save holds";
  }
  Play([&](Robot& robot) {
    if (scene.company) {
      robot.Start(scene.company);
      Player& company = robot.Company();
      // What players call themselves and their companies is theirs in any language.
      company.companyName_ = World().save_->strs[AppData::SAVES_NAME] = "Robo\b";
      for (const auto& other : World().friendGameDataList_) other->name_ = other->companyName_ = "Robo";
      if (company.ItemboxIsOverflowing()) company.itemCapacity_ = Balance::ITEM_CAPACITY_MAX;  // or the office asks
      robot.Save();
    }
    // Chosen only after the company has been saved, so that the save still stems from the time
    // before the pack.
    ChoosePack();
  });
  setup_.language = "en";
  Play([&](Robot& robot) {
    // Here the company comes from the save, so the scene's way is walked directly instead of
    // through Reach, which the other suite uses.
    if (scene.company) robot.Continue();
    scene.way(robot);
    robot.Step(Scene::OPENING_FRAMES);
    robot.Picture(scene.name);
    scene.exit(robot);
  });
}

INSTANTIATE_TEST_SUITE_P(All, SceneTest, testing::ValuesIn(AllVisits({"ja", "en"})), VisitName);
// "pack" serves only to name the tests; the body doesn't read the visit's language.
INSTANTIATE_TEST_SUITE_P(Long, PackTest, testing::ValuesIn(AllVisits({"pack"})), VisitName);

}  // namespace
