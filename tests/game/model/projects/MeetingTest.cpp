/*
 * Plays idea meetings from the opening screen to the cards and checks what they cost and what they
 * leave behind. OpenMeeting, WatchMeeting and FinishMeeting carry the robot through the Meeting's
 * steps, and the cases look at or alter the Meeting object between them. Cards pay into the shared
 * ideaData_ table, so cases that add up stock clear it first. Some cases end a session in
 * mid-meeting to see that it is taken up again, and the later ones put a friend or a stranger in
 * the chair.
 */
#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/people/FriendGameData.h"
#include "game/model/projects/Meeting.h"
#include "game/model/staff/Staff.h"
#include "game/online/TamperedService.h"
#include "game/online/friends/MyFriend.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/ideas/SubFormMeeting.h"
#include "robot/GameTest.h"
#include "robot/Meetings.h"

namespace {

using MeetingTest = GameTest;

// Takes a pointer to the member to add up, so one loop serves any int field of the ideas.
int SumOverIdeas(int IdeaData::*field) {
  int sum = 0;
  for (const IdeaData* idea : World().dataMan_->ideaData_) sum += idea->*field;
  return sum;
}

void TapSecondButton(Robot& robot) { robot.Tap(GameView::ID_DLGCMD, GameView::VALUE_SELECT | 1); }

TEST_F(MeetingTest, TheEggsCarryThePointsThatDecidedTheIdea) {
  Play([](Robot& robot) {
    robot.Start();
    for (const Ref<Staff>& staff : robot.Company().staffs_) staff->AddItemEffectParam(Staff::PARAM_IDEA, 9000);
    const Ref<Meeting> meeting = OpenMeeting(robot, Meeting::TYPE_NORMAL);
    robot.Tap("スタート");
    WatchMeeting(robot, *meeting, Meeting::STEP_BATTLE);
    // Read as the battle begins and compared again at the white-out, because the six eggs must
    // share out exactly the points that decided the idea, with none lost or added on the way.
    const int decided = meeting->ideaPoints_[0];
    EXPECT_GE(decided, 60);

    WatchMeeting(robot, *meeting, Meeting::STEP_WHITE_OUT);
    int carried = 0;
    for (const Meeting::Idea& egg : meeting->ideaList_) carried += egg.point_;
    EXPECT_EQ(meeting->ideaList_.Length(), 6);
    EXPECT_EQ(carried, decided);
    EXPECT_EQ(meeting->ideaPoints_[0], decided);

    int bestRank = 0;
    // The outcome of DecideGetsIdeas can differ from call to call, so the best rank of 50 draws is
    // taken. With such strong staff it must get above 1.
    for (int i = 0; i < 50; ++i) {
      meeting->DecideGetsIdeas();
      bestRank = std::max(bestRank, meeting->ideaDataList_[0]->GetRank());
    }
    EXPECT_GT(bestRank, 1);
  });
}

TEST_F(MeetingTest, OnlyStaffedFloorsAttendAndWithoutStaffItCloses) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    // The second floor gets no staff, so the attendance of 12 must come without anyone from it.
    company.AddRoom(company.GetRoom(0)->roomData_);
    EXPECT_EQ(OpenMeeting(robot, Meeting::TYPE_SPECIAL)->charaList_.Length(), 12);
    robot.Leave();

    Room& floor = *company.GetRoom(0);
    for (const Ref<Staff>& staff : floor.GetStaffsVector()) floor.MoveStaffToWaitingRoom(staff);
    // Pushed directly, since this meeting is expected to close itself within two steps. The
    // meeting points must still be at their default afterwards, so nothing was spent.
    FormManager::GetInstance()->Push(SubForm::CreateMeeting(Meeting::TYPE_NORMAL, false));
    robot.Step(2);
    EXPECT_FALSE(FindSubForm<SubFormMeeting>());
    EXPECT_EQ(company.GetMeetingPoint(), Balance::MEETING_POINT_DEFAULT);
  });
}

TEST_F(MeetingTest, ItIsHurriedOnlyWhileAFingerRests) {
  Play([](Robot& robot) {
    robot.Start();
    const Ref<Meeting> meeting = OpenMeeting(robot, Meeting::TYPE_NORMAL);
    robot.Tap("スタート");
    WatchMeeting(robot, *meeting, Meeting::STEP_BATTLE);
    // A tap is a touch that ends, so after ten more steps at most one egg may have appeared.
    // Holding the same key for 20 steps brings out all six.
    robot.Tap(GameView::ID_KEYPRESS, GameView::KEYID_SELECT);
    robot.Step(10);
    EXPECT_LE(meeting->ideaList_.Length(), 1);
    robot.Hold(GameView::ID_KEYPRESS, GameView::KEYID_SELECT, 20);
    EXPECT_EQ(meeting->ideaList_.Length(), 6);
  });
}

