/*
 * Lets the player type a nickname or a friend's id and sends it to the service. What was typed is
 * kept in `text_`, which the entry panels fill through a callback and the drawings show in the
 * field. Confirming checks the text first and answers a bad one with a dialog; a good one goes out
 * through `StartRequest`, whose success step closes the screen or opens the next one. The choice
 * is in `select_`, with 0 for the field, and the numbers in the updates must match those given to
 * the touch areas in the drawings.
 */
#include "framework/runtime/text/StringUtil.h"
#include "framework/service/NuvraBase.h"
#include "game/online/friends/FriendForm.h"
#include "game/online/friends/FriendPanels.h"
#include "game/online/friends/MyFriend.h"
#include "game/screens/MainPanel.h"
#include "game/screens/toolkit/DirectionKeys.h"
#include "game/store/service/InputPanel.h"
#include "game/store/shop/BillingForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/bonus/AppLinks.h"
#include "resources/ResCom.h"
#include "resources/ResFriend.h"

// The modes in which something is typed: the nickname, and a friend's id.

namespace {

constexpr int NICKNAME_LENGTH = 12, FRIEND_ID_LENGTH = 9;  // in half-width characters
constexpr int ENTRY_FIELD = 0;                             // the first choice of each mode
constexpr int FIELD_X = 36, FIELD_W = 171, FIELD_H = 24;
constexpr int COLOR_ON_BLUE = AppData::Rgb(207, 245, 255), COLOR_ENTRY_COMMAND = AppData::Rgb(70, 70, 70);

void DrawEntryPanel(Graphics& g, int height, const FriendPanels::Channels& top, const FriendPanels::Channels& bottom) {
  FriendPanels::FillFramed(g, 12, 60, 216, height, {AppData::Rgb(149, 149, 171), AppData::Rgb(204, 206, 241)});
  FriendPanels::DrawGradation(g, 14, 62, 212, height - 4, top, bottom);
}

void DrawBluePanel(Graphics& g) { DrawEntryPanel(g, 128, {1, 95, 200}, {30, 130, 215}); }

bool IsBooting(const FormManager& forms) {
  return std::ranges::any_of(forms.EnumerateForms(),
                             [](const Ref<FormBase>& form) { return form->GetId() == AppData::FORMID_BOOT; });
}

}  // namespace

void FriendForm::UpdateInputName() {
  constexpr int TERMS = 1, CHOICES = 3;
  StepSelection(*canvas_, select_, CHOICES, Canvas::KEY_UP, Canvas::KEY_DOWN);
  // The terms are a page of our site. Without one the step goes past them.
  if (select_ == TERMS && !HasAppPage()) StepSelection(*canvas_, select_, CHOICES, Canvas::KEY_UP, Canvas::KEY_DOWN);

  if (!IsSelectPressed()) {
    // The debug label is set only with `Config::DEBUG`; otherwise this mode offers no key to leave
    // without a name.
    if (AppData::IsPushSoftLabel(AppData::SOFT_DEBUG)) Pop();
  } else if (select_ == ENTRY_FIELD) {
    AskForNickname();
  } else if (select_ == TERMS) {
    Push(New<BillingForm>(BillingForm::TYPE_MARKET_NOTES));
  } else if (CheckNickname()) {
    SendNickname(friendData_->friSave_.ints[FriendData::FRISAVEI_MINUTE_MY], [this] {
      // During the boot the list isn't opened; the screen just closes and leaves the way to the
      // boot form.
      if (!IsBooting(*formMan_)) Push(New<FriendForm>(TYPE_FRIEND_LIST));
      Pop();
    });
  }
}

void FriendForm::UpdateRename() {
  if (canvas_->CheckKeyRepeat(Canvas::KEY_UP) || canvas_->CheckKeyRepeat(Canvas::KEY_DOWN)) select_ = 1 - select_;

  if (!IsSelectPressed()) {
    if (IsBackPressed()) Pop();
  } else if (select_ == ENTRY_FIELD) {
    AskForNickname();
  } else if (CheckNickname()) {
    // An unchanged name needs no request, and the screen simply closes.
    if (text_ != friendData_->GetFriendName()) return SendNickname(-1, [this] { Pop(); });
    Pop();
  }
}

