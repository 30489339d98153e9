#pragma once

#include <optional>

#include "game/subforms/SubForm.h"
#include "game/subforms/staff/StaffGain.h"

/// One staff member in full; also where members gain experience, are hired and are dismissed.
class SubFormStaffStatus final : public SubForm {
 public:
  SubFormStaffStatus(Ref<Staff> staff, int processStep, StaffStatusOptions options)
      : SubForm(TYPE_STAFF_STATUS), staff_(std::move(staff)), processStep_(processStep), options_(std::move(options)) {}

  /// It shows an applicant.
  bool IsHiring() const { return processStep_ == STAFF_STATUS_STEP_JOIN; }

  /// An applicant's letter or box is gone, or the items of a power-up are.
  bool HoldsSaves() const override {
    return IsHiring() || Check(processStep_, STAFF_STATUS_STEP_READY_GET_EXP | STAFF_STATUS_STEP_GET_EXP);
  }

  bool OnTouchEvent(const TouchEvent& e) override;

 private:
  /// Values of `select_`.
  enum Button : int { BUTTON_ACT, BUTTON_DECLINE };
  /// Values of `scrollValue_`.
  enum Page : int { PAGE_MAIN, PAGE_JOB, PAGES_NUM };
  static constexpr int DIALOG_DECLINE = 1, DIALOG_DISMISS = 2;

  void InitMode() override { InitStaffStatus(); }
  void UpdateMode() override { UpdateStaffStatus(); }
  void DrawMode(Graphics& g) override { DrawStaffStatus(g); }

  void InitStaffStatus();
  void StartGain();

  void UpdateStaffStatus();
  void Accept(int dialogId);
  void UpdateTransition();
  void LeaveItemThrow();
  void UpdateGain(bool isPressed);
  void UpdateWaiting(bool isPressed);
  void UpdateBrowsing(bool isPressed);
  void TurnPage() { scrollValue_ = (scrollValue_ + 1) % PAGES_NUM; }
  void Choose();
  void AskToDismiss();
  void AskToDecline();
  void Decline();
  void Hire();
  void CloseHiring(int result);

  void DrawStaffStatus(Graphics& g);
  void DrawTransition(Graphics& g) const;
  void DrawApplicantCount(Graphics& g) const;
  void DrawHeader(Graphics& g) const;
  void DrawPageControls(Graphics& g) const;
  void DrawCommands(Graphics& g) const;
  void DrawRemark(Graphics& g, const std::string& remark) const;

  Ref<Staff> staff_;
  int processStep_;  // the bits of a running gain are kept by `gain_`
  const StaffStatusOptions options_;
  std::optional<StaffGain> gain_;
  Ref<Staff> booster_;  // whose skill has raised the gain
  int stepFrame_ = 0;
  Array<int> thrownEvolutionIds_;  // by the member's evolution items; -1: not thrown. Empty without any
};
