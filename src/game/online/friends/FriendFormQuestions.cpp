/*
 * Handles the friend screen's two-button questions and its notices, with input in the Update
 * methods and windows in the Draw methods. UpdateQuestion is the shared input step: select_ 0 is
 * the left answer and 1 the right, the same numbers DrawAnswers gives its buttons. A left answer
 * mostly starts a request about friend_, whose second step then opens or closes forms. Applicants
 * are handled in a loop: UpdateApprove opens a further form, notices its return through
 * openedType_, and ShowNextApplicant puts the next applicant into the same form.
 */
#include "game/online/friends/FriendForm.h"
#include "game/online/friends/FriendPanels.h"
#include "game/online/friends/MyFriend.h"
#include "game/subforms/Screen.h"
#include "resources/ResCom.h"
#include "resources/ResFriend.h"

// The small windows: questions with two buttons, and notices.

namespace {

constexpr int LINE_SPACE = 4;
constexpr int CENTRED_IN_BOX = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
constexpr const char* NOT_NOTIFIED = "※相手には通知されません※";

}  // namespace

// True only when the left answer is pressed, so the callers' code after it is the effect of that
// answer. The right answer runs onRight, or closes the form when none is given; back closes it in
// either case.
bool FriendForm::UpdateQuestion(const Step& onRight) {
  // With two answers both keys do the same: 0 becomes 1, and 1 becomes 0.
  if (canvas_->CheckKeyPulse(Canvas::KEY_LEFT) || canvas_->CheckKeyPulse(Canvas::KEY_RIGHT)) select_ = 1 - select_;
  if (!IsSelectPressed()) {
    if (IsBackPressed()) Pop();
    return false;
  }
  if (select_ == 0) return true;
  // The cast gives both branches the type void, whatever Pop returns.
  onRight ? onRight() : static_cast<void>(Pop());
  return false;
}

void FriendForm::UpdateApply() {
  if (!UpdateQuestion()) return;
  const auto report = [this] {
    Push(New<FriendForm>(TYPE_APPLY_CONFIRM, friend_));
    Pop(1);
  };
  // The id is copied out when the request is made, so the request does not read friend_ later.
  StartRequest([this, id = friend_->friendId_.Get()] { friendData_->CgiApplyFriend(id); }, report);
}

void FriendForm::UpdateApplyConfirm() {
  if (UpdateQuestion()) OpenMailer(MyFriend::IntroductionSubject(), MyFriend::IntroductionApplyText());
}

void FriendForm::UpdateApprove() {
  const auto open = [this](int type) {
    openedType_ = type;
    Push(New<FriendForm>(type, friend_));
  };
  // Reads and clears the type in one go, so a return from an opened form is handled once; -1 means
  // that none was opened.
  const int closedType = std::exchange(openedType_, -1);
  if (closedType == TYPE_REFUSE) {
    // SendRefusal has already refreshed the list. If the player backed out instead, the same
    // applicant is normally still the first.
    ShowNextApplicant();
  } else if (closedType == TYPE_APPROVE2) {
    // The approval request below does not refresh the list, so that is done here; without it the
    // approved applicant could come up again.
    StartRequest([this] { friendData_->RefreshFriendList(); }, [this] { ShowNextApplicant(); });
  } else if (UpdateQuestion([&] { open(TYPE_REFUSE); })) {
    // The lambda for the right answer may hold open by reference, as UpdateQuestion runs it before
    // returning. The step after the request needs its own copy, since it can run when this method
    // has ended.
    StartRequest([this, id = friend_->friendId_.Get()] { friendData_->CgiApproveFriend(id); },
                 [open] { open(TYPE_APPROVE2); });
  }
}

void FriendForm::ShowNextApplicant() {
  const FriendData::Friends applicants = friendData_->GetApplyList();
  if (applicants.empty()) {
    Pop();
  } else {
    friend_ = applicants[0];
  }
}

void FriendForm::UpdateRefuse() {
  if (!UpdateQuestion()) return;
  // An applicant is refused at once, while removing a friend takes a second question.
  if (friend_->state_ != Friend::STATE_FRIEND) return SendRefusal();
  Push(New<FriendForm>(TYPE_REFUSE2, friend_));
  Pop();
}

void FriendForm::UpdateRemove() {
  if (UpdateQuestion()) SendRefusal();
}

void FriendForm::SendRefusal() {
  // The refresh belongs to the same request, so the list is up to date before the form closes;
  // UpdateApprove relies on that.
  const auto send = [this, id = friend_->friendId_.Get()] {
    friendData_->CgiRefuseFriend(id);
    friendData_->RefreshFriendList();
  };
  StartRequest(send, [this] { Pop(); });
}

void FriendForm::UpdateNotice() {
  // DrawAboutFriend has a button to close it, DrawErrorMsg only a mark for going on.
  const bool hasButton = type_ == TYPE_ABOUT_FRIEND;
  if (TakeNextPress(!hasButton) || IsBackPressed()) Pop();
}

MyFormBase::WindowLayout FriendForm::DrawMarkedWindow(Graphics& g, std::string_view title) {
  const WindowLayout window = DrawWindow(g, 212, 118, LT(title), 5, 6, 7, WNDFLAG_BOX);
  for (const int x : {window[WNDRET_BOX_LEFT] + 13, window[WNDRET_BOX_RIGHT] - 34}) {
    resFriend_->DrawSeb(g, x, window[WNDRET_BOX_TOP] + 13, RESFRIEND_SEB_EXCLAMATION_MARK00, 0);
  }
  return window;
}

