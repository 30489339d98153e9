#pragma once

#include "base/Ref.h"

class Meeting;
class Robot;

/// Slides the main menu to its meeting tab.
void OpenMeetingTab(Robot& robot);
/// Opens a meeting of that type over the office, with coins enough, and waits for its start buttons.
Ref<Meeting> OpenMeeting(Robot& robot, int type);
/// Lets it run to that step, tapping talks away.
void WatchMeeting(Robot& robot, const Meeting& meeting, int step);
/// Plays the open meeting from wherever it stands until its screen has closed.
void FinishMeeting(Robot& robot);
