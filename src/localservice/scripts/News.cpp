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

constexpr NewsItem NEWS_ITEMS[] = {
    {"news_1.png",
     {"ギフトで階をふやそう!",
      "ギフトはランク10、20、30になって<br>ゲームを2回開くと届きます。<br>ランク15で1つ贈れて、お返しも。"},
     {"Gifts build new floors!",
      "Ranks 10, 20 and 30 bring one<br>after two starts. At rank 15 we<br>may give one, and get another."}},
    {"news_2.png",
     {"ほかの会社に外注しよう!",
      "アイデアのカケラを、庭の右はしの<br>屋台であずけるとおみやげつき。<br>フレンドなら、大盛りです。"},
     {"Ask other companies for help!",
      "Idea pieces bring rewards. Their<br>stall is at the garden's right<br>end. Friends bring even more."}},
    {"news_3.png",
     {"会社ランキング開催中!",
      "10作ごとに、プレイポイントで<br>順位をきそえます。登録すると<br>会議ポイントがもらえます。"},
     {"Climb the company ranking!",
      "After every tenth game we can<br>enter our ranking points. That<br>brings meeting points."}},
    {"news_4.png",
     {"自社プラットフォームを作ろう!", "ランク12から作れます。<br>内容は、カケラを外注すると<br>見つかります。"},
     {"Build your own platform!", "It opens at rank 12. Outsource<br>idea pieces to find features."}},
    {"news_back.png", {}, {}},
};

}  // namespace

std::string News::List(Call& call) {
  Array<std::string> entries;
  for (const NewsItem& item : NEWS_ITEMS) {
    const NewsText& text = call.request.IsJapanese() ? item.japanese : item.english;
    entries.push_back(StringUtil::Join("#", item.picture, text.introduction, text.caption, ""));
  }
  return StringUtil::Join("|", entries);
}

std::string News::Picture(Call& call) {
  const std::string name = call.request.Text("img");
  if (std::ranges::count(NEWS_ITEMS, name, &NewsItem::picture) == 0) throw NotFound(name);
  const std::optional<Bytes> picture = engine::PackagedData::Load("banner/" + name);
  if (!picture) throw NotFound(name);
  return AsText(*picture);
}

}  // namespace localservice
