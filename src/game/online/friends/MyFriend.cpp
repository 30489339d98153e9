/*
 * Sets this game's limits for friends, looks friends up by id, pays bonuses and composes the
 * invitation mails. GetInstance creates the one object on first use, and its constructor also
 * enters it in the inherited instance_.
 */
#include "game/online/friends/MyFriend.h"

#include "framework/language/Language.h"
#include "framework/runtime/Config.h"
#include "game/model/company/CoinHistory.h"
#include "game/screens/AppData.h"
#include "game/store/service/NuvraText.h"
#include "game/subforms/bonus/AppLinks.h"

MyFriend* MyFriend::GetInstance() {
  static MyFriend* const instance = new MyFriend;  // never destroyed: workers may outlive main
  return instance;
}

MyFriend::MyFriend() {
  instance_ = this;
  FRIEND_MAX = 10;
  PLAY_NEW_FRIEND_BONUS = 2;
  PLAY_BONUS_INTERVAL_MINUTE = PLAY_BONUS_MAX = 0;
}

// Searches the friends only, so the id of an applicant gives null too.
Ref<Friend> MyFriend::GetFriendByFriendId(int friendId) const {
  for (const Ref<Friend>& player : GetFriendList()) {
    if (player->GetFriendIdInt() == friendId) return player;
  }
  return nullptr;
}

void MyFriend::PlayBonus(int value) { AppData::GetInstance()->AddTicket(value, CoinHistoryType::NET); }

std::string MyFriend::IntroductionSubject() { return NuvraText::LT("フレンド申請 ヴァントレロ"); }

std::string MyFriend::IntroductionText() {
  const std::string text =
      Language::LT("ヴァントレロをインストールして\nフレンドで\nID：「<0>」\nを探してね。", GetFriendID());
  // Without an app page the text ends after the player's id.
  if (!HasAppPage()) return text;
  const std::string link =
      Config::HOST_SITE + "/?gid=" + std::to_string(Config::PID) + "&lh=" + (Language::Japanese() ? "ja" : "en");
  return text + "\n\n" + Language::LT("DLはこっちだよ\n<0>", link);
}

std::string MyFriend::IntroductionApplyText() {
  return NuvraText::LT("ヴァントレロで\nフレンド申請したよ!\n承認してね。");
}
