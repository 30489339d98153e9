#pragma once

#include "base/Ref.h"

class Avatar;
class FriendGameData;
class SaveReader;
class SaveWriter;
class Staff;

/// A friend's company with its president and leader, as meetings, outsourcing and mail show it.
class FriendCompany {
 public:
  void Serialize(SaveWriter& out) const;
  void Deserialize(SaveReader& in);

  Ref<FriendGameData> friend_;
  Ref<Avatar> avatar_;
  Ref<Staff> leader_;                // may be null
  bool isRegisteredFriend_ = false;  // on the friend list, rather than met by chance
};
