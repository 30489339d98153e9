#pragma once

#include <optional>

#include "game/subforms/SubForm.h"
#include "game/subforms/treasure/TreasureReveal.h"

/// A quicker way to open all boxes of one kind: a cursor runs over them, then all are paid at once. Applicants and
/// meetings wait until it has closed.
class SubFormTreasureDiscover final : public SubForm {
 public:
  enum Mode { TREASURE_DISCOVER_MODE_NEW, TREASURE_DISCOVER_MODE_FINDED };

  SubFormTreasureDiscover(Room* room, int kind) : SubForm(TYPE_TREASURE_DISCOVER), room_(room), kind_(kind) {}

  /// Set to NEW before it opens, it first reveals the rewards that the company has never had.
  Mode mode_ = TREASURE_DISCOVER_MODE_FINDED;

 private:
  enum Step { TREASURE_DISCOVER_FINDED_STEP_OPEN, TREASURE_DISCOVER_FINDED_STEP_WAIT };
  static constexpr int FAST_PASSES = 4, BOX_FRAMES = 3;

  void InitMode() override { InitTreasureDiscover(); }
  void UpdateMode() override { UpdateTreasureDiscover(); }
  void DrawMode(Graphics& g) override { DrawTreasureDiscover(g); }

  void InitTreasureDiscover();

  void UpdateTreasureDiscover();
  void UpdateNewTreasureDiscover();
  void UpdateFindedTreasureDiscover();
  void OpenNextBox();
  void GrantRewards();
  void GrantReward(const TreasureBox& box);
  void Close();

  void DrawTreasureDiscover(Graphics& g);
  void DrawFindedTreasureDiscover(Graphics& g);
  void DrawSlots(Graphics& g);
  int SlotY(int index) const;

  Room* const room_;
  const int kind_;
  Array<TreasureBox> boxes_;
  std::optional<TreasureReveal> reveal_;

  Step processStep_ = TREASURE_DISCOVER_FINDED_STEP_OPEN;
  int openFrame_ = 0;
  int openedBoxes_ = 0, paidBoxes_ = 0;
  std::optional<TreasureBox> resume_;
  bool hasWonMeeting_ = false;
};
