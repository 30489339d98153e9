/*
 * Welcomes a newcomer on a small stage: the figure walks in, waits, strikes a pose and is cheered,
 * and then two buttons offer a new name or the welcome that completes the hiring. The animation
 * runs on clones, figure_ and colleagues_, while staff_ is the member who is renamed and employed.
 * UpdateNewcomer counts stepFrame_ and passes one key press to the method of the current step,
 * which moves on by Enter. Employ finds a place, closes the screen and saves.
 */
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"
#include "game/play/office/GameForm.h"
#include "game/screens/MenuForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/staff/SubFormStaffList.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResCom.h"
#include "resources/ResEvent.h"
#include "resources/ResHuman.h"

/// The colleagues welcome a new member, who joins the company when this screen closes.
class SubFormNewcomer final : public SubForm {
 public:
  SubFormNewcomer(Ref<Staff> newcomer, Room* room, bool isFull, bool isCostOver)
      : SubForm(TYPE_NEWCOMER), staff_(std::move(newcomer)), room_(room), isFull_(isFull), isCostOver_(isCostOver) {}

 private:
  enum Step : int {
    NEWCOMER_STEP_ENTRY_NEWCOMER,
    NEWCOMER_STEP_NEWCOMER_WAIT,
    NEWCOMER_STEP_NEWCOMER_POSE,
    NEWCOMER_STEP_CELEBRATE,
  };
  enum Button : int { BUTTON_RENAME, BUTTON_WELCOME, BUTTONS_NUM };
  static constexpr int CENTER_X = 115, WALKING_SPEED = 2;
  static constexpr int WAIT_FRAMES = 15, POSE_FRAMES = 10, CHEER_FRAMES = 15;
  static constexpr int ODD_GREETING_CHANCE = 11;  // in 101

  void InitMode() override { InitNewcomer(); }
  void UpdateMode() override { UpdateNewcomer(); }
  void DrawMode(Graphics& g) override { DrawNewcomer(g); }

  void InitNewcomer() {
    brighten_ = true;
    // A clone, so the poses and places on this stage don't touch the member who joins the company.
    // The colleagues are clones for the same reason, since LineUpFigures moves them.
    figure_ = staff_->Clone();
    figure_->SetPos(169, 93);
    Enter(NEWCOMER_STEP_ENTRY_NEWCOMER, RESHUMAN_SEB_WALK_DOWN);
    colleagues_ = room_->GetCloneStaffsVector().ToArray();
    LineUpFigures(colleagues_, 45, 10, 88);
    SetEvent(EVENT_TYPE_SAD);
    const int draw = AppData::Random(101);
    text_ = LT(draw < ODD_GREETING_CHANCE ? "よろしくなり!" : "よろしくね!");
    select_ = BUTTON_WELCOME;
  }

  // Sets step, counter and pose together, so that each step starts its timing and its animation
  // from 0.
  void Enter(Step step, int pose) {
    processStep_ = step;
    stepFrame_ = 0;
    figure_->sebId_ = pose;
    figure_->sebFrame_ = 0;
  }

  void UpdateNewcomer() {
    CommonSeb(RESCOM_SEB_FINGER).Frame();
    // Read once per update and handed to a single step, so one press can't skip two steps.
    const bool isPressed = canvas_->CheckKeyPulse(Canvas::KEY_SELECT);
    ++stepFrame_;
    switch (processStep_) {
      case NEWCOMER_STEP_ENTRY_NEWCOMER:
        return UpdateEntry(isPressed);
      case NEWCOMER_STEP_NEWCOMER_WAIT:
        return UpdateWait(isPressed);
      case NEWCOMER_STEP_NEWCOMER_POSE:
        return UpdatePose(isPressed);
      case NEWCOMER_STEP_CELEBRATE:
        return UpdateCelebrate(isPressed);
    }
  }

