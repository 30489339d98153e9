/*
 * Steps an event through its script, a list of integer lines, with the event itself holding the
 * place, the wait and the active mark between calls. IsDue tells whether it may go on, Run then
 * interprets lines up to the next stop, and PushInOrder shows the screens returned.
 */
#include "game/data/tables/events/EventScript.h"

#include <algorithm>

#include "framework/forms/FormManagerBase.h"
#include "game/data/tables/RowSupport.h"
#include "game/model/company/DelayEvent.h"
#include "game/screens/toolkit/FormOperations.h"
#include "game/subforms/SubForm.h"

namespace EventScript {

bool IsDue(DelayEvent& event, bool countFrame) {
  event.delayFrame_ = std::max(event.delayFrame_ - (countFrame ? 1 : 0), 0);
  return !IsFinished(event) && event.delayFrame_ == 0;
}

Screens Run(DelayEvent& event, const Array<Array<int>>& script, Interpreter interpret) {
  while (event.exeLine_ < script.Length()) {
    // Moves on before the line is interpreted, so the next run starts behind it even after a pause
    // or an exception.
    const int index = event.exeLine_++;
    const Array<int>& line = script[index];
    try {
      Outcome outcome = interpret(event, line);
      // A pause returns no screens, as the end does; IsFinished tells the two apart.
      if (outcome.pause || !outcome.screens.empty()) return std::move(outcome.screens);
    } catch (const std::exception&) {
      rows::Trace("err scr = ", line.empty() ? -1 : line[0], ", line = ", index);
      throw;
    }
  }
  event.active_ = false;
  return {};
}

bool IsFinished(const DelayEvent& event) { return !event.active_; }

void PushInOrder(Screens screens) {
  // A form that is opening or closing is no anchor: each screen then lands on top of the one before.
  const Ref<FormBase> anchor = FormManagerBase::GetInstance()->GetCurrentForm();
  if (!anchor || !anchor->IsAlive()) std::ranges::reverse(screens);
  for (const Ref<SubForm>& screen : screens) FormOperations::Push(screen);
}

}  // namespace EventScript
