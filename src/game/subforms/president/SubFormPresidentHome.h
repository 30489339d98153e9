#pragma once

#include "game/subforms/SubForm.h"

/// The president's home: values, schedule and profile. It pays out what other screens grant.
class SubFormPresidentHome final : public SubForm {
 public:
  /// Pays out the president's stock of experience, then `gains`, one for each parameter. The parameters that an
  /// activity earned are paid as well, unless `scheduleId` is -1.
  void StartExpGain(Array<int> gains, int scheduleId);
  void StartParamUp(Array<int> gains);

  /// Only one of the president's scripted events starts in a visit.
  bool HasStartedAvatarEvent() const;
  void NoteAvatarEventStarted();
};