  void UpdateEntry(bool isPressed) {
    figure_->x_ -= WALKING_SPEED;
    figure_->AdvanceSebFrame(2);
    // From 169 the figure is at 115 after 27 updates, which still counts as walking. The 28th
    // takes it to 113, and the line below puts it back on the centre.
    if (!isPressed && figure_->x_ >= CENTER_X) return;
    figure_->x_ = CENTER_X;
    Enter(NEWCOMER_STEP_NEWCOMER_WAIT, RESHUMAN_SEB_WAIT_DOWN);
  }

  void UpdateWait(bool isPressed) {
    figure_->AdvanceSebFrame(1);
    // The counter is raised before the step runs, so the wait ends on its 16th update and the pose
    // on its 11th.
    if (isPressed || stepFrame_ > WAIT_FRAMES) Enter(NEWCOMER_STEP_NEWCOMER_POSE, RESHUMAN_SEB_TORNADE);
  }

  void UpdatePose(bool isPressed) {
    // Half speed: the turn advances on every second update.
    if (stepFrame_ % 2 == 0) figure_->AdvanceSebFrame(1);
    if (!isPressed && stepFrame_ <= POSE_FRAMES) return;
    Enter(NEWCOMER_STEP_CELEBRATE, RESHUMAN_SEB_GOODY_DOWN);
    ChangeFigureSprites(colleagues_, RESHUMAN_SEB_BANZAI_DOWN, RESHUMAN_SEB_BANZAI_RIGHT);
    apdat_->PlayChime();
  }

