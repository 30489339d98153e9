#pragma once

class Robot;

// The screens over the development battle. Battles.h leads into the battle itself.

/// Wins the running step and taps through the staff's suggestions until the idea cards take touches.
void OpenIdeaChoice(Robot& robot);
/// Marks the entry of the top screen's list and confirms it.
void ConfirmEntry(Robot& robot, int index);
/// Takes the card, also a limited one, and waits for the combination's report.
void TakeIdeaCard(Robot& robot, int index);
/// Hurries the combination's report, or a helper's show, until it has closed.
void HurryShow(Robot& robot);

/// Wins the last step of a running battle, leaving so many bugs after the debugging, until the completion opens.
void OpenCompletion(Robot& robot, int bugs);
/// Taps through the completion and keeps the proposed name, until the release button takes touches.
void ReachReleaseButton(Robot& robot);
