/*
 * Sends real requests to a local server and checks how answers are read, errors kept, addresses
 * changed, failures retried, waits interrupted and page views queued. Each request takes the next
 * planned answer and is recorded. The client keeps its last error in static state, which the tests
 * read after a failed call. Calls that may open a dialog run on a worker while the test's thread
 * steps the player.
 */
#include <deque>

#include "base/Finally.h"
#include "framework/app/ApplicationTest.h"
#include "framework/io/storage/PlayerPrefs.h"
#include "framework/platform/AnalyticsTracker.h"
#include "framework/service/ServiceTest.h"
#include "support/Server.h"

using engine::Player;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class HttpTest : public ApplicationTest {
 protected:
  // The switch is static; left on, a failure in a later test would bring up the dialog.
  ~HttpTest() override { Http::IsRetryEnable = false; }

  /// Runs frames until a worker has done its work.
  static void RunWorker(Player& player, std::function<void()> work) {
    std::atomic<bool> finished = false;
    JThread([&] {
      // Sets the flag even if `work` throws, or the loop below would never end.
      const Finally end([&] { finished = true; });
      work();
    }).Start();
    while (!finished) player.Step();
  }

  std::deque<std::string> answers_;  // "": the connection breaks
  std::vector<std::string> requests_;
  // Declared after the two containers because its handler uses them: members are destroyed in
  // reverse order, so the server goes first.
  const Server server_{[this](int socket, const std::string& request) {
    requests_.push_back(request);
    if (answers_.empty()) return;
    const std::string answer = answers_.front();
    answers_.pop_front();  // once it is sent, the test goes on and plans the next ones
    if (!answer.empty()) SendOk(socket, answer);
  }};
};

}  // namespace

TEST_F(HttpTest, ReadsAnswersOfTheService) {
  using namespace std::string_literals;
  Player player(options_, Factory());
  // In turn: no content, plain content, two parts each led by its length in four bytes, a part
  // that claims 7 bytes but has 3, and an answer without OK.
  answers_ = {"OK", "OK\nabc", "OK\n\0\0\0\3abc\0\0\0\0"s, "OK\n\0\0\0\7abc"s, "x"};
  EXPECT_EQ(Http::Connect(server_.Url("/a"), {}, true), Bytes());
  EXPECT_EQ(Http::Connect(server_.Url("/a?b=1"), ToBytes("body"), true), ToBytes("abc"));
  EXPECT_THAT(Http::Connect(server_.Url(), {}, true, true), ElementsAre(ToBytes("abc"), Bytes()));
  EXPECT_THROW(Http::Connect(server_.Url(), {}, true, true), IOException) << "a part that ends early";
  EXPECT_THROW(Http::Connect(server_.Url(), {}, true), IOException);
  // Without a body the request is a GET, with one a POST that ends in a closing mark. The time is
  // joined with "?" or "&", depending on whether the address already has a query.
  EXPECT_THAT(requests_[0], testing::ContainsRegex("^GET /a\\?_ts=[0-9]{14} "));
  EXPECT_THAT(requests_[1], testing::ContainsRegex("^POST /a\\?b=1&_ts=[0-9]{14} "));
  EXPECT_THAT(requests_[1], testing::EndsWith("\r\n\r\nbodyNUVR"));
}

TEST_F(HttpTest, TellsWhyTheServiceRefused) {
  Player player(options_, Factory());
  // A number in the second line is the error code and "|" becomes a line break; GetErrorText2
  // keeps the raw answer. The second refusal has no number, so its code is the general HTTP_NG,
  // and its angle brackets turn round so that they can't act as markup.
  answers_ = {"NG\n5\nA|B", "NG\nno <b>score</b>"};
  EXPECT_THROW(Http::Connect(server_.Url("/a"), {}, true), Exception);
  EXPECT_EQ(Http::GetErrorText2(), "NG\n5\nA|B");
  EXPECT_THAT(Http::GetErrorUrl(), HasSubstr("/a?_ts="));
  EXPECT_EQ(Http::PopErrorText(), "A\nB");
  EXPECT_EQ(Http::PopErrorCode(), 5);
  // Taking the code has also reset it.
  EXPECT_EQ(Http::GetErrorCode(), Http::HTTP_OK);

  EXPECT_THROW(Http::Connect(server_.Url(), {}, true), Exception);
  EXPECT_EQ(Http::GetErrorCode(), Http::HTTP_NG);
  EXPECT_EQ(Http::GetErrorText(), "no (b)score(/b)");
}