TEST_F(MeetingTest, EachCardGivesStockOrKnowHowHoweverItIsHurried) {
  Play([](Robot& robot) {
    robot.Start();
    const IdeaTable& ideas = World().dataMan_->ideaData_;
    // One idea not yet found and with limited stock, and one already found whose stock is
    // infinite; the two are paid in different ways.
    IdeaData* unknown = ideas.FindIf([](IdeaData* idea) { return !idea->find_ && !idea->IsInfinity(); });
    IdeaData* infinite = ideas.FindIf([](IdeaData* idea) { return idea->find_ && idea->IsInfinity(); });
    const int infiniteStock = infinite->num_;

    for (const bool hurries : {true, false}) {
      // Both passes use the same table rows, so the amounts and the found flag are cleared before
      // each one.
      unknown->find_ = false, unknown->num_ = unknown->knowHow_ = infinite->knowHow_ = 0;
      const Ref<Meeting> meeting = OpenMeeting(robot, Meeting::TYPE_NORMAL);
      TapSecondButton(robot);
      WatchMeeting(robot, *meeting, Meeting::STEP_BATTLE);
      EXPECT_EQ(robot.Company().GetMeetingPoint(), 0);
      ASSERT_EQ(meeting->ideaDataList_.Length(), 3);
      // The drawn cards are swapped for known ones before they are paid. Each unknown card gives 3
      // stock, so the two make 6, with one know-how between them; the infinite card leaves its
      // stock alone and gives 5 know-how.
      meeting->ideaDataList_ = {unknown, infinite, unknown};

      // The unhurried pass lets all the cards play out before finishing, while the other finishes
      // from the battle onward. Both must pay the same.
      if (!hurries) robot.SettleUntil([&] { return meeting->isGetIdeaComplete_; });
      FinishMeeting(robot);
      EXPECT_EQ(unknown->num_, 6);
      EXPECT_EQ(unknown->knowHow_, 1);
      EXPECT_EQ(infinite->num_, infiniteStock);
      EXPECT_EQ(infinite->knowHow_, 5);
      EXPECT_EQ(robot.Company().meeting_, nullptr);
      EXPECT_EQ(robot.Top(), World().frmGame_);
      // The meeting used up the points, so they are put back for the next pass.
      robot.Company().AddMeetingPoint(3, true);
    }
  });
}

TEST_F(MeetingTest, AnInterruptedMeetingIsReplayedFreeWithTheCardsThatAreLeft) {
  // Goes in through the title by hand, because the game is expected to lead straight into the
  // interrupted meeting instead of the office.
  const auto continueToMeeting = [](Robot& robot) {
    robot.GoToTitle();
    robot.Tap("ゲームスタート");
    robot.SettleUntil(SubForm::TYPE_MEETING);
    return robot.Company().meeting_;
  };
  Play([](Robot& robot) {
    robot.Start();
    // With every idea cleared, the sums below count nothing but what this meeting's cards pay.
    for (IdeaData* idea : World().dataMan_->ideaData_) idea->num_ = idea->knowHow_ = 0, idea->find_ = false;
    const Ref<Meeting> meeting = OpenMeeting(robot, Meeting::TYPE_NORMAL);
    TapSecondButton(robot);
    // Nothing here calls Save, yet the next session must find the meeting with all three cards.
    WatchMeeting(robot, *meeting, Meeting::STEP_BATTLE);
  });
  Play([&](Robot& robot) {
    EXPECT_EQ(continueToMeeting(robot)->meetingCount_, 3);
    // A sum of 3 means that one card has been paid. Saving at this point leaves two cards for the
    // next session.
    robot.SettleUntil([] { return SumOverIdeas(&IdeaData::num_) == 3; });
    robot.Save();
  });
  Play([&](Robot& robot) {
    const Ref<Meeting> meeting = continueToMeeting(robot);
    EXPECT_EQ(meeting->meetingCount_, 2);
    robot.SettleUntil([&] { return meeting->isGetIdeaComplete_; });
    robot.Save();
  });
  Play([&](Robot& robot) {
    continueToMeeting(robot);
    FinishMeeting(robot);
    // Three cards at 3 each make 9 over all the sessions, so no card was paid twice or lost. The
    // points are still 0, so the replays cost nothing.
    EXPECT_EQ(SumOverIdeas(&IdeaData::num_), 9);
    EXPECT_EQ(robot.Company().GetMeetingPoint(), 0);
    EXPECT_EQ(robot.Company().meeting_, nullptr);
  });
}

