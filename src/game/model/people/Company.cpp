/*
 * Models a partner company that is either a row of the company table or the company of a friend.
 * The type decides the source of the name, rank, cost and fans, and friendly_ is the level that
 * cost, required staff and fans depend on. companyData_ is filled here only for table companies,
 * so methods test the type before using it. A loaded friend's company is complete only once
 * DeserializeFinal has handed over its game data.
 */
#include "game/model/people/Company.h"

#include <algorithm>

#include "framework/runtime/Log.h"
#include "framework/runtime/math/Graph.h"
#include "game/data/GameWorld.h"
#include "game/data/SaveContext.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/CompanyData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/people/FriendGameData.h"
#include "game/online/friends/MyFriend.h"

namespace {

/// Fans for each rank of a friend's company, at the first and the last level.
constexpr std::array<std::int64_t, 2> FRIEND_COMPANY_FANS_NUM{2500, 100000};

// id_ must already be set, as it selects the row.
void TakeCompanyRow(Company& company) {
  company.companyData_ = DataManager::GetInstance()->companyData_[company.id_];
  company.name_ = company.companyData_->name_;
  company.rank_ = company.companyData_->rank_;
}

// Prefers the game data received from the friend, skipping null entries. Failing that, the name
// comes from the friend list if the friend is there, and the rank is 1.
void TakeFriendData(Company& company) {
  for (const Ref<FriendGameData>& data : GameWorld::GetInstance()->friendGameDataList_) {
    if (data && data->friendId_ == company.id_) return company.DeserializeFinal(data);
  }
  if (const Ref<Friend> entry = MyFriend::GetInstance()->GetFriendByFriendId(company.id_)) {
    company.name_ = entry->name_.Get();
  }
  company.rank_ = 1;
  Log::Info("Company.<init>: friendGameData 発見ならず");
}

}  // namespace

Company::Company(int type, int id) : type_(type), id_(id) {
  if (type == TYPE_GAME_DATA) {
    TakeCompanyRow(*this);
    platformId_ = companyData_->platformId_;
  } else if (type == TYPE_FRIEND) {
    TakeFriendData(*this);
    // The friendly level is set here for friends only; a table company keeps the default of its
    // field.
    friendly_ = FRIENDLY_MIN;
  } else {
    throw ArgumentException("company type " + std::to_string(type));
  }
}

bool Company::IsDisplay() const { return type_ == TYPE_FRIEND || companyData_->IsDisplay(platformId_); }

void Company::PlusFriendly() { friendly_ = std::min(friendly_ + 1, FRIENDLY_MAX); }

int Company::GetCost() const { return type_ == TYPE_FRIEND ? 0 : companyData_->GetCost(friendly_); }

Array<Array<int>> Company::GetRequireStaffs() const {
  // Looks at the row for the next level, not the current one: with 5 rows, level 3 reads row 4,
  // and level 4 has nothing left to ask for and returns an empty list.
  if (type_ == TYPE_FRIEND || friendly_ + 1 >= companyData_->requireStaffs_.Length()) return {};
  return companyData_->requireStaffs_[friendly_ + 1];
}

bool Company::CheckRequireStaffs() const { return type_ == TYPE_FRIEND || companyData_->CheckRequireStaffs(friendly_); }

std::int64_t Company::GetFansNum(int friendly) const {
  if (type_ != TYPE_FRIEND) return companyData_->GetFansNum(friendly);
  const auto [first, last] = FRIEND_COMPANY_FANS_NUM;
  // The eased value for the level is multiplied by the rank, so rank 3 has three times the fans of
  // rank 1 at the same level.
  return rank_ * Graph::Easing(first, last, FRIENDLY_MAX, friendly, 0);
}

std::int64_t Company::GetPlusFansNum() const {
  if (type_ != TYPE_FRIEND) return companyData_->GetPlusFansNum(friendly_);
  // The fans that reaching the current level added, not those the next one would bring.
  return GetFansNum(friendly_) - GetFansNum(friendly_ - 1);
}

void Company::Serialize(SaveWriter& out) const {
  for (int value : {type_, id_, friendly_, platformId_}) out.WriteInt(value);
}

void Company::Deserialize(SaveReader& in) {
  const DataManager& tables = *DataManager::GetInstance();
  type_ = in.ReadIntIn(TYPE_GAME_DATA, TYPE_FRIEND);
  // A friend's id is not in the company table, so it is read without a check against it.
  id_ = type_ == TYPE_GAME_DATA ? in.ReadId(tables.companyData_) : in.ReadInt();
  friendly_ = in.ReadIntIn(FRIENDLY_NONE, FRIENDLY_MAX);
  platformId_ = in.ReadOptionalId(tables.platformData_);
  // Only id and levels are saved, so a table company takes its name and rank from the row again. A
  // friend's wait for DeserializeFinal.
  if (type_ == TYPE_GAME_DATA) TakeCompanyRow(*this);
}

// The data must not be null, since its name and rank are copied at once. Only the name and rank
// are replaced; the friendly level stays.
void Company::DeserializeFinal(const Ref<FriendGameData>& friendGameData) {
  friendGameData_ = friendGameData;
  name_ = friendGameData->companyName_;
  rank_ = friendGameData->rank_;
}
