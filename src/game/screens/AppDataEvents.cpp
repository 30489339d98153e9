/*
 * Turns due events into screens, with one dispatcher for the office and one for the boss's home.
 * Each runs three stages: start asks the table's events whether they begin, expand runs the
 * waiting DelayEvents and collects their screens in the player's eventFormStock_, and show pushes
 * the first screen of that stock. Both dispatchers share the stock and push at most one screen a
 * call, so the others wait for later calls.
 */
#include <ranges>

#include "framework/runtime/Config.h"
#include "framework/runtime/Log.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/AvatarEventData.h"
#include "game/data/tables/events/EventData.h"
#include "game/model/company/DelayEvent.h"
#include "game/model/company/Player.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/MenuForm.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/president/SubFormPresidentHome.h"

namespace {

/// Runs the three stages of a dispatcher, and logs in which of them a failure came.
bool DispatchEvents(auto start, auto expand, auto show) {
  // In the log 0 stands for start, 1 for expand and 2 for show. The exception goes on to the
  // caller afterwards.
  int step = 0;
  try {
    start();
    step = 1;
    expand();
    step = 2;
    return show();
  } catch (const std::exception& failure) {
    Log::Info("err = " + std::to_string(step), failure);
    throw;
  }
}

/// Lets `run` turn each event into screens, the oldest first, and drops those that have ended.
void ExpandEvents(auto& queue, auto run) {
  if (queue.IsEmpty()) return;
  // A script may start further events.
  const Array<Ref<DelayEvent>> events(queue.Elements().begin(), queue.Elements().end());
  // The walk runs over the copy, so an event added meanwhile waits for the next call.
  for (const Ref<DelayEvent>& event : events | std::views::reverse) {
    run(*event);
    // Removed by identity and not by index, because a script may have shifted the queue.
    if (!event->active_) queue.RemoveElement(event);
  }
}

/// Null when none waits.
Ref<FormBase> TakeEventForm(Player& player) {
  if (player.eventFormStock_.IsEmpty()) return nullptr;
  const Ref<FormBase> form = player.eventFormStock_.FirstElement();
  player.eventFormStock_.RemoveElementAt(0);
  return form;
}

/// The event that ran last comes last: it repeats only when no other one may run.
void StartAvatarEvent(AppData& world, SubFormPresidentHome* home) {
  // False without the home on top, or once that home has started an event.
  const bool exe = home && !home->HasStartedAvatarEvent();
  const bool term = !(Config::DEBUG && world.isRunAllAvatarEvents_);
  // A reference into the save's data, so the last id is stored with the game.
  int& lastId = world.save_->ints[AppData::SAVEI_LAST_AVATAR_EVENT];
  const auto start = [&](AvatarEventData* event) {
    if (!event || !event->ExeAutoEvent(exe, term)) return false;
    lastId = event->id_;
    if (home) home->NoteAvatarEventStarted();
    return true;
  };

  const Table<AvatarEventData>& events = world.dataMan_->avatarEventData_;
  // With ids 4, 7 and 9 and 7 as the last one, 4 and 9 are asked first, and 7 only when both
  // decline.
  for (AvatarEventData* event : events) {
    if (event->id_ != lastId && start(event)) return;
  }
  // The id may match no event; start turns a null away.
  start(events.Find(lastId));
}

}  // namespace

bool AppData::ExeEvent(int state) {
  Player& player = *player_;
  const bool exe = state == GameForm::STATE_NORMAL && !frmMenu_->isSliding_;
  const auto start = [&] {
    for (EventData* event : dataMan_->eventData_) {
      // Checked before each event: as soon as one has filled the stock, the rest of the table
      // waits for a later tick.
      if (!player.delayEventStock_.IsEmpty()) return;
      event->ExeAutoEvent(exe);
    }
  };
  const auto expand = [&] {
    // The inner loop asks the same event until it returns null, as one event can yield several
    // screens in turn.
    ExpandEvents(player.delayEventStock_, [&](DelayEvent& event) {
      while (const Ref<SubForm> form = EventData::ExeEvent(event, exe)) player.eventFormStock_.AddElement(form);
    });
    // These go behind the screens of the scripts, and the list is emptied so that none is shown
    // twice.
    for (const Ref<FormBase>& form : player.delayEventFormStock_) player.eventFormStock_.AddElement(form);
    player.delayEventFormStock_.RemoveAllElements();
  };
  const auto show = [&] {
    const Ref<FormBase> form = TakeEventForm(player);
    if (!form) return false;
    // Has to be asked before the push, after which the office is no longer on top.
    if (IsTopForm(frmGame_.get())) frmGame_->darken_ = true;
    return Push(form);
  };
  return DispatchEvents(start, expand, show);
}

bool AppData::ExeAvatarEvent() {
  Player& player = *player_;
  const Ref<FormBase> top = formMan_->GetTopForm();
  const Ref<SubFormPresidentHome> home = RefCast<SubFormPresidentHome>(top);
  const auto start = [&] {
    if (top && player.avatarEventStock_.IsEmpty()) StartAvatarEvent(*this, home.get());
  };
  const auto expand = [&] {
    ExpandEvents(player.avatarEventStock_, [&](DelayEvent& event) {
      // Each pass may bring several screens; the first empty array ends the event's turn.
      for (Array<Ref<SubForm>> forms; !(forms = AvatarEventData::ExeEvent(event, home != nullptr)).empty();) {
        for (const Ref<SubForm>& form : forms) player.eventFormStock_.AddElement(form);
      }
    });
  };
  const auto show = [&] {
    const Ref<FormBase> form = TakeEventForm(player);
    return form && Push(form);
  };
  return DispatchEvents(start, expand, show);
}
