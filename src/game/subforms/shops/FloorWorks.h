#pragma once

class Room;
class RoomData;

/// A new floor of that index uses up a received gift.
bool NeedsGiftForFloor(int floor);
bool LacksGiftForFloor(int floor);

/// Replaces all furniture by a desk for each member, as far as the design has room; they walk in again.
void RemodelFloor(Room& room, RoomData* design);
/// Adds a floor on top and lets the office drop it into place.
void RaiseFloor(RoomData* design);
