#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "framework/runtime/JThread.h"
#include "game/subforms/SubForm2.h"

namespace {

using testing::ElementsAre;

TEST(SubFormModes, ANumberThatIsNoModeIsRefused) {
  EXPECT_THROW(SubForm::CreateSubForm(-1), ArgumentOutOfRangeException);
  EXPECT_THROW(SubForm::CreateSubForm(SubForm::TYPES_NUM), ArgumentOutOfRangeException);
  EXPECT_THROW(SubForm{SubForm::TYPES_NUM}, ArgumentOutOfRangeException);
}

TEST(SubFormModes, AnUnusedModeGivesTheBareScreenOfItsRange) {
  const Ref<SubForm> early = SubForm::CreateSubForm(SubForm::TYPE_GET_RANKING_BONUS);
  const Ref<SubForm> late = SubForm::CreateSubForm(SubForm::TYPE_FRIEND_REPORT);
  EXPECT_EQ(early->ToString(), "SubForm:97");
  EXPECT_EQ(early->GetResult(), 0);
  EXPECT_THROW(early->As<SubForm2>(), InvalidCastException);
  EXPECT_EQ(late->As<SubForm2>().type_, SubForm::TYPE_FRIEND_REPORT);
}

TEST(SubForm2, AnErrorTextIsCutBeforeNamesAreFilledIn) {
  EXPECT_THAT(SubForm2::SplitErrorText("Full.|Sorry.&Up to <friend_max>", 10, {}),
              ElementsAre("Full.Sorry.", "Up to 10"));
  EXPECT_THAT(SubForm2::SplitErrorText("You asked <0>", 10, "R&D|2"), ElementsAre("You asked R&D|2"));
}

class Waiter : public SubForm2 {
 public:
  Waiter() : SubForm2(TYPE_FRIEND_REPORT) {}
  using SubForm2::StartWorker, SubForm2::th_, SubForm2::threadState_;
};

TEST(SubForm2, AWorkerTellsHowItEndedAndKeepsItsScreenAlive) {
  for (const bool fails : {false, true}) {
    std::atomic<bool> go = false;
    Ref<Waiter> screen = New<Waiter>();
    const std::weak_ptr<Waiter> watched = screen;
    screen->StartWorker([&] {
      go.wait(false);
      if (fails) throw IOException("no answer");
    });
    screen = nullptr;
    screen = watched.lock();
    ASSERT_TRUE(screen);
    EXPECT_TRUE(screen->th_);
    EXPECT_EQ(screen->threadState_, SubForm::THSTATE_RUN);

    go = true;
    go.notify_one();
    ASSERT_TRUE(JThread::JoinAll(5000));
    EXPECT_FALSE(screen->th_);
    EXPECT_EQ(screen->threadState_, fails ? SubForm::THSTATE_FAILURE : SubForm::THSTATE_SUCCESS);
  }
}

}  // namespace
