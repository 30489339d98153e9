#pragma once

class Graphics;
class Staff;

/// Longer for a greater maximum; twice as high with bit 1 of `flag`. `anchor` 1: x is its left end, 4: its right.
void DrawStaffHpGauge(Graphics& g, Staff& staff, int x, int y, int flag, int anchor = 1);
/// A badge whose right edge is at x.
void DrawStaffMotivation(Graphics& g, Staff& staff, int x, int y);
/// "80/120" in small digits, ending at `right`. Returns the width.
int DrawStaffHp(Graphics& g, const Staff& staff, int right, int y);
/// The same behind the label "HP".
void DrawLabelledStaffHp(Graphics& g, const Staff& staff, int right, int y);
/// The icon and the name of a staff parameter; hit points have only a name. `y` is that of the row's digits.
void DrawStaffParamLabel(Graphics& g, int param, int x, int y);
