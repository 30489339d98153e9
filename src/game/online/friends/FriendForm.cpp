/*
 * Runs a friend screen whose behaviour is chosen by one number, `type_`: a table gives each mode
 * its update, its drawing and its two soft labels, and `Update` and `Draw` go through that table.
 * A mode that needs the service calls `StartRequest`, which leaves a step in `onSuccess_` and
 * sends on a worker. While that step is set, the mode's own update stands still; once the worker
 * is gone, `Update` calls `FinishRequest`, which runs the step or opens an error dialog. Key,
 * touch and drawing helpers for the modes are here too, with two static helpers for other screens.
 */
#include "game/online/friends/FriendForm.h"

#include "framework/runtime/FrameworkExceptions.h"
#include "framework/runtime/JSystem.h"
#include "framework/service/ErrorCode.h"
#include "framework/service/Http.h"
#include "game/online/friends/FriendPanels.h"
#include "game/online/friends/MyFriend.h"
#include "game/screens/Counter.h"
#include "game/store/service/ConnectForm.h"
#include "game/store/service/StoreScreens.h"
#include "game/subforms/Screen.h"
#include "game/subforms/friends/SubForm2.h"
#include "resources/ResCom.h"
#include "resources/ResFriend.h"

namespace {

/// The service has answered "no" by the rules of friendship: a full list, a second application, and so on.
bool IsRefusalByRule(int errorCode) {
  // Both ends belong to the range, so the test relies on the refusal codes standing together
  // between these two.
  return errorCode >= ErrorCode::ERROR_FRIEND_FULL && errorCode <= ErrorCode::ERROR_FRIEND_FAILE_APPROBE;
}

}  // namespace

FriendForm::FriendForm(int type, Ref<Friend> about)
    : MyFormBase(FORMID_FRIEND), type_(type), friend_(std::move(about)) {}

Ref<FriendForm> FriendForm::MakeErrorMsgForm(std::string_view msg, std::string_view msgSub) {
  const Ref<FriendForm> form = New<FriendForm>(TYPE_ERROR_MSG);
  form->text_ = msg;
  form->subText_ = msgSub;
  return form;
}

const FriendForm::Mode& FriendForm::GetMode() const {
  using F = FriendForm;
  constexpr int NONE = AppData::SOFT_NONE, BACK = AppData::SOFT_MODORU;
  // The row number is the value of `type_`, so the rows must keep the order of the TYPE_
  // constants. Type 3, TYPE_SEARCH, takes the fourth row: `UpdateSearch`, `DrawSearch`, no left
  // label and Back on the right. A new mode needs its row at its own number and a larger array
  // size.
  static constexpr std::array<Mode, 16> MODES{{
      {&F::UpdateInputName, &F::DrawInputName, NONE, NONE},
      {&F::UpdateRename, &F::DrawRename, NONE, BACK},
      {&F::UpdateFriendList, &F::DrawFriendList, AppData::SOFT_RENAME, BACK},
      {&F::UpdateSearch, &F::DrawSearch, NONE, BACK},
      {&F::UpdateApply, &F::DrawApply, NONE, BACK},
      {&F::UpdateApplyConfirm, &F::DrawApplyConfirm, NONE, BACK},
      {&F::UpdateApprove, &F::DrawApprove, NONE, BACK},
      {&F::UpdateApproved, &F::DrawApproved, NONE, NONE},
      {&F::UpdateRefuse, &F::DrawRefuse, NONE, BACK},
      {&F::UpdateRemove, &F::DrawRemove, NONE, BACK},
      {&F::UpdateNotice, &F::DrawErrorMsg, NONE, BACK},
      {&F::UpdateNotice, &F::DrawAboutFriend, NONE, BACK},
      {&F::UpdatePlayBonusOffer, &F::DrawPlayBonusOffer, NONE, NONE},
      {&F::UpdatePlayBonusReport, &F::DrawPlayBonusReport, NONE, NONE},
      {&F::UpdateNewFriendOffer, &F::DrawNewFriendOffer, NONE, NONE},
      {&F::UpdateNewFriendReport, &F::DrawNewFriendReport, NONE, NONE},
  }};
  // `at` throws for a type outside 0 to 15 instead of reading past the table.
  return MODES.at(static_cast<std::size_t>(type_));
}

// Life

bool FriendForm::Init() {
  MyFormBase::Init();
  friendData_ = MyFriend::GetInstance();
  LoadResource();
  // The cursor starts on the confirming command; 0 is the entry field and 1 the terms.
  if (type_ == TYPE_INPUT_NAME) select_ = 2;
  if (type_ == TYPE_RENAME) text_ = friendData_->GetFriendName();
  if (type_ == TYPE_FRIEND_LIST) InitFriendList();
  ShowSoftLabels();
  return true;
}

