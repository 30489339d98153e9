/*
 * Shows the online pages: ranks, a recommended game, data transfer, hosts and the account buttons.
 * Scenes set up local values where a page needs them, open the form and wait for a text that tells
 * that the answer has come. The transfer scene has no company maker, since it works from the title
 * screen and returns there. A small form of its own hosts the buttons of the login and ranking
 * forms.
 */
#include "framework/graphics/Graphics.h"
#include "game/online/pages/LineupForm.h"
#include "game/online/pages/LoginForm.h"
#include "game/online/pages/MatchForm.h"
#include "game/online/pages/MigrationForm.h"
#include "game/online/pages/RankForm.h"
#include "game/online/pages/RankingForm.h"
#include "game/screens/AppData.h"
#include "robot/Scene.h"

namespace {

void AwaitPageAnswer(Robot& robot) {
  // The first steps give the page time to begin its request, as the back label of the page before
  // could otherwise end the wait at once. The last ones let the answer be drawn.
  robot.Step(3);
  robot.WaitUntil([&] { return robot.Shows("戻る"); });
  robot.Step(3);
}

void ShowOwnRanks(Robot& robot) {
  AppData& world = *AppData::GetInstance();
  // The score and both ranks are stored before the form is created, so that it finds them from its
  // first frame.
  world.SetHighScore(12'345);
  world.sysSave_->lngs[AppData::SYSSAVEL_WEEK_RANK] = 40;
  world.sysSave_->lngs[AppData::SYSSAVEL_ALL_RANK] = 50;
  robot.Open(New<RankForm>());
  AwaitPageAnswer(robot);
}

void ShowSecondRankPage(Robot& robot) {
  ShowOwnRanks(robot);
  robot.Tap("上位のスコア");
  AwaitPageAnswer(robot);
  robot.Press("down");
  AwaitPageAnswer(robot);
}

void ShowRecommendedGame(Robot& robot) {
  const Ref<LineupData> game = New<LineupData>();
  game->explain_ = "Run a bakery!<br>Bake, sell and grow.";
  // A plain coloured picture made in memory takes the place of one that would have to be loaded.
  game->image_ = Image::CreateImage(64, 60);
  game->image_->Clear(AppData::Rgb(250, 200, 90));
  robot.Open(New<LineupForm>(LineupForm::TYPE_MAIN, LineupManager::Lineups{game}));
  robot.WaitUntil([&] { return robot.Shows("タイトル画面へ"); });
}

void ShowHosts(Robot& robot) {
  robot.Open(New<MatchForm>());
  AwaitPageAnswer(robot);
}

/// No screen of the game draws these buttons.
class AccountButtonsHost : public MyFormBase {
 public:
  AccountButtonsHost() : MyFormBase(99) {}
  std::string GetTypeName() const override { return "AccountButtonsHost"; }
  bool Update() override {
    SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_MODORU);
    // Yields true as long as back is not pressed. Once it is, the form pops itself and the result
    // of Pop() counts.
    return !AppData::IsPushSoftLabel(AppData::SOFT_MODORU) || Pop();
  }
  void Draw(Graphics& g) override {
    LoginForm::DrawButton(g, 90, 100);
    RankingForm::DrawButton(g, 150, 100, 0, "0", RankingForm::PROC_TYPE_OPEN);
  }
  // The ranking button sees the event only if the login button's handler returned true.
  bool OnTouchEvent(const TouchEvent& e) override { return LoginForm::OnTouchEvent(e) && RankingForm::OnTouchEvent(e); }
};

const Scenes PAGE_SCENES{
    {"page-rank-own", Companies::New, ShowOwnRanks},
    {"page-rank-list", Companies::New, ShowSecondRankPage},
    {"page-recommended", Companies::New, ShowRecommendedGame,
     [](Robot& robot) { robot.Tap("タイトル画面へ"), robot.Leave(); }},
    {"page-transfer", nullptr, [](Robot& robot) { robot.GoToTitle(), robot.Open(MigrationForm::CreateMigration()); },
     [](Robot& robot) { robot.Back(), robot.GoToTitle(); }},
    {"page-hosts", Companies::New, ShowHosts},
    {"page-visitor-ranking", Companies::New,
     [](Robot& robot) { ShowHosts(robot), robot.Tap("ランキング"), AwaitPageAnswer(robot); }},
    {"page-account-buttons", Companies::New, [](Robot& robot) { robot.Open(New<AccountButtonsHost>()); }},
    {"page-account-error", Companies::New,
     [](Robot& robot) {
       // No form is opened here; the request itself brings up the message, and the error code in
       // it tells that it has arrived.
       RankingForm::DoProcRanking(RankingForm::PROC_TYPE_OPEN, "0", "0");
       robot.WaitUntil([&] { return robot.Shows("(E202)"); });
     }},
};

}  // namespace
