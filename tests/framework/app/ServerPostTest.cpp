#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <future>
#include <thread>

#include "framework/app/ApplicationTest.h"
#include "framework/app/ServerPost.h"

using engine::Player;
using testing::HasSubstr;

namespace {

/// Takes one request on this machine and answers when it is told to.
class OneAnswerServer {
 public:
  OneAnswerServer() : listener_(socket(AF_INET, SOCK_STREAM, 0)) {
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof address;
    bind(listener_, reinterpret_cast<sockaddr*>(&address), size);
    listen(listener_, 1);
    getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
    port_ = ntohs(address.sin_port);
    thread_ = std::thread([this] { Serve(); });
  }
  ~OneAnswerServer() {
    shutdown(listener_, SHUT_RDWR);  // ends a wait for a request that never came
    thread_.join();
    close(listener_);
  }

  std::string Url() const { return "http://127.0.0.1:" + std::to_string(port_) + "/login"; }
  void Answer(const std::string& body) { body_.set_value(body); }
  std::string Request() { return request_; }

 private:
  void Serve() {
    const int connection = accept(listener_, nullptr, nullptr);
    if (connection < 0) return;
    char buffer[4096];
    while (request_.find("keyword2") == request_.npos) {
      const ssize_t count = read(connection, buffer, sizeof buffer);
      if (count <= 0) break;
      request_.append(buffer, static_cast<std::size_t>(count));
    }
    const std::string body = body_.get_future().get();
    const std::string answer = "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
    send(connection, answer.data(), answer.size(), MSG_NOSIGNAL);
    close(connection);
  }

  int listener_, port_ = 0;
  std::string request_;
  std::promise<std::string> body_;
  std::thread thread_;
};

engine::Routine Post(std::string url, bool& finished) {
  const std::vector<std::string> keys = {"name", "合い言葉"};
  co_await ServerPost::DoProcOnSrv(url, keys);
  finished = true;
}

}  // namespace

using ServerPostTest = ApplicationTest;

TEST_F(ServerPostTest, AnAnswerThatComesTooLateIsNoAnswer) {
  Player player(options_, Factory());
  OneAnswerServer prompt, silent;
  bool finished = false;
  player.StartRoutine(Post(prompt.Url(), finished));
  player.Step();
  prompt.Answer("x");
  for (int frame = 0; frame < 150 && !finished; ++frame) {
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
    player.Step();
  }
  EXPECT_EQ(ServerPost::GetRetOfSrvProc(), "x");
  EXPECT_THAT(prompt.Request(), HasSubstr("keyword1=name&keyword2=%E5%90%88"));

  finished = false;
  player.StartRoutine(Post(silent.Url(), finished));
  for (int frame = 0; frame < 199; ++frame) player.Step();
  EXPECT_FALSE(finished);
  for (int frame = 0; frame < 3; ++frame) player.Step();
  EXPECT_TRUE(finished);
  EXPECT_EQ(ServerPost::GetRetOfSrvProc(), "");
  silent.Answer("late");
  std::this_thread::sleep_for(std::chrono::milliseconds(20));
  player.Step();
  EXPECT_EQ(ServerPost::GetRetOfSrvProc(), "");
}
