#pragma once

#include "game/subforms/SubForm.h"

/// Shows a Meeting.
class SubFormMeeting final : public SubForm {
 public:
  /// The first idea that the meeting gives.
  void SetWonIdea(int id);
  int WonIdea() const;
  void AddIdeaPoint(int point);
};
