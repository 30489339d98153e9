/*
 * Checks what an exchange with the service does to the companies, gifts, favours and mail that the
 * game holds. A test prepares the service by sending player rows, making friends or planting
 * answers, lets RunExchange work with the chosen modes, and compares the lists in AppData and the
 * counters of the player with what they were. The friend list is fetched by MyFriend in a step of
 * its own, so a test can refresh it, or make that fail, before the exchange applies it to the
 * companies.
 */
#include <set>

#include "engine/system/Files.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/Company.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/people/FriendGameData.h"
#include "game/online/TamperedService.h"
#include "game/online/friends/MyFriend.h"
#include "game/online/friends/PlayerRow.h"
#include "game/online/mail/MailManager.h"
#include "game/screens/AppData.h"
#include "game/screens/ProbeForm.h"
#include "game/subforms/friends/SubForm2.h"
#include "robot/Friendships.h"
#include "robot/GameTest.h"

namespace {

// The modes are combined with | so that one exchange can do several jobs.
constexpr int RECV_FRIEND = SubForm2::FRIEND_DATA_MODE_RECV_FRIEND, RECV_SEND = SubForm2::FRIEND_DATA_MODE_RECV_SEND,
              RECV_NET_USER = SubForm2::FRIEND_DATA_MODE_RECV_NET_USER;
const std::set<int> PREPARED_FRIENDS{100101, 100302, 100503};

// Builds a new set from the live list on every call, so a result taken before an exchange can be
// compared with one taken after it. True selects the friends, false the strangers. Equal ids would
// fall together, so a size of three also means three different companies.
std::set<int> CompanyIds(bool registered) {
  std::set<int> ids;
  for (const Ref<FriendCompany>& company : AppData::GetInstance()->friendCompanyList_) {
    if (company->isRegisteredFriend_ == registered) ids.insert(company->friend_->friendId_);
  }
  return ids;
}

// Names the columns to be read back when the row is sent; PutInOwnRow leaves them out and adds a
// value to write instead. The player's id has to be numeric, since std::stoi throws on anything
// that doesn't begin with a number.
PlayerRow OwnRow(std::initializer_list<const char*> columns = {}) {
  return {std::stoi(FriendData::GetFriendID()), 0, columns};
}

void PutInOwnRow(const char* column, int value) {
  PlayerRow row = OwnRow();
  row.Add(column, value);
  row.Send();
}

TEST_F(GameTest, ALostFriendListCostsNoFriendButAnEmptyOneDoes) {
  Play([](Robot& robot) {
    robot.Start(Companies::WithFriends);
    AppData& world = *AppData::GetInstance();
    // One point of friendliness marks this company, so the check below notices if it was dropped
    // and created anew.
    world.SearchCompany(100302)->PlusFriendly();
    const auto service = TamperedService::Install();
    service->answers["friend_get.php"] = "NG\n6\nno";
    robot.ExpectFailure("");
    EXPECT_THROW(MyFriend::GetInstance()->RefreshFriendList(), Exception);
    // The exchange itself succeeds although the list could not be fetched, and must then keep the
    // friends it knows.
    EXPECT_EQ(RunExchange(robot, RECV_FRIEND | RECV_SEND), 0);
    EXPECT_EQ(CompanyIds(true), PREPARED_FRIENDS);
    EXPECT_EQ(world.SearchCompany(100302)->GetFriendly(), 1);

    // A valid answer without rows means that there are no friends any more, unlike the failure
    // above.
    service->answers["friend_get.php"] = "OK\n";
    MyFriend::GetInstance()->RefreshFriendList();
    RunExchange(robot, RECV_FRIEND);
    EXPECT_TRUE(CompanyIds(true).empty());
    EXPECT_FALSE(world.SearchCompany(100302));
  });
}

TEST_F(GameTest, FriendsStayWhenTheServiceHasLostItsFile) {
  Play([](Robot& robot) {
    robot.Start();
    robot.Company().avatar_->params_[Avatar::PARAM_LV] = 40;
    // The level has to reach the service before the friends are prepared, because they take their
    // own from it; the last check expects more than 30 from a player at 40.
    RunExchange(robot, RECV_SEND);
    Companies::WithFriends(robot);  // who keep pace
    World().SearchCompany(100302)->PlusFriendly();
    robot.Save();
    // Refused after saving and without another exchange, yet the next session must no longer count
    // 100503 as a friend.
    MyFriend::GetInstance()->CgiRefuseFriend("100503");
    MyFriend::GetInstance()->RefreshFriendList();
  });
  // Removed between two sessions, so the second one has only the game's own data to restore the
  // friends from.
  engine::Files::Remove(folder_ / "localservice.dat");
  Play([](Robot& robot) {
    robot.Continue();
    EXPECT_EQ(CompanyIds(true), (std::set{100101, 100302}));
    EXPECT_EQ(World().SearchCompany(100302)->GetFriendly(), 1);
    EXPECT_GT(World().GetFriendCompanyByFriendId(100302)->avatar_->GetLv(), 30);
  });
}

TEST_F(GameTest, StrangersAreReplacedAndBecomeFriendsOnlyByAccepting) {
  Play([](Robot& robot) {
    robot.Start(Companies::WithFriends);
    const std::set<int> first = CompanyIds(false);
    EXPECT_EQ(first.size(), 3u);
    RunExchange(robot, RECV_NET_USER);
    for (const int id : CompanyIds(false)) EXPECT_FALSE(first.contains(id));

    // The smallest id, as the set is ordered. It is copied before the temporary set is destroyed.
    const int accepting = *CompanyIds(false).begin();
    MyFriend::GetInstance()->alreadyCheckNewFriendBonus_ = true;
    MakeFriends({accepting});
    RunExchange(robot, RECV_NET_USER);
    const std::set<int> last = CompanyIds(false);
    RunExchange(robot, RECV_FRIEND);

    std::set<int> expected = PREPARED_FRIENDS;
    expected.insert(accepting);
    EXPECT_EQ(CompanyIds(true), expected);
    // Accepting adds a friend without using up or renewing a stranger. The 7 below are the three
    // prepared friends, the new one and three strangers.
    EXPECT_EQ(CompanyIds(false), last) << "they have been renewed today";
    EXPECT_EQ(AppData::GetInstance()->friendGameDataList_.Length(), 7);
    EXPECT_TRUE(AppData::GetInstance()->SearchCompany(accepting));
  });
}

TEST_F(GameTest, OneStrangerIsExchangedAndANewFriendAddedWithoutTouchingTheOthers) {
  Play([](Robot& robot) {
    robot.Start();
    const AppData& world = *AppData::GetInstance();
    // A copy of the list, whose references keep the replaced company alive for the comparison
    // below.
    const Array<Ref<FriendCompany>> before = world.friendCompanyList_;
    RunExchange(robot, SubForm2::FRIEND_DATA_MODE_CHANGE_USER, {0});
    EXPECT_EQ(CompanyIds(false).size(), 3u);
    EXPECT_FALSE(CompanyIds(false).contains(before[0]->friend_->friendId_));

    MyFriend::GetInstance()->alreadyCheckNewFriendBonus_ = true;
    MakeFriends({100503});  // in the list of friends and in that of the new ones
    RunExchange(robot, SubForm2::FRIEND_DATA_MODE_RECV_NEW_FRIEND);
    EXPECT_EQ(CompanyIds(true), std::set{100503});
    // Three strangers and one friend: being found in both lists must not add the friend twice. The
    // two untouched companies move up by one and stay the same objects.
    EXPECT_EQ(world.friendGameDataList_.Length(), 4);
    EXPECT_EQ(world.friendCompanyList_[0], before[1]);
    EXPECT_EQ(world.friendCompanyList_[1], before[2]);
  });
}

TEST_F(GameTest, AGiftIsSavedAtOnceAndNeverTakenTwice) {
  Play([](Robot& robot) {
    robot.Start();
    robot.Open(New<ProbeForm>());  // keeps the office from announcing what came
    // The two sides now disagree about the first gift: used here, but about to be receivable in
    // the row. Both columns are sent with the same state, yet v5 must come back as 3 and v6 as 2.
    // Nothing was put into v7, which reads 0.
    robot.Company().SetGiftState(0, Player::GIFT_STATE_USED);
    PutInOwnRow("v5", Player::GIFT_STATE_RECEIVABLE);
    PutInOwnRow("v6", Player::GIFT_STATE_RECEIVABLE);
    RunExchange(robot, RECV_SEND);
    EXPECT_EQ(OwnRow({"v5", "v6", "v7"}).Send().Gifts(), (Array<int>{3, 2, 0}));
  });
  Play([](Robot& robot) {
    // The first session never calls robot.Save, so the states must have been stored without it.
    robot.Continue();
    EXPECT_EQ(robot.Company().giftStates_, (Array<int>{3, 2, 0}));
  });
}

TEST_F(GameTest, FavoursAndMailAreCollectedOnce) {
  Play([](Robot& robot) {
    robot.Start();
    robot.Open(New<ProbeForm>());  // keeps the office from announcing what came
    EXPECT_EQ(OwnRow({"ban"}).Send().GetValue("ban"), 0);
    EXPECT_EQ(robot.Company().ban_, 0) << "the first exchange found no row";
    PutInOwnRow(PlayerRow::MEETING_FAVOURS, 2);
    // The player's own id makes this a letter to oneself, which the next exchange can collect.
    FriendGameData self;
    self.friendId_ = OwnRow().GetFriendId();
    MailManager::GetInstance()->SendMail(self, Bytes{0, 1}, false);

    RunExchange(robot, RECV_SEND);
    EXPECT_EQ(robot.Company().friendMeetingNum_, 2);
    EXPECT_EQ(robot.Company().friendMailNum_, 1);
    RunExchange(robot, RECV_SEND);
    // The number is what the latest exchange brought and no running total, so it falls from 2 to
    // 0. The letter is still there, but only once.
    EXPECT_EQ(robot.Company().friendMeetingNum_, 0);
    EXPECT_EQ(MailManager::GetInstance()->GetMailsNum(Mail::TYPE_FRIEND, false), 1);
  });
}

TEST_F(GameTest, GiftsCountUntilTheFriendHoldsThree) {
  Play([](Robot& robot) {
    robot.Start(Companies::WithFriends);
    const Ref<FriendGameData> data = AppData::GetInstance()->GetFriendCompanyByFriendId(100101)->friend_;
    const int room = 3 - data->GetGiftNum();
    // Four attempts are more than even an empty box can take, so at least one finds it full. That
    // still returns 0 and only isn't counted.
    for (int attempt = 0; attempt < 4; ++attempt) {
      EXPECT_EQ(
          RunExchange(robot, SubForm2::FRIEND_DATA_MODE_SEND_TO_FRIEND, {SubForm2::FRIEND_DATA_TYPE_GIFT, 100101, 0}),
          0);
    }
    EXPECT_EQ(robot.Company().GetGiftSendCount(), room);
    EXPECT_EQ(data->GetGiftNum(), 3);

    // Empties the local copy, so that the 3 can only come from the service.
    data->gifts_ = {0, 0, 0};
    RunExchange(robot, SubForm2::FRIEND_DATA_MODE_RECV_FRIEND_GIFT_STATES);
    EXPECT_EQ(data->GetGiftNum(), 3);
  });
}

TEST_F(GameTest, TheExchangeStopsAtItsFirstFailure) {
  Play([](Robot& robot) {
    robot.Start(Companies::WithFriends);
    const std::set<int> strangers = CompanyIds(false);
    const auto service = TamperedService::Install();
    service->answers["gamedata.php"] = "NG\n6\nbusy";
    robot.ExpectFailure("");
    EXPECT_EQ(RunExchange(robot, RECV_FRIEND | RECV_SEND), 1);
    // One request although two modes were asked for: the first failure ends the exchange before
    // the other can send anything.
    EXPECT_EQ(service->requests["gamedata.php"], 1);
    robot.WaitUntil([&] { return robot.Shows("busy"); });
    robot.Settle();

    EXPECT_EQ(RunExchange(robot, RECV_NET_USER), 1);
    EXPECT_EQ(CompanyIds(false), strangers);
  });
}

}  // namespace
