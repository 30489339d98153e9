/*
 * Carries a friend's game data in two forms: a scrambled profile exchanged between players, and a
 * small packed block in the save. CreateSendData serializes the president and leader, and
 * Decompress undoes its compression, checksum and scrambling in reverse order. CreateFriendCompany
 * then reads the president and the optional leader from the opened bytes. PackData and UnPackData
 * form a separate path that leaves the received profile out, so a company loaded from the save has
 * no friendData_ to open.
 */
#include "game/model/people/FriendGameData.h"

#include <algorithm>

#include "framework/io/codecs/CRC64.h"
#include "framework/io/codecs/Compressor.h"
#include "framework/io/codecs/EncodeUtil.h"
#include "framework/io/codecs/Encrypter.h"
#include "framework/io/codecs/Keys.h"
#include "framework/runtime/Log.h"
#include "game/data/GameWorld.h"
#include "game/data/SaveContext.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/staff/Staff.h"

// A profile: int32 version of the president's block, that block, the leader's record. It is compressed, gets its
// checksum in front, and all of it is scrambled with the key "profile".
// Packed for the save: int32 friend id, record number; name; int32 jobs given; company name.

namespace {

constexpr int VERSION_OUTSOURCING_COUNT = 48, VERSION_FRIEND_COMPANY_NAME = 55;

const Bytes& ProfileKey() { return Keys::Get("profile"); }

/// Some clients write the checksum little-endian.
bool HasSoundChecksum(std::span<const std::uint8_t> profile) {
  // A shorter input has no room for the checksum, and taking the rest behind it would run past the
  // end.
  if (profile.size() < CRC64::SIZE) return false;
  const std::int64_t checksum = CRC64::GetValue(profile.subspan(CRC64::SIZE));
  return checksum == EncodeUtil::ByteAryToLong(profile, false) || checksum == EncodeUtil::ByteAryToLong(profile, true);
}

std::optional<Bytes> ExpandProfile(std::span<const std::uint8_t> compressed) {
  // Expansion can fail in two ways, by an empty result or by an exception. Both end at the same
  // log entry; in the first case `failure` stays blank.
  Throwable failure;
  try {
    if (std::optional<Bytes> profile = Compressor::Expand(compressed)) return profile;
  } catch (const Exception& damaged) {
    failure = damaged;
  }
  Log::Info("FriendGameData.Decompress: 解凍に失敗しました。", failure);
  return std::nullopt;
}

Ref<Staff> ReadReceivedLeader(SaveReader& in) {
  // The leader comes last and CreateSendData writes nothing when there is none, so the end of the
  // data means no leader. A damaged record costs the friend just the leader, while an exception
  // from the president's block goes through to the caller.
  if (in.AtEnd()) return nullptr;
  try {
    const Ref<Staff> leader = Staff::CreateStaff(-1);
    leader->DeserializeLeaderData(in);
    return leader;
  } catch (const Exception& damaged) {
    Log::Info("リーダーデータの読み込みに失敗しました", damaged);
    return nullptr;
  }
}

}  // namespace

int FriendGameData::GetGiftNum() const {
  // Counts the kinds of gift, not their sum: {2, 0, 5} gives 2.
  return static_cast<int>(std::ranges::count_if(gifts_, [](int gift) { return gift > 0; }));
}

Bytes FriendGameData::CreateSendData() {
  Player& company = *GameWorld::GetInstance()->player_;
  SaveWriter out;
  // The version goes first because CreateFriendCompany needs it to construct the Avatar that reads
  // the block.
  out.WriteInt(Avatar::SAVEDATA_VERSION);
  company.avatar_->Serialize(out);
  if (const Ref<Staff> leader = company.GetLeader()) leader->SerializeLeaderData(out);
  Bytes profile = CRC64::AddTo(Compressor::Compress(out.TakeBytes()));
  Encrypter::Encode(profile, ProfileKey());
  return profile;
}

std::optional<Bytes> FriendGameData::Decompress(std::span<const std::uint8_t> data) {
  if (data.empty()) {
    Log::Info("FriendGameData.Decompress: data が null または、サイズが 0 です。");
    return std::nullopt;
  }
  // Decoding works in place, so it gets a copy. The received bytes stay scrambled, and the same
  // friendData_ can be opened again.
  Bytes profile(data.begin(), data.end());
  Encrypter::Decode(profile, ProfileKey());
  if (!HasSoundChecksum(profile)) {
    Log::Info("FriendGameData.Decompress: CRC が一致しません。");
    return std::nullopt;
  }
  return ExpandProfile(std::span(profile).subspan(CRC64::SIZE));
}

Ref<FriendCompany> FriendGameData::CreateFriendCompany(bool isRegisteredFriend) {
  if (!friendData_ || friendData_->empty()) {
    Log::Info(friendData_ ? "createFriendCompany: friendData.length = 0" : "createFriendCompany: friendData = null");
    return nullptr;
  }
  std::optional<Bytes> profile = Decompress(*friendData_);
  if (!profile) throw IllegalFileException("damaged profile of friend " + std::to_string(friendId_));

  // The profile has no version for the leader's record, so the reader takes the newest save
  // version. The president's block goes by the number in front of it.
  SaveReader in(std::move(*profile), GameWorld::LAST_SAVEDATA_VERSION);
  const Ref<FriendCompany> company = New<FriendCompany>();
  // Needs this object to be held by a Ref already; one on the stack would make this throw.
  company->friend_ = shared_from_this();
  company->isRegisteredFriend_ = isRegisteredFriend;
  company->avatar_ = New<Avatar>(true, in.ReadInt());
  company->avatar_->Deserialize(in);
  company->leader_ = ReadReceivedLeader(in);
  return company;
}

Bytes FriendGameData::PackData(int& version) const {
  SaveWriter out(version);
  out.WriteInt(friendId_);
  out.WriteInt(recordNumber_);
  out.WriteString(name_);
  out.WriteInt(outsourcingRequestCount_);
  out.WriteString(companyName_);
  // The company name is written for any version, so a save at 50 rises to 55 and one at 60 stays.
  // The caller has to pass the result on to its own writer, or UnPackData would skip the name.
  version = std::max(version, VERSION_FRIEND_COMPANY_NAME);
  return out.TakeBytes();
}

void FriendGameData::UnPackData(std::span<const std::uint8_t> data, int version) {
  // Fields that an older save lacks keep these defaults: at version 50 the job count is read and
  // the company name stays empty.
  Init();
  if (data.empty()) return;
  SaveReader in(data, version);
  friendId_ = in.ReadInt();
  recordNumber_ = in.ReadInt();
  name_ = in.ReadString();
  if (version >= VERSION_OUTSOURCING_COUNT) outsourcingRequestCount_ = in.ReadInt();
  if (version >= VERSION_FRIEND_COMPANY_NAME) companyName_ = in.ReadString();
}
