#pragma once

#include "game/subforms/SubForm.h"

/// Shows a Meeting, which does all the work and closes this screen.
class SubFormMeeting final : public SubForm {
 public:
  SubFormMeeting() : SubForm(TYPE_MEETING) {}

  bool Finish() override;
  void SetTouchValue(int type, int value) override;

  /// The first idea that the meeting gives.
  void SetWonIdea(int id) { wonIdeaId_ = id; }
  int WonIdea() const { return wonIdeaId_; }
  void AddIdeaPoint(int point) { ideaPoint_ += point; }

  Ref<Meeting> meeting_;

 private:
  void InitMode() override;
  void UpdateMode() override;
  void DrawMode(Graphics& g) override;

  int wonIdeaId_ = 0;
  int ideaPoint_ = 0;  // brought by effects
};
