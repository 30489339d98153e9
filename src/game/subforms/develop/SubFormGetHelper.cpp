/*
 * Plays a short scene around one figure, staff_, which UpdateGetHelper() takes through the steps
 * of the enum in order. ChangeStep() ties each step to a pose and restarts the step counter and
 * the animation together. A press shortens the first three steps; in the last it closes the form
 * and starts the next event. The audience is lined up at the start but cheers only when the twirl
 * is over.
 */
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/events/TalkData.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/people/Avatar.h"
#include "game/model/staff/Staff.h"
#include "game/play/office/GameForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResCom.h"
#include "resources/ResEvent.h"
#include "resources/ResHuman.h"

/// A helper who was won walks in, twirls and greets the staff of the ground floor.
class SubFormGetHelper final : public SubForm {
 public:
  explicit SubFormGetHelper(const HelperData* helper) : SubForm(TYPE_GET_HELPER), helper_(helper) {}

 private:
  enum Step { GET_HELPER_STEP_ENTRY, GET_HELPER_STEP_WAIT, GET_HELPER_STEP_POSE, GET_HELPER_STEP_CELEBRATE };
  static constexpr int WAIT_FRAMES = 15, POSE_FRAMES = 10, GREETING_FRAMES = 15;
  static constexpr int PANEL_W = 230, MIDDLE = 115, HELPER_SCALE = 200;

  void InitMode() override { InitGetHelper(); }
  void UpdateMode() override { UpdateGetHelper(); }
  void DrawMode(Graphics& g) override { DrawGetHelper(g); }

  /// The president has no staff picture: the avatar is drawn where the figure walks.
  bool IsPresident() const { return helper_->Check(HelperData::FLAG_PRESIDENT); }

  void InitGetHelper() {
    // Leaves before staff_ is created. The update and draw steps use staff_ and helper_ unchecked,
    // so they rely on not being run after this.
    if (!helper_) {
      Pop();
      return;
    }
    // The president's figure is created with picture 0 but not drawn; it still supplies the
    // position for the avatar.
    staff_ = Staff::CreateStaff(IsPresident() ? 0 : helper_->img_);
    staff_->SetPos(169, 93);
    staff_->vx_ = -2;
    // Writes the pose into staff_, so the figure has to exist by now.
    ChangeStep(GET_HELPER_STEP_ENTRY, RESHUMAN_SEB_WALK_DOWN);
    audience_ = apdat_->player_->GetRoom(0)->GetCloneStaffsArray();
    // Empty entries go first, so that the line has no gaps and the later steps meet no null
    // figure.
    std::erase(audience_, nullptr);
    LineUpFigures(audience_, 45, 10, 88);
    SetEvent(EVENT_TYPE_SAD);
  }

  void ChangeStep(Step step, int pose) {
    processStep_ = step;
    stepFrame_ = 0;
    staff_->sebId_ = pose;
    staff_->sebFrame_ = 0;
  }

  void UpdateGetHelper() {
    const bool pressed = TakeNextPress(processStep_ == GET_HELPER_STEP_CELEBRATE);
    switch (processStep_) {
      case GET_HELPER_STEP_ENTRY:
        WalkIn(pressed);
        break;
      case GET_HELPER_STEP_WAIT:
        staff_->AdvanceSebFrame(1);
        // The counter is raised right after the change, so the pose step begins at 1, not 0.
        // Without a press it ends when the counter is 11, in its eleventh pass.
        if (pressed || stepFrame_ > WAIT_FRAMES) ChangeStep(GET_HELPER_STEP_POSE, RESHUMAN_SEB_TORNADE);
        ++stepFrame_;
        break;
      case GET_HELPER_STEP_POSE:
        Twirl(pressed);
        break;
      case GET_HELPER_STEP_CELEBRATE:
        if (pressed) return Close();
        Celebrate();
        break;
    }
    CommonSeb(RESCOM_SEB_FINGER).Frame();
  }

  void WalkIn(bool pressed) {
    staff_->x_ = pressed ? MIDDLE : staff_->x_ + staff_->vx_;
    staff_->AdvanceSebFrame(2);
    // The walk goes from 169 in steps of 2 and reaches exactly 115 after 27 passes, which still
    // returns here. The next pass gives 113, is set back to 115 and starts the wait. A press jumps
    // to 115, so the wait follows one pass later.
    if (staff_->x_ >= MIDDLE) return;
    staff_->x_ = MIDDLE;
    ChangeStep(GET_HELPER_STEP_WAIT, RESHUMAN_SEB_WAIT_DOWN);
  }

