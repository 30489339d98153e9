#pragma once

class Graphics;
class Staff;

/// Longer for a greater maximum; twice as high with bit 1 of `flag`. `anchor` 1: x is its left end, 4: its right.
void DrawStaffHpGauge(Graphics& g, Staff& staff, int x, int y, int flag, int anchor = 1);
/// A badge whose right edge is at x.
void DrawStaffMotivation(Graphics& g, Staff& staff, int x, int y);
