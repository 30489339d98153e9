/*
 * Puts the forms for gifts, friends and the daily bonus on the screen. Where a picture needs it,
 * an entry first changes the lists in AppData or the company, and then opens the form and steps on
 * to the wanted frame. Some entries bring their own way out, which taps through a banner, puts the
 * gift off or waits until the game form is on top again.
 */
#include "game/model/company/Player.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/people/FriendGameData.h"
#include "game/online/friends/MyFriend.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/store/bonus/InstallForm.h"
#include "game/subforms/friends/SubForm2.h"
#include "robot/Companion.h"
#include "robot/Scene.h"

namespace {

void PutGiftOff(Robot& robot) {
  robot.Tap("保留");
  robot.Settle();
}

void TapThroughGiftBanner(Robot& robot, int type) {
  // The type is checked before the tap, so that a form which has replaced the banner is not
  // tapped. It is read again after the tap, and the wait ends once something else is on top.
  robot.WaitUntil([&] {
    if (robot.TopType() == type) robot.TapAnywhere();
    return robot.TopType() != type;
  });
}

void OpenGiftList(Robot& robot) {
  robot.Open(SubForm2::CreateGiftSend(false));
  robot.Step(10);
  robot.WaitFor(SubForm::TYPE_GIFT_SEND);
}

const Scenes GIFT_SCENES{
    {"gift-chair-select", Companies::WithFriends,
     [](Robot& robot) {
       Array<Ref<FriendCompany>>& companies = AppData::GetInstance()->friendCompanyList_;
       // Registered friends move to the front, and both groups keep their order. Index 1 below is
       // therefore the second friend, provided that there are two.
       std::ranges::stable_partition(companies, &FriendCompany::isRegisteredFriend_);
       robot.Company().friendMeetingRevivalTimes_[companies[1]->friend_->friendId_] = 3'725'000;
       robot.Open(SubForm::CreateSubForm(SubForm::TYPE_MEETING_FRIEND_SELECT));
     }},
    {"gift-chair-search", Companies::WithFriends,
     [](Robot& robot) {
       AppData::GetInstance()->friendCompanyList_.clear();
       AppData::GetInstance()->friendGameDataList_.clear();
       robot.Open(SubForm::CreateSubForm(SubForm::TYPE_MEETING_FRIEND_SELECT));
     }},
    {"gift-friend-apply", Companies::WithFriends,
     [](Robot& robot) {
       // The list has to hold at least one company that is not a registered friend, since the
       // result of the search is dereferenced directly.
       const Ref<FriendCompany> met =
           *std::ranges::find(AppData::GetInstance()->friendCompanyList_, false, &FriendCompany::isRegisteredFriend_);
       const Ref<Friend> stranger = New<Friend>(std::to_string(met->friend_->friendId_), met->friend_->name_, 0, 0, 0);
       robot.Open(SubForm2::CreateFriendApply(met, stranger));
     }},
    {"gift-chance", Companies::WithFriends,
     [](Robot& robot) {
       robot.Open(SubForm2::CreateGiftPresentChance(false));
       robot.Step(20);
     },
     [](Robot& robot) {
       TapThroughGiftBanner(robot, SubForm::TYPE_GIFT_PRESENT_CHANCE);
       robot.Step(10);
       PutGiftOff(robot);
     }},
    {"gift-send", Companies::WithFriends, OpenGiftList, PutGiftOff},
    {"gift-get", Companies::WithFriends,
     [](Robot& robot) {
       // Only the flag is set here, and the form is left to come up by itself. The next scene
       // opens the same form directly.
       robot.Company().giftReceived_ = true;
       robot.WaitFor(SubForm::TYPE_GIFT_GET);
       robot.Step(20);
     },
     [](Robot& robot) { TapThroughGiftBanner(robot, SubForm::TYPE_GIFT_GET); }},
    {"gift-get-message", Companies::WithFriends,
     [](Robot& robot) {
       robot.Open(SubForm::CreateSubForm(SubForm::TYPE_GIFT_GET));
       robot.Step(22);
       robot.TapAnywhere();
     },
     [](Robot& robot) { TapThroughGiftBanner(robot, SubForm::TYPE_GIFT_GET); }},
    {"gift-daily-bonus", Companies::WithFriends,
     [](Robot& robot) {
       Companion::Install();
       robot.Open(New<InstallForm>());
       robot.WaitFor(SubForm::TYPE_EVENT);
       robot.Step(20);
     },
     [](Robot& robot) { robot.SettleUntil([&] { return robot.Top() == AppData::GetInstance()->frmGame_; }); }},
    {"gift-web-page", Companies::WithFriends,
     [](Robot& robot) {
       AppData::Push(InstallForm::CreateWeb("https://example.org/"));
       robot.Step(5);
     }},
};

}  // namespace
