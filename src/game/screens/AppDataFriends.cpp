/*
 * Keeps the friends' companies in step with the service's friend list. A refresh first drops the
 * registered companies whose friend has left the list, then marks known ones as registered and
 * asks for the data of unknown friends. Refresh and refusal drop a company through the same
 * helper, so its data, the company and its entry in the world go together.
 */
#include "framework/runtime/Log.h"
#include "game/model/people/Company.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/people/FriendGameData.h"
#include "game/online/friends/Friend.h"
#include "game/online/friends/MyFriend.h"
#include "game/screens/AppData.h"
#include "game/subforms/friends/SubForm2.h"

namespace {

// The caller must hold its own reference. The company is still read after its removal from
// friendCompanyList_, so a reference to that list's element won't do.
void DropFriendCompany(AppData& world, const Ref<FriendCompany>& company) {
  std::erase(world.friendGameDataList_, company->friend_);
  std::erase(world.friendCompanyList_, company);
  world.RemoveCompany(Company::TYPE_FRIEND, company->friend_->friendId_);
}

}  // namespace

int AppData::GetFriendIndexInFriendList(int friendId) {
  const FriendData::Friends friends = MyFriend::GetInstance()->GetFriendList();
  for (int i = 0; i < friends.Length(); ++i) {
    if (friends[i]->GetFriendIdInt() == friendId) return i;
  }
  return -1;
}

void AppData::RefreshFriendGameData() {
  if (!player_) return;  // the title's friend screen: no game has these lists yet
  RemoveFriendGameData();
  AddNewFriendGameData();
}

void AppData::RemoveFriendGameData() {
  // While the list isn't known, absence from it proves nothing, and no company may be dropped for
  // it.
  if (!MyFriend::GetInstance()->IsListKnown()) return;
  // A copy, because dropping a company erases it from the list being walked.
  const Array<Ref<FriendCompany>> companies = friendCompanyList_;
  for (const Ref<FriendCompany>& company : companies) {
    if (!company || !company->isRegisteredFriend_) continue;
    if (GetFriendIndexInFriendList(company->friend_->friendId_) != -1) continue;
    DropFriendCompany(*this, company);
    Log::Info("フレンド " + company->friend_->name_ + " さんから削除されたので、ゲーム内データを削除");
  }
}

void AppData::AddNewFriendGameData() {
  int newFriends = 0;
  for (const Ref<Friend>& entry : MyFriend::GetInstance()->GetFriendList()) {
    const int friendId = entry->GetFriendIdInt();
    const Ref<FriendCompany> company = GetFriendCompanyByFriendId(friendId);
    if (!company) {
      // Only counted here: three unknown friends lead to one screen, not three.
      ++newFriends;
    } else if (!company->isRegisteredFriend_) {
      company->isRegisteredFriend_ = true;
      if (!SearchCompany(friendId)) AddCompany(Company::TYPE_FRIEND, friendId);  // the exchange may have added it
    }
  }
  if (newFriends == 0) return;
  Push(SubForm2::CreateFriendData(SubForm2::FRIEND_DATA_MODE_RECV_FRIEND));
  Log::Info("新しいフレンド" + std::to_string(newFriends) + "人のデータを受信して、ｹﾞｰﾑ内フレンドデータを生成");
}

void AppData::OnRefuseFriend(const Friend& refused) {
  const int friendId = refused.GetFriendIdInt();
  if (const Ref<FriendCompany> company = GetFriendCompanyByFriendId(friendId)) return DropFriendCompany(*this, company);
  // Without a FriendCompany the world may still have an entry under this id.
  RemoveCompany(Company::TYPE_FRIEND, friendId);
}
