/*
 * Checks how links are rewritten before they are opened, first as plain results of the link
 * functions and then through the canvas down to the scripted device. The last test empties the
 * script's calls, triggers a jump and compares the "open ..." entries that were recorded. Config
 * and the canvas are shared by the whole process, so what a test changes there lasts beyond its
 * own player.
 */
#include "framework/app/ApplicationTest.h"
#include "framework/app/services/Links.h"
#include "framework/service/ServiceRecords.h"

using testing::ElementsAre;
using testing::MatchesRegex;

using LinksTest = ApplicationTest;

TEST_F(LinksTest, CarryTheLanguageAndOpenStoresOnTheWeb) {
  const std::string store = Config::HOST_STORE + "/store/apps/details?id=";
  struct Case {
    std::string link, address;
  };
  // The language goes in front of a fragment and joins an existing query with "&". A market link
  // gets a referrer instead, whose campaign ends in the third argument, here 25.
  for (const auto& [link, address] : {
           Case{"https://a/b", "https://a/b?_lh=ja-JP"},
           {"https://a/b?c=1#d", "https://a/b?c=1&_lh=ja-JP#d"},
           {"market://details?id=jp.other", store + "jp.other&referrer=utm_source%3Dappli%26utm_medium%3Dhouse_ad%26"
                                                    "utm_campaign%3Dgm25"},
       }) {
    EXPECT_EQ(Links::Resolve(link, "ja-JP", 25), address);
  }
}

TEST_F(LinksTest, IosGetsThePageInThePlayersLanguageIfThereIsOne) {
  // The flag prefers the Japanese entry. The first entry has no iOS id, so true finds the third,
  // whose package matches although its case differs. "a.two" has no other language, so false falls
  // back to the Japanese page.
  const Array<GameAppli> apps = {{.Language = "ja", .AndPkg = "a.one"},
                                 {.Language = "en", .AndPkg = "a.one", .IOSId = "1"},
                                 {.Language = "ja", .IOSPkg = "A.One", .IOSId = "2"},
                                 {.Language = "ja", .AndPkg = "a.two", .IOSId = "3"}};
  EXPECT_EQ(Links::FindIosPage("a.one", apps, true), "https://iosstore.invalid/jp/app/id2?mt=8");
  EXPECT_EQ(Links::FindIosPage("a.one", apps, false), "https://iosstore.invalid/app/id1?mt=8");
  EXPECT_EQ(Links::FindIosPage("a.two", apps, false), "https://iosstore.invalid/jp/app/id3?mt=8");
  EXPECT_EQ(Links::FindIosPage("a.three", apps, true), std::nullopt);
}

TEST_F(LinksTest, ReachTheDeviceOrFail) {
  engine::Player player(options_, Factory());
  Canvas& canvas = Canvas::GetInstance();
  // Drops the calls made while starting, so that the comparison below sees the two openings alone.
  script_.Take();
  Config::JUMP_TO_PLAY_STORE = true;
  EXPECT_TRUE(canvas.OpenBrowser(Config::URL_SITE));
  Config::JUMP_TO_PLAY_STORE = false;
  EXPECT_TRUE(canvas.JumpReview());
  EXPECT_THAT(script_.Take(), ElementsAre(MatchesRegex("open .*/store/apps/details.id=[a-z0-9.]+&_lh=ja-JP"),
                                          MatchesRegex("open .*/.gid=[0-9]+&lh=ja&action=write-review&_lh=ja-JP")));

  // The plan throws where the device would open the page, and the canvas must turn that into
  // false.
  script_.plans["open https://a/?_lh=ja-JP"] = [] { throw IOException("no browser"); };
  EXPECT_FALSE(canvas.OpenBrowser("https://a/"));
  // This frame number is static and would carry over into the next player.
  Canvas::lastOpenBrowserFrame_ = -1;
}
