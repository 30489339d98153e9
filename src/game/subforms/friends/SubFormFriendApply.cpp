/*
 * Shows the stranger next to the player's own people and lets the player send a friend request.
 * Apply either refuses because the friend list is full or opens a FriendForm, which it also keeps
 * in form_. A later update takes that form back, reads its result and counts a sent request in the
 * save. The drawing code derives the number of requests left from the same count.
 */
#include "game/data/tables/events/TalkData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/people/FriendGameData.h"
#include "game/model/staff/Staff.h"
#include "game/online/friends/FriendForm.h"
#include "game/online/friends/MyFriend.h"
#include "game/subforms/Screen.h"
#include "game/subforms/dialogs/FacingAvatar.h"
#include "game/subforms/friends/SubForm2.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"

/// Offers to ask the stranger who chaired a meeting for friendship.
class SubFormFriendApply final : public SubForm2 {
 public:
  // The company must have an avatar and a friend_, since updating and drawing use both unchecked;
  // only its leader may be missing.
  SubFormFriendApply(Ref<FriendCompany> company, Ref<Friend> stranger)
      : SubForm2(TYPE_FRIEND_APPLY), friendCompany_(std::move(company)), friend_(std::move(stranger)) {}

 private:
  static constexpr int APPLICATIONS_MAX = 3, APPLICATION_SENT = 1;
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
  static constexpr int FLOOR_Y = 92;

  void InitMode() override { friendCompany_->avatar_->ResetFrame(); }
  void UpdateMode() override { UpdateFriendApply(); }
  void DrawMode(Graphics& g) override { DrawFriendApply(g); }

  // Refers straight into the save's integers, so the increment in UpdateFriendApply changes the
  // saved count itself.
  int& ApplicationsSent() const { return apdat_->save_->ints[AppData::SAVEI_FRIEND_APPLY_COUNT]; }

  void UpdateFriendApply() {
    // Emptying form_ makes sure that one request is counted once; in later updates it is null
    // until Apply sets it again. Results other than APPLICATION_SENT leave the count alone.
    const Ref<MyFormBase> application = std::exchange(form_, nullptr);
    if (application && application->GetResult() == APPLICATION_SENT) ++ApplicationsSent();
    EaseWipe(wipeFrame_, 0);
    friendCompany_->avatar_->Frame();
    // Select is tested first and returns, so when both keys arrive in one update the screen stays
    // open.
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return Apply();
    if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) Pop();
  }

  void Apply() {
    const MyFriend& friends = *MyFriend::GetInstance();
    // Uses >= so that a list already longer than the limit is refused as well. No form is created
    // then, and form_ stays null.
    if (friends.GetFriendList().Length() >= friends.FRIEND_MAX) {
      Push(LT("フレンドが<0>人いるため\n申請できません", friends.FRIEND_MAX));
      return;
    }
    Push(form_ = New<FriendForm>(FriendForm::TYPE_APPLY, friend_));
  }

  void DrawFriendApply(Graphics& g) {
    {
      // The block ends the guard before the button is drawn: its 207 pixels from -3 reach to 204,
      // past both edges of the 200 wide window.
      const ClipGuard window(g);
      AppData::SetOffsetPosCenter(g, 200, 185);
      AppData::DrawMiniWindow(g, 200, 153, wipeRatio_, false);
      DrawGreeting(g);
    }
    // Until the window is fully open the button is not drawn, and its touch area is not registered
    // either.
    if (wipeRatio_ < 100) return;
    DrawApplyButton(g);
    AppData::DrawInfoBar(g, 0, 155, 200, 30);
    // With one request sent, this shows 3 - 1 = 2.
    g.DrawString(LT("あと<0>回申請できます", APPLICATIONS_MAX - ApplicationsSent()), 100, 170, CENTERED,
                 AppData::DEF_COLOR_WHITE);
  }

  void DrawGreeting(Graphics& g) {
    Player& player = *apdat_->player_;
    Lib::DrawRepeatImageW(g, apdat_->resCom_->img[RESCOM_IMG_OFFICE_BACK00], 2, 22, 196);
    DrawTalkChara(g, 25, FLOOR_Y, TalkData::TYPE_OPERATOR, 0, Graphics::FLIP_HORIZONTAL);
    player.DrawLeader(g, 48, FLOOR_Y, RESHUMAN_SEB_WAIT_RIGHT, frame_);
    DrawFacingAvatar(g, *player.avatar_, 71, FLOOR_Y, false);
    // The two presidents stand 29 pixels to either side of the window's centre at x = 100.
    DrawFacingAvatar(g, *friendCompany_->avatar_, 129, FLOOR_Y, true);
    if (friendCompany_->leader_) friendCompany_->leader_->Draw(g, 149, FLOOR_Y, RESHUMAN_SEB_WAIT_DOWN, 0);
    AppData::DrawFukidashi2(g, LT("こんにちは"), 71, 64, 0, Graphics::ANCHOR_CENTER, 0, 0, -1,
                            AppData::Rgb(33, 89, 107));
    g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_MENU_BUTTON], 16, 5);
    g.DrawString(LT("<0>さん", friendCompany_->friend_->name_), 100, 18, CENTERED, AppData::DEF_COLOR_WHITE);
  }

  void DrawApplyButton(Graphics& g) const {
    constexpr int X = -3, Y = 111, W = 207, H = 27, RIM = AppData::Rgb(247, 235, 123);
    const MyFriend& friends = *MyFriend::GetInstance();
    DrawBox2(g, X, Y, W, H, RIM, RIM, AppData::Rgb(255, 255, 214));
    g.SetColor(AppData::DEF_COLOR_DARK_BROWN);
    g.DrawString(LT("フレンド申請する"), 100, 124, CENTERED);
    g.DrawString(std::to_string(friends.GetFriendList().Length()) + "/" + std::to_string(friends.FRIEND_MAX), 160, 124,
                 Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE);
    DrawCursorRect(g, X, Y, W, H);
    GameView::AddTouch(g, GameView::ID_LIST, X, Y, W, H, GameView::VALUE_SELECT);
  }

  const Ref<FriendCompany> friendCompany_;
  const Ref<Friend> friend_;
  int wipeFrame_ = 0;
};

Ref<SubForm> SubForm2::CreateFriendApply(const Ref<FriendCompany>& friendCompany, const Ref<Friend>& applicant) {
  return New<SubFormFriendApply>(friendCompany, applicant);
}
