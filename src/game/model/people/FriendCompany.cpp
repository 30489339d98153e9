#include "game/model/people/FriendCompany.h"

#include "game/data/GameWorld.h"
#include "game/data/SaveContext.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/FriendGameData.h"
#include "game/model/staff/Staff.h"

// In the game save: the packed game data behind their length, the president's block, the leader's record, and a bool
// for a registered friend.

namespace {

constexpr int VERSION_FRIEND_LEADER = 45, VERSION_FRIEND_REGISTERED = 54;
/// In place of a missing leader's record: staff row -1, and 0 for level, job, both counts and motivation.
constexpr std::array<int, 6> NO_LEADER_RECORD{-1, 0, 0, 0, 0, 0};

Ref<Staff> ReadSavedLeader(SaveReader& in) {
  const std::int64_t start = in.Stream().Position();
  const bool isMissing = in.ReadInt() == NO_LEADER_RECORD.front();
  in.Stream().SetPosition(start);
  if (isMissing) {
    in.Skip(sizeof(std::int32_t) * NO_LEADER_RECORD.size());
    return nullptr;
  }
  const Ref<Staff> leader = Staff::CreateStaff(-1);
  leader->DeserializeLeaderData(in);
  return leader;
}

}  // namespace

void FriendCompany::Serialize(SaveWriter& out) const {
  int version = out.Version();
  out.WriteSlice([&] { out.WriteBytes(friend_->PackData(version)); });
  out.RaiseVersion(version);
  avatar_->Serialize(out);

  out.RaiseVersion(VERSION_FRIEND_LEADER);
  if (leader_) {
    leader_->SerializeLeaderData(out);
  } else {
    for (int value : NO_LEADER_RECORD) out.WriteInt(value);
  }
  out.RaiseVersion(VERSION_FRIEND_REGISTERED);
  out.WriteBool(isRegisteredFriend_);
}

void FriendCompany::Deserialize(SaveReader& in) {
  friend_ = New<FriendGameData>();
  friend_->UnPackData(in.ReadBytes(in.ReadInt()), in.Version());
  avatar_ = New<Avatar>(true, GameWorld::GetInstance()->save_->ints[GameWorld::SAVEI_AVATAR_SAVEDATA_VERSION]);
  avatar_->Deserialize(in);
  if (in.Version() >= VERSION_FRIEND_LEADER) leader_ = ReadSavedLeader(in);
  if (in.Version() >= VERSION_FRIEND_REGISTERED) isRegisteredFriend_ = in.ReadBool();
}
