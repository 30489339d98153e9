/*
 * Handles the paid search for companies and the notices of failed requests. StartSearch and
 * TakeSearchEnd belong together: the first leaves the search in form_ and its price in
 * searchStamina_, the second clears form_ and refunds that price if the search failed.
 */
#include "game/subforms/friends/SubForm2.h"

#include "framework/runtime/text/StringUtil.h"
#include "game/model/company/Player.h"
#include "game/online/friends/FriendForm.h"
#include "game/online/friends/MyFriend.h"
#include "game/screens/AppData.h"
#include "game/store/service/NuvraText.h"

// "A|B&C" gives two pieces, "A" and "B" on separate lines and then "C"; MakeErrorDialog picks the
// form of the notice by that number.
Array<std::string> SubForm2::SplitErrorText(std::string_view msg, int friendMax, const Replacement& args) {
  const std::string text = StringUtil::Replace(msg, "<friend_max>", std::to_string(friendMax));
  // Cut before it is filled: a nickname may hold either sign.
  Array<std::string> pieces = StringUtil::Split(StringUtil::Replace(text, "|", "\n"), "&");
  if (args) {
    for (std::string& piece : pieces) piece = StringUtil::Replace(piece, *args);
  }
  return pieces;
}

void SubForm2::StartSearch(int stamina) {
  // When stamina is short, form_ stays unset, so TakeSearchEnd reports no search and refunds
  // nothing.
  if (!apdat_->player_->UseStamina(stamina)) {
    Push(CreateSubForm(TYPE_STAMINA_DIALOG));
    return;
  }
  searchStamina_ = stamina;
  isSkipDraw_ = true;
  Push(form_ = CreateFriendData(FRIEND_DATA_MODE_RECV_NET_USER));
}

bool SubForm2::TakeSearchEnd() {
  // Whatever form_ holds counts as a search here, so a screen that keeps another form in it must
  // take that one out first.
  const Ref<MyFormBase> search = std::exchange(form_, nullptr);
  if (!search) return false;
  if (search->GetResult() == EXCHANGE_FAILED) apdat_->player_->RecoverStamina(searchStamina_, true);
  isSkipDraw_ = false;
  return true;
}

Ref<MyFormBase> SubForm2::MakeErrorDialog(std::string_view msg, const Replacement& args) {
  const std::string text = msg.empty() ? NuvraText::LT(
                                             "通信できませんでした。|設定を確認し時間を|おいて挑戦して下さい。&ﾌﾚﾝﾄﾞは<"
                                             "friend_max>人まで登録できます")
                                       : std::string(msg);
  const Array<std::string> pieces = SplitErrorText(text, MyFriend::GetInstance()->FRIEND_MAX, args);
  if (pieces.Length() >= 2) return FriendForm::MakeErrorMsgForm(pieces[0], pieces[1]);
  return MakeDialog(pieces.empty() ? "" : pieces[0]);
}
