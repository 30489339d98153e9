#pragma once

#include "robot/Scene.h"

/// Plays at random: it taps areas, preferring those it hasn't tried, and now and then drags, presses keys, pauses, sets
/// the clock, resizes the window, or kills the program and starts it again.
namespace Monkey {

/// From the scene on, for about `frames` frames; the setup's seed repeats the run. Each life is a process of its own.
/// False, with the reason on the error output, after a logged failure, a crash, a screen that can't be left, a save
/// that doesn't load or a broken invariant.
bool Run(const Scene& scene, const Robot::Setup& setup, int frames);
/// The same with short lives, which SIGKILL ends at a random moment of real time. Each must find the last save that the
/// one before it completed.
bool Kill(const Scene& scene, const Robot::Setup& setup, int kills);

}  // namespace Monkey
