/*
 * Plays the reveal of a single reward and closes on a press once the reveal has ended.
 * Initialising builds the TreasureReveal that updating and drawing both use, so it has to run
 * first.
 */
#include <optional>

#include "game/subforms/Screen.h"
#include "game/subforms/treasure/TreasureReveal.h"

/// Shows one treasure coming out of its box. Whoever opens it grants the reward.
class SubFormNewTreasureFind final : public SubForm {
 public:
  SubFormNewTreasureFind(TreasureBox box, Room* room)
      : SubForm(TYPE_NEW_TREASURE_FIND), box_(std::move(box)), room_(room) {}

 private:
  static constexpr int FAST_PASSES = 4, HOLD_FRAMES = 10;

  void InitMode() override { InitNewTreasureFind(); }
  void UpdateMode() override { UpdateNewTreasureFind(); }
  void DrawMode(Graphics& g) override { DrawNewTreasureFind(g); }

  void InitNewTreasureFind() {
    if (box_.empty()) {
      Pop();
      return;
    }
    // The list holds one box, so HOLD_FRAMES sets the length of the only hold there is.
    reveal_.emplace(Array<TreasureBox>{box_}, room_, HOLD_FRAMES);
    SetEvent(EVENT_TYPE_SAD);
  }

  void UpdateNewTreasureFind() {
    // The press is taken only after the reveal has ended, because && stops at the first false
    // operand.
    if (reveal_->HasEnded() && TakeNextPress()) {
      Pop();
      return;
    }
    RunPasses(FAST_PASSES, [this] { reveal_->Update(frame_); });
  }

  void DrawNewTreasureFind(Graphics& g) { reveal_->Draw(g, *resEvents_, LT("宝箱発見!!"), *this); }

  const TreasureBox box_;
  Room* const room_;
  std::optional<TreasureReveal> reveal_;
};

Ref<SubForm> SubFormFactories::CreateNewTreasureFind(Array<int> treasure, Room* room) {
  return New<SubFormNewTreasureFind>(std::move(treasure), room);
}
