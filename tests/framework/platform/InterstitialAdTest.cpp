/*
 * Runs the blocking calls of an interstitial ad on a worker thread while the test thread steps
 * frames and looks at what is on the screen. The test moves the ad along by writing the state of a
 * fake one. done_ tells that the worker's call has returned, which the fake's state or a time
 * limit brings about.
 */
#include "framework/forms/DeviceGame.h"
#include "framework/graphics/Graphics.h"
#include "framework/platform/InterstitialAd.h"

using State = InterstitialAd::State;

class InterstitialAdTest : public DeviceGameTest {
 protected:
  InterstitialAdTest() {
    form_->onDraw = [this](SurfaceBase&) { Screen().GetGraphicsInstance()->FillRect(0, 0, 480, 640, Graphics::BLUE); };
    advert_.SetAdUnitId("@en B2 @ja A1");
  }
  // Clearing done_ before the thread starts keeps a quick finish from being overwritten; the five
  // frames let the call reach its wait.
  void Start(const std::function<void()>& work) {
    done_ = false;
    JThread([this, work] {
      work();
      done_ = true;
    }).Start();
    Step(5);
  }
  int FramesUntilDone() {
    return StepUntil([this] { return done_; });
  }
  // The form paints pure blue, so another colour means that something lies on top.
  bool HasBadgeAt(int x, int y) { return Screenshot().At(x, y) != Pixel{0, 0, 255}; }

  InterstitialAd advert_;
  bool done_ = false;
};

TEST_F(InterstitialAdTest, ADesktopHasNone) {
  EXPECT_THROW(InterstitialAd().Load(), ArgumentException);
  EXPECT_FALSE(advert_.Load());
  EXPECT_THAT(TakeCalls(), testing::ElementsAre("advert: A1"));
  EXPECT_EQ(advert_.GetState(), State::None);
  Start([this] { advert_.Show(); });
  EXPECT_TRUE(done_);
}

TEST_F(InterstitialAdTest, ItLoadsBehindABadgeCountsDownAndWaitsUntilItIsClosed) {
  const auto shown = device_.fullScreenAd = New<FakeFullScreenAd>();
  Start([this] { advert_.Load(); });
  EXPECT_TRUE(HasBadgeAt(240, 320));
  shown->state = static_cast<int>(State::Loaded);
  EXPECT_LT(FramesUntilDone(), 5);
  EXPECT_FALSE(HasBadgeAt(240, 320));

  Start([this] { advert_.Show(); });
  EXPECT_TRUE(HasBadgeAt(476, 610));
  EXPECT_NEAR(StepUntil([this] { return advert_.GetState() == State::Show; }), 56, 3);
  Step(5);
  EXPECT_FALSE(done_ || HasBadgeAt(476, 610));
  shown->state = static_cast<int>(State::Close);
  FramesUntilDone();
  EXPECT_EQ(advert_.GetState(), State::None);
}

TEST_F(InterstitialAdTest, OneThatNeverLoadsIsGivenUpAfterTwentySeconds) {
  device_.fullScreenAd = New<FakeFullScreenAd>();
  Start([this] { advert_.Load(); });
  // With the five frames of Start about 400 pass, which at 50 ms each make the twenty seconds.
  EXPECT_NEAR(FramesUntilDone(), 396, 3);
  EXPECT_FALSE(advert_.IsLoaded() || HasBadgeAt(240, 320));
}
