/*
 * Checks a post to a real local server whose answer the test releases when it likes. A routine
 * waits for the answer while the player steps, first with a prompt server and then with one that
 * stays silent until the routine has given up. The late answer must not change the stored result.
 */
#include <future>
#include <thread>

#include "framework/app/ApplicationTest.h"
#include "support/Server.h"

using engine::Player;
using testing::HasSubstr;

namespace {

/// Answers when it is told to.
class PatientServer {
 public:
  std::string Url() const { return server_.Url("/login"); }
  void Answer(const std::string& body) { body_.set_value(body); }
  std::string Request() const { return request_; }

 private:
  std::string request_;
  std::promise<std::string> body_;
  // The handler uses the two members above, so the server is declared last: it starts after them
  // and is destroyed before them.
  const Server server_{[this](int socket, const std::string& request) {
    request_ = request;
    // Holds the connection open until the test answers. A promise gives out its future once, so
    // each server can serve a single request.
    SendOk(socket, body_.get_future().get());
  }};
};

// The address is taken by value because the routine outlives the call. The flag is a reference and
// has to live as long as the routine.
engine::Routine Post(std::string url, bool& finished) {
  const std::vector<std::string> keys = {"name", "合い言葉"};
  co_await IApplication::DoProcOnSrv(url, keys);
  finished = true;
}

}  // namespace

using ServerPostTest = ApplicationTest;

TEST_F(ServerPostTest, AnAnswerThatComesTooLateIsNoAnswer) {
  Player player(options_, Factory());
  PatientServer prompt, silent;
  bool finished = false;
  player.StartRoutine(Post(prompt.Url(), finished));
  player.Step();
  prompt.Answer("x");
  for (int frame = 0; frame < 150 && !finished; ++frame) {
    // The answer travels in real time, so frames alone could run out before it arrives.
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
    player.Step();
  }
  EXPECT_EQ(IApplication::GetRetOfSrvProc(), "x");
  // The keys are numbered from 1 and sent as percent-encoded UTF-8.
  EXPECT_THAT(prompt.Request(), HasSubstr("keyword1=name&keyword2=%E5%90%88"));

  finished = false;
  player.StartRoutine(Post(silent.Url(), finished));
  // The limit lies at about 200 frames and is counted in steps, as this loop doesn't sleep.
  for (int frame = 0; frame < 199; ++frame) player.Step();
  EXPECT_FALSE(finished);
  for (int frame = 0; frame < 4; ++frame) player.Step();
  EXPECT_TRUE(finished);
  EXPECT_EQ(IApplication::GetRetOfSrvProc(), "");
  // Also releases the handler, which is still waiting for its body.
  silent.Answer("late");
  std::this_thread::sleep_for(std::chrono::milliseconds(20));
  player.Step();
  EXPECT_EQ(IApplication::GetRetOfSrvProc(), "");
}
