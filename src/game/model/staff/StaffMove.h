#pragma once

#include "base/Ref.h"

class Player;
class Room;
class Staff;

/// One rearrangement of the staff: make it, move people, then Settle. Whoever leaves a floor takes along only the plan,
/// so it remembers the leader and a pending special challenge.
class StaffMove {
 public:
  explicit StaffMove(Player& player);

  /// Slot -1 is the first free one. False, and nobody moves, when there is no such slot.
  bool ToFloor(Ref<Staff> staff, Room& room, int slot = -1);
  /// To the first free place of the waiting room. False, and nobody moves, when it has none.
  bool ToBench(Ref<Staff> staff);
  /// Each gets the other's slot, or the first free place of the waiting room.
  void Swap(Ref<Staff> a, Ref<Staff> b);
  void Dismiss(Ref<Staff> staff);

  /// The leader stays while on a floor; else the first member of the lowest floor leads, and takes on the challenge.
  void Settle();

 private:
  struct Place {
    Room* room;  // null: the waiting room
    int slot;
  };

  void TakeOut(const Ref<Staff>& staff);
  void Seat(const Ref<Staff>& staff, Place place);

  Player& player_;
  const Ref<Staff> leader_;
  const bool hasChallenge_;
};