void FriendForm::UpdateSearch() {
  if (canvas_->CheckKeyPulse(Canvas::KEY_UP) || canvas_->CheckKeyPulse(Canvas::KEY_DOWN)) select_ = 1 - select_;

  if (!IsSelectPressed()) {
    if (IsBackPressed()) Pop();
  } else if (std::exchange(select2_, 0) != 0) {
    OpenMailer(MyFriend::IntroductionSubject(), MyFriend::IntroductionText());
  } else {
    select_ == ENTRY_FIELD ? AskForFriendId() : Search();
  }
}

void FriendForm::AskForNickname() {
  const std::string label =
      LT("ﾆｯｸﾈｰﾑ") + (Jp() ? "" : " ") + LT("(全角<0>文字)", En() ? NICKNAME_LENGTH : NICKNAME_LENGTH / 2);
  const auto entry = New<panel::MainPanel>(label, text_, NICKNAME_LENGTH);
  entry->SetItemName("ﾆｯｸﾈｰﾑ ");
  FillEntryField(*entry);
}

void FriendForm::AskForFriendId() {
  FillEntryField(*New<InputPanel>(LT("フレンドのID"), text_, FRIEND_ID_LENGTH, InputPanel::NUMBER, "フレンドのID "));
}

void FriendForm::FillEntryField(InputPanel& panel) {
  AskForText(panel, [this](const std::string& typed) {
    // An empty entry leaves the former text in place.
    if (!typed.empty()) text_ = typed;
  });
}

bool FriendForm::CheckNickname() {
  if (FriendData::IsEffectiveRegistName(text_)) return true;
  // Backspace characters are taken out before trimming, so a name made only of them and of spaces
  // counts as blank.
  const bool isBlank = SecureString(StringUtil::Replace(text_, "\b", "")).Trim().Length() == 0;
  // An empty text would also pass as blank, so it is tested first to get its own message.
  const char* const complaint = text_.empty() ? "ﾆｯｸﾈｰﾑを入力してください"
                                : isBlank     ? "空白以外で入力してください"
                                              : "利用できない文字があります";
  Push(SubForm::MakeDialog(LT(complaint)));
  return false;
}

void FriendForm::SendNickname(int minutes, Step onSuccess) {
  // The worker gets copies of the name and the minutes and so doesn't read `text_` while the form
  // uses it. The name is stored and saved only after the service has taken it; if the call throws,
  // the old one stays.
  const auto send = [friends = friendData_, name = text_, minutes] {
    friends->CgiRegistFriend(name, minutes);
    friends->SetFriendName(name);
    NuvraBase::GetInstance().Save();
  };
  StartRequest(send, std::move(onSuccess), ErrorText::General);
}

void FriendForm::Search() {
  // Ids are shown with commas, as in `DrawSearch`, so one typed that way is accepted:
  // "123,456,789" is sent as "123456789".
  const std::string id = StringUtil::Replace(text_, ",", "");
  if (id.empty()) {
    Push(SubForm::MakeDialog(LT("フレンドIDを入力してください")));
    return;
  }
  // The worker puts its find into this box, and `show` reads it in a later update. Both closures
  // share ownership, since this function has returned long before. An empty reference in it means
  // that nobody was found; a failed request never gets to `show`.
  const auto found = std::make_shared<Ref<Friend>>();
  const auto show = [this, found] {
    *found ? Push(New<FriendForm>(TYPE_APPLY, *found)) : Push(SubForm::MakeDialog(LT("見つかりませんでした")));
  };
  StartRequest([this, id, found] { *found = friendData_->CgiSearchFriend(id); }, show);
}

void FriendForm::DrawInputName(Graphics& g) {
  DrawEntryPanel(g, 144, {255, 164, 37}, {255, 200, 123});
  resFriend_->DrawSeb(g, 154, 185, RESFRIEND_SEB_OBJ01, 0);
  g.SetColor(230, 230, 230);
  g.DrawStringBold(LT("あなたのﾆｯｸﾈｰﾑを入力してね"), CENTER, 70, AppData::Rgb(153, 0, 41), Graphics::ANCHOR_CENTER);
  g.DrawString(LT("※あとで変更できます※"), CENTER, 88, Graphics::ANCHOR_CENTER, AppData::Rgb(122, 66, 10));
  DrawEntryField(g, 107, "ここをタッチ", {5, 5, 10, 10}, select_ == ENTRY_FIELD);

  g.SetColor(AppData::DEF_COLOR_BLACK);
  const bool hasTerms = HasAppPage();
  if (hasTerms) DrawChoice(g, "利用規約を読む(必読)", CENTER, 145, 1, 20, {40, 40, 10, 20});
  // Without the terms the button moves up and is called "OK", but it keeps number 2, so
  // `UpdateInputName` needs no second numbering.
  DrawChoice(g, hasTerms ? "規約に同意して進む" : "OK", CENTER, hasTerms ? 171 : 163, 2, 20, {40, 40, 10, 20},
             TouchOption::FLAG_TOUCH_F_RECT);
}

