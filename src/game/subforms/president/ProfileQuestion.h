#pragma once

#include "game/subforms/president/PresidentSubForm.h"

/// A basic question of the president's profile, whose answer is final. By default one of the item's choices is picked.
class ProfileQuestion : public PresidentSubForm {
 public:
  ProfileQuestion(int type, int profileType) : PresidentSubForm(type), profileType_(profileType) {}

  int profileType_;

 protected:
  void UpdateMode() override;
  void DrawChoices(Graphics& g, int firstTop, int pitch) const;

 private:
  const Array<std::string>& Choices() const;
};
