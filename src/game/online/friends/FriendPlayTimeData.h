#pragma once

#include <string_view>

#include "framework/io/masked/SecureInt.h"
#include "framework/io/masked/SecureString.h"

class InputStream;
class OutputStream;

/// What was last seen of a friend: the next friend list is compared with it.
class FriendPlayTimeData {
 public:
  /// Beside the states of Friend: no longer in the list.
  static constexpr int STATE_GONE = -1;

  FriendPlayTimeData() = default;
  FriendPlayTimeData(std::string_view friendId, int minute, int state)
      : friendId_(friendId), minute_(minute), state_(state) {}

  void Serialize(OutputStream& stream) const;
  void Deserialize(InputStream& stream);

  SecureString friendId_;
  SecureInt minute_, state_;
};
