#pragma once

#include "robot/Robot.h"

class FurnitureData;
class ObjChip;
class SubForm;

/// Opens the screen and taps its greeting away.
void EnterShop(Robot& robot, const Ref<SubForm>& shop);
/// As much of every item as the shop can hold.
void FillShop();
void EmptyShop();
void SetCoins(Robot& robot, int coins);
/// Puts the first small piece that `fits` on a free tile of the ground floor.
ObjChip* PlaceSmallPiece(Robot& robot, bool (*fits)(const FurnitureData&));
