/*
 * Keeps the list of other companies, in which partners from the master table and friends'
 * companies stand side by side, told apart by their type. InitCompanyList renews only the
 * partners, so friends' entries survive a new game.
 */
#include <algorithm>

#include "framework/runtime/Log.h"
#include "game/data/GameWorld.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/CompanyData.h"
#include "game/model/people/Company.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/people/FriendGameData.h"

// The old partners go first, so repeated calls don't list them twice.
void GameWorld::InitCompanyList() {
  std::erase_if(companyList_, [](const Ref<Company>& company) { return company->type_ == Company::TYPE_GAME_DATA; });
  for (const CompanyData* partner : dataMan_->companyData_) AddCompany(Company::TYPE_GAME_DATA, partner->id_);
}

void GameWorld::AddCompany(int type, int id) { companyList_.push_back(New<Company>(type, id)); }

// Ids are compared without the type, so the earliest entry wins if two types share one.
Ref<Company> GameWorld::SearchCompany(int id) const {
  for (const Ref<Company>& company : companyList_) {
    if (company->id_ == id) return company;
  }
  return nullptr;
}

void GameWorld::RemoveCompany(int type, int id) {
  if (type == Company::TYPE_GAME_DATA) return;
  const auto found = std::ranges::find_if(
      companyList_, [&](const Ref<Company>& company) { return company->type_ == type && company->id_ == id; });
  if (found != companyList_.end()) companyList_.erase(found);
}

// Skips null entries, which may stand in the list until RemoveNullFriendCompany drops them.
Ref<FriendCompany> GameWorld::GetFriendCompanyByFriendId(int friendId) const {
  for (const Ref<FriendCompany>& company : friendCompanyList_) {
    if (company && company->friend_->friendId_ == friendId) return company;
  }
  return nullptr;
}

void GameWorld::RemoveNullFriendCompany() {
  const std::size_t removed = std::erase(friendCompanyList_, nullptr);
  Log::Info("AppData.removeNullFriendCompany: 削除した null の数 = " + std::to_string(removed));
}
