/*
 * Writes a meeting to the save and reads it back, with the ideas still owed. Serialize and
 * Deserialize must go through the fields in the same order, as the block carries no field names.
 * The friend's company is kept only as an id, which DeserializeFinal turns back into an object, so
 * it has to run after the world has its companies.
 */
#include <ranges>

#include "game/data/GameWorld.h"
#include "game/data/SaveContext.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/people/HelperData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/people/FriendGameData.h"
#include "game/model/projects/Meeting.h"

// The block lists only the ideas that the company has yet to receive, so a replay never gives one twice.

void Meeting::Serialize(SaveWriter& out) const {
  out.WriteInt(type_);
  out.WriteInt(avatarType_);
  out.WriteInt(recruitStaffDataId_);
  out.WriteBool(isUseMeetingPoint_);
  out.WriteBool(isBackToMain_);
  out.WriteBool(isSkipHopeJoin_);
  // With five ideas of which two are taken, the last three are written. Both lists drop the same
  // number, so each point stays beside its idea.
  out.WriteIntArray(ideaPoints_ | std::views::drop(takenIdeasNum_));
  out.WriteInts(ideaDataList_ | std::views::drop(takenIdeasNum_) | std::views::transform(&IdeaData::id_));
  if (out.WritePresence(item_ != nullptr)) out.WriteRow(item_);
  if (out.WritePresence(helper_ != nullptr)) out.WriteRow(helper_);
  if (out.WritePresence(friendCompany_ != nullptr)) out.WriteInt(friendCompany_->friend_->friendId_);
}

void Meeting::Deserialize(SaveReader& in) {
  const DataManager& tables = *DataManager::GetInstance();
  type_ = in.ReadIntIn(TYPE_NORMAL, TYPE_SPECIAL);
  avatarType_ = in.ReadIntIn(0, Avatar::TYPE_END - 1);
  recruitStaffDataId_ = in.ReadOptionalId(tables.staffData_);
  isUseMeetingPoint_ = in.ReadBool();
  isBackToMain_ = in.ReadBool();
  isSkipHopeJoin_ = in.ReadBool();
  ideaPoints_ = in.ReadIntArray();
  // This number heads the idea ids that follow. Both lists take it as their length, so the points
  // are cut or padded to match the ideas.
  meetingCount_ = in.ReadIntIn(0, MEETING_COUNT_MAX);
  ideaPoints_.resize(meetingCount_);
  ideaDataList_.resize(meetingCount_);
  for (IdeaData*& idea : ideaDataList_) idea = in.ReadRow(tables.ideaData_);
  item_ = in.ReadPresence() ? in.ReadRow(tables.itemData_) : nullptr;
  helper_ = in.ReadPresence() ? in.ReadRow(tables.helperData_) : nullptr;
  // -1 marks a meeting without a friend.
  friendId_ = in.ReadPresence() ? in.ReadInt() : -1;
}

void Meeting::DeserializeFinal() { friendCompany_ = GameWorld::GetInstance()->GetFriendCompanyByFriendId(friendId_); }
