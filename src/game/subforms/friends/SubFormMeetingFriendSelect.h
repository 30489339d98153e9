#pragma once

#include "game/subforms/SubForm2.h"

/// Chooses who chairs a special meeting. The result is 1 when somebody was chosen.
class SubFormMeetingFriendSelect final : public SubForm2 {
 public:
  Ref<FriendCompany> ChosenCompany() const;
};
