/*
 * Checks which addresses the login, ranking and lobby code opens and what it posts on the way.
 * AccountServer answers three account scripts itself and hands other requests to the transport it
 * replaced, while Browser collects the opened addresses. The addresses are built from tokens
 * fetched one by one, so a refused token has to stop the step with its own code before a page
 * opens. The tests steer the next replies by changing account and refusedKind between steps.
 */
#include <gmock/gmock.h>

#include "framework/runtime/Config.h"
#include "framework/runtime/text/URLEncoder.h"
#include "framework/service/LocalTransport.h"
#include "game/online/Browser.h"
#include "game/online/pages/LoginForm.h"
#include "game/online/pages/MyLobi.h"
#include "game/online/pages/RankingForm.h"
#include "game/screens/AppData.h"
#include "game/screens/ProbeForm.h"
#include "game/screens/surfaces/GameView.h"
#include "game/store/service/NuvraService.h"
#include "robot/GameTest.h"

namespace {

using testing::ElementsAre;
using testing::StartsWith;

/// The token of a value is "t/" and the kind of the value.
class AccountServer : public LocalTransport {
 public:
  // Install gives back the transport that was active before; it is kept in real_, so requests for
  // other scripts still find their answers.
  static Ref<AccountServer> Install() {
    const Ref<AccountServer> server = New<AccountServer>();
    server->real_ = LocalTransport::Install(server);
    return server;
  }

  Reply Handle(std::string_view method, const std::string& url, const Bytes& body) override {
    const std::string form(body.begin(), body.end());
    const auto reply = [](const std::string& text) { return Reply{.body = Bytes(text.begin(), text.end())}; };
    if (url.ends_with("getUsrObjId.php")) return reply(account);
    if (url.ends_with("accessRankData.php")) return scores.push_back(form), reply("done");
    if (!url.ends_with("getEncKeyOpenSSL.php")) return real_->Handle(method, url, body);
    // The last character of the posted form is the kind of the value: a form ending in 4 gets t/4,
    // or an empty answer while refusedKind is '4'. The form must not be empty, since back() needs
    // a character.
    return reply(form.back() == refusedKind ? "" : std::string("t/") + form.back());
  }

  // The token as it stands in an address, where the slash is escaped: kind 0 gives t%2F0.
  static std::string Token(char kind) { return URLEncoder::Encode(std::string("t/") + kind); }

  std::string account;
  char refusedKind = 0;
  std::vector<std::string> scores;