void FriendForm::DrawRename(Graphics& g) {
  DrawBluePanel(g);
  resFriend_->DrawSeb(g, 154, 169, RESFRIEND_SEB_OBJ01, 0);
  g.DrawString(LT("新しいﾆｯｸﾈｰﾑを入力してね"), CENTER, 88, Graphics::ANCHOR_CENTER, COLOR_ON_BLUE);
  DrawEntryField(g, 107, "ここをタッチ", {5, 5, 10, 10}, select_ == ENTRY_FIELD);
  g.DrawString(LT("※あとで変更できます※"), CENTER, 137, Graphics::ANCHOR_CENTER, COLOR_ON_BLUE);
  g.SetColor(COLOR_ENTRY_COMMAND);
  DrawChoice(g, "OK", CENTER, 163, 1, 20, {40, 40, 10, 20}, TouchOption::FLAG_TOUCH_F_RECT);
}

void FriendForm::DrawSearch(Graphics& g) {
  DrawBluePanel(g);
  g.DrawString(LT("あなたのIDはこちら(ﾀｯﾁしてね)"), CENTER, 70, Graphics::ANCHOR_CENTER, COLOR_ON_BLUE);
  FriendPanels::FillFramed(g, FIELD_X, 85, FIELD_W, FIELD_H, {AppData::Rgb(106, 106, 106), AppData::DEF_COLOR_GRAY});
  g.DrawString(AppData::CommaSeparate(FriendData::GetFriendID()), CENTER, 92, Graphics::ANCHOR_CENTER,
               FriendPanels::COLOR_WHITE);
  // The kind of this value leads `SetTouchValue` to set `select2_` and leave `select_` alone,
  // which is how `UpdateSearch` tells the own id from the field.
  AddSelectTouch(g, {FIELD_X, 85, FIELD_W, FIELD_H}, VALUE_SELECT2 | 1, {40, 40, 10, 10});

  g.DrawString(LT("検索はこちら"), CENTER, 116, Graphics::ANCHOR_CENTER, COLOR_ON_BLUE);
  // The finger is hidden while another form, such as a dialog, lies on top.
  DrawEntryField(g, 131, "ここに入力", {5, 5, 20, 5}, select_ == ENTRY_FIELD && AppData::IsTopForm(this));
  g.SetColor(COLOR_ENTRY_COMMAND);
  // Drawn as active at all times, with only the cursor following `select_`; `DrawChoice` would tie
  // both to the selection.
  const Area button = DrawCommand(g, "検索", CENTER, 163, true, 10, select_ == 1);
  AddSelectTouch(g, button, GameView::VALUE_SELECT | 1, {40, 40, 10, 20});
}

void FriendForm::DrawEntryField(Graphics& g, int y, std::string_view hint, const Reach& reach, bool pointer) {
  FriendPanels::FillFramed(g, FIELD_X, y, FIELD_W, FIELD_H, {AppData::Rgb(184, 184, 184), FriendPanels::COLOR_WHITE});
  // Grey ink marks the hint, black what was really typed.
  const int ink = text_.empty() ? AppData::Rgb(166, 167, 179) : AppData::DEF_COLOR_BLACK;
  g.DrawString(text_.empty() ? LT(hint) : text_, CENTER, y + 6, Graphics::ANCHOR_CENTER, ink);
  AddSelectTouch(g, {FIELD_X, y, FIELD_W, FIELD_H}, GameView::VALUE_SELECT | ENTRY_FIELD, reach);
  if (pointer) apdat_->resCom_->DrawSeb(g, FIELD_X + FIELD_W, y + FIELD_H / 2, RESCOM_SEB_FINGER_L);
}