TEST_F(HttpTest, AWebPageIsNoMessage) {
  Player player(options_, Factory());
  // HTML and a text of 201 characters are both taken for a page from somewhere else. The player
  // gets the usual message, while the raw text stays available.
  for (const std::string& page : {"\n<html>Welcome to our hotel</html>"s, std::string(201, 'x')}) {
    answers_ = {page};
    EXPECT_THROW(Http::Connect(server_.Url(), {}, true), Exception);
    EXPECT_EQ(Http::GetErrorCode(), Http::HTTP_NG);
    EXPECT_THAT(Http::GetErrorText(), HasSubstr("<br>")) << "the usual one";
    EXPECT_EQ(Http::GetErrorText2(), page);
  }
}

TEST_F(HttpTest, SomeAddressesAreChangedOrNotAskedFor) {
  Player player(options_, Factory());
  // This address is refused and the next one gets a fixed answer, both without a request, as the
  // empty list shows.
  EXPECT_THROW(Http::Connect(server_.Url("/a?uid=NULLGWDOCOMO"), {}, true), IOException);
  EXPECT_EQ(Http::GetErrorCode(), Http::HTTP_NG);
  EXPECT_EQ(Http::Connect(server_.Url("/get_score.php"), {}, true), ToBytes("OK\n0,0"));
  EXPECT_THAT(requests_, IsEmpty());

  Config::HTTPS = true;
  Http::HTTP_TO_HTTPS = {{"old.invalid", "new.invalid"}};
  // The replacement also reaches the address inside the query.
  EXPECT_EQ(Http::GetHttpsUrl("http://old.invalid/?to=http://old.invalid"),
            "https://new.invalid/?to=https://new.invalid");
  Config::HTTPS = false;
  Http::HTTP_TO_HTTPS.clear();
}

TEST_F(HttpTest, ThePlayerMayTryAgain) {
  Player player(options_, Factory());
  Http::IsRetryEnable = true;
  answers_ = {"", "OK\nabc"};
  // With 4 the player tries again, so the second planned answer is read. With 8 further down the
  // call gives up and throws, although an answer is waiting.
  device_->answer = 4;
  Bytes answer;
  script_.Take();
  RunWorker(player, [&] { answer = Http::Connect(server_.Url(), {}, true); });
  EXPECT_EQ(answer, ToBytes("abc"));
  EXPECT_THAT(script_.calls, testing::Contains(HasSubstr("dialog 接続確認")).Times(1));

  answers_ = {"", "OK\nabc"};
  device_->answer = 8;
  int code = 0;
  RunWorker(player, [&] {
    EXPECT_THROW(Http::Connect(server_.Url(), {}, true), IOException);
    code = Http::GetErrorCode();
  });
  EXPECT_EQ(code, Http::HTTP_NG);
}

TEST_F(HttpTest, RequestsCanBeInterrupted) {
  Player player(options_, Factory());
  std::atomic<bool> arrived = false;
  // Holds the connection open without an answer: no further byte comes, so recv waits until the
  // client closes its end.
  const Server silent([&](int socket, const std::string&) {
    arrived = true;
    char ignored;
    recv(socket, &ignored, 1, 0);
  });
  std::atomic<bool> interrupted = false;
  JThread([&] {
    EXPECT_THROW(Http::Connect(silent.Url(), {}, false), ThreadInterruptedException);
    interrupted = true;
  }).Start();
  while (!interrupted) {
    player.Step();
    // Interrupts once the request has arrived, and again in each frame until the worker notices,
    // so the test needs no exact moment.
    if (arrived) Http::Interrupt();
  }
}

TEST_F(HttpTest, PageViewsAreSentUntilOneFails) {
  Player player(options_, Factory());
  const auto stored = [] { return PlayerPrefs::GetString("_AnalyticsTracker"); };
  AnalyticsTracker().Setup();
  EXPECT_EQ(stored(), "1") << "nothing is left from an earlier run";

  const std::string first = server_.Url("/1"), second = server_.Url("/2");
  // After the leading 1 there is a line for each page view: its address, its failed attempts and a
  // further number, with tabs between.
  PlayerPrefs::SetString("_AnalyticsTracker", "1" + first + "\t0\t70\n" + second + "\t3\t80");
  answers_ = {"thanks", ""};
  AnalyticsTracker tracker;
  // Asks without waiting, so that frames go on while the thread works.
  const auto finish = [&] {
    while (!JThread::JoinAll(0)) player.Step();
  };
  tracker.Setup();
  finish();
  EXPECT_EQ(requests_.size(), 2u);
  // The first view is gone although its answer had no OK, since any answer will do. The second
  // stays with its attempts raised from 3 to 4.
  EXPECT_EQ(stored(), "1" + second + "\t4\t80");

  answers_ = {"thanks"};
  tracker.DispatchPageView();
  finish();
  EXPECT_EQ(stored(), "1");
  tracker.DispatchPageView();
  // With nothing left to send, no thread is running.
  EXPECT_TRUE(JThread::JoinAll(0));
}