 private:
  Ref<LocalTransport> real_;
};

struct AccountButtons : ProbeForm {
  void Draw(Graphics& g) override {
    LoginForm::DrawButton(g, 90, 100);
    RankingForm::DrawButton(g, 150, 100, 3, "1,234,567", RankingForm::PROC_TYPE_SET_OPEN);
  }
  // RankingForm sees a touch only when LoginForm returns true for it.
  bool OnTouchEvent(const TouchEvent& e) override { return LoginForm::OnTouchEvent(e) && RankingForm::OnTouchEvent(e); }
};

/// What is opened within the next two seconds.
std::vector<std::string> TakePages(Robot& robot, std::vector<std::string>& pages) {
  robot.Step(40);
  // The list is emptied as it is handed over, so pages of an earlier tap cannot count for the next
  // one.
  return std::exchange(pages, {});
}

TEST_F(GameTest, TheAccountButtonsOpenThePagesThatFitTheLink) {
  Play([](Robot& robot) {
    robot.Start();
    auto& pages = Browser::Install();
    const auto server = AccountServer::Install();
    const auto token = AccountServer::Token;
    robot.Open(New<AccountButtons>());
    const std::string device = "&keyword2=" + LoginForm::GetKey();
    const std::string login =
        Config::NUMB_SERVER + "html/login.html?keyword1=" + token('0') + device + "&keyword3=" + token('4');
    // The address ends at keyword2 because its value depends on the link: empty without an
    // account, the token of kind 3 with one.
    const std::string ranking = Config::NUVRA_ACOUNT_SERVER + "ranking.php?keyword1=" + token('1') + "&keyword2=";

    robot.Tap(GameView::ID_DLGSEL, LoginForm::BUTTON_VALUE);
    EXPECT_THAT(TakePages(robot, pages), ElementsAre(StartsWith(login)));
    robot.Tap(GameView::ID_DLGSEL, RankingForm::BUTTON_VALUE);
    EXPECT_THAT(TakePages(robot, pages), ElementsAre(StartsWith(ranking + "&keyword3=3")));
    // Without an account the ranking page still opens, but no score is posted.
    EXPECT_TRUE(server->scores.empty());

    server->account = "me";
    robot.Tap(GameView::ID_DLGSEL, LoginForm::BUTTON_VALUE);
    EXPECT_THAT(TakePages(robot, pages),
                ElementsAre(StartsWith(Config::NUVRA_ACOUNT_SERVER + "mypage.php?keyword=" + token('3') +
                                       "&keyword1=" + token('0') + device + "&keyword3=" + token('4'))));
    // Registration and page run side by side, and each gets the answers to its own posts.
    robot.Tap(GameView::ID_DLGSEL, RankingForm::BUTTON_VALUE);
    EXPECT_THAT(TakePages(robot, pages), ElementsAre(StartsWith(ranking + token('3') + "&keyword3=3")));
    // The score loses its commas on the way: 1,234,567 is posted as 1234567, next to the list
    // number 3 of the button.
    EXPECT_THAT(server->scores, ElementsAre("keyword1=t%2F2&keyword2=t%2F3&keyword3=3&keyword4=1234567"));

    server->account = "";
    // The long hold sets the button off twice, and with the account gone both openings lead to the
    // login page again.
    robot.Hold(GameView::ID_DLGSEL, LoginForm::BUTTON_VALUE, 110);
    EXPECT_THAT(TakePages(robot, pages), ElementsAre(StartsWith(login), StartsWith(login)));
    EXPECT_FALSE(LoginForm::IsLogined());
  });
}

TEST_F(GameTest, AnAccountStepWithoutAnswerEndsWithItsCode) {
  Play([](Robot& robot) {
    robot.Start();
    auto& pages = Browser::Install();
    const auto server = AccountServer::Install();
    server->account = "me";
    // The account has to be known before the cases start, because the token of kind 3 is put into
    // ranking addresses only for a linked player.
    engine::Player::Get().StartRoutine(LoginForm::GetUsrObjIdFromSrv("key"));
    robot.WaitUntil(LoginForm::IsLogined);

    const auto rankPage = [] { return RankingForm::OpenRankPage("0", "1"); };
    const auto view = [] { return RankingForm::SetAndViewRankData("5", "0", "1"); };
    // Each row refuses one token and names the code that must appear. The code depends on the step
    // as well as on the kind: a refused 0 gives E101 for the login page but E102 for the friend
    // search.
    const struct {
      std::function<engine::Routine()> routine;
      char refusedKind;
      const char* code;
    } cases[] = {{LoginForm::OpenLoginPage, '0', "(E101)"},
                 {LoginForm::OpenLoginPage, '4', "(E121)"},
                 {LoginForm::OpenFriendSearch, '0', "(E102)"},
                 {LoginForm::OpenMyPage, '3', "(E111)"},
                 {LoginForm::OpenMyPage, '4', "(E122)"},
                 {rankPage, '1', "(E202)"},
                 {rankPage, '3', "(E212)"},
                 {RankingForm::OpenAllRankPage, '3', "(E213)"},
                 {view, '2', "(E201)"},
                 {view, '3', "(E211)"},
                 {view, '4', "(E222)"}};
    for (const auto& [routine, refusedKind, code] : cases) {
      server->refusedKind = refusedKind;
      engine::Player::Get().StartRoutine(routine());
      // The init capture gives the lambda its own pointer, since plain capture of a structured
      // binding is not allowed before C++20.
      robot.WaitUntil([&, code = code] { return robot.Shows(code); }, 100);
      // The message is closed before the next case, so each step starts without the last one's
      // text on the screen.
      robot.Leave();
    }
    EXPECT_TRUE(pages.empty());

    server->refusedKind = 0;
    for (const std::size_t views : {1, 0}) {  // the last registration is kept until it was shown
      // The first call opens the page still owed from the cases above, and the second finds
      // nothing left to show.
      RankingForm::DoProcRanking(RankingForm::PROC_TYPE_SET_VIEW, "0", "0");
      EXPECT_EQ(TakePages(robot, pages).size(), views);
    }

    // Posts of the cases above are dropped, so the single entry expected at the end belongs to the
    // ranking opened through MyLobi.
    server->scores.clear();
    AppData::GetInstance()->SetHighScore(42);
    MyLobi::CHAT_URL[MyLobi::CHAT_NUMBER_FAQ] = "https://chat.example/faq";
    MyLobi::GetInstance()->Open(MyLobi::TYPE_CHAT, MyLobi::CHAT_NUMBER_FAQ);
    // The 9 does not reach the post, which carries list 0 and the stored high score of 42.
    MyLobi::GetInstance()->Open(MyLobi::TYPE_RANKING, 9);
    EXPECT_THAT(TakePages(robot, pages), ElementsAre(StartsWith("https://chat.example/faq"),
                                                     StartsWith(Config::NUVRA_ACOUNT_SERVER + "ranking.php")));
    EXPECT_THAT(server->scores, ElementsAre(testing::EndsWith("keyword3=0&keyword4=42")));
  });
}

}  // namespace
