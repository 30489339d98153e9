/*
 * Keeps the game's companies in step with the service's friend list. companyList_ mixes partners
 * and friends' companies, told apart by type; friendCompanyList_ and friendGameDataList_ hold the
 * details of friends. A refresh first drops friends who have left, then registers those already
 * held and opens one screen to fetch all new ones. friendCompanyList_ may contain null entries, so
 * loops over it check for them.
 */
#include <algorithm>

#include "framework/runtime/Log.h"
#include "game/data/AppData.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/CompanyData.h"
#include "game/model/people/Company.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/people/FriendGameData.h"
#include "game/online/friends/Friend.h"
#include "game/online/friends/MyFriend.h"
#include "game/subforms/SubForm2.h"

namespace {

// Removes a friend from all three lists. `company` must not refer to an element of
// friendCompanyList_: the second erase would shift or destroy that element before the last line
// reads it.
void DropFriendCompany(AppData& world, const Ref<FriendCompany>& company) {
  std::erase(world.friendGameDataList_, company->friend_);
  std::erase(world.friendCompanyList_, company);
  world.RemoveCompany(Company::TYPE_FRIEND, company->friend_->friendId_);
}

}  // namespace

void AppData::InitCompanyList() {
  // The old partners go first, so a repeated call doesn't double them. Friends' companies stay,
  // now ahead of the partners.
  std::erase_if(companyList_, [](const Ref<Company>& company) { return company->type_ == Company::TYPE_GAME_DATA; });
  for (const CompanyData* partner : dataMan_->companyData_) AddCompany(Company::TYPE_GAME_DATA, partner->id_);
}

void AppData::AddCompany(int type, int id) { companyList_.push_back(New<Company>(type, id)); }

Ref<Company> AppData::SearchCompany(int id) const {
  for (const Ref<Company>& company : companyList_) {
    if (company->id_ == id) return company;
  }
  return nullptr;
}

void AppData::RemoveCompany(int type, int id) {
  if (type == Company::TYPE_GAME_DATA) return;
  // Type and id must both match, and only the first match goes. No match changes nothing.
  const auto found = std::ranges::find_if(
      companyList_, [&](const Ref<Company>& company) { return company->type_ == type && company->id_ == id; });
  if (found != companyList_.end()) companyList_.erase(found);
}

Ref<FriendCompany> AppData::GetFriendCompanyByFriendId(int friendId) const {
  for (const Ref<FriendCompany>& company : friendCompanyList_) {
    if (company && company->friend_->friendId_ == friendId) return company;
  }
  return nullptr;
}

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
  // While the list is unknown, a friend's absence from it proves nothing, so nobody is dropped.
  if (!MyFriend::GetInstance()->IsListKnown()) return;
  // The loop walks its own list because DropFriendCompany erases from friendCompanyList_. It also
  // keeps each company alive for the log line after the drop.
  const Array<Ref<FriendCompany>> companies = friendCompanyList_;
  for (const Ref<FriendCompany>& company : companies) {
    // An unregistered company stays even if its friend isn't listed; AddNewFriendGameData
    // registers it once the friend appears.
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
    // Nothing is created here for a new friend, only counted. With five friends listed and three
    // of them held, newFriends ends at 2 and a single screen is pushed for both.
    if (!company) {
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
  // This drop covers the entry in companyList_ too. Without a FriendCompany there may still be a
  // plain Company for the friend, which the next line removes by id.
  if (const Ref<FriendCompany> company = GetFriendCompanyByFriendId(friendId)) return DropFriendCompany(*this, company);
  RemoveCompany(Company::TYPE_FRIEND, friendId);
}

void AppData::RemoveNullFriendCompany() {
  // The remaining companies keep their order.
  const std::size_t removed = std::erase(friendCompanyList_, nullptr);
  Log::Info("AppData.removeNullFriendCompany: 削除した null の数 = " + std::to_string(removed));
}
