/*
 * Plays the forms for sending gifts, picking the friend who chairs a meeting and applying for
 * friendship, and reads the player's and the saved counters to see which path costs or earns
 * something. Most tests start with prepared friends, open a form and answer its questions by
 * tapping rows and buttons. To provoke a failure they install a TamperedService whose breaks
 * function picks the scripts that fail; setting it to nullptr lets the requests through again.
 */
#include "game/model/company/Player.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/people/FriendGameData.h"
#include "game/online/TamperedService.h"
#include "game/online/friends/FriendForm.h"
#include "game/online/friends/MyFriend.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/friends/SubFormMeetingFriendSelect.h"
#include "robot/Friendships.h"
#include "robot/GameTest.h"

namespace {

using GiftTest = GameTest;

// Hands out the game's own list, so tests can clear or reorder it. Row 0 of the gift list is
// expected to be its first company.
Array<Ref<FriendCompany>>& KnownCompanies() { return AppData::GetInstance()->friendCompanyList_; }
int SavedCount(int slot) { return AppData::GetInstance()->save_->ints[slot]; }
// A list row is addressed by its index combined with the select flag.
void TapFriendRow(Robot& robot, int row) { robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | row); }

void OpenGifts(Robot& robot, bool isAfterRankUp = false) {
  robot.Open(SubForm2::CreateGiftSend(isAfterRankUp));
  robot.Step(10);
  robot.WaitFor(SubForm::TYPE_GIFT_SEND);
}

// Only sends once the question after the tap is answered with yes.
void SendToFirstRow(Robot& robot) {
  TapFriendRow(robot, 0);
  robot.Tap("はい");
}

TEST_F(GiftTest, ASentGiftIsCountedAndArrives) {
  Play([](Robot& robot) {
    robot.Start(Companies::WithFriends);
    OpenGifts(robot, true);
    const Ref<FriendGameData> recipient = KnownCompanies()[0]->friend_;
    const int held = recipient->GetGiftNum();
    SendToFirstRow(robot);
    robot.WaitUntil([&] { return robot.Shows("ギフトを贈りました"); });
    robot.Settle();
    EXPECT_EQ(robot.TopType(), -1);
    EXPECT_EQ(robot.Company().GetGiftSendCount(), 1);
    EXPECT_TRUE(AppData::GetInstance()->Check(AppData::FLAG_RANK_UP_GIFT_SENT));
    // The new gift is looked up at the service, which shows that it arrived there and wasn't
    // merely counted here.
    RunExchange(robot, SubForm2::FRIEND_DATA_MODE_RECV_FRIEND_GIFT_STATES);
    EXPECT_EQ(recipient->GetGiftNum(), held + 1);
  });
}

TEST_F(GiftTest, AFailureOrAFullBoxKeepsTheChanceOpen) {
  Play([](Robot& robot) {
    robot.Start(Companies::WithFriends);
    const Ref<FriendGameData> recipient = KnownCompanies()[0]->friend_;
    OpenGifts(robot);
    const Ref<TamperedService> service = TamperedService::Install();
    service->breaks = [](const std::string& script) { return script == "gamedata.php"; };
    robot.ExpectFailure("");
    SendToFirstRow(robot);
    robot.Step(5);
    // After the error the list has to be on top again, with the chance still unused.
    robot.SettleUntil(SubForm::TYPE_GIFT_SEND);
    EXPECT_EQ(robot.Company().GetGiftSendCount(), 0);

    // The box fills up while the list is open.
    service->breaks = nullptr;
    // Fills the box behind the back of the open list by sending through the exchange directly;
    // with one gift held this runs twice.
    for (int held = recipient->GetGiftNum(); held < 3; ++held) {
      RunExchange(robot, SubForm2::FRIEND_DATA_MODE_SEND_TO_FRIEND,
                  {SubForm2::FRIEND_DATA_TYPE_GIFT, recipient->friendId_, recipient->recordNumber_});
    }
    // Read only now because the direct gifts above are counted too. The two refused attempts that
    // follow must not add to it.
    const int sent = robot.Company().GetGiftSendCount();
    SendToFirstRow(robot);
    robot.WaitUntil([&] { return robot.Shows("ギフトを送れませんでした"); });
    robot.SettleUntil(SubForm::TYPE_GIFT_SEND);
    // The refusal has taught the list that the box is full, so this tap is answered with the
    // message and no question has to be confirmed.
    TapFriendRow(robot, 0);
    robot.WaitUntil([&] { return robot.Shows("フレンドには送れません"); });
    EXPECT_EQ(robot.Company().GetGiftSendCount(), sent);
  });
}

TEST_F(GiftTest, OnlyAConfirmedCancelCosts) {
  Play([](Robot& robot) {
    robot.Start(Companies::WithFriends);
    OpenGifts(robot);
    robot.Back();
    // Answering no leads back to the list, and the button tapped next puts the gift off; neither
    // may be counted as a cancel.
    robot.Tap("いいえ");
    robot.WaitFor(SubForm::TYPE_GIFT_SEND);
    robot.Tap("保留");
    robot.Settle();
    EXPECT_EQ(SavedCount(AppData::SAVEI_GIFT_CANCEL_COUNT), 0);

    // Without friends there is no row to select, so return has to end in a message. The chance can
    // still be given up, and that one costs.
    KnownCompanies().clear();
    OpenGifts(robot);
    robot.Press("return");
    robot.Step(3);
    EXPECT_TRUE(robot.Shows("フレンドがいません"));
    robot.Back();
    robot.Tap("はい");
    robot.Settle();
    EXPECT_EQ(SavedCount(AppData::SAVEI_GIFT_CANCEL_COUNT), 1);
  });
}

