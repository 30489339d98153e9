#pragma once

#include <span>
#include <string_view>

#include "framework/io/masked/SecureInt.h"
#include "framework/io/masked/SecureString.h"

class InputStream;
class OutputStream;

/// Another player, as the friend service tells of them.
class Friend {
 public:
  static constexpr int STATE_APPLY = 1;       // has applied and waits for our answer
  static constexpr int STATE_APPLY_WAIT = 2;  // we have applied
  static constexpr int STATE_FRIEND = 3;

  Friend() = default;
  /// From a record of the service, "id|name|state|minutes|updated". Throws for a field that should be a number and
  /// isn't.
  explicit Friend(std::string_view src);
  explicit Friend(std::span<const std::uint8_t> src);
  Friend(std::string_view friendId, std::string_view name, int state, int minute, std::int64_t updated);

  /// The id as a number; -1 unless it is a decimal from 1 on.
  int GetFriendIdInt() const;

  void Serialize(OutputStream& stream) const;
  void Deserialize(InputStream& stream);

  SecureString friendId_;  // decimal
  SecureString name_;      // ends with U+0008, which keeps a user's text from being translated
  SecureInt state_ = STATE_APPLY;
  SecureInt minute_;    // played in all
  SecureLong updated_;  // the last start of their game, in seconds since 1970
};