TEST_F(MeetingTest, ASpecialMeetingDoesNotStartWithoutRoomForItsRecruit) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    const Ref<Meeting> meeting = OpenMeeting(robot, Meeting::TYPE_SPECIAL);
    const int coins = company.GetNumCoins();
    while (!company.SubStaffRoomIsFull()) company.AddSubStaff(Staff::CreateStaff(0));
    // The sub staff room was filled after the meeting opened, so the check has to come at the
    // start button. A dialog appears, the step does not move on and no coins are taken.
    robot.Tap("スタート");
    robot.WaitFor(SubForm::TYPE_DIALOG);
    EXPECT_EQ(meeting->step_, Meeting::STEP_START);
    EXPECT_EQ(company.GetNumCoins(), coins);
  });
}

// One row per talent. A nextScreen of -1 means that no screen follows the meeting, and an itemFlag
// of 0 that no item is won.
struct TalentCase {
  int talent, ideas, nextScreen, itemFlag;
};
class MeetingBonusTest : public GameTest, public testing::WithParamInterface<TalentCase> {};

TEST_P(MeetingBonusTest, IsPaidOnceForEightCoins) {
  const TalentCase expected = GetParam();
  Play([&](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    company.avatar_->ChangeType(expected.talent);
    // Counted before OpenMeeting, so whatever opening does to the coins is part of the comparison
    // at the end.
    const int coins = company.GetNumCoins();
    const Ref<Meeting> meeting = OpenMeeting(robot, Meeting::TYPE_SPECIAL);
    robot.Tap("スタート");
    WatchMeeting(robot, *meeting, Meeting::STEP_BATTLE);
    // The prize is settled by the time the battle begins, so it is noted here and compared with
    // what is handed over after the end.
    const ItemData* item = meeting->item_;
    const HelperData* helper = meeting->helper_;
    FinishMeeting(robot);
    robot.SettleUntil(expected.nextScreen);

    EXPECT_EQ(company.GetNumCoins(), coins);
    EXPECT_EQ(meeting->ideaDataList_.Length(), expected.ideas);
    // Two truths are compared: a helper with a num_ of 2 or 3 must be there for the helper talent
    // and for no other. A null helper simply counts as false.
    EXPECT_EQ(helper && helper->num_ >= 2 && helper->num_ <= 3, expected.talent == Avatar::TYPE_FIND_HELPER);
    // The meeting must stay with the company while a follow-up screen is open, and be gone when
    // there is none.
    EXPECT_EQ(company.meeting_ != nullptr, expected.nextScreen != -1);
    // An assertion that stops here, because the last line reads box 0 and needs it to exist.
    ASSERT_EQ(company.GetTreasureBoxesNumAt(Player::TREASURE_BOX_MEETING), expected.itemFlag != 0 ? 1 : 0);
    if (expected.itemFlag == 0) return;
    EXPECT_TRUE(item->Check(expected.itemFlag));
    EXPECT_EQ(company.GetTreasureBoxAt(Player::TREASURE_BOX_MEETING, 0)[1], item->id_);
  });
}

INSTANTIATE_TEST_SUITE_P(ByTalent, MeetingBonusTest,
                         testing::Values(TalentCase{Avatar::TYPE_FIND_STAFF, 1, SubForm::TYPE_HOPE_JOIN, 0},
                                         TalentCase{Avatar::TYPE_FIND_RARE_ITEM, 1, SubForm::TYPE_TREASURE_LIST,
                                                    ItemData::FLAG_MEETING_RARE},
                                         TalentCase{Avatar::TYPE_FIND_IDEA, 2, -1, 0},
                                         TalentCase{Avatar::TYPE_FIND_HELPER, 1, SubForm::TYPE_GET_HELPER, 0},
                                         TalentCase{Avatar::TYPE_FIND_SKILL_ITEM, 1, SubForm::TYPE_TREASURE_LIST,
                                                    ItemData::FLAG_MEETING_SKILL},
                                         TalentCase{Avatar::TYPE_FIND_EVOLUTION_ITEM, 1, SubForm::TYPE_TREASURE_LIST,
                                                    ItemData::FLAG_MEETING_EVOLUTION}));

