// Everything that hangs on other players, reached with the service inside the program. Only what playing alone would
// earn is handed to the company: rank, money, idea pieces and minutes of play.
#include "game/data/tables/Balance.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/events/MailWordData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/people/FriendGameData.h"
#include "game/model/projects/Meeting.h"
#include "game/online/friends/FriendForm.h"
#include "game/online/friends/MyFriend.h"
#include "game/online/mail/MailManager.h"
#include "game/online/pages/NewsForm.h"
#include "game/online/pages/RankForm.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/MenuForm.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/ideas/SubFormMeeting.h"
#include "robot/GameTest.h"
#include "robot/Meetings.h"
#include "robot/Outsourcings.h"
#include "robot/Platforms.h"
#include "robot/Staffing.h"

namespace {
namespace lone {

constexpr int MAIL_BUTTON = SubForm::VALUE_SELECT2 | 0, FRIENDS_BUTTON = SubForm::VALUE_SELECT2 | 2;
constexpr int PIECE_FOR_PLATFORMS = 96;

Array<Ref<FriendCompany>>& OtherCompanies() { return AppData::GetInstance()->friendCompanyList_; }

// RefCast gives null when some other screen is on top, so the type is read only from a real
// FriendForm.
bool IsOnFriendScreen(const Robot& robot, int type) {
  const Ref<FriendForm> form = RefCast<FriendForm>(robot.Top());
  return form && form->type_ == type && robot.IsReady();
}

/// Accepts whatever comes, and uses a gift chance, until the office has been quiet for a while.
void ReturnToOffice(Robot& robot) {
  // An office that is only on top between two dialogs must not pass for quiet, hence 40 frames
  // there in the normal state.
  constexpr int QUIET_FRAMES = 40;
  const auto isQuiet = [&] {
    if (!robot.IsReady()) return false;
    if (const Ref<GameForm> office = RefCast<GameForm>(robot.Top())) {
      return office->GetState() == GameForm::STATE_NORMAL && robot.FramesOnTop() >= QUIET_FRAMES;
    }
    // Has to be asked before the last branch, which would tap anywhere instead of choosing yes.
    if (robot.Shows("ギフトを贈りますか?")) {
      robot.Tap("はい");
    } else if (robot.TopType() == SubForm::TYPE_GIFT_SEND) {
      robot.TryTap(GameView::ID_LIST, GameView::VALUE_SELECT | 0);
    } else if (IsOnFriendScreen(robot, FriendForm::TYPE_NEW_FRIEND_BONUS1)) {
      robot.Tap("受け取る");
    } else {
      robot.TapAnywhere();
    }
    // A tap only starts a change, so the next poll has to look at the screen afresh. Only the
    // office can end the wait.
    return false;
  };
  // Ten times the usual limit, because a whole chain of dialogs may have to be tapped away one
  // after the other.
  robot.SettleUntil(isQuiet, 10 * Robot::USUAL_LIMIT);
}

void BeginDay(Robot& robot) {
  robot.GoToTitle();
  robot.Tap("ゲームスタート");
  ReturnToOffice(robot);
}

void OpenTab(Robot& robot, int tab, int screen) {
  robot.Tap(GameView::ID_MAINMENU, tab);
  robot.SettleUntil(screen);
  robot.Settle();
}

// Given to Start as the company to begin with. It ends in the office because the jump to rank 20
// may bring dialogs that would be in the way of the first errand.
void Grow(Robot& robot) {
  Player& company = robot.Company();
  company.SetRank(20);
  company.RecoverStaminaFull();
  company.AddMoney(500'000);
  company.AddCoin(Balance::MEETING_COIN_NUM);
  company.AddMenu(Player::MENU_ROOM_CUSTOM);
  Item(PIECE_FOR_PLATFORMS)->Add(1);
  MyFriend::GetInstance()->friSave_.ints[FriendData::FRISAVEI_MINUTE_MY] = 30;
  ReturnToOffice(robot);
}

void AddFloor(Robot& robot) {
  const int floors = robot.Company().GetRoomsNum();
  OpenTab(robot, MenuForm::MENU_SHOP, SubForm::TYPE_SHOP_MENU);
  robot.Tap("部屋を飾る");
  robot.SettleUntil([&] {
    // The condition also acts: while the shop menu has been on top for more than 10 frames it taps
    // again, so one tap without effect, or a return to the menu, doesn't stall the wait.
    if (robot.TopType() == SubForm::TYPE_SHOP_MENU && robot.FramesOnTop() > 10) robot.Tap("部屋を飾る");
    return robot.TopType() == SubForm::TYPE_ROOM_DECORATION;
  });
  robot.Settle();
  robot.Tap("ﾌﾛｱを追加");
  robot.Step(5);
  robot.SettleUntil(SubForm::TYPE_ADDITION_FLOOR);
  robot.Tap("決定");
  robot.Tap("はい");
  ReturnToOffice(robot);
  EXPECT_EQ(robot.Company().GetRoomsNum(), floors + 1);
}

// Uses one meeting for two ends: it brings in an idea, and its result offers the way to ask the
// stranger to be a friend. The application hangs on that result, so FinishMeeting can only come
// after it.
void MeetAStrangerAndApply(Robot& robot) {
  const Ref<FriendCompany> stranger = OtherCompanies()[0];
  OpenMeetingTab(robot);
  robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | 1);
  robot.SettleUntil(SubForm::TYPE_MEETING);
  robot.Settle();
  const Ref<Meeting> meeting = FindSubForm<SubFormMeeting>()->meeting_;
  robot.Tap("担当変更");
  robot.SettleUntil(SubForm::TYPE_MEETING_FRIEND_SELECT);
  robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | 0);
  robot.Settle();
  EXPECT_EQ(meeting->friendCompany_, stranger);

