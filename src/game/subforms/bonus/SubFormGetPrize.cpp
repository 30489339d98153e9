/*
 * Slides one prize in from the right, waits until the player takes or postpones it, then slides it
 * out to the left and removes the head of the player's prize queue. UpdateGetPrize runs the
 * current step, and each step sets the one after it. An idea or an item is handed over at once,
 * while a person or a piece of furniture goes through another form, remembered in form_, whose
 * result Choose reads later. The table that prizeId_ indexes depends on type_, so naming, drawing
 * and taking switch on the type in the same way.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/company/PrizeData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/office/ObjChip.h"
#include "game/model/staff/Staff.h"
#include "game/play/office/GameForm.h"
#include "game/screens/toolkit/DirectionKeys.h"
#include "game/subforms/Screen.h"
#include "game/subforms/bonus/Cheering.h"
#include "game/subforms/widgets/Buttons.h"
#include "resources/ResEvent.h"
#include "resources/ResHuman.h"

/// Offers the prize for a completed set of trophies, to be taken now or later.
class SubFormGetPrize final : public SubForm {
 public:
  SubFormGetPrize(PrizeData* prize, Room* room) : SubForm(TYPE_GET_PRIZE), prize_(prize), room_(room) {}

 private:
  enum class Step { SlideIn, Choose, SlideOut };
  enum Choice : int { TAKE, LATER, CHOICES_NUM };
  static constexpr int FAST_PASSES = 4, SLIDE_FRAMES = 5;
  static constexpr int KNOW_HOW_FOR_KNOWN_IDEA = 5;
  static constexpr int RESULT_DECLINED = 1;  // of the screen that hires or places the prize

  void InitMode() override { InitGetPrize(); }
  void UpdateMode() override {
    RunPasses(FAST_PASSES, [this] { UpdateGetPrize(); });
  }
  void DrawMode(Graphics& g) override { DrawGetPrize(g); }

  // Runs again when the screen comes back from the placing of furniture: the step and `form_` must survive.
  void InitGetPrize() {
    figures_ = MakeFigurePair(room_);
    SetEvent(EVENT_TYPE_SAD);
    // The number shown counts from one: a prize with id_ 0 reads as #1.
    text_ = LT("#<0> 条件達成!\n", prize_->id_ + 1) + LT(PrizeData::TYPE_STRS[prize_->type_]) + "\n" +
            LT("<0>をｹﾞｯﾄ!", GetPrizeName());
  }

  // prizeId_ means nothing without type_: 3 is staff entry 3 for PRIZE_CHARA but item 3 for
  // PRIZE_ITEM. A type outside the four cases gives an empty name.
  std::string GetPrizeName() const {
    const int id = prize_->prizeId_;
    switch (prize_->type_) {
      case PrizeData::PRIZE_CHARA:
        return LT("<0>さん", dataMan_->staffData_[id]->lastName_);
      case PrizeData::PRIZE_IDEA:
        return dataMan_->ideaData_.NameOf(id);
      case PrizeData::PRIZE_ITEM:
        return dataMan_->itemData_.NameOf(id);
      case PrizeData::PRIZE_FURNITURE:
        return dataMan_->furnitureData_.NameOf(id);
      default:
        return "";
    }
  }

  void UpdateGetPrize() {
    AdvanceFigures(figures_);
    switch (processStep_) {
      case Step::SlideIn:
        return SlideIn();
      case Step::Choose:
        return Choose();
      case Step::SlideOut:
        return SlideOut();
    }
  }

  void SlideIn() {
    slideX_ = Graph::Easing(VIEW_W, 0, SLIDE_FRAMES, slideFrame_, 80);
    // With SLIDE_FRAMES at 5 the easing runs for the frames 0 to 5, six passes in all, so the end
    // position is reached before the step changes.
    if (++slideFrame_ <= SLIDE_FRAMES) return;
    // SlideOut counts with the same variable and relies on finding it at zero.
    slideFrame_ = 0;
    StartCheering(figures_);
    // AdvanceFigures has been running during the slide, so the animation is set back to its first
    // frame for the cheering.
    for (const Ref<Staff>& figure : figures_) figure->sebFrame_ = 0;
    processStep_ = Step::Choose;
    apdat_->PlayChime();
  }

  void Choose() {
    // A form_ that is set means another form was asked to deliver the prize. The exchange clears
    // it, so its result is handled once. After RESULT_DECLINED the step is still Choose, and the
    // player can pick again on a later pass.
    if (form_) {
      if (std::exchange(form_, nullptr)->GetResult() != RESULT_DECLINED) SlideOutAndSave();
      return;
    }
    StepSelection(*canvas_, select_, CHOICES_NUM, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
    if (!canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return;
    if (select_ == TAKE) return Take();
    // SlideOut reads this flag and then leaves the prize uncompleted. Unlike taking, postponing
    // reserves no save here.
    prize_->nextTiem_ = true;
    processStep_ = Step::SlideOut;
  }

  void SlideOutAndSave() {
    processStep_ = Step::SlideOut;
    ReserveAutoSave();
  }

  /// A member or a piece of furniture is handed over by another screen, which is kept in `form_`.
  void Take() {
    const int id = prize_->prizeId_;
    switch (prize_->type_) {
      case PrizeData::PRIZE_CHARA:
        // The member is created before the outcome is known. Whether the prize counts as taken is
        // decided by the result of the pushed form, which Choose compares with RESULT_DECLINED.
        form_ = CreateStaffStatus(Staff::CreateStaff(id), STAFF_STATUS_STEP_JOIN, {.isRemovesSubForms = false});
        Push(form_);
        break;
      case PrizeData::PRIZE_IDEA:
        TakeIdea(*dataMan_->ideaData_[id]);
        break;
      case PrizeData::PRIZE_ITEM:
        apdat_->player_->AddItem(id);
        break;
      case PrizeData::PRIZE_FURNITURE:
        // The chosen piece travels through a static member, not through an argument of
        // ChangeState, so it is set before the state changes.
        FurnitureData::selectFurnitureData_ = dataMan_->furnitureData_[id];
        form_ = apdat_->frmGame_;
        apdat_->frmGame_->ChangeState(GameForm::STATE_INSTALL, GameForm::FLAG_FROM_GET_PRIZE);
        apdat_->RemoveAllSubForms(true, nullptr, false);
        break;
    }
    // Ideas and items have been handed over by now. The other two types have set form_, and their
    // save waits until Choose has read the result.
    if (!form_) SlideOutAndSave();
  }

  // find_ is read before Add, so the test speaks of the state before this prize whatever Add
  // changes. A first find is marked as new; a known idea gains 5 know-how on top of the one added.
  static void TakeIdea(IdeaData& idea) {
    const bool isNew = !idea.find_;
    idea.Add(1);
    if (isNew) {
      idea.new_ = true;
    } else {
      idea.AddKnowHow(KNOW_HOW_FOR_KNOWN_IDEA);
    }
  }

  void SlideOut() {
    slideX_ = Graph::Easing(0, -VIEW_W, SLIDE_FRAMES, slideFrame_, -80);
    if (++slideFrame_ <= SLIDE_FRAMES) return;
    // Taken and postponed prizes both leave the queue, but just the taken one is completed. The
    // entry at index 0 is removed without comparing it to prize_, so the caller has to open this
    // screen for the head of the queue.
    if (!prize_->nextTiem_) prize_->SetComplete(true);
    FastVector<PrizeData*>& queue = apdat_->player_->prizeEvent_;
    if (!queue.IsEmpty()) queue.RemoveElementAt(0);
    apdat_->PushStockSubForms();
    Pop();
  }

  void DrawGetPrize(Graphics& g) {
    DrawBackForm(g);
    AppData::SetOffsetPosCenter(g, 220, 80);
    // Shifting the origin moves the stage, prize, figures and text together. The form behind is
    // drawn before this and stays where it is.
    g.SetOrigin(g.GetOriginX() + slideX_, g.GetOriginY());
    resEvents_->DrawSeb(g, 0, 0, RESEVENT_SEB_STAGE);
    resEvents_->DrawSeb(g, 9, 7, HAPPY_SEB_FRAME);
    DrawPrize(g);
    DrawFigures(g, figures_, 9, 7);
    AppData::DrawInfoBar(g, 83, 7, 130, 67);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    Lib::DrawString2(g, text_, 83, 7, 130, 67, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, 5);
    // The buttons exist only while a choice is accepted, not during the slides.
    if (processStep_ != Step::Choose) return;
    // The gap lies where talks are tapped away: it chooses neither.
    DrawMeetingButton(g, LT("うけとる"), 55, 82, 96, TAKE, select_ == TAKE, false, 0, {10, 0, 10, 10});
    DrawMeetingButton(g, LT("あとで"), 165, 82, 96, LATER, select_ == LATER, false, 0, {0, 10, 10, 10});
  }

  void DrawPrize(Graphics& g) const {
    const int id = prize_->prizeId_;
    switch (prize_->type_) {
      case PrizeData::PRIZE_CHARA:
        return Staff::DrawStaffScale(g, 43, 65, RESHUMAN_SEB_WAIT_RIGHT, 200, id);
      case PrizeData::PRIZE_IDEA:
        return AppData::DrawIdeaCard(g, id, 26, 16);
      case PrizeData::PRIZE_ITEM:
        return AppData::DrawItemIcon(g, id, 24, 22);
      case PrizeData::PRIZE_FURNITURE:
        return DrawFurniture(g, *dataMan_->furnitureData_[id]);
    }
  }

  static void DrawFurniture(Graphics& g, const FurnitureData& furniture) {
    // The guard puts the old clip back on return, so the 60 by 60 limit for big pieces does not
    // reach later drawing.
    const ClipGuard clip(g);
    if (furniture.type_ == ObjChip::OBJ_TYPE_BIG_CENTER) g.ClipRect(13, 11, 60, 60);
    furniture.Draw(g, 18, 18);
  }

  PrizeData* const prize_;
  Room* const room_;
  Figures figures_;
  std::string text_;
  Step processStep_ = Step::SlideIn;
  int slideFrame_ = 0, slideX_ = 0;
};

Ref<SubForm> SubFormFactories::CreateGetPrize(PrizeData* prize, Room* room) {
  return New<SubFormGetPrize>(prize, room);
}
