#pragma once

#include "base/Ref.h"

class Graphics;
class Staff;

// A member's group is everybody on the same floor, or on the bench.

int CountGroup(const Staff& staff);
/// The only one on a floor, who may not leave it.
bool IsLastOnFloor(const Staff& staff);
/// The left and right keys go round the group.
void PageThroughGroup(Ref<Staff>& staff);
/// "2/5", ending at `right`.
void DrawPlaceInGroup(Graphics& g, const Ref<Staff>& staff, int right, int y);