void FriendForm::DrawQuestion(Graphics& g, std::string_view hint, std::string_view left, std::string_view right) {
  const WindowLayout window = DrawMarkedWindow(g, "確認");
  g.DrawString(LT("<0>さん", friend_->name_.Get()), CENTER, window[WNDRET_BOX_TOP] + 19, Graphics::ANCHOR_CENTER,
               FriendPanels::COLOR_BLACK);
  DrawAnswers(g, window, hint, left, right);
}

void FriendForm::DrawAnswers(Graphics& g, const WindowLayout& window, std::string_view hint, std::string_view left,
                             std::string_view right, int shift) {
  g.DrawString(LT(hint), CENTER, window[WNDRET_BOX_TOP] + 46, Graphics::ANCHOR_CENTER, FriendPanels::COLOR_HINT);
  // `shift` moves both answers to the right. In a box 210 wide, without a shift, they start at 38
  // and 140 from its left edge.
  const int x = window[WNDRET_BOX_LEFT] + shift, y = window[WNDRET_BOX_BOTTOM] - 19, width = window[WNDRET_BOX_WIDTH];
  g.SetColor(FriendPanels::COLOR_BLACK);
  DrawChoice(g, left, x + width / 3 - 32, y, 0, 10, {20, 20, 10, 10});
  DrawChoice(g, right, x + 2 * width / 3, y, 1, 10, {20, 20, 10, 10});
}

void FriendForm::DrawApply(Graphics& g) { DrawQuestion(g, "承認まで時間がかかります", "申請する", "やめる"); }

void FriendForm::DrawApplyConfirm(Graphics& g) {
  const WindowLayout window = DrawWindow(g, 232, 118, LT("報告"), 4, 6, 7, WNDFLAG_BOX);
  std::string upper = LT("<0>さん", friend_->name_.Get()), lower = LT("に申請しました。");
  // In English the sentence comes first and the name after it.
  if (En()) std::swap(upper, lower);
  g.SetColor(FriendPanels::COLOR_BLACK);
  g.DrawString(upper, CENTER, window[WNDRET_BOX_TOP] + 11, Graphics::ANCHOR_CENTER);
  g.DrawString(lower, CENTER, window[WNDRET_BOX_TOP] + 27, Graphics::ANCHOR_CENTER);
  DrawAnswers(g, window, "許可されるまでお待ちください", "友達に知らせよう", "閉じる", 24);
}

void FriendForm::DrawApprove(Graphics& g) { DrawQuestion(g, "反映まで時間がかかります", "承認する", "拒否する"); }

void FriendForm::DrawRefuse(Graphics& g) {
  // One window serves both cases, so the label follows the state that UpdateRefuse tests.
  DrawQuestion(g, NOT_NOTIFIED, friend_->state_ == Friend::STATE_FRIEND ? "削除する" : "拒否する", "もどる");
}

void FriendForm::DrawRemove(Graphics& g) {
  const WindowLayout window = DrawMarkedWindow(g, "確認");
  const std::string question = Replace(LT("<0>さん\nを削除しますか?"), "\\n", "\n");  // as language packs spell it
  // The name goes in after the line breaks are converted, so a backslash and an n within a name
  // stay as they are.
  TextLayout::Draw(g, Replace(question, friend_->name_.Get()), 30, window[WNDRET_BOX_TOP] + 11, 180, 28,
                   AppData::Rgb(55, 55, 55), LINE_SPACE, CENTRED_IN_BOX);
  DrawAnswers(g, window, NOT_NOTIFIED, "削除する", "もどる");
}

void FriendForm::DrawErrorMsg(Graphics& g) {
  const WindowLayout window = DrawMarkedWindow(g, "報告");
  const int top = window[WNDRET_BOX_TOP];
  // Keeps 35 free on either side for the exclamation marks: a box 200 wide leaves 130 for the
  // text.
  const int betweenMarks = window[WNDRET_BOX_WIDTH] - 2 * 35;
  TextLayout::Draw(g, text_, window[WNDRET_BOX_LEFT] + 35, top + 3, betweenMarks, 44, FriendPanels::COLOR_BLACK,
                   LINE_SPACE, CENTRED_IN_BOX);
  g.DrawString(subText_, CENTER, top + 61, Graphics::ANCHOR_CENTER, FriendPanels::COLOR_HINT);
  DrawNextMark(g, window[WNDRET_RIGHT] - 11, window[WNDRET_BOTTOM] - 11, RESCOM_SEB_PUSH);
  GameView::AddTouch(GameView::ID_DLGCMD);
}

void FriendForm::DrawAboutFriend(Graphics& g) {
  const WindowLayout window = DrawWindow(g, 224, 153, LT("フレンドについて"), 10, 5, 25, WNDFLAG_BOX);
  const std::string text =
      LT("全国に散らばるユーザーを<br>フレンドとして最大<0>人まで<br>登録できます。<br>IDを聞いて友達に<br>"
         "申請してみましょう。",
         friendData_->FRIEND_MAX);
  TextLayout::Draw(g, text, window[WNDRET_BOX_LEFT], window[WNDRET_BOX_TOP], 204, 108, FriendPanels::COLOR_BLACK,
                   LINE_SPACE, CENTRED_IN_BOX);
  g.SetColor(FriendPanels::COLOR_BLACK);
  DrawCommand(g, "閉じる", CENTER, window[WNDRET_BOX_BOTTOM] + 4, true, 10, true);
  GameView::AddTouch(GameView::ID_DLGCMD, TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY));
}
