#pragma once

#include <span>

#include "game/data/tables/BaseData.h"
#include "game/data/tables/ExSecureNumber.h"

/// An activity of the president, which runs in real time.
class ScheduleData : public BaseData {
 public:
  static constexpr int COST_TYPE_MONEY = 0, COST_TYPE_ENERGY = 1, COST_TYPE_COIN = 2;
  // Positions in terms_, and the types at the first of them.
  static constexpr int TERMS_TERM = 0, TERMS_VALUE = 1, TERMS_RATE = 2, TERMS_END = 3;
  static constexpr int TERMS_NONE = 0, TERMS_RANK = 1, TERMS_DATE = 2;
  static constexpr int TEXT_TYPE_SUCCESS_FIRST = 0, TEXT_TYPE_SUCCESS_SECOND = 1, TEXT_TYPE_FAILURE = 2,
                       TEXT_TYPE_END = 3;
  static constexpr int FLAG_CHANGE_OF_CLOTHES = 1, FLAG_COMPLETE = 2, FLAG_TYPE_CHANGE_FIND_STAFF = 4,
                       FLAG_TYPE_CHANGE_FIND_RARE_ITEM = 8, FLAG_TYPE_CHANGE_FIND_IDEA = 16,
                       FLAG_TYPE_CHANGE_FIND_HELPER = 32, FLAG_TYPE_CHANGE_FIND_SKILL_ITEM = 64,
                       FLAG_TYPE_CHANGE_FIND_EVOLUTION_ITEM = 128;
  /// By the president's type.
  static inline const Array<int> TYPE_CHANGE_FLAG_LIST{
      FLAG_TYPE_CHANGE_FIND_STAFF,  FLAG_TYPE_CHANGE_FIND_RARE_ITEM,  FLAG_TYPE_CHANGE_FIND_IDEA,
      FLAG_TYPE_CHANGE_FIND_HELPER, FLAG_TYPE_CHANGE_FIND_SKILL_ITEM, FLAG_TYPE_CHANGE_FIND_EVOLUTION_ITEM};
  /// The activity that is offered when no other is.
  static constexpr int RESERVE_SCHEDULE_ID = 31;

  void Load(StringArrayStream& columns) override;
  void NewGame() override;
  void Serialize(SaveWriter& out) const override;
  void Deserialize(SaveReader& in) override;

  /// Whether it is offered now.
  bool CheckTerms() const;
  /// Draws success or failure against the president's parameters.
  void DecideResult(std::span<const int> params);
  void Start();
  /// True once the time is overrun, and again on every later call.
  bool Update(std::int64_t elapsedTime);
  void Cancel() { reamingTime_ = 0; }
  /// It ends with the next updates.
  void ForceComplete() { reamingTime_ = 1; }
  bool IsRunning() const { return reamingTime_ > 0; }
  std::int64_t GetReamingTime() const { return reamingTime_; }
  bool IsSuccess() const { return success_ != 0; }

  bool IsAvatarTypeChange() const { return GetChangeAvatarType() != -1; }
  /// The type that a success gives the president, -1 for none.
  int GetChangeAvatarType() const;

  int time_ = 0;  // seconds
  int costType_ = 0, cost_ = 0;
  Array<int> params_;  // gains
  int exp_ = 0;
  int icon_ = 0;
  int meal_ = 0;
  Array<int> terms_;
  int bgType_ = 0;
  int execNum_ = -1;                     // most completions; -1 without limit
  Array<int> termParams_;                // what success asks of each parameter; 0 nothing
  Array<Array<std::string>> talkTexts_;  // by TEXT_TYPE_*

  std::int64_t reamingTime_ = 0;  // ms left
  int completeNum_ = 0;
  ExByte success_ = false;  // a masked bool
  int successNum_ = 0;
  Array<int> workParams_;  // the gains of the last completion; not saved
};
