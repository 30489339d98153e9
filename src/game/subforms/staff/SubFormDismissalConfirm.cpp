/*
 * Plays a member's farewell as a chain of steps: the box blinks in, jumps and lands while the
 * figure walks out of the picture, then it opens and throws up a gift, and a last press ends the
 * scene. The steps share processStep_ and stepFrame_, which Enter sets together, and the update
 * methods move the offsets that the draw methods read. The gift is added as soon as it is caught,
 * whereas the member is let go later, by Dismiss in the waiting step. A press during the first two
 * steps cuts them short.
 */
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/staff/Staff.h"
#include "game/model/staff/StaffMove.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/Boxes.h"
#include "resources/ResCom.h"
#include "resources/ResEffect.h"
#include "resources/ResEvent.h"
#include "resources/ResHuman.h"
#include "resources/ResSound.h"

/// A member walks off and leaves a gift behind. The dismissal is final when this screen closes.
class SubFormDismissalConfirm final : public SubForm {
 public:
  explicit SubFormDismissalConfirm(Ref<Staff> staff) : SubForm(TYPE_DISMISSAL_CONFIRM), staff_(std::move(staff)) {}

 private:
  // The values must rise in playing order, since DrawGift compares them with >= to tell whether
  // the box is open and whether the gift has been caught.
  enum Step : int {
    DISMISSAL_CONFIRM_STEP_APPEAR_BOX = 1,
    DISMISSAL_CONFIRM_STEP_OPEN_BOX = 2,
    DISMISSAL_CONFIRM_STEP_ITEM_GET = 4,
    DISMISSAL_CONFIRM_STEP_WAITING = 16,
  };
  static constexpr int GIFT_RANK_MAX = 3;
  // The frames at which the box begins to blink, to jump, to rest and to open
  static constexpr int BLINK_FRAME = 10, JUMP_FRAME = 25, REST_FRAME = 50, OPEN_FRAME = 65;
  static constexpr int GET_FRAMES = 6;
  // Offsets in y are negative upwards. OUT_OF_SIGHT_X is a little more than the 95 that the walk
  // covers when nobody presses.
  static constexpr int BOX_START_Y = -3, ITEM_CATCH_Y = -13, ITEM_REST_Y = -14, OUT_OF_SIGHT_X = 100;

  void InitMode() override { InitDismissalConfirm(); }
  void UpdateMode() override { UpdateDismissalConfirm(); }
  void DrawMode(Graphics& g) override { DrawDismissalConfirm(g); }

  void InitDismissalConfirm() {
    // Ranks above 3 share the gifts of rank 3. One is picked at random, so the list needs at least
    // one entry for the rank passed here.
    const int rank = std::min(staff_->staffData_->rank_, GIFT_RANK_MAX);
    const Array<ItemData*> gifts = apdat_->GetItemList(ItemData::FLAG_DISISSAL, rank);
    const int drawn = AppData::Random(gifts.Length());
    gift_ = gifts[drawn];
    boxY_ = BOX_START_Y, boxSpeed_ = -7;
    itemY_ = 0, itemSpeed_ = -6;
    walked_ = walkFrame_ = 0;
    isBoxVisible_ = false;
    text_ = LT("<0>さんは\n去り際に…", staff_->GetFullName());
    Enter(DISMISSAL_CONFIRM_STEP_APPEAR_BOX);
    SetEvent(EVENT_TYPE_SAD);
  }

  void Enter(Step step) {
    processStep_ = step;
    stepFrame_ = 0;
  }

  void UpdateDismissalConfirm() {
    const bool isPressed = TakeNextPress(processStep_ == DISMISSAL_CONFIRM_STEP_WAITING);
    switch (processStep_) {
      case DISMISSAL_CONFIRM_STEP_APPEAR_BOX:
        return UpdateAppearBox(isPressed);
      case DISMISSAL_CONFIRM_STEP_OPEN_BOX:
        return UpdateOpenBox(isPressed);
      case DISMISSAL_CONFIRM_STEP_ITEM_GET:
        if (++stepFrame_ >= GET_FRAMES) Enter(DISMISSAL_CONFIRM_STEP_WAITING);
        return;
      case DISMISSAL_CONFIRM_STEP_WAITING:
        if (isPressed) Dismiss();
        return;
    }
  }

  void UpdateAppearBox(bool isPressed) {
    // Taken before the increment, so the first update sees 0 and the box opens by itself on the
    // 66th.
    const int frame = stepFrame_++;
    if (isPressed) walked_ = OUT_OF_SIGHT_X, boxY_ = BOX_START_Y;
    if (isPressed || frame >= OPEN_FRAME) {
      isBoxVisible_ = true;
      text_ = LT("<0>\nを残していきました。", gift_->name_);
      return Enter(DISMISSAL_CONFIRM_STEP_OPEN_BOX);
    }
    // Toggles on the even frames from 10 to 24; from the jump on the box stays in sight.
    if (frame >= BLINK_FRAME && frame % 2 == 0) isBoxVisible_ = !isBoxVisible_;
    if (frame < JUMP_FRAME) return;
    isBoxVisible_ = true;
    if (frame == JUMP_FRAME) apdat_->PlaySe(RESSOUND_SND_SE_THROW_LONG);
    if (frame >= REST_FRAME) return;
    BounceBox();
    // The walk starts when the box reaches the top of its jump, on frame 31. The test of walked_
    // keeps it going after the rebound has made the speed negative again: 19 frames, up to frame
    // 49, at 5 each make 95.
    if (walked_ > 0 || boxSpeed_ >= 0) walked_ += 5, walkFrame_ += 4;
  }