  void UpdateCelebrate(bool isPressed) {
    // The cheering pose is held still for 14 updates; then the newcomer goes back to waiting and
    // moves again, while the colleagues keep cheering.
    if (stepFrame_ >= CHEER_FRAMES) {
      figure_->sebId_ = RESHUMAN_SEB_WAIT_DOWN;
      figure_->AdvanceSebFrame(1);
    }
    AdvanceFigures(colleagues_);
    if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT) || canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT)) {
      // Left and right both step forward, which comes to the same with two buttons. A third would
      // need a direction.
      select_ = (select_ + 1) % BUTTONS_NUM;
    }
    if (!isPressed) return;
    if (select_ == BUTTON_RENAME) {
      // The step stays as it is, so the buttons are there again after the name input. The title
      // reads the name from staff_ at each drawing and not from the clone.
      Push(CreateNameInput(NAME_INPUT_MODE_STAFF, staff_));
      return;
    }
    // A debug run closes the screen without hiring anybody.
    if (!apdat_->frmGame_->Check(GameForm::FLAG_FROM_DEBUG)) return Employ();
    Pop();
  }

  void Employ() {
    Player& company = *apdat_->player_;
    // A full room or too high a cost sends the newcomer to the waiting room. Employ follows on the
    // next line if a place was found there or in the room.
    const bool isSeated = isFull_ || isCostOver_ ? company.AddSubStaff(staff_) : room_->AddStaff(staff_);
    if (isSeated) company.Employ(staff_);
    company.meeting_ = nullptr;
    Pop();
    if (isSeated && (isFull_ || isCostOver_)) {
      // If both reasons hold, the message names the missing place and not the cost.
      Push(LT(isFull_ ? "空きがないので、\n控え室に移動しました。" : "コストがあふれるので、\n控え室に移動しました。"));
    }
    // Asked after the newcomer has been added, who may be the one too many. The save comes last,
    // so that it contains the placement and the hiring.
    if (company.SubStaffRoomCapacityIsOver()) OpenWaitingRoom();
    apdat_->AutoSave();
  }

  void OpenWaitingRoom() const {
    MenuForm& menu = *formMan_->menuForm_;
    menu.SelectMenu(MenuForm::MENU_STAFF);
    // The entry for MENU_STAFF has to be a SubFormStaffList for this cast.
    menu.subMenus_[MenuForm::MENU_STAFF]->As<SubFormStaffList>().PreselectWaitingRoom();
  }

  void DrawNewcomer(Graphics& g) const {
    // Floors count from 0, so floor_ 0 is shown as 1.
    const std::string place = staff_->IsSubStaff() ? LT("控え室") : LT("<0>階", room_->floor_ + 1);
    AppData::SetOffsetPosCenter(g, 230, 181);
    AppData::DrawInfoBar(g, 0, 0, 230, 23);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    // The tab separates the values for <0> and <1>.
    g.DrawText(LT("<0>に <1>さん が配属!", place + "\t" + staff_->GetFullName()), 4, 11, 222,
               Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    DrawStage(g);
    AppData::DrawInfoBar(g, 0, 113, 230, 68);
    // The greeting and the buttons wait for the celebration, the one step in which UpdateNewcomer
    // acts on select_.
    if (processStep_ != NEWCOMER_STEP_CELEBRATE) {
      GameView::AddTouch(GameView::ID_DLGCMD);
      return;
    }
    AppData::DrawFukidashi2(g, text_, CENTER_X, 47, 4, Graphics::ANCHOR_CENTER, Graphics::FLIP_NONE, 0);
    DrawSelectButton(g, {LT("名前変更"), LT("よろしく")}, {true, true}, 0, 113, 230, 68,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
  }

  void DrawStage(Graphics& g) const {
    resEvents_->DrawSeb(g, 5, 27, RESEVENT_SEB_STAGE);
    resEvents_->DrawSebAnchor(g, CENTER_X, 33, HAPPY_SEB_FRAME, Graphics::ANCHOR_CENTER);
    const ClipGuard stage(g, 7, 29, 216, 76);
    DrawFigures(g, colleagues_);
    // Declared after the colleagues are drawn, so it cuts the newcomer alone to the picture in the
    // middle, which the figure enters from the right.
    const ClipGuard frame(g, 86, 37, 59, 59);
    figure_->DrawScale(g, 200);
  }

  /// A row of square buttons, placed in the area by `anchor`.
  void DrawSelectButton(Graphics& g, const Array<std::string>& strs, const std::vector<bool>& enables, int x, int y,
                        int width, int height, int anchor) const {
    constexpr int SIZE = 59, PITCH = 64;
    // Two buttons in a width of 230 start at 115 - 62 = 53, and the second follows at 117.
    if (Check(anchor, Graphics::ANCHOR_CENTER)) x += width / 2 - (PITCH * strs.Length() - 4) / 2;
    if (Check(anchor, Graphics::ANCHOR_MIDDLE)) y += height / 2 - SIZE / 2;
    for (int index = 0; index < strs.Length(); ++index, x += PITCH) {
      const bool isSelected = index == select_;
      apdat_->resCom_->DrawSeb(g, x, y, RESCOM_SEB_RELEASE_MENU_BUTTON, isSelected ? 1 : 0);
      g.SetColor(isSelected ? AppData::DEF_COLOR_BLACK : AppData::DEF_COLOR_WHITE);
      g.DrawText(strs[index], x + 2, y + SIZE / 2, SIZE - 4, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
      if (enables[index]) {
        // The index shares one value with VALUE_SELECT, so it must stay within bits which that
        // flag doesn't use. A disabled button gets no touch area and is covered by a translucent
        // square instead.
        GameView::AddTouch(g, GameView::ID_LIST, x, y, SIZE, SIZE, GameView::VALUE_SELECT | index,
                           TouchOption::Create(TouchOption::FLAG_MARKER).Margin(0, 0, 0, 0));
      } else {
        Lib::FillRectAlpha(g, x, y, SIZE, SIZE);
      }
    }
  }

  const Ref<Staff> staff_;
  Room* const room_;
  const bool isFull_, isCostOver_;  // why the newcomer goes to the bench instead

  Ref<Staff> figure_;
  Figures colleagues_;
  std::string text_;
  Step processStep_ = NEWCOMER_STEP_ENTRY_NEWCOMER;
  int stepFrame_ = 0;
};

Ref<SubForm> SubFormFactories::CreateNewcomer(const Ref<Staff>& newcomer, Room* room, bool isFull, bool isCostOver) {
  return New<SubFormNewcomer>(newcomer, room, isFull, isCostOver);
}
