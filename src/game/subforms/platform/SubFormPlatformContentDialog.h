#pragma once

#include "game/subforms/SubForm.h"

/// Confirms the contents of the company's own platform. The result is 0 to start, 1 for back.
class SubFormPlatformContentDialog final : public SubForm {
 public:
  /// Points of the president's platform knowledge.
  int KnowledgePutIn() const;
};
