#pragma once

#include "base/Ref.h"

class FriendCompany;
class ItemData;
class SaveReader;
class SaveWriter;

/// A job given to a friend's company in exchange for an idea piece.
class Outsourcing {
 public:
  Outsourcing() = default;
  Outsourcing(Ref<FriendCompany> company, ItemData* ideaPiece);

  void Serialize(SaveWriter& out) const;
  void Deserialize(SaveReader& in);
  /// Finds the company again by friendId_.
  void DeserializeFinal();

  Ref<FriendCompany> company_;  // null after a load that didn't find it
  int friendId_ = 0;
  ItemData* ideaPiece_ = nullptr;

 private:
  Ref<FriendCompany> storedCompany_;  // from the save; lets a job without its company be saved until it is dropped
};
