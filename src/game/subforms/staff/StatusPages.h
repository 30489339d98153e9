#pragma once

class Graphics;
class Staff;
class StaffGain;

// The parts of the status screen, from the corner of its window. `frame` is the screen's `frame_`.

/// Condition, profile, level, parameters and skill. `gain` may be null.
void DrawStatusMainPage(Graphics& g, Staff& staff, const StaffGain* gain, int frame);
/// The job's limits, what the evolution needs, and the motivation.
void DrawStatusJobPage(Graphics& g, const Staff& staff);
/// Above the window: whose skill has raised the experience. Nothing for a skill that doesn't.
void DrawPowerUpBoostBanner(Graphics& g, const Staff& booster);
