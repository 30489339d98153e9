#pragma once

#include "game/subforms/SubForm.h"

/// What a staff member still needs to evolve; it pages through the floor.
class SubFormEvolutionItemDialog final : public SubForm {
 public:
  explicit SubFormEvolutionItemDialog(Ref<Staff> staff)
      : SubForm(TYPE_EVOLUTION_ITEM_DIALOG), staff_(std::move(staff)) {}

  Ref<Staff> ShownStaff() const { return staff_; }

 private:
  void UpdateMode() override { UpdateEvolutionItemDialog(); }
  void DrawMode(Graphics& g) override { DrawEvolutionItemDialog(g); }

  void UpdateEvolutionItemDialog();
  void DrawEvolutionItemDialog(Graphics& g) const;
  void DrawLimitReached(Graphics& g) const;
  void DrawNeeds(Graphics& g) const;

  Ref<Staff> staff_;
};
