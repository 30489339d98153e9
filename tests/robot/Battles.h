#pragma once

#include "base/Ref.h"

class DevelopForm;
class Proposal;
class Robot;

// Ways into the development battle and through it, by the model's operations.

DevelopForm& Battle();

/// Moves the ground floor into a room of twelve desks and hires until it has `count` members.
void HireTeam(Robot& robot, int count);

/// Adopts `plan`, or a new one, and opens the battle with the staff of the ground floor, as the policy screen does but
/// at no cost. The opening wipe is running.
DevelopForm& StartBattle(Robot& robot, Ref<Proposal> plan = nullptr);
/// The same, and on to the fight with the genre.
DevelopForm& StartFight(Robot& robot, Ref<Proposal> plan = nullptr);
/// From the launch into the battle that the save holds.
DevelopForm& ContinueBattle(Robot& robot);

/// Plays until the battle is in this state, without drawing; talks are tapped away.
void ReachBattleState(Robot& robot, int state);
/// Beats the enemy with one bomb and plays until the step is booked. What comes next (the idea's choice, the
/// debugging's notice or the completion) opens in the next update.
void WinStep(Robot& robot);
/// Wins the steps before the fight of `step`, with the ideas that the project has. The debugging gets 20 bugs.
void ReachStep(Robot& robot, int step);
/// Leaves the battle for the office, whatever is open.
void AbandonBattle(Robot& robot);
