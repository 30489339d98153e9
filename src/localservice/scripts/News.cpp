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
     {"ギフトで階をふやそう!", "ギフトが届くと、5階まで<br>増やせます。ランクを上げるか<br>ギフトを送ると届きます。"},
     {"Gifts build new floors!", "Each gift adds a floor,<br>up to the fifth. Rank up<br>or send one to get one."}},
    {"news_2.png",
     {"ほかの会社に外注しよう!", "外注すると思わぬ発見が!<br>フレンドの会社なら<br>成果もアップします。"},
     {"Ask other companies for help!", "Outsourced jobs bring<br>surprises, and friends<br>bring back even more."}},
    {"news_3.png",
     {"週間ランキング開催中!", "プレイポイントを登録しよう。<br>週間ランキングは<br>毎週月曜に入れかわります。"},
     {"Climb the weekly ranking!", "Enter your play points.<br>The weekly ranking starts<br>afresh every Monday."}},
    {"news_4.png",
     {"自社プラットフォームを作ろう!", "外注で機能を集めて<br>自社のプラットフォームを<br>育てましょう。"},
     {"Build your own platform!", "Outsource to collect<br>features, and grow a<br>platform of your own."}},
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
