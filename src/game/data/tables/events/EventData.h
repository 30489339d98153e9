#pragma once

#include <string_view>

#include "base/Ref.h"
#include "game/data/tables/BaseData.h"
#include "game/data/tables/events/EventCommands.h"
#include "game/data/tables/events/EventIds.h"

class DelayEvent;
class SubForm;

/// A scripted scene: a story talk, a tutorial, a notice or a reward.
class EventData : public BaseData, public EventIds, public EventCommands {
 public:
  // The first number of a term line.
  static constexpr int TERM_YEAR = 0, TERM_MONTH = 1, TERM_WEEK = 2, TERM_LOGIN = 3, TERM_FANS = 4, TERM_DL = 5,
                       TERM_RANK = 6, TERM_TROPHY = 7, TERM_EVENT = 8, TERM_MONEY = 9, TERM_GAMES_NUM = 10;
  /// As `charType` and `charIndex`: no speaker is given.
  static constexpr int NO_SPEAKER = -99;

  void Load(StringArrayStream& columns) override;
  void NewGame() override;
  void Serialize(SaveWriter& out) const override;
  void Deserialize(SaveReader& in) override;

  /// With `push` all its screens are pushed at once; without, it is queued and runs frame by frame. `charIndex` is the
  /// unique id of the staff member who speaks, `rep` the text for its placeholders. False when it may not run again.
  bool StartEvent(int charType = NO_SPEAKER, int charIndex = NO_SPEAKER, std::string_view rep = {}, int value = 0,
                  bool push = true);
  /// Queues it when `exe` is set, it may run and, with `term`, its terms hold.
  bool ExeAutoEvent(bool exe, bool term = true, std::string_view rep = {}, int value = 0);
  /// Counts a run and returns its first screen only. Null when it may not run again.
  Ref<SubForm> CreateEventForms(int charType = NO_SPEAKER, int charIndex = NO_SPEAKER, std::string_view rep = {});
  bool IsExecuted() const { return exeNum_ > 0; }

  /// An empty script never holds.
  static bool CheckTerm(const Array<Array<int>>& script);
  /// Runs the script up to its next screen, or null. With `delay` the call counts as one frame of waiting.
  static Ref<SubForm> ExeEvent(DelayEvent& event, bool delay);

  bool oneLimit_ = true;  // runs once in a game
  Array<Array<int>> termScript_, execScript_;

  int exeNum_ = 0;

 private:
  bool CanRun() const { return !oneLimit_ || !IsExecuted(); }
};
