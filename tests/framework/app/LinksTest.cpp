#include <gtest/gtest.h>

#include "framework/app/Links.h"

TEST(LinksTest, CarryTheLanguageAndOpenStoresOnTheWeb) {
  const Links::Settings settings{"https://site/", true, "jp.nuvra.game", 25, "ja-JP"};
  const std::string store = "https://store.invalid/store/apps/details?id=";
  struct Case {
    std::string link, address;
  };
  for (const auto& [link, address] : {
           Case{"https://a/b", "https://a/b?_lh=ja-JP"},
           {"https://a/b?c=1#d", "https://a/b?c=1&_lh=ja-JP#d"},
           {"https://site/", store + "jp.nuvra.game&_lh=ja-JP"},
           {"market://details?id=jp.other", store + "jp.other&referrer=utm_source%3Dappli%26utm_medium%3Dhouse_ad%26"
                                                    "utm_campaign%3Dgm25"},
       }) {
    EXPECT_EQ(Links::Resolve(link, settings), address);
  }
}
