/*
 * Saves and restores a friend id and its job count, in that order.
 */
#include "game/model/people/FriendLocalData.h"

#include "game/data/SaveContext.h"

void FriendLocalData::Serialize(SaveWriter& out) const {
  out.WriteInt(friendId_);
  out.WriteInt(outsourcingRequestCount_);
}

void FriendLocalData::Deserialize(SaveReader& in) {
  friendId_ = in.ReadInt();
  outsourcingRequestCount_ = in.ReadInt();
}
