#pragma once

#include "game/subforms/widgets/Figures.h"

/// Two groups of twelve that face the middle of a stage 240 wide.
Figures GatherCrowd(Room* room);
/// The figures raise their arms and keep facing the same way.
void StartCheering(const Figures& figures);
/// A figure at the start of its animation jumps during the next round with a chance of `chance` + 1 in 101.
void VaryCheering(const Figures& figures, int chance);
