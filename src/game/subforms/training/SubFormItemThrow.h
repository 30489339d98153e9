#pragma once

#include <string>

#include "game/subforms/SubForm.h"

/// The scene in which items fly to a staff member. The status screen that books their gains takes it off the stack.
class SubFormItemThrow final : public SubForm {
 public:
  SubFormItemThrow(Ref<Staff> staff, Array<ItemData*> items, SkillData* skill);

  bool ThrewEvolutionItems() const { return threwEvolutionItems_; }
  const Array<ItemData*>& ThrownItems() const { return items_; }

 private:
  enum Step : int { STEP_FLYING = 1, STEP_LANDED = 2, STEP_RESULT = 4 };
  static constexpr int BOX_W = 33, BOX_H = 32;
  static constexpr int POPUP_FRAMES = 40;

  /// An item on its way: it draws back first, then speeds toward the member and shrinks.
  struct Flight {
    VecF2D position, direction;
    float speed = -10;
    float startDistanceSquared = 0;
    int scale = 100;      // percent, of its size and its opacity
    int popupFrame = -1;  // from its landing on
  };
  struct Result {
    int hitsMin;
    const char* text;
    int expRate;  // percent
  };

  void InitMode() override { InitItemThrow(); }
  void UpdateMode() override { UpdateItemThrow(); }
  void DrawMode(Graphics& g) override { DrawItemThrow(g); }

  const Result& GetItemThrowResult() const;
  Vector2D Target() const { return {VIEW_W / 2, VIEW_H - 102}; }
  float SquaredDistanceToTarget(VecF2D position) const;
  int StageLeft() const;

  void InitItemThrow();
  Flight Aim() const;
  void PlayThrowSound() const;
  void RenderBackground();
  void DrawLights(Graphics& g) const;

  void UpdateItemThrow();
  void AdvancePopups();
  void UpdateFlying();
  /// True when it has landed.
  bool Fly(Flight& flight) const;
  void Land(const ItemData& item);
  void ApplyEffect(const ItemData& item);
  void AddVortex(int mark) const;
  void UpdateLanded();
  void UpdateResult();
  void OpenStatus();

  void DrawItemThrow(Graphics& g);
  void DrawFlight(Graphics& g, int index) const;
  void DrawPopup(Graphics& g, int index) const;
  void DrawMessage(Graphics& g) const;

  const Ref<Staff> staff_;
  const Array<ItemData*> items_;
  const SkillData* const skill_;  // raises their experience

  Array<Flight> flights_;  // by item
  int landedNum_ = 0;      // also the item in the air
  int hits_ = 0;           // items that the member likes
  bool threwEvolutionItems_ = false;
  StaffStatusOptions gains_;
  Step processStep_ = STEP_FLYING;
  std::string text_;
};
