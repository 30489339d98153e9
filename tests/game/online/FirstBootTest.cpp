#include <gmock/gmock.h>

#include "framework/service/LocalTransport.h"
#include "localservice/Request.h"
#include "localservice/Wire.h"
#include "robot/GameTest.h"

namespace {

/// Writes down each script that is asked, with the field that tells its requests apart.
class RequestLog : public LocalTransport {
 public:
  Reply Handle(std::string_view method, const std::string& url, const Bytes& body) override {
    localservice::Request request(url, method == "POST" ? std::optional(localservice::AsText(body)) : std::nullopt,
                                  true);
    request.Decode();
    std::string line = request.Script().substr(0, request.Script().find('.'));
    if (line == "login" && request.Has("userid")) line += " with id";
    if (line == "counter") line += " " + request.Text("values");
    if (line == "gamedata") line += " " + request.Text("mode");
    if (line != "getImgData") lines.push_back(line);  // as many as the news have pictures
    return real->Handle(method, url, body);
  }

  std::vector<std::string> lines;
  Ref<LocalTransport> real;
};

}  // namespace

TEST_F(GameTest, TheFirstBootAsksTheServiceInOrder) {
  Play([](Robot& robot) {
    const Ref<RequestLog> log = New<RequestLog>();
    log->real = LocalTransport::Install(log);
    robot.Start();
    const std::vector<std::string> expected = {
        // The request for the news logs in by itself.
        "login", "counter first_boot+1,boot+1", "getCommonNews", "login with id", "appli", "get_market_purchase",
        // The nickname, then the friends
        "regist_friend", "friend_random", "regist_friend", "friend_get", "friend_random",
        // The office: the time, twice for a new company; the first coins, the candidates, the player's own row
        "get_time", "coin", "get_time", "gamedata search", "gamedata get", "gamedata get", "gamedata set"};
    EXPECT_THAT(log->lines, testing::ElementsAreArray(expected));
  });
}
