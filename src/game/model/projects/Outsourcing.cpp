/*
 * Keeps and saves a job given to a friend's company. The company is saved whole along with its
 * friend's id; after loading, DeserializeFinal exchanges the saved copy for the world's own object
 * if it has one, which requires the world's companies to be loaded.
 */
#include "game/model/projects/Outsourcing.h"

#include "game/data/GameWorld.h"
#include "game/data/SaveContext.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/people/FriendGameData.h"

namespace {

constexpr int VERSION_OUTSOURCING_FRIEND_ID = 128;

}  // namespace

// Reads company_ and not the parameter, which has been moved from; company_ is declared first and
// therefore set first.
Outsourcing::Outsourcing(Ref<FriendCompany> company, ItemData* ideaPiece)
    : company_(std::move(company)), friendId_(company_ ? company_->friend_->friendId_ : 0), ideaPiece_(ideaPiece) {}

void Outsourcing::Serialize(SaveWriter& out) const {
  company_->Serialize(out);
  out.WriteRow(ideaPiece_);
  out.RaiseVersion(VERSION_OUTSOURCING_FRIEND_ID);
  out.WriteInt(friendId_);
}

void Outsourcing::Deserialize(SaveReader& in) {
  company_ = New<FriendCompany>();
  company_->Deserialize(in);
  ideaPiece_ = in.ReadRow(DataManager::GetInstance()->itemData_);
  // Older saves lack the id, and it keeps its value.
  if (in.Version() >= VERSION_OUTSOURCING_FRIEND_ID) friendId_ = in.ReadInt();
}

void Outsourcing::DeserializeFinal() {
  if (const auto known = GameWorld::GetInstance()->GetFriendCompanyByFriendId(friendId_)) company_ = known;
}