void FriendForm::LoadResource() { StoreScreens::LoadSetOnce(resFriend_, "friend.dat"); }

bool FriendForm::Update() {
  // A mode may pop this form during its update. The local reference keeps the object alive until
  // the end, and since it is declared before `renewLabels`, it is released after the labels have
  // been renewed.
  const auto self = shared_from_this();
  const Finally renewLabels([this] { ShowSoftLabels(); });
  MyFormBase::Update();
  CountUp(loopCounter_);
  apdat_->resCom_->seb[RESCOM_SEB_FINGER_L]->Frame();
  apdat_->resCom_->seb[RESCOM_SEB_ROW_CURSOR]->Frame();
  // No mode reads keys while the worker exists, so a second press can't start a second request.
  if (th_) return true;
  // A step that is still set without a worker means that a request has ended and its outcome
  // hasn't been handled yet.
  onSuccess_ ? FinishRequest() : (this->*GetMode().update)();
  return true;
}

void FriendForm::Draw(Graphics& g) {
  MyFormBase::Draw(g);
  // The modes draw in a square of 240 by 240, twice CENTER, placed in the middle of the view. A
  // game width of 320 moves the origin right by (320 - 240) / 2 = 40.
  const AbsoluteOriginGuard centred(g, (view_->GetGameWidth() - 2 * CENTER) / 2,
                                    (view_->GetGameHeight() - 2 * CENTER) / 2);
  // The second half covers the time between the worker's end and the update that handles the
  // outcome. Without it the mode's own picture could show for a moment.
  const bool isConnecting = th_ || (onSuccess_ && AppData::IsTopForm(this));
  try {
    isConnecting ? ConnectForm::DrawConnect(g) : (this->*GetMode().draw)(g);
  } catch (const std::exception& failure) {
    Log::Info("type_ " + std::to_string(type_), failure);
  }
}

void FriendForm::ShowSoftLabels() {
  if (onSuccess_) return SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_NONE);
  const bool maySkip = type_ == TYPE_INPUT_NAME && Config::DEBUG;
  SetSoftLabel(GetMode().leftLabel, maySkip ? AppData::SOFT_DEBUG : GetMode().rightLabel);
}

// Requests

void FriendForm::StartRequest(Step send, Step onSuccess, ErrorText errorText) {
  // The step is stored before the worker starts, because `Update` and `Draw` read it together with
  // `th_`. The refusal flag is cleared because the same form may send again after a refusal.
  onSuccess_ = std::move(onSuccess);
  errorText_ = errorText;
  isRefused_ = false;
  StartWorker(shared_from_this(), [this, send = std::move(send)] {
    try {
      send();
    } catch (const NuvraException&) {
      // A refusal ends here and is kept in `isRefused_`; other failures are thrown on to the
      // worker.
      if (!IsRefusalByRule(Http::GetErrorCode())) throw;
      networkErr_ = Http::PopErrorText();
      isRefused_ = true;
    }
  });
}

void FriendForm::FinishRequest() {
  // The member is emptied before the step runs, so the step may start a new request, and a failed
  // one isn't handled again in the next update.
  const Step onSuccess = std::exchange(onSuccess_, nullptr);
  formMan_->DrawAllForms();
  // A refusal was caught on the worker, so the thread state alone would count it as a success.
  if (threadState_ == SubFormTypes::THSTATE_SUCCESS && !isRefused_) return onSuccess();

  const Replacement nickname = friend_ ? Replacement(friend_->name_.Get()) : std::nullopt;
  Push(SubForm2::MakeErrorDialog(errorText_ == ErrorText::Service ? networkErr_ : "", nickname));
  // After a failure the list closes too; the other modes stay open for another try.
  if (type_ == TYPE_FRIEND_LIST) Pop();
}

void FriendForm::OpenMailer(const std::string& subject, const std::string& text) {
  try {
    FriendData::ActionSendMail(subject, text);
  } catch (const std::exception& failure) {
    Log::Info("mailer", failure);
    Push(SubForm2::MakeErrorDialog(""));
  }
}

// Keys and touch

bool FriendForm::IsSelectPressed() const { return canvas_->CheckKeyPulse(Canvas::KEY_SELECT); }

bool FriendForm::IsBackPressed() { return AppData::IsPushSoftLabel(AppData::SOFT_MODORU); }

int FriendForm::GetTouchValue(int type, int index) {
  if (GameView::TypeOf(type) == VALUE_SELECT2) return select2_;
  if (GameView::TypeOf(type) == GameView::VALUE_SELECT) return select_;
  return MyFormBase::GetTouchValue(type, index);
}

