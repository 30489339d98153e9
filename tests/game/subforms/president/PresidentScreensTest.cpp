/*
 * Plays the president's screens: activities with their payout and speed-up, changes of clothes,
 * profile questions, and number and birthday input. The tests open the president's home, start
 * something there or open a form directly, and compare the avatar's values before and after.
 * Payouts arrive over several popups, so AwaitPresidentPayout has to finish before the results are
 * read.
 */
#include "game/data/tables/Balance.h"
#include "game/data/tables/people/ProfileData.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "robot/Companies.h"
#include "robot/Developing.h"
#include "robot/GameTest.h"
#include "robot/Presidents.h"

namespace {

using PresidentScreensTest = GameTest;

// Works in two phases, as the home screen can be on top before the popups of the payout have come
// up. The first taps the completion away until home is ready; after two steps, the second goes on
// until home no longer accepts a tap. The tap is part of the condition, and && makes it only while
// home is on top.
void AwaitPresidentPayout(Robot& robot) {
  robot.SettleUntil([&] {
    if (robot.TopType() == SubForm::TYPE_SCHEDULE_COMPLETION) robot.TapAnywhere();
    return robot.TopType() == SubForm::TYPE_PRESIDENT_HOME && robot.IsReady();
  });
  robot.Step(2);
  robot.SettleUntil([&] { return robot.TopType() == SubForm::TYPE_PRESIDENT_HOME && !robot.TapAnywhere(); });
}

TEST_F(PresidentScreensTest, AFailedActivityPaysHalfAndALevelAddsItsGains) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    Avatar& president = OpenPresidentHome(robot);
    // With no look missing, a rise in charisma has nothing to find, so no popup for a new look
    // gets in the way.
    OwnAllLooks(robot);
    // Failure halves the gains and rounds down: 45 becomes 22, and 1990 + 22 = 2012 brings the new
    // level. The params gain {0, 1, 4, 0, 0} from the activity and {1, 3, 5, 2, 0} from the level,
    // which makes {2, 4, 9, 2, 5}.
    president.exp_ = 1990, president.params_ = {1, 0, 0, 0, 5};
    ScheduleData& schedule = StartActivity(robot, 1);
    schedule.exp_ = 45, schedule.params_ = {0, 3, 8, 0, 0};
    schedule.success_ = false;
    schedule.ForceComplete();
    robot.WaitFor(SubForm::TYPE_SCHEDULE_COMPLETION);
    AwaitPresidentPayout(robot);
    EXPECT_EQ(president.exp_, 2012);
    EXPECT_EQ(president.params_, (Array<int>{2, 1 + 3, 4 + 5, 2, 5}));
    EXPECT_EQ(robot.Company().GetSchedule(0), nullptr);
  });
}

TEST_F(PresidentScreensTest, ASpeedUpCostsTheNamedPriceAndNothingOnceTheTimeIsOver) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    OpenPresidentHome(robot);
    OwnAllLooks(robot);
    for (const bool runsOut : {false, true}) {
      const int coins = AppData::GetInstance()->GetCoinsNum();
      ScheduleData& schedule = StartActivity(robot, 65);
      // The two rounds also cover both ways to the question, the button and the right key.
      runsOut ? robot.Tap(GameView::ID_TANSYUKU, GameView::VALUE_TANSYUKU) : robot.Press("right");
      robot.WaitFor(SubForm::TYPE_DIALOG);
      // Time passes while the question is open. After 30 minutes the 3 coins are still charged;
      // once the remaining time is over, a yes must cost nothing.
      robot.Company().UpdateSchedule(runsOut ? schedule.GetReamingTime() + 1 : 30 * 60'000);
      robot.Tap("はい");
      robot.WaitFor(SubForm::TYPE_SCHEDULE_COMPLETION);
      EXPECT_EQ(AppData::GetInstance()->GetCoinsNum(), runsOut ? coins : coins - 3);
      AwaitPresidentPayout(robot);
    }
  });
}

