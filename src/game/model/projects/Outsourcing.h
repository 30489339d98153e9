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
  /// Finds the company again among the world's; a stranger may have left them, and stays as he was saved.
  void DeserializeFinal();

  Ref<FriendCompany> company_;
  int friendId_ = 0;
  ItemData* ideaPiece_ = nullptr;
};
