/*
 * Builds the scenes of developing a game: idea choices, matching reports, command menus,
 * completion, naming and helpers. Most start a fight through DevelopScene and then either drive
 * the battle on or, by OverFightScene, open one popup over it. LeaveDevelopment is their shared
 * way out and looks at the top form to decide how to go. StockForDevelopment fills the idea and
 * helper lists; entries made with Companies::New go without that stock.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/play/develop/DevelopForm.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/Battles.h"
#include "robot/Developing.h"
#include "robot/Scene.h"

namespace {

using DevelopWay = std::function<void(Robot&)>;

/// Has every second idea, some combinations and two calls of most helpers.
void StockForDevelopment(Robot& robot) {
  AppData& world = *AppData::GetInstance();
  const DataManager& tables = *world.dataMan_;
  // The first genre in the list receives all the combinations found below, so the list must not be
  // empty.
  IdeaData* genre = world.GetIdeaList(IdeaData::TYPE_GENRE, false)[0];
  for (IdeaData* idea : tables.ideaData_) {
    // Genres and odd ids are passed over. Idea 12 gets an amount of 1, know-how 12 and a
    // combination; idea 14 gets an amount of 3 and know-how 14 but no combination, as 14 is not a
    // multiple of 4.
    if (idea->type_ == IdeaData::TYPE_GENRE || idea->id_ % 2 != 0) continue;
    // The 1 keeps the amount above zero even for multiples of 12; with even ids it runs from 1 to
    // 11.
    idea->Add(1 + idea->id_ % 12);
    idea->AddKnowHow(idea->id_);
    if (idea->id_ % 4 == 0) genre->FindCombi(idea->id_);
  }
  // Takes the fourth content as the last one used, so there must be at least four.
  world.save_->ints[AppData::SAVEI_LAST_CONTENT] = world.GetIdeaList(IdeaData::TYPE_CONTENT, false)[3]->id_;
  // Ids 4, 9, 14 and so on get none, which leaves gaps among the helpers. The three named further
  // down, 0, 6 and 15, all get two.
  for (HelperData* helper : tables.helperData_) helper->Add(helper->id_ % 5 == 4 ? 0 : 2);
  robot.Company().AddMenu(Player::MENU_HELPER);
  robot.Company().AddMenu(Player::MENU_REAL_MEETING);
  robot.Company().AddCoin(20);
}

void LeaveDevelopment(Robot& robot) {
  // Past the completion banner or at the naming, development has to be played on to the release
  // button. An open idea choice needs a card taken and the show after it hurried along. Any other
  // form goes straight to AbandonBattle, which also ends the first two cases.
  if (robot.TopType() == SubForm::TYPE_GAME_NAME_EDIT || robot.TopType() == SubForm::TYPE_DEVELOP_COMPLETE) {
    ReachReleaseButton(robot);
  } else if (robot.TopType() == SubForm::TYPE_IDEA_SELECT) {
    TakeIdeaCard(robot, 0);
    HurryShow(robot);
  }
  AbandonBattle(robot);
}

/// `way` begins in the fight with the genre.
Scene DevelopScene(std::string name, DevelopWay way, CompanyMaker company = StockForDevelopment) {
  // The form that StartFight returns is dropped here, so a way that needs it asks Battle() for it.
  return {std::move(name), company, [=](Robot& robot) { StartFight(robot), way(robot); }, LeaveDevelopment};
}

Scene OverFightScene(std::string name, std::function<Ref<SubForm>()> make, CompanyMaker company = StockForDevelopment) {
  // `make` runs after the fight has begun, not when the table is built, so a popup may read the
  // current proposal and the battle's staff, as the reports do.
  return DevelopScene(
      std::move(name), [=](Robot& robot) { robot.Open(make()); }, company);
}

// The id serves as the index, which holds only while the rows stand in id order.
HelperData* HelperRow(int id) { return DataManager::GetInstance()->helperData_[id]; }

void ShowSuggestions(Robot& robot) {
  // Only a won step leads to the suggestions, so the fight is won first and the form awaited.
  WinStep(robot);
  robot.SettleUntil(SubForm::TYPE_COMBINATION_PROPOSAL);
  robot.Step(20);
}

/// The report of a matching grade, from its first frame.
Scene ReportScene(std::string name, int grade) {
  return OverFightScene(std::move(name), [grade] {
    Proposal& project = *AppData::GetInstance()->proposal_;
    // The score must be written before the report is created. Grades 0, 4 and 6 give scores of 0,
    // 80 and 120.
    project.combinationScores_[0] = 20 * grade;
    return SubForm::CreateCombinationReport(project.GetIdea(IdeaData::TYPE_CONTENT)->id_,
                                            project.GetIdea(IdeaData::TYPE_GENRE)->id_, Battle().GetStaffsVector(),
                                            {4, 18, 120, 7, 33});
  });
}

// Passes 12 to OpenCompletion, as "develop-result" does; "develop-result-no-bugs" passes 0 to show
// the other case.
void ShowCompletionBanner(Robot& robot) { OpenCompletion(robot, 12), robot.Step(10); }

void ShowNaming(Robot& robot) {
  ShowCompletionBanner(robot);
  // Adds to the ten frames of the banner, so the tap comes twenty frames after the completion
  // opened.
  robot.Step(10);
  robot.TapAnywhere();
  robot.SettleUntil(SubForm::TYPE_GAME_NAME_EDIT);
}

// Rows of helperData_, to be passed to HelperRow.
constexpr int BOSS_HELPER = 0, COIN_HELPER = 15, MONEY_HELPER = 6;

// The last three entries open their form without a fight, so they do not use LeaveDevelopment and
// keep the default way out.
const Scenes DEVELOP_SCENES{
    DevelopScene("develop-suggestions", ShowSuggestions),
    DevelopScene("develop-ask-content",
                 [](Robot& robot) { ShowSuggestions(robot), robot.Step(15), robot.TapAnywhere(); }),
    DevelopScene("develop-first-contents", OpenIdeaChoice, Companies::New),
    DevelopScene(
        "develop-meeting-card", [](Robot& robot) { OpenIdeaChoice(robot), robot.Press("left"); }, Companies::New),
    DevelopScene("develop-contents", [](Robot& robot) { OpenIdeaChoice(robot), robot.Press("right"); }),
    DevelopScene("develop-methods",
                 [](Robot& robot) { ReachStep(robot, DevelopForm::STEP_CONTENT), OpenIdeaChoice(robot); }),
    ReportScene("develop-report-poor", 0),
    ReportScene("develop-report-good", 4),
    ReportScene("develop-report-masterpiece", 6),

    OverFightScene("develop-commands", [] { return SubForm::CreateDevelopCommandMenu(false); }),
    OverFightScene(
        "develop-commands-locked", [] { return SubForm::CreateDevelopCommandMenu(false); }, Companies::New),
    OverFightScene("develop-commands-debug", [] { return SubForm::CreateDevelopCommandMenu(true); }),
    OverFightScene("develop-deadline", [] { return SubForm::CreateTimeout(false); }),
    DevelopScene("develop-bugs-remain",
                 [](Robot& robot) {
                   // The banner is opened directly with its text, which says that bugs remain and
                   // debugging follows, so no step has to be won for it.
                   robot.Open(
                       SubForm::CreateDevelopStepComplete(MyFormBase::LT("バグがあるのでデバッグします"), false));
                   robot.Step(10);
                 }),

    DevelopScene("develop-done", ShowCompletionBanner),
    DevelopScene("develop-name", ShowNaming),
    DevelopScene("develop-result", [](Robot& robot) { OpenCompletion(robot, 12), ReachReleaseButton(robot); }),
    DevelopScene("develop-result-no-bugs", [](Robot& robot) { OpenCompletion(robot, 0), ReachReleaseButton(robot); }),

    OverFightScene("helper-list", [] { return SubForm::CreateSubForm(SubForm::TYPE_HELPER_SELECT); }),
    OverFightScene(
        "helper-list-empty", [] { return SubForm::CreateSubForm(SubForm::TYPE_HELPER_SELECT); }, Companies::New),
    OverFightScene("helper-ask", [] { return SubForm::CreateHelperUseDialog(HelperRow(COIN_HELPER)); }),
    OverFightScene("helper-ask-boss", [] { return SubForm::CreateHelperUseDialog(HelperRow(BOSS_HELPER)); }),
    OverFightScene("helper-show", [] { return SubForm::CreateHelperExe(HelperRow(COIN_HELPER)); }),
    OverFightScene("helper-show-boss", [] { return SubForm::CreateHelperExe(HelperRow(BOSS_HELPER)); }),
    {"helper-won", Companies::New, [](Robot& robot) { robot.Open(SubForm::CreateGetHelper(HelperRow(MONEY_HELPER))); }},
    {"helper-won-boss", Companies::New,
     [](Robot& robot) { robot.Open(SubForm::CreateGetHelper(HelperRow(BOSS_HELPER))); }},
    {"helper-explained", StockForDevelopment,
     [](Robot& robot) { robot.Open(SubForm::CreateHelperExplain(HelperRow(MONEY_HELPER))); }},
};

}  // namespace