TEST_F(PresidentScreensTest, AChangeOfClothesIsPaidInItsOwnCurrencyAndWornAtItsEnd) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    Avatar& president = OpenPresidentHome(robot);
    OwnAllLooks(robot);
    // Entry 3 of the parts list turns 56 into 59, but only when the activity ends. Until then the
    // old body index must stay.
    president.bodyIndex_ = 56;
    ScheduleData& change = ChangeOfClothes();
    // Leaves the change of clothes as the only schedule with an execNum_ other than 0, so that
    // entry 0 of the setting screen is sure to pick it.
    for (ScheduleData* schedule : DataManager::GetInstance()->scheduleData_)
      schedule->execNum_ = schedule == &change ? -1 : 0;
    change.terms_ = {ScheduleData::TERMS_NONE, 0, 100};
    // The price is in coins, so the money is compared as well and must not move.
    change.costType_ = ScheduleData::COST_TYPE_COIN, change.cost_ = 2;
    const int coins = AppData::GetInstance()->GetCoinsNum();
    const std::int64_t money = robot.Company().money_;

    // Entry 1 is the second schedule slot, which is why the running change is later read with
    // GetSchedule(1).
    ConfirmEntry(robot, 1);
    robot.SettleUntil(SubForm::TYPE_SCHEDULE_SETTING);
    ConfirmEntry(robot, 0);
    robot.WaitFor(SubForm::TYPE_CHAGE_MENU);
    ConfirmEntry(robot, 1);
    robot.WaitFor(SubForm::TYPE_AVATAR_PARTS_LIST);
    ConfirmEntry(robot, 3);
    robot.SettleUntil(SubForm::TYPE_PRESIDENT_HOME);
    EXPECT_EQ(AppData::GetInstance()->GetCoinsNum(), coins - 2);
    EXPECT_EQ(std::int64_t{robot.Company().money_}, money);
    EXPECT_EQ(robot.Company().GetSchedule(1), &change);
    EXPECT_EQ(president.bodyIndex_, 56);

    change.ForceComplete();
    robot.WaitFor(SubForm::TYPE_SCHEDULE_COMPLETION);
    AwaitPresidentPayout(robot);
    EXPECT_EQ(president.bodyIndex_, 59);
  });
}

TEST_F(PresidentScreensTest, OnlyTheFirstAnswerIsRewarded) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    Avatar& president = OpenPresidentHome(robot);
    OwnAllLooks(robot);
    const HistoryData& question = PresidentQuestion(true);
    DataManager::GetInstance()->profileData_[question.profileId_]->params_ = {0, 0, 4, 0, 0};
    // Read once, before both rounds: the first answer adds 4, and the changed answer must still
    // find before + 4, not before + 8.
    const int before = president.GetParam(Avatar::PARAM_INTELLIGENCE);
    for (const bool isChange : {false, true}) {
      robot.Open(SubForm::CreateSelectAnswer(question.id_, question.profileId_, isChange, 0));
      if (isChange) robot.WillType("Tea");
      // The value combines the select flag with the index of the entry. An index equal to the
      // number of choices is one past the last of them and stands for the free text, here "Tea".
      robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | (isChange ? question.choices_.Length() : 0));
      robot.Tap("はい");
      robot.SettleUntil(SubForm::TYPE_AVATAR_PROFILE);
      robot.Step(45);
      robot.Back();
      AwaitPresidentPayout(robot);
      // A typed answer is stored with a trailing \b, a listed choice without it.
      EXPECT_EQ(president.GetProfileString(question.profileId_), isChange ? "Tea\b" : question.choices_[0]);
      EXPECT_EQ(president.GetParam(Avatar::PARAM_INTELLIGENCE), before + 4);
    }
  });
}

TEST_F(PresidentScreensTest, AFinishedActivityWaitsUntilAQuestionIsPaidOut) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    Avatar& president = OpenPresidentHome(robot);
    OwnAllLooks(robot);
    const HistoryData& question = PresidentQuestion(true);
    DataManager::GetInstance()->profileData_[question.profileId_]->params_ = {0, 0, 4, 0, 0};
    const int before = president.GetParam(Avatar::PARAM_INTELLIGENCE);
    const ScheduleData& schedule = StartActivity(robot, 1);
    robot.Step(25);
    Player& company = robot.Company();
    // One more than the remaining time finishes the activity, and the question is queued before
    // the next frame, so both are due at once. The question must come first while the activity
    // waits in completedScheduleStock_.
    company.UpdateSchedule(schedule.GetReamingTime() + 1);
    company.eventFormStock_.AddElement(SubForm::CreateSelectAnswer(question.id_, question.profileId_));
    robot.WaitFor(SubForm::TYPE_SELECT_ANSWER);
    EXPECT_EQ(company.completedScheduleStock_.Size(), 1);
    robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | (question.choices_.Length() - 1));
    robot.Tap("はい");
    robot.SettleUntil(SubForm::TYPE_SCHEDULE_COMPLETION);
    // The completion screen is only just up, so the 4 points can come from the question alone and
    // show that it was paid out first.
    EXPECT_EQ(president.GetParam(Avatar::PARAM_INTELLIGENCE), before + 4);
  });
}