void FriendForm::SetTouchValue(int type, int value) {
  if (GameView::TypeOf(type) == VALUE_SELECT2) {
    select2_ = value;
  } else if (GameView::TypeOf(type) != GameView::VALUE_SELECT) {
    MyFormBase::SetTouchValue(type, value);
  } else if (type_ == TYPE_FRIEND_LIST && value >= FRIEND_LIST_MAX) {
    select_ = FRIEND_LIST_MAX;
    select2_ = value - FRIEND_LIST_MAX;
  } else {
    select_ = value;
    if (type_ == TYPE_SEARCH) select2_ = 0;  // the finger may have come from the own id
  }
}

bool FriendForm::ProcessBackKey() {
  // Modes 7 and 12 to 15 have no right label in the table. Mode 0 has none either, but isn't good
  // news and so is excluded by name.
  const bool isGoodNews = type_ != TYPE_INPUT_NAME && GetMode().rightLabel == AppData::SOFT_NONE;
  return MyFormBase::ProcessBackKey() || isGoodNews;
}

void FriendForm::AddSelectTouch(Graphics& g, const Area& area, int value, const Reach& reach, int flag) const {
  GameView::AddTouch(g, GameView::ID_DLGSEL, area[0], area[1], area[2], area[3], value,
                     TouchOption::Create(flag).Margin(reach[0], reach[1], reach[2], reach[3]));
}

MyFormBase::Area FriendForm::DrawCommand(Graphics& g, std::string_view label, int x, int y, bool active, int margin,
                                         bool cursor) const {
  return AppData::DrawCommand(g, LT(label), x, y, Graphics::ANCHOR_CENTER, active, margin, cursor, this, loopCounter_);
}

void FriendForm::DrawChoice(Graphics& g, std::string_view label, int x, int y, int index, int margin,
                            const Reach& reach, int flag) const {
  const ColorGuard keepColor(g);
  const Area area = DrawCommand(g, label, x, y, select_ == index, margin, select_ == index);
  AddSelectTouch(g, area, GameView::VALUE_SELECT | index, reach, flag);
}

// For other screens

std::string FriendForm::GetBootTime(std::int64_t sec) {
  constexpr int MINUTE = 60, HOUR = 60 * MINUTE, DAY = 24 * HOUR;
  // The short ages are rounded up to a fixed step, the longer ones down: 299 seconds give 5
  // minutes, 300 give 30 minutes, 7200 give 2 hours. The tenth day is still told as 10 days; from
  // 11 days on it is "10 days or more".
  const auto amountOf = [](std::int64_t age) {
    if (age < 5 * MINUTE) return LT("5分");
    if (age < 30 * MINUTE) return LT("30分");
    if (age < HOUR) return LT("1時間");
    if (age < DAY) return LT("<0>時間", age / HOUR);
    return age < 11 * DAY ? LT("<0>日", age / DAY) : LT("10日以上");
  };
  // At the title no company has a clock yet.
  const std::int64_t now = AppData::GetTime() > 0 ? AppData::GetTime() : JSystem::CurrentTimeMillis();
  return LT("<0>前", amountOf(now / 1000 - sec));
}

std::optional<MyFormBase::Area> FriendForm::DrawRandomFriend(Graphics& g, int center, int top) {
  // The card may be drawn before a friend form has been opened, so it loads the pictures itself.
  LoadResource();
  const Ref<Friend> stranger = MyFriend::GetInstance()->GetRandomFriend();
  if (!resFriend_ || !stranger) return std::nullopt;
  {
    // The braces end the translucent mode before the frame and the texts are drawn.
    const RenderModeGuard translucent(g, Graphics::OP_ADD, 200, 55);
    FriendPanels::DrawGradation(g, center - 74, top + 1, 148, 51, {99, 84, 149}, {159, 128, 186});
  }
  g.DrawRect(center - 75, top, 148, 51, AppData::Rgb(92, 50, 104));

  const int minutes = stranger->minute_;
  g.SetColor(FriendPanels::COLOR_WHITE);
  g.DrawString(LT("<0>さん", stranger->name_.Get()), center, top + 4, Graphics::ANCHOR_CENTER);
  // 135 minutes become "2" and "15"; the tab keeps the two values apart for <0> and <1>.
  g.DrawString(LT("ﾌﾟﾚｲ <0>時間<1>分", std::to_string(minutes / 60) + "\t" + std::to_string(minutes % 60)), center,
               top + 20, Graphics::ANCHOR_CENTER);
  g.SetColor(85, 50, 16);
  g.DrawStringBold(LT("申請してみる"), center, top + 37, AppData::Rgb(255, 246, 222), Graphics::ANCHOR_CENTER);

  resFriend_->DrawSeb(g, center - 71, top + 50, RESFRIEND_SEB_STUDENT, 2);
  resFriend_->DrawSeb(g, center + 54, top + 50, RESFRIEND_SEB_STUDENT, 1);
  resFriend_->DrawSeb(g, center - 33, top - 11, RESFRIEND_SEB_TRIAL, 0);
  return Area{center - 75, top, 150, 53};
}
