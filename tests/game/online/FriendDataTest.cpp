/*
 * Checks how friend records are parsed, how nicknames, play bonus and saves are limited, and how a
 * fetched list is merged into the stored history. The first tests work on plain objects; the last
 * one runs the game twice with prepared answers of the service, so that the second run has to
 * build on what the first one saved.
 */
#include "framework/io/streams/StreamUtil.h"
#include "game/online/TamperedService.h"
#include "game/online/friends/MyFriend.h"
#include "robot/GameTest.h"

namespace {

/// With the values of the base class, under which the play bonus is on.
struct PlainFriendData : FriendData {
  void PlayBonus(int /*value*/) override {}
};

std::vector<int> IdsOf(const FriendData::Friends& players) {
  std::vector<int> ids;
  for (const Ref<Friend>& player : players) ids.push_back(player->GetFriendIdInt());
  return ids;
}

TEST(FriendTest, ReadsTheRecordsOfTheService) {
  // The fields are id, name, state, minutes and time. The name is URL-encoded, so + becomes a
  // blank, and a \b is put at its end; a name that already ends in \b, as below, gets no second
  // one.
  const Friend whole("1234|%E3%81%82+b|3|620|4102444800");
  EXPECT_EQ(whole.name_.Get(), "あ b\b");
  EXPECT_EQ((std::array<std::int64_t, 4>{whole.GetFriendIdInt(), whole.state_, whole.minute_, whole.updated_}),
            (std::array<std::int64_t, 4>{1234, 3, 620, 4'102'444'800}));
  ByteArrayOutputStream saved;
  whole.Serialize(saved);
  ByteArrayInputStream stored(saved.ToByteArray());
  Friend copy;
  copy.Deserialize(stored);
  EXPECT_EQ(copy.updated_, whole.updated_);

  const Friend marked("5|%E3%81%82%08");
  EXPECT_EQ(marked.name_.Get(), "あ\b");
  EXPECT_EQ(marked.state_, Friend::STATE_APPLY);

  // Only a whole positive number that fits an int counts as an id; 2147483648 is one too large.
  for (const char* id : {"", "0", "-4", "12x", "2147483648"}) EXPECT_EQ(Friend(id).GetFriendIdInt(), -1) << id;
  EXPECT_THROW(Friend("5|a|three"), FormatException);
}

TEST(FriendDataTest, ANicknameNeedsMoreThanBlanks) {
  for (const char* name : {"", "  ", "\u3000 \b", "\xFF"}) EXPECT_FALSE(FriendData::IsEffectiveRegistName(name));
  // The closing \b does not count towards the length, so three characters fit a limit of 3.
  EXPECT_TRUE(FriendData::IsEffectiveRegistName("あいう\b", 3));
  EXPECT_FALSE(FriendData::IsEffectiveRegistName("あいう", 2));
}

TEST(FriendDataTest, ThePlayBonusHasALimit) {
  PlainFriendData data;
  // At the rate of 95 minutes for 2 units, 5000 minutes would give more than 100, but the bonus
  // stops at 20.
  for (const auto& [minutes, units] : {std::pair{39, 0}, {95, 2}, {5000, 20}}) {
    data.friSave_.ints[FriendData::FRISAVEI_MINUTE_DIFF] = minutes;
    EXPECT_EQ(data.GetPlayBonus(), units);
  }
}

TEST(FriendDataTest, ACutSaveIsRefused) {
  PlainFriendData data, copy;
  data.SetFriendName("Robo\b");
  const Bytes saved = data.Write();
  for (int length = 1; length < saved.Length(); ++length) {
    EXPECT_THROW(copy.Load(Bytes(saved.begin(), saved.begin() + length)), Exception) << length;
    EXPECT_FALSE(copy.CheckRegistFriend());
  }
  copy.Load(saved);
  EXPECT_EQ(copy.GetFriendName(), "Robo\b");
}

TEST_F(GameTest, EachFriendListIsMergedIntoTheHistory) {
  const auto refresh = [](TamperedService& service, const std::string& list) {
    service.answers["friend_get.php"] = "OK\n" + list;
    MyFriend::GetInstance()->RefreshFriendList();
    return +MyFriend::GetInstance()->friSave_.ints[FriendData::FRISAVEI_MINUTE_TOTAL];
  };
  Play([&](Robot& robot) {
    robot.GoToTitle();
    const auto service = TamperedService::Install();
    MyFriend& friends = *MyFriend::GetInstance();
    // Only state 3 is a friend and only state 1 an applicant, so 9 is in neither list. The empty
    // entry and the id x are skipped, and the total takes the friend's 600 without the applicant's
    // 50.
    EXPECT_EQ(refresh(*service, "7|a|3|600|0, 8|b|1|50|0,9|c|2|5|0,,x|d|3|1|0"), 600);
    EXPECT_EQ(IdsOf(friends.GetFriendList()), std::vector{7});
    EXPECT_EQ(IdsOf(friends.GetApplyList()), std::vector{8});
    EXPECT_TRUE(friends.IsFriendDataUpdated());

    EXPECT_EQ(refresh(*service, "7|a|3|500|0"), 600) << "fewer minutes add nothing";
    EXPECT_FALSE(friends.IsFriendDataUpdated());
    EXPECT_EQ(refresh(*service, ""), 600);
    EXPECT_TRUE(friends.IsListKnown());

    // One unreadable number discards the whole list, even the entry for 7 that was read before it.
    EXPECT_THROW(refresh(*service, "7|a|3|900|0,8|b|3|many|0"), FormatException);
    EXPECT_FALSE(friends.IsListKnown());
    EXPECT_TRUE(friends.GetFriendList().empty());
  });
  Play([&](Robot& robot) {
    robot.GoToTitle();
    // The total is 600 + 30 + 50: friend 7 was last seen with 500 minutes and now has 530, and 8
    // brings its first 50. The refused 900 left no trace.
    EXPECT_EQ(refresh(*TamperedService::Install(), "7|a|3|530|0,8|b|3|50|0"), 680);
    EXPECT_EQ(IdsOf(MyFriend::GetInstance()->GetNewFriendList()), (std::vector{7, 8})) << "7 is back, not new again";
  });
}

}  // namespace
