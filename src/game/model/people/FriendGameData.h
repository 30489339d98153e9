#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>

#include "base/Array.h"
#include "base/Ref.h"

class FriendCompany;

/// What the game service tells of another player's game.
class FriendGameData : public std::enable_shared_from_this<FriendGameData> {
 public:
  void Init() { *this = FriendGameData(); }
  int GetGiftNum() const;

  /// The player's own profile for upload: president and leader, compressed, checksummed and scrambled.
  static Bytes CreateSendData();
  /// Opens such a profile. Nothing when it is empty or damaged.
  static std::optional<Bytes> Decompress(std::span<const std::uint8_t> data);
  /// Null without a profile; throws when its president can't be read.
  Ref<FriendCompany> CreateFriendCompany(bool isRegisteredFriend);

  // The part that is saved. `version` is the save's; packing raises it.
  Bytes PackData(int& version) const;
  void UnPackData(std::span<const std::uint8_t> data, int version);

  int friendId_ = 0;
  int recordNumber_ = 0;  // in the service's table
  std::string name_, companyName_;
  int outsourcingRequestCount_ = 0;  // jobs given to this friend

  // Not saved
  int avatarLv_ = 1, rank_ = 0;
  Array<int> gifts_ = Array<int>(3);
  std::optional<Bytes> friendData_;  // the profile as received
};
