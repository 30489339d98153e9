/*
 * Serves a fixed table of banners in two steps. The list gives the client the picture names with
 * the texts in the request's language, and the client then asks for a picture by one of those
 * names. Nothing is stored between the two, so both must work from the same table.
 */
#include "localservice/scripts/News.h"

#include <algorithm>

#include "engine/system/PackagedData.h"
#include "framework/runtime/text/StringUtil.h"
#include "localservice/Wire.h"

namespace localservice {
namespace {

struct NewsText {
  std::string_view caption, introduction;
};

struct NewsItem {
  std::string_view picture;  // of the set "banner"
  NewsText japanese, english;
};

// The order here is the order of the list, and the background has to stay last. The texts are
// joined as they are, so none may contain "#" or "|".
constexpr NewsItem NEWS_ITEMS[] = {
    {"news_1.png",
     {"ギフトで階をふやそう!",
      "3階から上には、ギフトがいります。<br>ランク10、20、30のあとに<br>1つずつ届きます。"},
     {"Gifts build new floors!",
      "After rank 10, another studio<br>sends us a gift. It's good for<br>a third floor!"}},
    {"news_2.png",
     {"ほかの会社に外注しよう!",
      "アイデアのカケラは、庭の右はしの<br>屋台へ。よその会社に渡すと<br>お礼が届きます。"},
     {"Ask other studios for help!",
      "Take idea pieces to the stall at<br>the garden's right end. Other<br>studios send something back."}},
    {"news_3.png",
     {"会社ランキング開催中!",
      "10作ごとに、プレイポイントで<br>順位をきそえます。登録すると<br>会議ポイントがもらえます。"},
     {"Climb the company ranking!",
      "Every tenth game, we may join<br>the ranking. Just joining earns<br>meeting points."}},
    {"news_4.png",
     {"自社プラットフォームを作ろう!", "ランク12から作れます。<br>内容のいくつかは、アイデアの<br>カケラにかくれています。"},
     {"Build your own platform!", "We can start at rank 12. Some<br>of its features hide in idea<br>pieces."}},
    {"news_back.png", {}, {}},
};

}  // namespace

std::string News::List(Call& call) {
  Array<std::string> entries;
  for (const NewsItem& item : NEWS_ITEMS) {
    const NewsText& text = call.request.IsJapanese() ? item.japanese : item.english;
    // The empty last part leaves the address blank but keeps its "#".
    entries.push_back(StringUtil::Join("#", item.picture, text.introduction, text.caption, ""));
  }
  return StringUtil::Join("|", entries);
}

std::string News::Picture(Call& call) {
  const std::string name = call.request.Text("img");
  // The name comes from the request, so it must match a table entry before it becomes part of a
  // path.
  if (std::ranges::count(NEWS_ITEMS, name, &NewsItem::picture) == 0) throw NotFound(name);
  const std::optional<Bytes> picture = engine::PackagedData::Load("banner/" + name);
  if (!picture) throw NotFound(name);
  return AsText(*picture);
}

}  // namespace localservice
