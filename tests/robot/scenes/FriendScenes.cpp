/*
 * Builds the scenes of the friend forms and the news strip. FriendMode opens a FriendForm in a
 * given mode about one made-up friend, while other ways prepare the values in MyFriend and then
 * open a form or wait for one to appear. Drawing that has no form of its own is put on the screen
 * by FriendShowcase, which calls a function it was given.
 */
#include "framework/app/screen/Canvas.h"
#include "game/online/friends/FriendForm.h"
#include "game/online/friends/MyFriend.h"
#include "game/online/pages/NewsBanner.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/friends/SubForm2.h"
#include "robot/Friendships.h"
#include "robot/Scene.h"

namespace {

/// Shows a widget that no screen of this family has.
class FriendShowcase : public MyFormBase {
 public:
  // The function is kept as long as the form lives, so it must hold what it draws by value or
  // shared pointer; a reference to a local of the scene would dangle.
  explicit FriendShowcase(std::function<void(Graphics&)> draw) : MyFormBase(99), show_(std::move(draw)) {}
  std::string GetTypeName() const override { return "FriendShowcase"; }

  // Gives true, and so stays, while select is not pressed. Pop() runs only on a press, and its
  // result is then returned.
  bool Update() override { return !canvas_->CheckKeyPulse(Canvas::KEY_SELECT) || Pop(); }
  void Draw(Graphics& g) override {
    show_(g);
    // Registered anew with each Draw, along with the content.
    GameView::AddTouch(GameView::ID_DLGCMD);
  }

 private:
  std::function<void(Graphics&)> show_;
};

/// The way to a mode that is about somebody.
auto FriendMode(int type, int state = Friend::STATE_APPLY, int frames = 0) {
  return [=](Robot& robot) {
    // Form and friend are created afresh each time the scene is played. The state defaults to an
    // application; the removal scene passes STATE_FRIEND, since only someone who is already a
    // friend can be removed.
    robot.Open(New<FriendForm>(type, New<Friend>("100207", "Marguerite", state, 600, 0)));
    robot.Step(frames);
  };
}

void OpenFriendList(Robot& robot) {
  // Marks the introduction as seen before asking for the current form, so that the list comes up
  // instead. The assignment replaces the whole value, including any other flags in it.
  MyFriend::GetInstance()->friSave_.ints[FriendData::FRISAVEI_FLAG] = FriendData::FRISAVE_FLAG_ABOUT_FRIEND;
  robot.Open(MyFriend::GetInstance()->GetCurrentForm());
}

void OfferPlayBonus(Robot& robot) {
  MyFriend& friends = *MyFriend::GetInstance();
  // The numbers fit together: 815 minutes hold 20 whole intervals of 40, which is just the maximum
  // of 20. They must be set before the form is created.
  friends.PLAY_BONUS_INTERVAL_MINUTE = 40, friends.PLAY_BONUS_MAX = 20;
  friends.friSave_.ints[FriendData::FRISAVEI_MINUTE_DIFF] = 815;
  robot.Open(New<FriendForm>(FriendForm::TYPE_PLAY_BONUS1));
  robot.Step(24);
}

void TakeFriendBonus(Robot& robot) {
  // The bonus has to be accepted before the form can be left.
  robot.Tap("受け取る");
  robot.Leave();
}

auto NewsStrip(int updates) {
  return [=](Robot& robot) {
    // The showcase's function holds a share of the banner and keeps it alive after this way has
    // returned.
    const auto strip = std::make_shared<NewsBanner>();
    // All updates happen before the form opens. The showcase only draws, so the strip stays at
    // this moment, either untouched or after 120 updates.
    for (int i = 0; i < updates; ++i) strip->Update();
    robot.Open(New<FriendShowcase>([strip](Graphics& g) { strip->Draw(g, GameView::GetInstance()->GetGameHeight()); }));
  };
}

// "nickname" has no company maker and waits for its form instead of opening it, so its way out
// goes to the title.
const Scenes FRIEND_SCENES{
    {"nickname", nullptr, [](Robot& robot) { robot.WaitFor<FriendForm>(); }, &Robot::GoToTitle},
    {"friend-rename", Companies::New, FriendMode(FriendForm::TYPE_RENAME)},
    {"friend-list-empty", Companies::New, OpenFriendList},
    {"friend-list", Companies::WithFriends, [](Robot& robot) { AttractApplicant(), OpenFriendList(robot); }},
    {"friend-about", Companies::New, FriendMode(FriendForm::TYPE_ABOUT_FRIEND)},
    {"friend-search", Companies::New, FriendMode(FriendForm::TYPE_SEARCH)},
    {"friend-ask", Companies::New, FriendMode(FriendForm::TYPE_APPLY)},
    {"friend-asked", Companies::New, FriendMode(FriendForm::TYPE_APPLY_CONFIRM)},
    {"friend-approve", Companies::New, FriendMode(FriendForm::TYPE_APPROVE)},
    {"friend-approved", Companies::New, FriendMode(FriendForm::TYPE_APPROVE2, Friend::STATE_APPLY, 20)},
    {"friend-refuse", Companies::New, FriendMode(FriendForm::TYPE_REFUSE)},
    {"friend-remove", Companies::New, FriendMode(FriendForm::TYPE_REFUSE2, Friend::STATE_FRIEND)},
    {"friend-error", Companies::New, [](Robot& robot) { robot.Open(SubForm2::MakeErrorDialog("")); }},
    {"friend-play-bonus", Companies::New, OfferPlayBonus, TakeFriendBonus},
    {"friend-play-bonus-report", Companies::New,
     [](Robot& robot) { OfferPlayBonus(robot), robot.Tap("受け取る"), robot.Step(40); }},
    {"friend-new-bonus", Companies::New,
     [](Robot& robot) {
       // Nothing is opened here: the two new friends make the game bring up the form, so they must
       // be made before the wait.
       MakeFriends({100101, 100302}), robot.WaitFor<FriendForm>(), robot.Step(24);
     },
     TakeFriendBonus},
    {"friend-new-bonus-report", Companies::New,
     FriendMode(FriendForm::TYPE_NEW_FRIEND_BONUS2, Friend::STATE_FRIEND, 40)},
    {"friend-stranger-card", Companies::New,
     [](Robot& robot) {
       // The card is drawn by a static function, so the closure needs to capture nothing.
       robot.Open(New<FriendShowcase>([](Graphics& g) { FriendForm::DrawRandomFriend(g, 120, 120); }));
     }},
    {"news-strip", Companies::New, NewsStrip(0)},
    {"news-strip-intro", Companies::New, NewsStrip(120)},
};

}  // namespace