  robot.Tap("スタート");
  robot.SettleUntil([&] { return meeting->isGetIdeaComplete_ && robot.TopType() == SubForm::TYPE_MEETING; });
  robot.Tap("ゲット!");
  robot.Tap("フレンド申請する");
  robot.Tap("申請する");
  robot.Tap("閉じる");
  robot.WaitFor(SubForm::TYPE_FRIEND_APPLY);
  robot.Back();
  FinishMeeting(robot);
  ReturnToOffice(robot);
}

void ApproveTheApplicant(Robot& robot) {
  OpenTab(robot, MenuForm::MENU_SYSTEM, SubForm::TYPE_SYSTEM_MENU);
  robot.Tap(GameView::ID_DLGCMD, FRIENDS_BUTTON);
  robot.WaitUntil([&] { return IsOnFriendScreen(robot, FriendForm::TYPE_ABOUT_FRIEND); });
  robot.Back();
  robot.WaitUntil([&] { return robot.Shows("から申請があります。"); });
  robot.Tap(GameView::ID_DLGSEL, GameView::VALUE_SELECT | 0);
  robot.Tap("承認する");
  robot.WaitUntil([&] { return IsOnFriendScreen(robot, FriendForm::TYPE_APPROVE2); });
  // The comma expression taps and then yields false, so every poll that doesn't find the list yet
  // taps once more through the approval.
  robot.WaitUntil(
      [&] { return IsOnFriendScreen(robot, FriendForm::TYPE_FRIEND_LIST) || (robot.TapAnywhere(), false); });
  robot.Back();
  robot.Settle();
  if (robot.TopType() == SubForm::TYPE_SYSTEM_MENU) robot.Back();
  ReturnToOffice(robot);
}

// The empty list at the start is what shows that the platform comes from the job. A failed ASSERT
// leaves only this helper; the day still goes on to its save, and playDay then reports the
// failure.
void BuildPlatformFromAJob(Robot& robot) {
  EXPECT_TRUE(Platforms::GetBuildable(robot).empty());
  ASSERT_TRUE(Outsource(robot));
  ReturnToOffice(robot);
  const std::vector<int> found = Platforms::GetBuildable(robot);
  ASSERT_FALSE(found.empty());
  Hire(robot, 39, 1);  // one team has to stay free for games
  Platforms::Build(robot, found);
  ReturnToOffice(robot);
  EXPECT_GT(robot.Company().GetMyPlatformUsersNum(), 0);
}

void ReadNewsAndAGiftMail(Robot& robot) {
  OpenTab(robot, MenuForm::MENU_SYSTEM, SubForm::TYPE_SYSTEM_MENU);
  robot.WaitUntil([&] { return robot.Shows(NewsForm::GetInstance()->GetEntries()[1].caption); });

  robot.Tap(GameView::ID_DLGCMD, MAIL_BUTTON);
  robot.WaitUntil([&] { return robot.Shows("メールボックス") && !robot.Shows("通信中"); });
  const Array<Ref<Mail>> mails = MailManager::GetInstance()->mailList_;
  const auto announcesGift = [](const Ref<Mail>& mail) {
    // A gift announcement is told by its text, which is this one word and nothing else.
    return mail->textIndices_ == Array<int>{MailWordData::GIFT_SEND_WORD};
  };
  ASSERT_EQ(std::ranges::count_if(mails, announcesGift), 3);
  // With just three announcements in the box, a fourth friend mail must be a letter.
  EXPECT_GT(std::ranges::count_if(mails, &Mail::IsFriendMail), 3) << "friends also write letters";
  const auto gift = std::ranges::find_if(mails, announcesGift);
  // The keys move one row at a time, so a gift at index 2 takes two presses, and one at index 0
  // none.
  for (auto row = mails.begin(); row != gift; ++row) robot.Press("down");
  robot.Press("return");
  robot.WaitUntil([&] { return robot.Shows("名作を生み出してね!"); });
  robot.Leave();
  EXPECT_TRUE((*gift)->IsOpened());
  // For these mails mailDataId_ holds the sender's friend id, not a row of the mail table.
  EXPECT_TRUE(MyFriend::GetInstance()->GetFriendByFriendId((*gift)->mailDataId_));
}

/// In play, every tenth title opens the play points.
void EnterTheRankings(Robot& robot) {
  robot.Open(SubForm::CreateSubForm(SubForm::TYPE_PLAY_POINT));
  robot.Skip(260);
  robot.Tap(GameView::ID_DLGCMD, 0);
  robot.Tap("ランキングに登録");
  const Ref<RankForm> ranking = robot.WaitFor<RankForm>();
  robot.Tap("上位のスコア");
  robot.WaitUntil([&] { return robot.Shows("1週間のランキング") && robot.Shows("10位"); });
  EXPECT_TRUE(ranking->registered_);
  EXPECT_GT(AppData::GetInstance()->sysSave_->lngs[AppData::SYSSAVEL_ALL_RANK], 1);
}

// The order matters: friends made on the first day show up on the second, gifts are used on the
// three days after, and the last day looks at the result. A day that fails ends the test, since
// the next one builds on it.
TEST_F(GameTest, ALonePlayerReachesEverythingThatNeedsOthers) {
  const auto playDay = [&](const std::function<void(Robot&)>& errands) {
    Play([&](Robot& robot) {
      BeginDay(robot);
      errands(robot);
      robot.Save();
    });
    Later(24h);
    return !HasFailure();
  };
  Play([](Robot& robot) {
    robot.Start(Grow);
    MeetAStrangerAndApply(robot);
    ApproveTheApplicant(robot);
    AddFloor(robot);
    robot.Save();
  });
  ASSERT_FALSE(HasFailure());
  Later(24h);
  ASSERT_TRUE(playDay([](Robot& robot) {
    // Two friends: the stranger who was applied to and the applicant who was approved.
    EXPECT_EQ(std::ranges::count_if(OtherCompanies(), &FriendCompany::isRegisteredFriend_), 2);
    EXPECT_EQ(MyFriend::GetInstance()->friSave_.ints[FriendData::FRISAVEI_NEW_FRIEND_COUNT], 2);
    EXPECT_EQ(robot.Company().GetGiftSendCount(), 1);
    BuildPlatformFromAJob(robot);
  }));
  // A gift a day: for rank 10, for rank 20, and in return for the one that was sent.
  for (int gift = 0; gift < 3; ++gift) ASSERT_TRUE(playDay(AddFloor));
  playDay([](Robot& robot) {
    // The first day adds one floor and the loop three, so four purchases lead to the maximum.
    EXPECT_EQ(robot.Company().GetRoomsNum(), Room::FLOOR_MAX);
    EXPECT_EQ(robot.Company().giftStates_, Array<int>(3, Player::GIFT_STATE_USED));
    ReadNewsAndAGiftMail(robot);
    EnterTheRankings(robot);
  });
}

}  // namespace lone
}  // namespace
