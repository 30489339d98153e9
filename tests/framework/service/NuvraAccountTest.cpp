/*
 * Checks that the account key is made once and stored right away, and that a login through the
 * browser ends with the account's id.
 */
#include "engine/system/Files.h"
#include "framework/service/NuvraAccount.h"
#include "framework/service/ServiceTest.h"

using NuvraAccountTest = ServiceTest;

TEST_F(NuvraAccountTest, TheKeyIsOnDiskAtOnce) {
  const std::string key = NuvraAccount::Key();
  EXPECT_THAT(key, testing::MatchesRegex("[0-9a-f]{12}"));
  EXPECT_EQ(NuvraAccount::Key(), key);
  std::string disk;
  // Reads every file, so the test needn't know which one holds the key.
  for (const std::string& file : engine::Files::List(folder_.Path()))
    disk += ToText(*engine::Files::Read(folder_ / file));
  EXPECT_THAT(disk, HasSubstr(key));
}

TEST_F(NuvraAccountTest, ThePlayerLogsInInTheBrowser) {
  // The login waits for the player while frames go on, so it is refused here and works from a
  // worker.
  EXPECT_THROW(NuvraAccount::OpenLoginPage(), InvalidOperationException);
  answers_["getEncKeyOpenSSL.php"] = {ScriptedService::DROPPED, "T"};
  RunWorker([] { EXPECT_THAT(NuvraAccount::OpenLoginPage, testing::ThrowsMessage<Exception>(HasSubstr("\n(E101)"))); });

  answers_["getUsrObjId.php"] = {"account"};
  // %54 is the "T" that the service answered, percent-encoded.
  const std::string page = Config::NUMB_SERVER + "html/login.html?keyword1=%54&keyword2=" + NuvraAccount::Key();
  script_.plans["open " + page + "&_lh=ja-JP"] = [&] {
    // The next update resumes the application, as if the player came back from the browser. It
    // removes itself, so this happens once.
    script_.plans["update"] = [&] {
      script_.plans.erase("update");
      IApplication::GetCurrentApp().HostPause(false);
    };
  };
  RunWorker([] { EXPECT_TRUE(NuvraAccount::OpenLoginPage()); });
  EXPECT_EQ(Last().body, "keyword1=" + NuvraAccount::Key());
  EXPECT_EQ(NuvraAccount::UserObjectId(), "account");
}
