/*
 * Checks when the question for a review is opened and when it is held back. Starting sets a wait
 * that updates count down, then the stock screen is pushed and the state is kept in the
 * preferences. The fixture supplies a game surface and a review form whose name tells whether it
 * fades in.
 */
#include "engine/system/Preferences.h"
#include "framework/app/ApplicationTest.h"
#include "framework/app/dialogs/StockScreens.h"
#include "framework/app/screen/Canvas.h"
#include "framework/app/services/ReviewManager.h"
#include "framework/forms/touch/SurfaceManagerBase.h"

using engine::Player;

namespace {

class View : public SurfaceBase {
 public:
  std::string GetTypeName() const override { return "View"; }
  bool IsGameSurface() const override { return true; }
  void OnTouchEvent(const TouchEvent&) override {}

 protected:
  void Draw(Graphics&) override {}
};

struct Surfaces : SurfaceManagerBase {
  Surfaces() { GetSurfaceList().push_back(New<View>()); }
  void AdjustSurfaceLayout() override {}
};

class ReviewManagerTest : public ApplicationTest {
 protected:
  // The stock screen was already saved when this body runs, because member initializers come
  // first. The replacement captures this fixture, so the destructor must put the old one back.
  ReviewManagerTest() {
    Canvas::GetInstance().SetSurfaceManager(New<Surfaces>());
    StockScreens::review = [this](int, int, bool fadeIn) {
      return New<TestForm>(script_, fadeIn ? "Review fades in" : "Review");
    };
  }
  ~ReviewManagerTest() override {
    Canvas::GetInstance().SetSurfaceManager(nullptr);
    StockScreens::review = screenBefore_;
  }

  static std::string TopForm() { return FormManagerBase::GetInstance()->GetTopForm()->GetTypeName(); }

  const StockScreens::Review screenBefore_ = StockScreens::review;
};

}  // namespace

TEST_F(ReviewManagerTest, AsksOnceAfterTheWait) {
  Player player(options_, Factory());
  ReviewManager::Reset();
  ReviewManager::Start(100);
  // A second start doesn't shorten a running wait: 99 updates pass without the question, and the
  // 100th opens it.
  ReviewManager::Start(1);
  for (int frame = 1; frame < 100; ++frame) ASSERT_FALSE(ReviewManager::Update());
  EXPECT_TRUE(ReviewManager::Update());
  EXPECT_EQ(TopForm(), "Review fades in");
  EXPECT_FALSE(ReviewManager::Update());
  EXPECT_EQ(engine::Preferences::GetInt("@REVIEW_MANAGER_STATE"), ReviewManager::STATE_SHOW);
  ReviewManager::ChangeState(ReviewManager::STATE_FINISH, 0);
  // Once finished, a start has no effect until the manager is reset.
  ReviewManager::Start(-1);
  EXPECT_FALSE(ReviewManager::Update());

  ReviewManager::Reset();
  // A negative wait opens the form within the call itself, without an update and without fading
  // in.
  ReviewManager::Start(-1);
  EXPECT_EQ(TopForm(), "Review");
  EXPECT_TRUE(ReviewManager::IsFinish());
}

TEST_F(ReviewManagerTest, AnUnansweredQuestionComesAgainAfterARestart) {
  Player player(options_, Factory());
  ReviewManager::Reset();
  // Imitates an application that ended while the question was open. Initializing reads this state
  // back, and the first update asks again.
  engine::Preferences::SetInt("@REVIEW_MANAGER_STATE", ReviewManager::STATE_SHOW);
  ReviewManager::Initialize();
  EXPECT_TRUE(ReviewManager::Update());
}
