#pragma once

class Robot;

/// From the office to the day at that booth, past the choice and the payment. A helper comes for sure, or not at all.
void OpenGameFest(Robot& robot, int boothId, bool helperComes);
/// From there, with a finger held on the view, until the result takes a tap.
void AwaitFestResult(Robot& robot);
/// From anywhere in the day, with a finger held whenever that speeds it up, until its screen has closed.
void FinishGameFest(Robot& robot);
