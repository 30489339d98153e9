#pragma once

#include "base/Ref.h"

class ItemData;
class Robot;
class Room;
class Staff;

/// As a floor: the waiting room.
inline constexpr int BENCH = -1;

/// Takes on a member of that StaffData row, in the first free place.
Ref<Staff> Hire(Robot& robot, int staffDataId, int floor);
/// Hires for every free slot, and puts a harmless piece into every free place.
void FillFloor(Robot& robot, Room& room);
/// Null for an empty place.
Ref<Staff> MemberAt(Robot& robot, int floor, int slot);
ItemData* Item(int id);
void EmptyItemBox();

/// Answers the welcome scene, which hires the newcomer.
void WelcomeNewcomer(Robot& robot);
/// On the page of somebody who may go, until the farewell scene has closed.
void ConfirmDismissal(Robot& robot);
/// Marks the button of the offer, then presses it.
void AcceptEvolution(Robot& robot);
/// Hurries a paid evolution to its end.
void FinishEvolution(Robot& robot);