  void BounceBox() {
    boxY_ += boxSpeed_;
    if (boxY_ < 0) {
      ++boxSpeed_;
      return;
    }
    boxY_ = 0;
    // The rebound is half the landing speed, less one. The first jump lands with 8 and gives -3;
    // the second lands with 3 and gives -3 / 2 + 1 = 0, which ends the bouncing. Without std::min
    // a speed of 0 would become 1 and push the box down again.
    boxSpeed_ = std::min(-boxSpeed_ / 2 + 1, 0);
    apdat_->PlaySe(RESSOUND_SND_SE_BOMB_A);
  }

  void UpdateOpenBox(bool isPressed) {
    itemY_ = isPressed ? ITEM_CATCH_Y : itemY_ + itemSpeed_;
    // The gift passes ITEM_CATCH_Y on its way up too, so the catch waits for a downward speed.
    // From 0 it climbs to -21, turns and is caught at -11 on the 11th update. Without the speed
    // test the first update, at -6, would already count as a catch.
    if (!isPressed && (itemSpeed_ < 1 || itemY_ < ITEM_CATCH_Y)) {
      ++itemSpeed_;
      return;
    }
    // Runs once per screen, because Enter below leaves this step.
    gift_->Add(1, true);
    apdat_->AddEffect(effects::FireFlower{VIEW_W / 2, itemY_ + 84, RESEFFECT_SEB_EFFECT00}, AppData::FORMID_SUB);
    itemY_ = ITEM_REST_Y;
    apdat_->PlayChime();
    Enter(DISMISSAL_CONFIRM_STEP_ITEM_GET);
  }

  void Dismiss() {
    Player& company = *apdat_->player_;
    StaffMove move(company);
    move.Dismiss(staff_);
    move.Settle();
    ReserveAutoSave();
    Pop();
    AppData::RemoveSubForm(TYPE_STAFF_MENU);
    // The gift added in UpdateOpenBox may be what overfills the item box, so the player is told
    // here, once this screen has been popped.
    if (company.ItemboxIsOverflowing()) Push(CreateItemBoxFull());
    StartEvent(EventIds::EV_FIRST_DISMISSAL_EXECUTE);
  }

  void DrawDismissalConfirm(Graphics& g) const {
    const int middle = VIEW_W / 2;
    Lib::DrawRepeatImageW(g, apdat_->resCom_->img[RESCOM_IMG_ITEM_THROW_BACK], 0, 0, VIEW_W);
    // Set after the background, which has to start at the view's own corner. All that follows is
    // placed from this origin.
    g.SetOrigin(0, Lib::GetAnchorPos(240, 140).y - 8);

    const int frameX = middle - resEvents_->seb[HAPPY_SEB_FRAME]->GetSprite(0, 0).W / 2;
    resEvents_->DrawSeb(g, middle - 110, 57, RESEVENT_SEB_STAGE);
    resEvents_->DrawSeb(g, frameX, 64, HAPPY_SEB_FRAME);
    {
      // The clip lasts for this block alone. It hides the walker beyond the picture's right edge,
      // 30 from where the walk starts, while the box and the gift drawn later aren't cut by it.
      const ClipGuard picture(g, frameX + 4, 68, 60, 60);
      Staff::DrawStaff(g, frameX + 34 + walked_, 119, RESHUMAN_SEB_WALK_RIGHT, staff_->staffData_->id_, walkFrame_);
    }
    if (isBoxVisible_) DrawGift(g, frameX);

    AppData::DrawInfoBar(g, middle - 115, 162, 230, 39);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    Lib::DrawString2(g, text_, middle - 115, 162, 230, 39, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, 5);
    DrawNextMark(g, middle + 115, 201);
    GameView::AddTouch(GameView::ID_DLGCMD);
  }

  void DrawGift(Graphics& g, int frameX) const {
    const bool isOpen = processStep_ >= DISMISSAL_CONFIRM_STEP_OPEN_BOX;
    AppData::DrawSebFlip(g, frameX + 33, 119 + boxY_, apdat_->resCom_, RESCOM_SEB_GIFT_BOX, isOpen ? 1 : 0,
                         Graphics::FLIP_HORIZONTAL);
    if (!isOpen) return;
    DrawItemBox(g, frameX + 17, 74 + itemY_, false, true);
    gift_->DrawIcon(g, frameX + 15, 72 + itemY_);
    if (processStep_ < DISMISSAL_CONFIRM_STEP_ITEM_GET) return;
    AppData::DrawImageAnchor(g, apdat_->resCom_->img[RESCOM_IMG_GET], frameX + 33, 54,
                             Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
  }

  const Ref<Staff> staff_;
  ItemData* gift_ = nullptr;
  std::string text_;
  Step processStep_ = DISMISSAL_CONFIRM_STEP_APPEAR_BOX;
  int stepFrame_ = 0;
  int walked_ = 0, walkFrame_ = 0;
  bool isBoxVisible_ = false;
  int boxY_ = 0, boxSpeed_ = 0, itemY_ = 0, itemSpeed_ = 0;  // above their places of rest
};

Ref<SubForm> SubFormFactories::CreateDismissalConfirm(const Ref<Staff>& staff) {
  return New<SubFormDismissalConfirm>(staff);
}
