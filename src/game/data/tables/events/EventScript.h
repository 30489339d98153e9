#pragma once

#include "base/Array.h"
#include "base/Ref.h"

class DelayEvent;
class SubForm;

/// How the scripts of story events and of the president's events are stepped through.
namespace EventScript {

using Screens = Array<Ref<SubForm>>;

/// What a line comes to. The run stops at a line with screens or with `pause`, else it goes straight on.
struct Outcome {
  Screens screens;
  bool pause = false;
};
inline Outcome Show(Ref<SubForm> screen) { return {.screens = {std::move(screen)}}; }
inline Outcome Pause() { return {.screens = {}, .pause = true}; }
inline Outcome GoOn() { return {}; }

using Interpreter = Outcome (*)(DelayEvent& event, const Array<int>& line);

/// With `countFrame` one frame of the event's wait passes. False while it waits and when it has finished.
bool IsDue(DelayEvent& event, bool countFrame);
/// Runs from the event's current line to the next stop and returns its screens. Past the last line the event is
/// finished.
Screens Run(DelayEvent& event, const Array<Array<int>>& script, Interpreter interpret);
bool IsFinished(const DelayEvent& event);
/// Pushes them so that the player sees the first one first.
void PushInOrder(Screens screens);

}  // namespace EventScript