// The chair and his talent are set after opening and before the start. The idea talent is chosen
// because, as in the table above, it brings no follow-up screen.
Ref<Meeting> OpenMeetingChairedBy(Robot& robot, const Ref<FriendCompany>& chair) {
  const Ref<Meeting> meeting = OpenMeeting(robot, Meeting::TYPE_SPECIAL);
  meeting->friendCompany_ = chair;
  meeting->avatarType_ = Avatar::TYPE_FIND_IDEA;
  return meeting;
}

TEST_F(MeetingTest, AFriendRestsAfterChairingAndNobodyInHisPlace) {
  const auto listHasRest = [](Robot& robot) {
    robot.Open(SubForm::CreateSubForm(SubForm::TYPE_MEETING_FRIEND_SELECT));
    const bool hasRest = robot.Shows("で復活");
    robot.Leave();
    return hasRest;
  };
  Play([&](Robot& robot) {
    robot.Start(Companies::WithFriends);
    // Moves the registered friends to the front, so index 0 is one of them, and keeps the order
    // within both groups.
    std::ranges::stable_partition(World().friendCompanyList_, &FriendCompany::isRegisteredFriend_);
    OpenMeetingChairedBy(robot, World().friendCompanyList_[0]);
    FinishMeeting(robot);
    EXPECT_TRUE(listHasRest(robot));
    robot.Save();
  });
  Play([&](Robot& robot) {
    robot.Continue();
    EXPECT_TRUE(listHasRest(robot));
    // The refusal goes to the service first, then the friend list is fetched again, and the game's
    // own list is rebuilt from it last. Whoever now stands in the first place must not inherit the
    // rest.
    MyFriend::GetInstance()->CgiRefuseFriend(std::to_string(World().friendCompanyList_[0]->friend_->friendId_));
    MyFriend::GetInstance()->RefreshFriendList();
    World().RefreshFriendGameData();
    EXPECT_FALSE(listHasRest(robot));
  });
}

/// To the last card.
Ref<Meeting> MeetUnderAStranger(Robot& robot) {
  robot.Start(Companies::WithFriends);
  // Takes the first company that is not a registered friend. The result is not checked for the end
  // of the list, so the prepared companies must include one.
  const Ref<Meeting> meeting = OpenMeetingChairedBy(
      robot, *std::ranges::find(World().friendCompanyList_, false, &FriendCompany::isRegisteredFriend_));
  robot.Tap("スタート");
  robot.SettleUntil([&] { return meeting->isGetIdeaComplete_ && robot.TopType() == SubForm::TYPE_MEETING; });
  return meeting;
}

TEST_F(MeetingTest, AStrangerInTheChairIsOfferedAsAFriendAndThenForgotten) {
  Play([](Robot& robot) {
    // Holds on to the chair, since his id is still needed after the game has dropped him from its
    // lists.
    const Ref<FriendCompany> chair = MeetUnderAStranger(robot)->friendCompany_;
    robot.Tap("ゲット!");
    robot.WaitFor(SubForm::TYPE_FRIEND_APPLY);
    robot.Back();
    FinishMeeting(robot);
    EXPECT_EQ(World().GetFriendCompanyByFriendId(chair->friend_->friendId_), nullptr);
    // Company and game data are kept in two lists, so forgetting him has to shorten both.
    EXPECT_EQ(World().friendGameDataList_.Length(), World().friendCompanyList_.Length());
  });
}

TEST_F(MeetingTest, WithoutTheServiceTheStrangerIsSoughtTwiceAndThenLeft) {
  Play([](Robot& robot) {
    const Ref<Meeting> meeting = MeetUnderAStranger(robot);
    const Ref<TamperedService> service = TamperedService::Install();
    // From here on every request fails. The service is replaced only after the last card is
    // reached, so the meeting itself runs undisturbed.
    service->breaks = [](const std::string&) { return true; };
    robot.ExpectFailure("");
    // Each tap sends one search. After the first failure the meeting must still be at the same
    // step, ready for a second try; after the second it can be finished without him.
    for (const int searches : {1, 2}) {
      EXPECT_EQ(meeting->step_, Meeting::STEP_GET_IDEA);
      robot.Tap("ゲット!");
      robot.Step(30);
      EXPECT_EQ(service->requests["friend_search.php"], searches);
    }
    FinishMeeting(robot);
    EXPECT_EQ(robot.Company().meeting_, nullptr);
  });
}

}  // namespace
