/*
 * Checks how a settings file in the game's folder changes the service addresses at the start, and
 * how mistakes in it are reported. The addresses are static strings shared by the whole program,
 * so the fixture saves them before each test and restores them afterwards, together with the
 * replacements and the HTTPS switch.
 */
#include "engine/system/Files.h"
#include "framework/service/BackgroundRequest.h"
#include "framework/service/HostSettings.h"
#include "framework/service/ServiceTest.h"
#include "support/Server.h"

namespace {

class HostSettingsTest : public ApplicationTest {
 protected:
  HostSettingsTest() {
    using C = Config;
    for (std::string* key :
         {&C::HOST_SERVICE, &C::HOST_COMMON, &C::HOST_NOTIFICATION, &C::HOST_ACCOUNT, &C::HOST_PAYMENT,
          &C::HOST_COIN_LOG, &C::HOST_BACKUP, &C::HOST_TRANSFER, &C::HOST_CLUB_CLOUD}) {
      // The key is the address of the setting itself, so the destructor can write the old value
      // back through it.
      before_[key] = *key;
    }
  }
  ~HostSettingsTest() override {
    for (const auto& [key, value] : before_) *key = value;
    BackgroundRequest::ClearReplacements();
    Http::HTTP_TO_HTTPS.clear();
    Config::HTTPS = false;
  }
  void WriteFile(const std::string& text) { engine::Files::Replace(folder_ / HostSettings::FILE_NAME, ToBytes(text)); }

  std::map<std::string*, std::string> before_;
};

}  // namespace

TEST_F(HostSettingsTest, TheFileNamesTheServers) {
  const Server server([](int socket, const std::string&) { SendOk(socket, "here"); });
  // Comments, blank lines, either line ending, outer blanks and a final slash are dropped.
  WriteFile("# mine\r\n\r\npayment = https://pay.test/shop/  # apart\nservice=" + server.Url() + "\nhttps-name = a b");
  engine::Player player(options_, Factory());
  Config::HTTPS = true;
  EXPECT_EQ(Config::HOST_PAYMENT, "https://pay.test/shop");
  // The file doesn't name this server, so it follows `service`.
  EXPECT_EQ(Config::HOST_COMMON, server.Url(""));
  EXPECT_EQ(Http::GetHttpsUrl("http://a/"), "https://b/");
  // A plain connection to the local server still has to work while HTTPS is on.
  EXPECT_EQ(Http::Connect(Config::HOST_COMMON + "/x", {}, false), ToBytes("here"));
}

TEST_F(HostSettingsTest, AMistakeIsReportedWithItsLine) {
  for (const char* mistake :
       {"common", "commons = https://a.test", "service = https://b.test", "common = a.test", "common = http://a.test",
        "common = http://127.0.0.1@a.test", "common = http://localhost.test", "common = https://",
        "common = https://a.test b", "transfer-folder = ../other", "https-name = a"}) {
    EXPECT_THAT([&] { HostSettings::Apply("service = https://a.test\n\n"s + mistake); },
                testing::ThrowsMessage<IllegalFileException>(HasSubstr("hosts.txt, line 3: ")))
        << mistake;
  }
  // The correct first line wasn't applied either: a text with a mistake changes nothing.
  EXPECT_TRUE(LocalTransport::IsLocal(Config::HOST_SERVICE));

  WriteFile("\nservice");
  // The start goes on in spite of the mistake and tells the player about it.
  engine::Player player(options_, Factory());
  EXPECT_THAT(script_.calls, testing::Contains(HasSubstr("hosts.txt, line 2: ")));
}
