#pragma once

#include <initializer_list>

class Robot;

/// Registers for the award and has four new titles judged. The newest takes exactly these places: 0 to 2 are the
/// category prizes, 3 to 5 the main prizes.
void PrepareCeremony(Robot& robot, int awardId, std::initializer_list<int> places);
/// Taps through the ceremony until it is over.
void WatchCeremony(Robot& robot);
/// Taps on from the ceremony, or whatever follows it, to the list of awards.
void ReachAwardList(Robot& robot);
/// Registers for the award at this position of the open list.
void RegisterForAward(Robot& robot, int position);
