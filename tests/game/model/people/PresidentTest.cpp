/*
 * Follows the player's president through profile changes, saving and sending to friends. Each Play
 * is a session of its own, so whatever a later one reads after Continue has gone through the save.
 * The last case sends the profile through FriendGameData and reads it back as a friend would see
 * it.
 */
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/people/FriendGameData.h"
#include "game/model/staff/Staff.h"
#include "game/screens/AppData.h"
#include "robot/GameTest.h"

namespace {

using PresidentTest = GameTest;

TEST_F(PresidentTest, GrowsUpAndKeepsAnswersWithLineBreaks) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    Avatar& president = *company.avatar_;
    const int helpers = company.GetHelpersNum();
    president.SetProfile(Avatar::PROFILE_TYPE_GENDER, Avatar::GENDER_FEMALE);
    EXPECT_EQ(president.headIndex_, -1);
    // The gender alone leaves the head at -1. With the birthday the looks can be chosen, the face
    // is unlocked in the company's part list, and a helper joins.
    president.SetBirthday(2000, AppData::GetMonth(), AppData::GetDay());
    EXPECT_EQ(std::pair(president.bodyIndex_, president.headIndex_), std::pair(56, 84));
    EXPECT_TRUE(company.avatarPartList_[Avatar::PART_FACE][84]);
    EXPECT_EQ(company.GetHelpersNum(), helpers + 1);

    EXPECT_EQ(president.GetAge(), AppData::GetYear() - 2000);
    // The birthday was set to today, so raising the stored value by one puts it just after today.
    // This year's birthday is then still to come, and the age drops by one.
    ++president.birthday_;
    EXPECT_EQ(president.GetAge(), AppData::GetYear() - 2001);

    president.SetProfileString(4, "rice\nand beans");
    // An answer left empty on purpose must stay empty after loading, while number 7, which was
    // never set, reads as the placeholder.
    president.SetProfileString(5, "");
    president.SetProfileString(6, "kites");
    robot.Save();
  });
  Play([](Robot& robot) {
    robot.Continue();
    const Avatar& president = *robot.Company().avatar_;
    EXPECT_EQ(president.GetProfileString(4), "rice\nand beans");
    EXPECT_EQ(president.GetProfileString(5), "");
    EXPECT_EQ(president.GetProfileString(6), "kites");
    EXPECT_EQ(president.GetProfileString(7), "???");
  });
}

TEST_F(PresidentTest, ChosenAnswersFollowTheLanguageAndTypedOnesStay) {
  constexpr int FOOD = 4, DRINK = 5;
  Play([](Robot& robot) {
    robot.Start();
    Avatar& president = *robot.Company().avatar_;
    president.SetProfile(Avatar::PROFILE_TYPE_GENDER, Avatar::GENDER_FEMALE);
    // Given with a choice number, this answer is shown in the language of the session that reads
    // it. The drink has no number and must come back exactly as typed, control character included.
    president.SetProfileString(FOOD, "おすし", 1);
    president.SetProfileString(DRINK, "お茶\b");
    robot.Save();
  });
  setup_.language = "en";
  Play([](Robot& robot) {
    robot.Continue();
    const Avatar& president = *robot.Company().avatar_;
    EXPECT_EQ(president.GetProfileString(Avatar::PROFILE_TYPE_GENDER), "Female");
    EXPECT_EQ(president.GetProfileString(FOOD), "Sushi");
    EXPECT_EQ(president.GetProfileString(DRINK), "お茶\b");
  });
}

TEST_F(PresidentTest, FriendsSeePresidentAndLeader) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    company.avatar_->SetName("Mina");
    const Ref<FriendGameData> data = New<FriendGameData>();
    data->friendData_ = FriendGameData::CreateSendData();
    const Ref<FriendCompany> seen = data->CreateFriendCompany(true);
    EXPECT_EQ(seen->avatar_->GetFullName(), "Mina");
    EXPECT_EQ(seen->avatar_->GetTypeA(), company.avatar_->GetTypeA());
    EXPECT_EQ(seen->leader_->staffData_, company.GetLeader()->staffData_);

    robot.ExpectFailure("damaged save");
    // The impossible job is in place just while the data is made, then the real one is put back.
    // The receiver must drop the leader and still deliver the company.
    const int job = std::exchange(company.GetLeader()->jobId_, 100000);
    data->friendData_ = FriendGameData::CreateSendData();
    company.GetLeader()->jobId_ = job;
    EXPECT_EQ(data->CreateFriendCompany(true)->leader_, nullptr);
  });
}

}  // namespace