  void Twirl(bool pressed) {
    // Advances in every second pass only, so the twirl runs at half speed.
    if (stepFrame_ % 2 == 0) staff_->AdvanceSebFrame(1);
    if (pressed || stepFrame_ > POSE_FRAMES) {
      ChangeStep(GET_HELPER_STEP_CELEBRATE, RESHUMAN_SEB_GOODY_DOWN);
      ChangeFigureSprites(audience_, RESHUMAN_SEB_BANZAI_DOWN, RESHUMAN_SEB_BANZAI_RIGHT);
      apdat_->PlayChime();
    }
    ++stepFrame_;
  }

  void Celebrate() {
    // The greeting pose is held on its first frame, as the figure isn't advanced until the counter
    // is above 15. The pose is then set directly, because ChangeStep() would restart the counter
    // and with it the greeting.
    if (stepFrame_++ > GREETING_FRAMES) {
      staff_->sebId_ = RESHUMAN_SEB_WAIT_DOWN;
      staff_->AdvanceSebFrame(1);
    }
    AdvanceFigures(audience_);
  }

  // The meeting is cleared before the save, so the saved state no longer holds it. Without a
  // meeting nothing is saved here. The event starts in both cases.
  void Close() {
    apdat_->frmGame_->BitOff(GameForm::FLAG_FROM_DEBUG);
    Pop();
    // The helper was the last reward of that meeting.
    if (std::exchange(apdat_->player_->meeting_, nullptr)) apdat_->AutoSave();
    StartEvent(EventIds::EV_ADD_MENU_HELPER);
  }

  void DrawGetHelper(Graphics& g) {
    AppData::SetOffsetPosCenter(g, PANEL_W, 155);
    DrawHeading(g);
    DrawStage(g);
    AppData::DrawInfoBar(g, 0, 113, PANEL_W, 41);
    AppData::DrawFukidashi2(g, LT("開発中に呼び出しましょう!"), MIDDLE, 146, 52, Graphics::ANCHOR_CENTER, 1, 87, 200,
                            AppData::Rgb(121, 119, 116));
    DrawTalkChara(g, 214, 151, TalkData::TYPE_OPERATOR, 0, 0);
    DrawNextMark(g, 206, 154);
    GameView::AddTouch(GameView::ID_DLGCMD);
  }

  void DrawHeading(Graphics& g) {
    const int outline = AppData::DEF_COLOR_DARK_BROWN;
    AppData::DrawInfoBar(g, 0, 0, PANEL_W, 23);
    g.SetColor(251, 255, 156);
    g.DrawStringBold(LT("助っ人"), 31, 5, outline);
    g.DrawTextBold(helper_->name_, 70, 5, 90, outline, Graphics::ANCHOR_CENTER);
    g.DrawStringBold(LT("獲得!"), 192, 5, outline, Graphics::ANCHOR_RIGHT);
  }

  void DrawStage(Graphics& g) {
    resEvents_->DrawSeb(g, 5, 27, RESEVENT_SEB_STAGE);
    resEvents_->DrawSebAnchor(g, MIDDLE, 33, HAPPY_SEB_FRAME, Graphics::ANCHOR_CENTER);
    {
      // The window spans x 86 to 145, while the walk begins at 169, so the figure comes into view
      // from the right. The clip ends with this block, which leaves the speech bubble uncut.
      const ClipGuard frame(g, 86, 37, 59, 59);
      if (IsPresident()) {
        apdat_->player_->avatar_->Draw(g, ToInt(staff_->x_), ToInt(staff_->y_), HELPER_SCALE);
      } else {
        staff_->DrawScale(g, HELPER_SCALE);
      }
    }
    if (processStep_ == GET_HELPER_STEP_CELEBRATE) {
      g.SetColor(32, 89, 105);
      AppData::DrawFukidashiStr(g, LT("こんにちは"), MIDDLE, 42);
    }
    const ClipGuard stage(g, 7, 29, 216, 76);
    DrawFigures(g, audience_);
  }

  const HelperData* const helper_;
  Ref<Staff> staff_;  // the helper's figure
  Figures audience_;
  Step processStep_ = GET_HELPER_STEP_ENTRY;
  int stepFrame_ = 0;
};

Ref<SubForm> SubFormFactories::CreateGetHelper(HelperData* helper) { return New<SubFormGetHelper>(helper); }
