#pragma once

#include "game/subforms/president/PresidentSubForm.h"

class ScheduleData;

/// A screen that starts an activity of the president in the slot `focus_`.
class ScheduleSubForm : public PresidentSubForm {
 public:
  /// The price with the icon of its currency, ending at `right`.
  static void DrawScheduleCost(Graphics& g, const ScheduleData& schedule, int right, int y, bool spinsCoin);

 protected:
  using PresidentSubForm::PresidentSubForm;

  /// The result with which the screens of a change of clothes close once it has begun.
  static constexpr int RESULT_STARTED = 1;

  /// When the price can't be paid, a screen opens that says so.
  bool CheckScheduleCost(const ScheduleData& schedule);
  /// In the activity's own currency; false as for CheckScheduleCost.
  bool PaySchedule(const ScheduleData& schedule);
  void StartSchedule(const ScheduleData& schedule);
  /// Pushes the talks and reserves the notification. To be called before this screen closes.
  void AnnounceSchedule(const ScheduleData& schedule);
};
