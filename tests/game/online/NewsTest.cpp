/*
 * Checks how the news are fetched, stored and shown. The list and the pictures come from two
 * scripts, whose answers the tests replace to see which entries keep a picture and what reaches
 * the storage. The strip is tried separately, inside a bare host form that passes its updates and
 * drawing on.
 */
#include "engine/render/Pixmap.h"
#include "framework/io/storage/Storage.h"
#include "game/online/TamperedService.h"
#include "game/online/pages/NewsBanner.h"
#include "game/screens/ProbeForm.h"
#include "game/screens/surfaces/GameView.h"
#include "robot/GameTest.h"

namespace {

/// For each entry whether it has a picture.
std::vector<bool> NewsPictures() {
  std::vector<bool> pictures;
  for (const NewsForm::Entry& entry : NewsForm::GetInstance()->GetEntries())
    pictures.push_back(entry.picture != nullptr);
  return pictures;
}

TEST_F(GameTest, TheNewsAreFetchedOnceAndKeptForStartsWithoutThem) {
  // This run fills the storage that the next one falls back on when its list arrives empty.
  Play([](Robot& robot) { robot.GoToTitle(); });
  Play([](Robot& robot) {
    const auto service = TamperedService::Install();
    service->answers["getCommonNews.php"] = "OK\n";
    robot.GoToTitle();
    EXPECT_TRUE(NewsForm::GetInstance()->IsNewsActive());
    EXPECT_EQ(NewsPictures(), std::vector<bool>(5, true));
    EXPECT_EQ(service->requests["getCommonNews.php"], 1);
    EXPECT_EQ(service->requests["getImgData.php"], 0);
  });
}

TEST_F(GameTest, BadNewsEntriesAndPicturesCostOnlyThemselves) {
  Play([](Robot& robot) {
    robot.GoToTitle();
    robot.ExpectFailure("");
    const Bytes page = StringEx::GetBytes("<html>busy</html>");
    const auto stored = [](const char* name) { return Storage::Read(Storage::MEDIA_DATAFOLDER, true, name); };
    // A web page in the place of a stored picture must be noticed, and the picture fetched again.
    Storage::Write(Storage::MEDIA_DATAFOLDER, true, "news/news_2.png", page);

    const auto service = TamperedService::Install();
    // Entries are parted by | and their fields by #. The first has too few fields and the next
    // three have names that are refused, so the one picture request belongs to news_2.png.
    service->answers["getCommonNews.php"] =
        "OK\na.png#x|../b#i#c#|news.bin#i#c#|a&b#i#c#|news_2.png#i#c#|news_back.png###";
    NewsForm::GetInstance()->GetNewsData();
    EXPECT_EQ(NewsPictures(), (std::vector{false, false, false, false, true, true}));
    EXPECT_EQ(service->requests["getImgData.php"], 1);
    EXPECT_NE(stored("news/news_2.png"), page);

    // The answer is no picture, so c.png stays without one and isn't stored, while news_1.png
    // comes from the storage.
    service->answers = {{"getCommonNews.php", "OK\nc.png#i#c#|news_1.png#i#c#"}, {"getImgData.php", "<html>"}};
    NewsForm::GetInstance()->GetNewsData();
    EXPECT_EQ(NewsPictures(), (std::vector{false, true}));
    EXPECT_FALSE(stored("news/c.png"));

    // Small as a file but 16 million pixels when unpacked, so a check of the file's length alone
    // would let it through.
    const Bytes huge = engine::EncodePng(engine::Pixmap(4000, 4000));  // some kB
    service->answers["getImgData.php"] = {huge.begin(), huge.end()};
    NewsForm::GetInstance()->GetNewsData();
    EXPECT_EQ(NewsPictures(), (std::vector{false, true}));

    service->answers["getImgData.php"] = "";
    NewsForm::GetInstance()->GetNewsData();
    EXPECT_FALSE(NewsForm::GetInstance()->IsNewsActive()) << "a picture is nowhere to be had";
  });
}

TEST_F(GameTest, TheNewsStripTurnsByItselfAndByItsEdges) {
  Play([](Robot& robot) {
    const Ref<ProbeForm> host = ProbeForm::Open(robot);
    NewsBanner strip;
    host->onUpdate = [&] { strip.Update(); };
    host->onDraw = [&](Graphics& g) { strip.Draw(g, GameView::GetInstance()->GetGameHeight()); };
    const Array<NewsForm::Entry> news = NewsForm::GetInstance()->GetEntries();
    const auto rests = [&] { return robot.Has(GameView::ID_KEYCLICK, NewsBanner::DEFAULT_KEYS.OpenBrowser); };
    // A caption isn't enough, as it may be in view during a turn; the browser key has to be there
    // too.
    const auto showsOnly = [&](int index) { return rests() && robot.Shows(news[index].caption); };

    robot.WaitUntil([&] { return showsOnly(1); }, 250);
    robot.TapAt(200, 60);
    // The limit of 30 is far below the 250 allowed for the turn without a tap, so it is the tap
    // that turns the strip.
    robot.WaitUntil([&] { return showsOnly(2); }, 30);
    robot.TapAt(40, 60);
    robot.WaitUntil([&] { return showsOnly(1); }, 30);
  });
}

}  // namespace