TEST_F(PresidentScreensTest, ATypedAgeStopsAtThePresidentsOwn) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    Avatar& president = OpenPresidentHome(robot);
    const int exp = president.exp_;
    robot.Open(SubForm::CreateNumberInput(PresidentQuestion(false).id_, 0));
    robot.SettleUntil(SubForm::TYPE_NUMBER_INPUT);
    // 7, twice, and once more for the question
    for (const char* key : {"up", "right", "return", "return", "return"}) {
      robot.Press(key);
    }
    robot.Tap("はい");
    AwaitPresidentPayout(robot);
    ASSERT_EQ(president.history_.Size(), 1);
    // The keys typed 77, and the entry holds the president's own age instead.
    EXPECT_EQ(president.history_.ElementAt(0)[Avatar::HISTORY_AGE], president.GetAge());
    EXPECT_EQ(president.exp_, exp + Balance::HISTORY_EXP);
  });
}

TEST_F(PresidentScreensTest, AnAgeCanBeTypedOnTheKeyboard) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    OpenPresidentHome(robot);
    robot.Open(SubForm::CreateNumberInput(PresidentQuestion(false).id_, 0));
    robot.SettleUntil(SubForm::TYPE_NUMBER_INPUT);
    // 27 loses its last digit and becomes 2, then the keypad adds 1 to make 21. Both rows of
    // digits have to work.
    for (const char* key : {"2", "7", "backspace", "keypad1"}) robot.Press(key);
    EXPECT_TRUE(robot.Shows("あれは…  21歳 の時"));
    robot.Press("return");
    robot.Tap("はい");
  });
}

TEST_F(PresidentScreensTest, RisingCharismaFindsAMissingLookOfTheOwnGender) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    Avatar& president = OpenPresidentHome(robot);
    OwnAllLooks(robot);
    auto& parts = robot.Company().avatarPartList_;
    constexpr int FEMALE_FACE = 160;
    // Three looks are missing, but only the female face fits this president. The other two must
    // still be missing after the find.
    parts[Avatar::PART_CLOTHES][3] = parts[Avatar::PART_FACE][3] = parts[Avatar::PART_FACE][FEMALE_FACE] = false;
    // Four points must not be enough to find anything; the fifth one is.
    president.AddParam(Avatar::PARAM_CHARISMA, 4);
    robot.Step(40);
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_PRESIDENT_HOME);
    president.AddParam(Avatar::PARAM_CHARISMA, 1);
    robot.WaitUntil([&] { return parts[Avatar::PART_FACE][FEMALE_FACE]; }, 100);
    EXPECT_FALSE(parts[Avatar::PART_CLOTHES][3] || parts[Avatar::PART_FACE][3]);
    robot.SettleUntil(SubForm::TYPE_MANAGEMENT_LVUP_POPUP);
    robot.Step(8);
    robot.Picture("found");
    ASSERT_TRUE(robot.TapAnywhere());
    robot.SettleUntil(SubForm::TYPE_PRESIDENT_HOME);
  });
}

TEST_F(PresidentScreensTest, ATypedBirthdayIsKeptWithinItsLimits) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    const Avatar& president = OpenPresidentHome(robot);
    robot.Open(SubForm::CreateSubForm(SubForm::TYPE_BIRTHDAY_INPUT));
    // Year, month and day are typed in turn, with down leading to the next field and finally to
    // the confirm button. Month 13 is cut to 12 and day 0 raised to 1.
    for (const char* typed : {"1985", "13", "0"}) {
      robot.WillType(typed);
      robot.Press("return");
      robot.WaitFor(SubForm::TYPE_BIRTHDAY_INPUT);
      robot.Step(5);
      robot.Press("down");
    }
    robot.Press("return");
    robot.Tap("はい");
    robot.SettleUntil(SubForm::TYPE_AVATAR_PROFILE);
    // The date is packed into one number, with the year above bit 16, the month above bit 8 and
    // the day below: 130088960 + 3072 + 1 = 130092033.
    EXPECT_EQ(president.birthday_, 1985 << 16 | 12 << 8 | 1);
  });
}

}  // namespace
