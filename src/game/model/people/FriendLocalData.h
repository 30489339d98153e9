#pragma once

class SaveReader;
class SaveWriter;

/// A count for one friend that the company's save carries along. Nothing adds new ones.
class FriendLocalData {
 public:
  explicit FriendLocalData(int friendId = 0) : friendId_(friendId) {}

  void Serialize(SaveWriter& out) const;
  void Deserialize(SaveReader& in);

  int friendId_;
  int outsourcingRequestCount_ = 0;
};
