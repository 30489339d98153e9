/*
 * Plays a short animation over the member's evolution items, then waits for a press. Slots still
 * empty are veiled, slots filled earlier carry a finished stamp, and those filled just now are
 * stamped one after another. Everything is timed by frame_, and the filled slots are read from the
 * staff member, so the items must be recorded there before this form is shown.
 */
#include "game/data/tables/company/ItemData.h"
#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/widgets/PowerUps.h"
#include "resources/ResCom.h"

/// Stamps the evolution items that a member has just been given.
class SubFormEvolutionItemThrown final : public SubForm {
 public:
  // thrownItems is indexed by slot: an entry equal to the id of that slot's item marks it as newly
  // given. It needs an entry for each filled slot.
  SubFormEvolutionItemThrown(Ref<Staff> staff, Array<int> thrownItems)
      : SubForm(TYPE_EVOLUTION_ITEM_THROWN), staff_(std::move(staff)), thrownItems_(std::move(thrownItems)) {}

 private:
  static constexpr int WIDTH = 155, HEIGHT = 82;
  // In `frame_`
  static constexpr int FIRST_STAMP = 5, STAMP_FRAMES = 15;
  // Time is kept for a stamp in each slot, even where fewer are new.
  static constexpr int LAST_FRAME = FIRST_STAMP + STAMP_FRAMES * Staff::EVOLUTION_ITEMS_NUM;

  void UpdateMode() override { UpdateEvolutionItemThrown(); }
  void DrawMode(Graphics& g) override { DrawEvolutionItemThrown(g); }

  void UpdateEvolutionItemThrown() {
    // The frame test comes first so that a press during the animation is not taken.
    if (frame_ > LAST_FRAME && TakeNextPress()) Pop();
  }

  void DrawEvolutionItemThrown(Graphics& g) const {
    constexpr int PALE = AppData::Rgb(235, 255, 210);
    AppData::SetOffsetPosCenter(g, WIDTH, HEIGHT);
    Lib::FillGradationRect3(g, 0, 0, WIDTH, HEIGHT, PALE, AppData::Rgb(111, 183, 0), PALE, AppData::Rgb(186, 255, 102));
    const Array<ItemData*> items = staff_->GetEvolutionItemList().ToArray();
    for (int i = 0; i < items.Length(); ++i) {
      DrawItemSlot(g, *items[i], SlotX(i), 6);
      if (!staff_->IsEvolutionItemThrown(i)) Lib::FillRectAlpha(g, SlotX(i), 6, 33, 32);
    }
    // A second pass, because a stamp starts 51 pixels wide while slots are 36 apart; drawn in the
    // first pass it would be covered by the next slot.
    for (int i = 0; i < items.Length(); ++i) {
      if (!staff_->IsEvolutionItemThrown(i)) continue;
      // A new item in slot 1 starts at frame 5 + 15 = 20. An older one gets the final age at once
      // and stands still.
      DrawStamp(g, SlotX(i), thrownItems_[i] == items[i]->id_ ? frame_ - FIRST_STAMP - STAMP_FRAMES * i : STAMP_FRAMES);
    }

    const int missing = Staff::EVOLUTION_ITEMS_NUM - staff_->GetEvolutionItemThrownNum();
    g.SetColor(AppData::Rgb(73, 73, 73));
    g.DrawString(LT("投入完了"), 77, 45, Graphics::ANCHOR_CENTER);
    g.DrawString(missing == 0 ? LT("進化できます!") : LT("あと<0>つで進化できます!", missing), 77, 66,
                 Graphics::ANCHOR_CENTER);
    if (frame_ < LAST_FRAME) return;
    DrawNextMark(g, 144, 74, RESCOM_SEB_PUSHBLINK_2);
    GameView::AddTouch(GameView::ID_DLGCMD);
  }

  static int SlotX(int index) { return 25 + 36 * index; }

  // It comes down from three times its size.
  void DrawStamp(Graphics& g, int slotX, int age) const {
    // Before its turn a stamp has a negative age and no opacity yet, so it is skipped.
    const int opacity = Graph::Easing(0, 255, STAMP_FRAMES, age, -100);
    if (opacity < 1) return;
    const int scale = Graph::Easing(300, 100, STAMP_FRAMES, age, -100);
    const int width = 17 * scale / 100, height = 18 * scale / 100;
    const RenderModeGuard mode(g);
    Lib::SetAlpha(g, opacity);
    // Half the current size is subtracted, so the stamp shrinks from 51 by 54 to 17 by 18 around a
    // fixed centre.
    AppData::DrawSebScale(g, slotX + 25 - width / 2, 30 - height / 2, apdat_->resCom_->seb[RESCOM_SEB_COMPLETE], 0,
                          width, height);
  }

  const Ref<Staff> staff_;
  const Array<int> thrownItems_;
};

Ref<SubForm> SubFormFactories::CreateEvolutionItemThrown(const Ref<Staff>& staff, Array<int> thrownItems) {
  return New<SubFormEvolutionItemThrown>(staff, std::move(thrownItems));
}
