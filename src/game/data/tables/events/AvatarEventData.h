#pragma once

#include <string_view>

#include "base/Ref.h"
#include "game/data/tables/BaseData.h"

class DelayEvent;
class SubForm;

/// A scripted talk of the president, mostly a question for the profile.
class AvatarEventData : public BaseData {
 public:
  // The first number of a term line.
  static constexpr int TERM_PLAY_TIEM = 0, TERM_LEVEL = 1, TERM_COMPANY_RANK = 2, TERM_ENERGY = 3, TERM_CHARISMA = 4,
                       TERM_INTELLIGENCE = 5, TERM_STAMINA = 6, TERM_EVENT = 7, TERM_SCHEDULE = 8, TERM_LOGIN_COUNT = 9;
  // The first number of a command line.
  static constexpr int SCR_TALK = 0, SCR_DELAY = 1, SCR_QUESTION = 2, SCR_HISTORY_QUESTION = 3,
                       SCR_PROFILE_QUESTION = 4;
  static constexpr int QUESTION_TYPE_NAME = 0, QUESTION_TYPE_GENDER = 1, QUESTION_TYPE_BIRTHDAY = 2,
                       QUESTION_TYPE_BLOOD_TYPE = 3, QUESTION_TYPE_NUMBER = 4, QUESTION_TYPE_SUB = 5;

  void Load(StringArrayStream& columns) override;
  void NewGame() override;
  void Serialize(SaveWriter& out) const override;
  void Deserialize(SaveReader& in) override;

  /// Queues it when `exe` is set, runs are left and, with `term`, its terms hold.
  bool ExeAutoEvent(bool exe, bool term = true);
  /// Pushes its first screens; the rest of the script is not run. False when no run is left.
  bool StartEvent(int charType, int charIndex, std::string_view rep);
  bool IsExecuted() const { return exeNum_ > 0; }
  bool CheckTerm() const { return CheckTerm(termScript_); }

  /// An empty script never holds.
  static bool CheckTerm(const Array<Array<int>>& script);
  /// Runs the script up to its next one or two screens; empty when it has none to show now.
  static Array<Ref<SubForm>> ExeEvent(DelayEvent& event, bool delay);

  int limitTimes_ = 0;
  Array<Array<int>> termScript_, execScript_;

  int exeNum_ = 0;
};
