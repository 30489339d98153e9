#pragma once

#include <array>

#include "game/subforms/president/PresidentSubForm.h"

class ScheduleData;

/// The president's home: values, schedule and profile. It pays out what other screens grant.
class SubFormPresidentHome final : public PresidentSubForm {
 public:
  SubFormPresidentHome() : PresidentSubForm(TYPE_PRESIDENT_HOME) {}

  /// Something is being paid out.
  bool HoldsSaves() const override { return processStep_ != PRESIDENT_HOME_STEP_NORMAL; }
  bool Update() override;
  bool OnTouchEvent(const TouchEvent& e) override;

  /// What each parameter rises by with the levels that `exp` more experience brings.
  static Array<int> GetLevelGains(const Avatar& president, int exp);
  /// Pays out the president's stock of experience, then `gains`, one for each parameter. The parameters that an
  /// activity earned are paid as well, unless `scheduleId` is -1.
  void StartExpGain(Array<int> gains, int scheduleId);
  void StartParamUp(Array<int> gains);

  /// Only one of the president's scripted events starts in a visit.
  bool HasStartedAvatarEvent() const { return hasStartedEvent_; }
  void NoteAvatarEventStarted() { hasStartedEvent_ = true; }

 private:
  enum Step {
    PRESIDENT_HOME_STEP_NORMAL,
    PRESIDENT_HOME_STEP_GET_EXP,
    PRESIDENT_HOME_STEP_LEVEL_UP,
    PRESIDENT_HOME_STEP_PARAM_UP,
  };
  static constexpr int SLOTS = 3, ENTRY_PROFILE = SLOTS;
  static constexpr int DIALOG_SPEED_UP = 4, DIALOG_CANCEL = 99;
  static constexpr int PARAM_ROWS = 5, LAST_ROW = PARAM_ROWS - 1;
  static constexpr int PAYOUT_DELAY = 20;
  static constexpr int HIGHEST_PRICE = 999;

  /// The hop of a row's gain, in 1/4096 pixel.
  struct Bounce {
    static constexpr int PIXEL = 4096;
    int offset = 0, speed = -2 * PIXEL;
  };

  void InitMode() override;
  void DrawMode(Graphics& g) override;

  // Those with a result return false when nothing more may happen in this frame.
  bool UpdateStep();
  bool UpdateExpGain();
  /// True when nothing is left to pay.
  bool PayScheduleParams(bool atOnce);
  void UpdateParamUp();
  bool IsHurried() const;
  void AdvanceBounces();
  /// Moves up to `limit` points of each parameter to the president. False when there were none.
  bool PayPoints(Array<int>& points, int limit);
  void EndPayout();

  bool UpdateNormal();
  void ActOnAnswer();
  void CancelSchedule(const ScheduleData& schedule);
  bool HasFinished(int slot) const;
  void CollectSchedule();
  void OpenEntry();
  void FindNewLook();
  int GetSpeedUpPrice(int slot) const;
  /// False while the slot is empty, or its price has no room on the button.
  bool CanSpeedUp(int slot) const;
  void OfferSpeedUp(int slot);

  bool IsGainingExp() const {
    return processStep_ == PRESIDENT_HOME_STEP_GET_EXP || processStep_ == PRESIDENT_HOME_STEP_LEVEL_UP;
  }
  bool ShowsCursorAt(int entry) const {
    return drawCursor_ && processStep_ == PRESIDENT_HOME_STEP_NORMAL && select_ == entry;
  }
  void DrawScene(Graphics& g) const;
  void DrawValues(Graphics& g) const;
  void DrawParamRow(Graphics& g, int param) const;
  void DrawScheduleBox(Graphics& g, int x, int y, int slot) const;
  void DrawTimeLeft(Graphics& g, int x, int y, const ScheduleData& schedule) const;
  void DrawSpeedUpButton(Graphics& g, int x, int y, int slot) const;

  Step processStep_ = PRESIDENT_HOME_STEP_NORMAL;
  int stepFrame_ = 0, framesSinceCollection_ = 0;
  Array<int> unpaidGains_, shownGains_;  // by parameter
  int paidScheduleId_ = -1;
  std::array<Bounce, PARAM_ROWS> bounces_;
  int lastBouncingRow_ = 0;
  int askedPrice_ = 0;  // of the speed-up of slot `select2_`

  // Of this visit
  int firstCharisma_ = 0;
  bool hasStartedEvent_ = false, hasFoundLook_ = false;
  bool hasPlayedExpSound_ = false, hasPlayedParamSound_ = false;
};
