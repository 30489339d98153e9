#pragma once

#include <string>
#include <string_view>

class Graphics;
class HardwareData;
class PlatformData;
class Proposal;

// What the screens between the develop tab and the battle share.

/// A plan from the stock keeps its platform; a fresh one is for the platform that was confirmed last.
PlatformData* GetPlannedPlatform(const Proposal& project, bool fromStock);
/// Of the award for which the company is registered.
std::string GetEnteredAwardName();
/// 0 or -2, in turn: how a speech balloon bobs.
inline int GetBalloonBob(int frame) { return frame / 10 % 2 != 0 ? 0 : -2; }

/// Light blue, over the whole view. Resets the origin.
void DrawPlanningBg(Graphics& g);
/// The ribbon at the head of a screen, centred on x.
void DrawPlanningTitle(Graphics& g, std::string_view title, int x, int y);
/// A blue box, 147 wide, for the text about that award.
void DrawAwardBox(Graphics& g, std::string_view text, int x, int y, int height);
/// Marks what was chosen last time; 40 x 18.
void DrawLastTimeTag(Graphics& g, int x, int y);

// A hardware's numbers: the label from `x` on, the value up to `right`
void DrawHardwareKnowHow(Graphics& g, const HardwareData& hardware, int x, int right, int y);
void DrawHardwareUsers(Graphics& g, const HardwareData& hardware, int x, int right, int y);
