/*
 * Checks how the world's data is dealt out: what a new game keeps and hands over, how staff are
 * drawn by their rates and how ideas are sorted. The tests change the rows of the tables in place
 * and then ask the world again, so each expectation rests on the changes made before it.
 */
#include <set>

#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Company.h"
#include "game/model/staff/Staff.h"
#include "game/screens/AppData.h"
#include "robot/GameTest.h"

namespace {

struct AppDataTest : GameTest {
  static DataManager& Tables() { return *DataManager::GetInstance(); }

  static void StartAnotherGame() {
    const int genre = World().GetIdeaList(IdeaData::TYPE_GENRE, true)[0]->id_;
    World().NewGame("Second", genre, {Staff::CreateStaff(0)});
  }
};

TEST_F(AppDataTest, AnotherNewGameKeepsTheFriendsAndDealsWhatIdeasThereAre) {
  Play([](Robot& robot) {
    robot.Start(Companies::WithFriends);
    const Array<Ref<Company>> before = World().companyList_;
    // The list is longer than its table only because friends are in it; otherwise the comparison
    // after the new game would prove nothing.
    ASSERT_GT(before.Length(), Tables().companyData_.Length());
    StartAnotherGame();
    EXPECT_EQ(World().companyList_.Length(), before.Length());
    EXPECT_EQ(World().ideaList_.Length(), 7);

    for (IdeaData* idea : Tables().ideaData_) idea->BitOff(IdeaData::FLAG_INIT_FIND);
    // Set after the flag has been cleared everywhere, so one content is left to be found at the
    // start and the deal shrinks from 7 ideas to 2.
    World().GetIdeaList(IdeaData::TYPE_CONTENT, true)[0]->BitOn(IdeaData::FLAG_INIT_FIND);
    StartAnotherGame();
    EXPECT_EQ(World().ideaList_.Length(), 2);
  });
}

TEST_F(AppDataTest, ListsAndDraws) {
  Play([](Robot& robot) {
    robot.Start();
    const Array<StaffData*> pair{Tables().staffData_[0], Tables().staffData_[1]};
    const auto drawOften = [&] {
      std::set<StaffData*> drawn;
      // If both rows are equally likely, the chance that 50 draws miss one of them is 2 in 2^50.
      for (int i = 0; i < 50; ++i) drawn.insert(World().ChooseStaffData(pair, false));
      return drawn;
    };
    for (StaffData* row : pair) row->hitRate_ = {0, 0};
    EXPECT_EQ(drawOften().size(), 2) << "without any rate all are alike";
    // A single rate above zero ends the even draw: the row that still has none must not come up
    // again.
    pair[1]->hitRate_[StaffData::HIT_RATE_ETC] = 1;
    EXPECT_EQ(drawOften(), std::set{pair[1]});
    EXPECT_EQ(World().ChooseStaffData({}, false), nullptr);

    // Ideas stand by rank, and a used-up one behind the others of its type.
    for (IdeaData* idea : Tables().ideaData_) idea->NewGame();
    const Array<IdeaData*> contents = World().GetIdeaList(IdeaData::TYPE_CONTENT, true);
    IdeaData *usedUp = contents[0], *refined = contents[1], *plain = contents[2];
    for (IdeaData* idea : {usedUp, refined, plain}) {
      idea->BitOff(IdeaData::FLAG_INFINITY);
      // Without the endless supply an idea has to be in stock to count, so each gets one piece.
      idea->Add(1);
    }
    usedUp->Sub(1);
    // It stood before the plain one; its higher rank now moves it behind.
    refined->RankUp(4);
    EXPECT_EQ(World().GetIdeaList(IdeaData::TYPE_CONTENT, false), (Array<IdeaData*>{plain, refined}));
    // The last argument brings in the used-up idea, which otherwise stays out of the list.
    EXPECT_EQ(World().GetIdeaList(IdeaData::TYPE_ALL, false, false, true), (Array<IdeaData*>{plain, refined, usedUp}));
  });
}

}  // namespace