TEST_F(GiftTest, AfterAChanceIsGivenUpTheNextComesWithTheRank) {
  // Loads the saved game, so it belongs at the start of a session. News of platforms may lie above
  // the offer and has to be tapped away first, or the top form would be the wrong one to look at.
  const auto isOffered = [](Robot& robot) {
    robot.Continue();
    while (robot.TopType() == SubForm::TYPE_NEW_PLATFORM_EVENT) robot.TapAnywhere(), robot.Settle();
    return robot.TopType() == SubForm::TYPE_GIFT_PRESENT_CHANCE;
  };
  Play([](Robot& robot) {
    robot.Start(Companies::WithFriends);
    robot.Company().SetRank(31);  // which has earned two
    robot.Save();
    OpenGifts(robot);
    robot.Back();
    robot.Tap("はい");
    robot.Settle();
  });
  Play([&](Robot& robot) {
    // Nothing is offered although only one of the two earned chances was given up. The higher rank
    // is saved here and looked at in a further session, because the helper begins by loading.
    EXPECT_FALSE(isOffered(robot));
    robot.Company().SetRank(45);
    robot.Save();
  });
  Play([&](Robot& robot) { EXPECT_TRUE(isOffered(robot)); });
}

TEST_F(GiftTest, ARestingFriendCannotChairAndALonePlayerCanSearch) {
  Play([](Robot& robot) {
    robot.Start(Companies::WithFriends);
    // Moves the friends to the front and keeps their order, so rows 0 and 1 are both friends: the
    // first is sent to rest, the second is free to chair.
    std::ranges::stable_partition(KnownCompanies(), &FriendCompany::isRegisteredFriend_);
    robot.Company().friendMeetingRevivalTimes_[KnownCompanies()[0]->friend_->friendId_] = 600'000;
    const auto list = New<SubFormMeetingFriendSelect>();
    robot.Open(list);
    EXPECT_FALSE(robot.Has(GameView::ID_LIST, GameView::VALUE_SELECT | 0));
    // The resting friend's row can't be tapped, and return must not choose it by way of the
    // keyboard either.
    robot.Press("return");
    robot.Step(3);
    EXPECT_EQ(list->ChosenCompany(), nullptr);
    TapFriendRow(robot, 1);
    robot.Settle();
    EXPECT_EQ(list->ChosenCompany(), KnownCompanies()[1]);
    EXPECT_EQ(list->GetResult(), 1);

    KnownCompanies().clear();
    AppData::GetInstance()->friendGameDataList_.clear();
    // With no stamina left, asking for a search has to open the stamina dialog first.
    robot.Company().UseStamina(robot.Company().GetStamina());
    robot.Open(New<SubFormMeetingFriendSelect>());
    robot.Press("down"), robot.Press("return");
    robot.WaitFor(SubForm::TYPE_STAMINA_DIALOG);
    robot.Press("down"), robot.Press("return");  // buys it back
    robot.SettleUntil(SubForm::TYPE_MEETING_FRIEND_SELECT);
    robot.Press("up");
    // Taken after the refill, as the value which a failed search must leave alone and a successful
    // one lowers by 5.
    const int stamina = robot.Company().GetStamina();
    const Ref<TamperedService> service = TamperedService::Install();
    service->breaks = [](const std::string& script) { return script == "gamedata.php"; };
    robot.ExpectFailure("");
    TapFriendRow(robot, 1);
    robot.WaitFor(SubForm::TYPE_DIALOG);
    robot.SettleUntil(SubForm::TYPE_MEETING_FRIEND_SELECT);
    EXPECT_EQ(robot.Company().GetStamina(), stamina) << "nothing was searched";

    service->breaks = nullptr;
    TapFriendRow(robot, 1);
    robot.WaitUntil([&] { return robot.Has(GameView::ID_LIST, GameView::VALUE_SELECT | 3); });
    EXPECT_EQ(robot.Company().GetStamina(), stamina - 5);
    // The entry that starts a search is gone once candidates are listed.
    EXPECT_FALSE(robot.Shows("候補の社長を探す"));
  });
}

TEST_F(GiftTest, AnApplicationIsCountedOnceSentAndNeedsRoomInTheList) {
  Play([](Robot& robot) {
    robot.Start(Companies::WithFriends);
    // The first company that isn't a friend yet. The result of find is dereferenced unchecked, so
    // the prepared game has to contain a stranger.
    const Ref<FriendCompany> met = *std::ranges::find(KnownCompanies(), false, &FriendCompany::isRegisteredFriend_);
    robot.Open(SubForm2::CreateFriendApply(met, New<Friend>(std::to_string(met->friend_->friendId_), "A", 0, 0, 0)));
    // Closing the form with 0 means nothing was sent and with 1 that it was, so the expected count
    // equals the result. This holds only in this order: after a 1, the count would not go back to
    // 0.
    for (const int result : {0, 1}) {
      robot.Tap("フレンド申請する");
      robot.WaitFor<FriendForm>()->Pop(result);
      robot.WaitFor(SubForm::TYPE_FRIEND_APPLY);
      EXPECT_EQ(SavedCount(AppData::SAVEI_FRIEND_APPLY_COUNT), result);
    }
    // Three friends are prepared, so this limit makes the list full and the application is turned
    // down.
    MyFriend::GetInstance()->FRIEND_MAX = 3;
    robot.Tap("フレンド申請する");
    robot.WaitUntil([&] { return robot.Shows("申請できません"); });
  });
}

}  // namespace
