/*
 * Checks how the room for a banner enters the scale of the screen, and when the canvas makes its
 * advert view anew. BannerDevice hands out a FakeBanner whose height the test sets to let an
 * advert arrive. The expected ratios are percentages of a 240 by 240 picture on a 480 by 480
 * screen, where the smaller side decides.
 */
#include <thread>

#include "framework/app/ApplicationTest.h"
#include "framework/app/services/AdMobView.h"
#include "framework/platform/NuvraPlugin.h"

using engine::Player;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// Asks, gets an advert, and is as high as that.
class FakeBanner : public engine::AdBanner {
 public:
  void Start() override { started_ = true; }
  bool IsStart() override { return started_; }
  // The height doubles as the sign that an advert is there: 0 means still waiting.
  bool IsLoad() override { return height > 0; }
  int GetAdHeight() override { return height; }

  int height = 0;

 private:
  bool started_ = false;
};

/// Shows banners.
class BannerDevice : public engine::DesktopDevice {
 public:
  std::unique_ptr<engine::AdBanner> CreateAdBanner(int, const std::string& unitId, bool, int) override {
    units.push_back(unitId);
    auto made = std::make_unique<FakeBanner>();
    // The caller owns the banner, so this pointer is good only as long as the view keeps it.
    banner = made.get();
    return made;
  }

  std::vector<std::string> units;
  FakeBanner* banner = nullptr;
};

class BannerTest : public ApplicationTest {
 protected:
  BannerTest() { module_.configuration.push_back({"ADMOB_ENABLE", true}); }
  ~BannerTest() override {
    // This body runs before the base destructor, so the view goes while its device is still
    // installed.
    Canvas::GetInstance().RemoveAdMobView();
    Config::ADMOB_ENABLE = false;
    Config::AD_SIZE = 0;
  }

  // Takes the place of the fixture's TestDevice: device_ is invalid afterwards, and device calls
  // no longer appear in script_.
  static BannerDevice& InstallDevice() {
    auto device = std::make_unique<BannerDevice>();
    BannerDevice& installed = *device;
    engine::Device::Set(std::move(device));
    return installed;
  }
};

}  // namespace

TEST_F(BannerTest, PlaceIsKeptFreeForItAlsoWithoutOne) {
  options_.width = 480;
  options_.height = 480;
  Player player(options_, Factory());
  Canvas& canvas = Canvas::GetInstance();
  EXPECT_EQ(canvas.GetAdMobView(), nullptr) << "the desktop has none";
  EXPECT_EQ(AdMobView::GetAdHeight(), 80);
  // 400 of the 480 rows remain, and 400 / 240 is 166.7 percent, less than the 200 the width would
  // allow.
  EXPECT_FLOAT_EQ(NuvraPlugin::GetScaleRatio(240, 240), (480 - 80) / 2.4f);
  Config::ADMOB_ENABLE = false;
  EXPECT_FALSE(canvas.UpdateAdMobView());
  EXPECT_FLOAT_EQ(NuvraPlugin::GetScaleRatio(240, 240), 200);
}

TEST_F(BannerTest, TheScreenMakesRoomWhenItsAdvertComes) {
  options_.width = 480;
  options_.height = 480;
  module_.configuration.push_back({"AD_SIZE", 4});
  BannerDevice& device = InstallDevice();
  Player player(options_, Factory());
  AdMobView* const view = Canvas::GetInstance().GetAdMobView();
  ASSERT_TRUE(view);
  EXPECT_FALSE(view->IsStart());
  view->Start();
  EXPECT_TRUE(view->IsStart());
  EXPECT_FALSE(view->IsLoad());
  // Started but not loaded, the banner takes no room yet: 480 / 240 is 200 percent.
  EXPECT_FLOAT_EQ(NuvraPlugin::GetScaleRatio(240, 240), 200);
  device.banner->height = 120;
  EXPECT_TRUE(view->IsLoad());
  // The advert takes 120 rows: (480 - 120) / 240 is 150 percent.
  EXPECT_FLOAT_EQ(NuvraPlugin::GetScaleRatio(240, 240), 150);
  // The advert is still 120 high, but at this position it takes nothing from the picture.
  AdMobView::SetAdmobPosition(1);
  EXPECT_FLOAT_EQ(NuvraPlugin::GetScaleRatio(240, 240), 200);
}

TEST_F(BannerTest, FollowsTheConfigurationAndTheScreen) {
  // One entry holds a unit for each language. LANGUAGE is 0 here, which picks the part behind @ja
  // without its blanks, "A1".
  module_.configuration.push_back({"AD_UNIT_ID", "@en B2 @ja  A1"});
  BannerDevice& device = InstallDevice();
  Player player(options_, Factory());
  Canvas& canvas = Canvas::GetInstance();
  EXPECT_THAT(device.units, ElementsAre("A1"));
  EXPECT_FALSE(canvas.UpdateAdMobView()) << "nothing has changed";

  engine::Screen::SetResolution(320, 240, false);
  player.Step();
  EXPECT_TRUE(canvas.UpdateAdMobView());
  // The unit is the same, but a second banner was made for the new screen size.
  EXPECT_THAT(device.units, ElementsAre("A1", "A1"));

  Config::ADMOB_ENABLE = false;
  EXPECT_TRUE(canvas.UpdateAdMobView());
  EXPECT_EQ(canvas.GetAdMobView(), nullptr);
  EXPECT_FALSE(canvas.UpdateAdMobView());
}

TEST_F(BannerTest, AWorkerAsksForOneChangeAtATime) {
  BannerDevice& device = InstallDevice();
  Player player(options_, Factory());
  Canvas& canvas = Canvas::GetInstance();
  // Removing the view gives the worker a change to ask for.
  canvas.RemoveAdMobView();
  std::thread([&] {
    EXPECT_TRUE(canvas.UpdateAdMobView());
    // The first request still waits for the UI thread, so a second one is turned down.
    EXPECT_FALSE(canvas.UpdateAdMobView());
  }).join();
  EXPECT_EQ(canvas.GetAdMobView(), nullptr);
  player.Step();
  EXPECT_NE(canvas.GetAdMobView(), nullptr);
  // One banner comes from the start and one from the step, although the update was called twice.
  EXPECT_EQ(device.units.size(), 2u);
}
